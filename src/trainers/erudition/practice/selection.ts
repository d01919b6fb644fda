/*
 * Completes the practice selection, stores it under a key made from the token and steps to the
 * next task. Stored data and stepped tasks both pass through normalizePracticeSelection, which
 * replaces values that no longer fit, so callers get a complete selection.
 */
import { asRecord, oneOf } from "../../../api/readers";
import { STORY_FRAGMENTS, STORY_LETTERS } from "../../../api/trainers/story-prompts";
import { readStoredJson, writeStoredJson } from "../../../core/storage";
import { subjectKey } from "../../../core/token-subject";
import { eruditionLetters, wordsOn } from "../word-bank";

/** What is practised without a recording. Both halves are kept, whichever is on show. */
export interface EruditionPracticeSelection {
  task: "synonyms" | "story";
  letter: string;
  word: string;
  storyLetter: string;
  fragment: string;
}

const keyFor = (token: string) => subjectKey("sanvel.eruditionPractice.v1", token);

/**
 * An empty list leaves nothing to fall back on, and then this throws with the given message.
 */
function oneOrFirst(value: unknown, choices: readonly string[], missing: string): string {
  const chosen = oneOf(value, choices) ?? choices[0];
  if (chosen === undefined) throw new Error(missing);
  return chosen;
}

/** Whatever is missing or unknown gives way to the first that fits. */
export function normalizePracticeSelection(
  partial: Partial<Record<keyof EruditionPracticeSelection, unknown>>,
): EruditionPracticeSelection {
  const { task, letter: givenLetter, word, storyLetter, fragment } = partial;
  // The letter is settled first, since the words allowed depend on it.
  const letter = oneOrFirst(
    givenLetter,
    eruditionLetters(),
    "The erudition word bank has no letters",
  );
  // Empty story lists give an empty text, where an empty word bank throws.
  return {
    task: task === "story" ? "story" : "synonyms",
    letter,
    word: oneOrFirst(word, wordsOn(letter), `The erudition word bank has no words for ${letter}`),
    storyLetter: oneOf(storyLetter, STORY_LETTERS) ?? STORY_LETTERS[0] ?? "",
    fragment: oneOf(fragment, STORY_FRAGMENTS) ?? STORY_FRAGMENTS[0] ?? "",
  };
}

/**
 * An array from storage is treated as nothing kept, so the defaults apply.
 */
const readSelection = (value: unknown) =>
  normalizePracticeSelection(Array.isArray(value) ? {} : asRecord(value));

export const readPracticeSelection = (token: string): EruditionPracticeSelection =>
  readStoredJson(keyFor(token), readSelection);

export const writePracticeSelection = (token: string, selection: EruditionPracticeSelection) =>
  writeStoredJson(keyFor(token), selection);

/**
 * With three items, index 2 gives 3 % 3 = 0, the first. An unknown item has index -1 and also
 * gives the first; an empty list gives undefined, which is left to normalizing.
 */
const after = (items: readonly string[], item: string) =>
  items[(items.indexOf(item) + 1) % items.length];

/** The next word on the letter, or the next fragment; the first follows the last. */
export const nextPracticeTask = (
  selection: EruditionPracticeSelection,
): EruditionPracticeSelection =>
  normalizePracticeSelection(
    selection.task === "story"
      ? { ...selection, fragment: after(STORY_FRAGMENTS, selection.fragment) }
      : { ...selection, word: after(wordsOn(selection.letter), selection.word) },
  );
