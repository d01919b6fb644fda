/*
 * Turns the roles, scenes and own-text options into the reels, cards, library and catalog sections
 * of the speech entry screen. Levels, counts and callbacks come in as arguments, and nothing is
 * remembered between calls. The reels and the library speak in titles: levelEntryColumns writes
 * them out and speechEntryPick finds the scene again from a role and scene pair. The catalog works
 * with ids instead, where role ids carry a prefix that sets them apart from the own-text groups.
 */
import { lowerFirst } from "../../../core/first-letter";
import { OWN_TEXT_MAX_MINUTES } from "../../../core/own-text";
import { countWithPluralRu } from "../../../core/plural-ru";
import {
  ENTRY_LIBRARY_ART,
  ENTRY_REEL_ART,
  libraryCoverPath,
  reelCoverPath,
  topicCoverPath,
} from "../../framework/art";
import { joinDoneKey } from "../../framework/entry/library";
import type {
  EntryLibrary,
  EntryPickResult,
  EntryPracticeSection,
  EntryTopic,
  ReelColumn,
} from "../../framework/entry/props";
import { LEVEL_GROWS_HINT, trainerLevelLockLabel } from "../../levels/locks";
import { sceneLengthLine } from "../texts/length-lines";
import {
  openScenes,
  type RoleScene,
  roleSceneTitle,
  SPEECH_ROLES,
  sceneMinLevel,
  sceneOpen,
} from "../texts/roles";

/**
 * Added to role ids in the catalog and cut off by its length when a group is opened, so both sides
 * have to use this constant.
 */
export const ROLE_GROUP_PREFIX = "role-";

export const ownTextLabelOf = (entryV11: boolean) => (entryV11 ? "Свой текст" : "Свободный текст");

/** The two ways to a speech of one's own. */
export const ownSources = (ownTextLabel: string) => ({
  freeform: {
    label: ownTextLabel,
    line: `До ${OWN_TEXT_MAX_MINUTES} минут чтения`,
    about: "Вставьте текст — суфлёр покажет его на экране",
    cover: "cover-learn-rhetoric",
  },
  structure: {
    label: "По структуре",
    line: "Своя речь по готовой схеме",
    about:
      "Пять схем: стендап, питч идеи, отчёт руководителю, выступление на встрече, знакомство с аудиторией.",
    cover: "cover-self-pitch",
  },
});
const PAST_TEXTS = {
  label: "Прошлые тексты",
  line: "Ваши сохранённые речи",
  cover: "cover-learn-education",
};
/**
 * Takes its words from PAST_TEXTS so that the link and the catalog group read the same; the
 * picture is given separately.
 */
export const PAST_TEXTS_LINK = { label: PAST_TEXTS.label, line: PAST_TEXTS.line, art: "materials" };

/**
 * Flattened once when the module loads, in role order and then scene order. Lookups that take the
 * first match depend on that order.
 */
const ALL_SCENES = SPEECH_ROLES.flatMap((role) => role.scenes.map((scene) => ({ role, scene })));
const titlesOf = (items: readonly { title: string }[]) => items.map(({ title }) => title);

/**
 * The picture depends on the role and on the level that opens the scene, not on the scene's id.
 */
export const sceneArtKey = ({ role, scene }: RoleScene) =>
  ENTRY_REEL_ART.speechScene(role.id, sceneMinLevel(role, scene));

/** All scenes without a level. */
export function levelEntryColumns(gateLevel: number | null): ReelColumn[] {
  // A role with no open scene is dropped, or the reels could stop on a role that has nothing to
  // pair with.
  const roles = SPEECH_ROLES.map((role) => openScenes(role, gateLevel)).filter(
    ({ scenes }) => scenes.length > 0,
  );
  // pairedWith ties each role title to its open scenes: if a role has scenes A and B and just A is
  // open, its entry is [A]. Titles are the keys, so two roles with one title would overwrite each
  // other.
  return [
    { label: "Роль", items: titlesOf(roles) },
    {
      label: "Сцена",
      items: roles.flatMap(({ scenes }) => titlesOf(scenes)),
      pairedWith: Object.fromEntries(roles.map(({ title, scenes }) => [title, titlesOf(scenes)])),
    },
  ];
}

/**
 * Both titles must match, as a scene title alone does not say which role it belongs to. Missing or
 * stale values give null.
 */
export const speechEntryPick = ([roleTitle, sceneTitle]: readonly string[]): RoleScene | null =>
  ALL_SCENES.find(({ role, scene }) => role.title === roleTitle && scene.title === sceneTitle) ??
  null;

export const pickLine = ({ role, scene }: RoleScene) =>
  `${role.title} · «${scene.title}» — ${lowerFirst(sceneLengthLine(scene.text))}`;

/**
 * Falls back to the bare titles when they match no scene, so the line still says what came up.
 */
export function landedLine(values: readonly string[]): string {
  const pick = speechEntryPick(values);
  return `Выпало: ${pick ? pickLine(pick) : values.join(" · ")}`;
}

/**
 * Column 0 holds roles, any other column scenes. A scene title comes here without its role, so the
 * first scene with that title supplies the picture. No match or no picture key gives null.
 */
export function drawArt(column: number, value: string): string | null {
  const pick = ALL_SCENES.find(({ role, scene }) => (column === 0 ? role : scene).title === value);
  const key = pick && (column === 0 ? ENTRY_REEL_ART.speechRole(pick.role.id) : sceneArtKey(pick));
  return key ? reelCoverPath(key) : null;
}

/**
 * Leaves `control` out; the entry screen adds the view setting on top.
 */
export function sceneCard(pick: RoleScene): EntryTopic {
  const key = sceneArtKey(pick);
  return {
    art: key ? topicCoverPath(key) : undefined,
    kicker: pick.role.title,
    title: pick.scene.title,
    line: sceneLengthLine(pick.scene.text),
  };
}

export function speechRoleLibrary({
  gates,
  onPick,
}: {
  /**
   * When false, the library shows no levels and the intro drops the sentence about new scenes
   * opening.
   */
  gates: boolean;
  onPick: (values: string[]) => EntryPickResult;
}): EntryLibrary {
  // An average, rounded for the sentence: 22 scenes over 8 roles is 2.75 and reads as 3.
  const perRole = Math.round(ALL_SCENES.length / SPEECH_ROLES.length);
  const intro = `${SPEECH_ROLES.length} ролей по ${perRole} сцены — ${ALL_SCENES.length} готовых текстов для суфлёра. «По структуре» и свой текст — в режимах выше.`;
  return {
    intro: gates ? `${intro} Новые сцены открываются с уровнем.` : intro,
    countBy: "groups",
    doneKey: (groupId, itemId) => joinDoneKey([groupId, itemId]),
    groups: SPEECH_ROLES.map((role) => ({
      id: role.id,
      label: role.title,
      cover: ENTRY_LIBRARY_ART.speechRole(role.id),
      items: role.scenes.map((scene) => ({
        id: roleSceneTitle({ role, scene }),
        label: scene.title,
        minLevel: gates ? sceneMinLevel(role, scene) : undefined,
      })),
    })),
    // Passes labels, not ids, because the reels and speechEntryPick go by title.
    onPick: (group, item) => onPick([group.label, item.label]),
  };
}

/**
 * Locked scenes stay listed here with the level that opens them, unlike on the reels, where they
 * are left out.
 */
export function speechPracticeSections(
  ownTextLabel: string,
  savedCount: number,
  gateLevel: number | null,
): EntryPracticeSection[] {
  // The keys become the group ids that the entry screen tests for: "freeform", "structure" and
  // "saved". With no saved texts the spread of false adds nothing, so that group is absent.
  const own = { ...ownSources(ownTextLabel), ...(savedCount > 0 && { saved: PAST_TEXTS }) };
  return [
    {
      groups: Object.entries(own).map(([id, { label, line, cover }]) => ({
        id,
        label,
        line,
        art: libraryCoverPath(cover),
        artLarge: topicCoverPath(cover),
      })),
    },
    {
      title: "В роли",
      groups: SPEECH_ROLES.map((role) => ({
        id: ROLE_GROUP_PREFIX + role.id,
        label: role.title,
        line: countWithPluralRu(role.scenes.length, "ситуация", "ситуации", "ситуаций"),
        art: ENTRY_LIBRARY_ART.speechRole(role.id),
        pick: { action: "Выбрать сцену" },
        lockHint: gateLevel === null ? undefined : LEVEL_GROWS_HINT,
        items: role.scenes.map((scene) => ({
          id: scene.id,
          label: scene.title,
          ...(!sceneOpen(role, scene, gateLevel) && {
            locked: true,
            lockText: trainerLevelLockLabel(sceneMinLevel(role, scene)),
          }),
        })),
      })),
    },
  ];
}
