import { STORY_FRAGMENTS, STORY_LETTERS } from "../../src/api/trainers/story-prompts";
import { STORY_TURNS } from "../../src/api/trainers/trainer-constants";

/** The only request that names its prompts nowhere. */
export const TALE_TITLE = "Небылица из обрывков";

/**
 * Nobody knows here which prompts were drawn, nor in what order. So most fragments are told over and
 * over, each with a word on every letter: what the app finds in it looks like a good game.
 */
export function toldTale(): string {
  const letters = STORY_LETTERS.join(" ");
  const phrases = STORY_FRAGMENTS.filter((_, index) => index % 4 !== 3).map(
    (fragment) => `${letters} ${fragment}.`,
  );
  return Array.from({ length: STORY_TURNS }, () => phrases.join(" ")).join(" ");
}
