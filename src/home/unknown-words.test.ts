import { expect, test } from "vitest";
import { EVENT_TYPE_LABELS } from "./calendar/events";
import { STORY_SECTIONS, storyCoverGradient, storyHue } from "./stories/sections";

test("a server's word that every object knows is an unknown word like any other", () => {
  const lookUp = (word: string) => [
    EVENT_TYPE_LABELS[word],
    STORY_SECTIONS[word],
    storyHue(word),
    storyCoverGradient(word),
  ];
  for (const word of ["constructor", "__proto__"]) expect(lookUp(word)).toEqual(lookUp("newer"));
});
