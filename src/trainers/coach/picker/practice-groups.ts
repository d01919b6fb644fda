/*
 * Prepares the practice situations as groups for the entry, with covers, progress and lock texts.
 * Self-introductions pass through a library that is combined with the stats and level into marks,
 * and those marks become groups. Persuasions skip that step: their groups come straight from the
 * scenarios and a gate level, without items or progress.
 */
import { countWithPluralRu } from "../../../core/plural-ru";
import {
  ENTRY_REEL_ART,
  libraryCoverPath,
  topicCoverPath,
  unlockedFirst,
} from "../../framework/art";
import { persuasionMinLevel } from "../../framework/catalog/persuasion";
import { selfIntroLibrary } from "../../framework/catalog/self-intro-entry";
import { buildEntryLibrary, isUnlockedAtLevel } from "../../framework/entry/library";
import type { EntryLibraryMarks, EntryPracticeGroup } from "../../framework/entry/props";
import { useEntryStats } from "../../framework/entry/stats";
import { LEVEL_GROWS_HINT, levelLockLabel, trainerLevelLockLabel } from "../../levels/locks";
import { PERSUASION_SCENARIOS } from "../scenarios";

/** The meetings of self-presentation, with what is done and what is locked. */
export function useMarkedSelfIntros(accessToken: string, level: number | null, enabled = true) {
  const { stats } = useEntryStats("diagnosis", accessToken, enabled);
  // The pick callback does nothing, since only the intro and the marks are taken from this
  // library.
  const library = selfIntroLibrary(() => undefined, level !== null);
  return { intro: library.intro, marks: buildEntryLibrary(library, stats, level) };
}

/**
 * The fallback gives a situation without art of its own a general cover.
 */
export const selfIntroCover = (id: string) =>
  ENTRY_REEL_ART.selfSituation(id) ?? "cover-self-introduction";
export const persuasionCover = (id: string) =>
  ENTRY_REEL_ART.persuasionSituation(id) ?? "cover-persuasion-manager";

const coversOf = (name: string) => ({
  art: libraryCoverPath(name),
  artLarge: topicCoverPath(name),
});

/**
 * With known stats, 2 done of 5 gives "2 из 5" and a share of 0.4; without them, the line counts
 * the listeners instead. A total of 0 gets no share, which avoids dividing by zero. The hint also
 * appears on an open group if one of its items is locked. An item's lock names the stricter level:
 * group 3 with item 2 shows 3.
 */
export const selfIntroPracticeGroups = ({
  groups,
  known,
}: EntryLibraryMarks): EntryPracticeGroup[] =>
  unlockedFirst(groups).map(({ id, label, done, total, locked, minLevel = 1, items }) => ({
    id,
    label,
    ...coversOf(selfIntroCover(id)),
    line: known
      ? `${done} из ${total}`
      : countWithPluralRu(total, "слушатель", "слушателя", "слушателей"),
    ...(known && total > 0 && { share: done / total }),
    ...(locked && { locked, lockText: levelLockLabel(minLevel) }),
    ...((locked || items.some((item) => item.locked)) && { lockHint: LEVEL_GROWS_HINT }),
    items: items.map((item) => ({
      id: item.id,
      label: item.label,
      locked: item.locked,
      ...(known && { done: item.done }),
      ...(item.locked && { lockText: levelLockLabel(Math.max(minLevel, item.minLevel ?? 1)) }),
    })),
  }));

/** Without a level, nothing is locked. */
export const persuasionPracticeGroups = (gateLevel: number | null): EntryPracticeGroup[] =>
  unlockedFirst(
    PERSUASION_SCENARIOS.map(({ id, title }) => {
      const minLevel = persuasionMinLevel(id);
      // False for an open scenario, and spreading false adds no lock fields to the group.
      const lock = !isUnlockedAtLevel({ minLevel }, gateLevel) && {
        locked: true,
        lockText: trainerLevelLockLabel(minLevel),
        lockHint: LEVEL_GROWS_HINT,
      };
      return { id, label: title, ...coversOf(persuasionCover(id)), ...lock };
    }),
  );
