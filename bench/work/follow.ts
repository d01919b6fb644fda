import { advanceFollow, FOLLOW_START } from "../../src/trainers/prompter/follow/matcher";
import { splitParagraphs } from "../../src/trainers/prompter/texts/reading-text";
import { SPEECH_ROLES } from "../../src/trainers/prompter/texts/roles";

const PHRASE_WORDS = 4;
const REPEATS = 3;

/**
 * Reads a text of that many words aloud, a phrase at a time. Gives the milliseconds of the match at the
 * dearest place; of each place's repeats the middle one counts.
 */
export function matchPhrases(wordCount: number): number {
  const speeches = SPEECH_ROLES.flatMap(({ scenes }) => scenes.map(({ text }) => text));
  const words = (speeches.join("\n").match(/\S+\s*/g) ?? []).slice(0, wordCount);
  const paragraphs = splitParagraphs(words.join(""));
  let state = FOLLOW_START;
  let dearest = 0;
  for (let said = PHRASE_WORDS; said <= words.length; said += PHRASE_WORDS) {
    const heard = words.slice(0, said).join("");
    const before = state;
    const costs = Array.from({ length: REPEATS }, () => {
      const start = performance.now();
      state = advanceFollow(before, paragraphs, heard, 0);
      return performance.now() - start;
    });
    dearest = Math.max(dearest, costs.sort((a, b) => a - b)[1] ?? 0);
  }
  if (state.index < paragraphs.length - 2) throw new Error("The reader was lost.");
  return dearest;
}
