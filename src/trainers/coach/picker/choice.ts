/*
 * Translates between what a person picked and what the rest of the trainer needs of it. A choice
 * is tagged by its kind, and that tag decides which ids go into the analysis request and which
 * text and picture go into the brief. The two draw-art factories work in the opposite direction:
 * they get a title shown on a reel, find its id and return a picture path.
 */
import { inQuotes } from "../../../core/quotes";
import type { EntrySetting } from "../../../voice/send/analyze-request";
import { ENTRY_REEL_ART, reelCoverPath } from "../../framework/art";
import type { PersuasionCharacter } from "../../framework/catalog/persuasion";
import { findCharacterByTitle } from "../../framework/catalog/persuasion-entry";
import {
  listenerInSentence,
  SELF_INTRO_SITUATIONS,
  type SelfIntroListener,
  type SelfIntroSituation,
  situationListeners,
} from "../../framework/catalog/self-intro";
import type { EntryFromDraw } from "../../framework/entry/props";
import type { TextCoachScenario } from "../scenarios";

/** Who listens. The situation of a persuasion is the session's scenario. */
export type TextCoachChoice =
  | { kind: "self"; situation: SelfIntroSituation; listener: SelfIntroListener }
  | { kind: "persuasion"; character: PersuasionCharacter };

/** What a picker hands to the session. */
export interface PracticeStart {
  choice: TextCoachChoice;
  scenarioId?: string;
  role?: string;
}

/**
 * The listener is sought among those of the found situation, so a valid listener id paired with
 * the wrong situation gives null, just as an unknown id does.
 */
export function findSelfIntroChoice(situationId: string, listenerId: string | null) {
  const situation = SELF_INTRO_SITUATIONS.find(({ id }) => id === situationId);
  const listener = situation && situationListeners(situation).find(({ id }) => id === listenerId);
  return situation && listener ? ({ kind: "self", situation, listener } as const) : null;
}

export function entrySettingOf(choice: TextCoachChoice | null): EntrySetting | undefined {
  if (!choice) return undefined;
  return choice.kind === "self"
    ? { situationId: choice.situation.id, listenerId: choice.listener.id }
    : { characterId: choice.character.id };
}

export const listenerLine = (listener: SelfIntroListener) =>
  `Слушает: ${listenerInSentence(listener)} — хочет ${listener.wants}`;

/**
 * Null, undefined and an empty name all become undefined before a path is built, so callers can
 * pass on a failed lookup directly.
 */
const reelArt = (name: string | null | undefined) => (name ? reelCoverPath(name) : undefined);

export const moodArt = ({ id }: PersuasionCharacter) => reelArt(ENTRY_REEL_ART.mood(id));

/** The task, and a line and a face for whoever listens to it. */
export function choiceBrief(choice: TextCoachChoice | null, prompt: string) {
  if (!choice) return null;
  // The prompt argument is ignored here, because a self-introduction situation brings its own
  // task; the persuasion branch uses the prompt as the task.
  if (choice.kind === "self") {
    const { situation, listener } = choice;
    const art = reelArt(ENTRY_REEL_ART.listener(listener.id));
    return { task: situation.task, line: listenerLine(listener), art };
  }
  const { character } = choice;
  const line = `Собеседник ${character.title.toLowerCase()}: ${inQuotes(character.line)}`;
  return { task: prompt, line, art: moodArt(character) };
}

export const selfIntroDrawArt = (): EntryFromDraw => ({
  kinds: ["cover", "portrait"],
  art(column, value) {
    // Column 0 holds situations, and other columns are searched among the listeners of all
    // situations. If two listeners share a title, the first one in catalogue order supplies the
    // art.
    const named =
      column === 0 ? SELF_INTRO_SITUATIONS : SELF_INTRO_SITUATIONS.flatMap(situationListeners);
    const id = named.find(({ title }) => title === value)?.id;
    return reelArt(
      id && (column === 0 ? ENTRY_REEL_ART.selfSituation : ENTRY_REEL_ART.listener)(id),
    );
  },
});

export const persuasionDrawArt = (situations: readonly TextCoachScenario[]): EntryFromDraw => ({
  kinds: ["cover", "portrait"],
  art(column, value) {
    if (column === 0) {
      const id = situations.find(({ title }) => title === value)?.id;
      return reelArt(id && ENTRY_REEL_ART.persuasionSituation(id));
    }
    // An unknown title returns the empty result of the lookup, so no art path is built.
    const character = findCharacterByTitle(value);
    return character && moodArt(character);
  },
});
