/*
 * Checks that a word from the server doesn't pick up something inherited from Object.prototype
 * when it is looked up among labels and sections.
 */
import { expect, test } from "vitest";
import { EVENT_TYPE_LABELS } from "./calendar/events";
import { STORY_SECTIONS, storyCoverGradient, storyHue } from "./stories/sections";

test('words like "constructor" from the server are treated as unknown', () => {
  const lookUp = (word: string) => [
    EVENT_TYPE_LABELS[word],
    STORY_SECTIONS[word],
    storyHue(word),
    storyCoverGradient(word),
  ];
  // "newer" is the ordinary unknown word that the others must match.
  for (const word of ["constructor", "__proto__"]) expect(lookUp(word)).toEqual(lookUp("newer"));
});
