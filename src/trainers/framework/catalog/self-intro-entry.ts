/*
 * Pairs situations with the listeners who may hear them, for the reels and for the library. The
 * reels apply the level to both sides and drop whatever is closed; the library lists everything
 * with its levels. A landed pair of titles is resolved back to its objects before its summary line
 * is written.
 */
import { ENTRY_LIBRARY_ART } from "../art";
import { isUnlockedAtLevel } from "../entry/library";
import type { EntryLibrary, ReelColumn } from "../entry/props";
import { withLevelNote } from "./level-note";
import { listenerInSentence, SELF_INTRO_SITUATIONS, situationListeners } from "./self-intro";

/* How self-presentation draws its task, and what its library holds. */

/** A null level opens everything. */
export function selfIntroReelColumns(level: number | null): ReelColumn[] {
  // A situation must be open and keep at least one open listener, or it leaves the reel.
  const meetings = SELF_INTRO_SITUATIONS.filter((situation) => isUnlockedAtLevel(situation, level))
    .map((situation) => ({
      title: situation.title,
      listeners: situationListeners(situation)
        .filter((listener) => isUnlockedAtLevel(listener, level))
        .map((listener) => listener.title),
    }))
    .filter(({ listeners }) => listeners.length > 0);

  // Several situations share a listener, so the Set keeps each title once, in order of first
  // appearance. pairedWith then says which of them suit a situation.
  return [
    { label: "Ситуация", items: meetings.map(({ title }) => title) },
    {
      label: "Слушатель",
      items: [...new Set(meetings.flatMap(({ listeners }) => listeners))],
      pairedWith: Object.fromEntries(meetings.map(({ title, listeners }) => [title, listeners])),
    },
  ];
}

/** What stands on the reels; null when they show nothing that exists. */
export function findSelfIntroPair([situationTitle, listenerTitle]: readonly string[]) {
  const situation = SELF_INTRO_SITUATIONS.find(({ title }) => title === situationTitle);
  // Searches only the situation's own listeners: "Жюри" exists, but paired with "Созвон с
  // клиентом" it gives null.
  const listener =
    situation && situationListeners(situation).find(({ title }) => title === listenerTitle);
  return situation && listener ? { situation, listener } : null;
}

/**
 * Falls back to the bare duration when the pair can't be resolved. The non-breaking space keeps "1
 * мин" on one line.
 */
export function selfIntroLandedLine(values: readonly string[]): string {
  const pair = findSelfIntroPair(values);
  return pair ? `Слушатели: ${listenerInSentence(pair.listener)} · 1\u00a0мин` : "1 минута";
}

export function selfIntroLibrary(
  onPick: EntryLibrary["onPick"],
  levelsKnown = false,
): EntryLibrary {
  // Counts pairs and not people: the ten situations list 36 meetings among 14 listeners.
  const meetings = SELF_INTRO_SITUATIONS.flatMap(({ listeners }) => listeners).length;
  const intro = `${SELF_INTRO_SITUATIONS.length} ситуаций и ${meetings} встреч: кому и где вы представляетесь.`;
  const note = "Новые ситуации и слушатели открываются с уровнем.";
  // Listener ids repeat between groups, "mentor" for one, so an item is identified only together
  // with its group.
  return {
    intro: withLevelNote(intro, note, levelsKnown),
    countBy: "items",
    groups: SELF_INTRO_SITUATIONS.map((situation) => ({
      id: situation.id,
      label: situation.title,
      cover: ENTRY_LIBRARY_ART.selfIntro(situation.id),
      minLevel: situation.minLevel,
      items: situationListeners(situation).map(({ id, title, minLevel }) => ({
        id,
        label: title,
        minLevel,
      })),
    })),
    onPick,
  };
}
