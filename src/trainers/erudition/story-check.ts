import { normalizeRu, stemRu } from "../../core/stem-ru";

/* Finds the phrases of a tall tale in what somebody said. */

/** The phrase begins on the letter and holds the fragment. */
export interface StoryTask {
  letter: string;
  fragment: string;
}

interface StoryWord {
  word: string;
  stem: string;
  startsSentence: boolean;
}

/** So many words may stand between those of the fragment, or follow it before the letter's word. */
const REACH = 3;

/**
 * Says for each task whether its phrase was heard. They count in the order of the tasks; what is
 * not `allowed` is not looked for.
 */
export function checkStoryPhrases(
  tasks: readonly StoryTask[],
  allowed: readonly boolean[],
  transcript: string,
): boolean[] {
  const words = wordsOfStory(transcript);
  let cursor = 0;
  return tasks.map(({ letter, fragment }, index) => {
    const found = allowed[index] ? findFragment(words, cursor, fragment) : null;
    if (!found) return false;
    const end = found.at(-1) ?? 0;
    let start = found[0] ?? 0;
    while (start > cursor && !words[start]?.startsSentence) start -= 1;
    const first = normalizeRu(letter);
    const hasLetter = words
      .slice(start, end + REACH + 1)
      .some(({ word }, offset) => word.startsWith(first) && !found.includes(start + offset));
    if (hasLetter) cursor = end + 1;
    return hasLetter;
  });
}

function wordsOfStory(transcript: string): StoryWord[] {
  const words: StoryWord[] = [];
  let startsSentence = true;
  for (const piece of transcript.split(/\s+/)) {
    const word = normalizeRu(piece);
    if (word) {
      words.push({ word, stem: stemRu(word), startsSentence });
      startsSentence = false;
    }
    if (/[.!?…]/.test(piece)) startsSentence = true;
  }
  return words;
}

/** Where the fragment's words stand, or null. */
function findFragment(words: readonly StoryWord[], from: number, fragment: string) {
  const [first, ...rest] = fragment.split(/\s+/).map(stemRu).filter(Boolean);
  if (!first) return null;
  for (let start = from; start < words.length; start += 1) {
    if (words[start]?.stem !== first) continue;
    const found = [start];
    for (const stem of rest) {
      const next = (found.at(-1) ?? start) + 1;
      const offset = words.slice(next, next + REACH).findIndex((word) => word.stem === stem);
      if (offset < 0) break;
      found.push(next + offset);
    }
    if (found.length === rest.length + 1) return found;
  }
  return null;
}
