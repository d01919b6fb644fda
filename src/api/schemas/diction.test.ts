/*
 * Tests that a card's diction fields are taken whole or not at all, and that a card can be read
 * back from the key of its opening.
 */
import { expect, test } from "vitest";
import { parseDictionDrawKey, parseDictionFields, tongueOpenIdempotencyKey } from "./diction";

const card = {
  dictionLevel: 2,
  dictionGoal: "Чёткое «р»",
  dictionParts: ["Карл у Клары", "украл кораллы"],
  dictionPace: "steady",
  dictionRepetitions: 3,
  dictionCue: "В «Карл»: не глотайте «р».",
  dictionOrder: 40,
};

test("a card has all of its diction fields or none", () => {
  expect(parseDictionFields({ ...card, dictionGoal: " Чёткое «р» ", id: "1" })).toEqual(card);
  // 25 parts are one too many, a blank part is empty once trimmed, and "normal" is a practice
  // tempo, not a card's own pace.
  for (const wrong of [
    { dictionParts: Array(25).fill("Карл") },
    { dictionParts: ["Карл", "  "] },
    { dictionPace: "normal" },
    { dictionOrder: undefined },
  ]) {
    expect(parseDictionFields({ ...card, ...wrong })).toEqual({});
  }
});

const ID = "0F8B9C3E-1D2A-4B5C-8D6E-7F8091A2B3C4";

// The id is in capitals to show that ids come back in lower case. The `native` form takes nothing
// but such an id, hence null for "c1".
test.each([
  [tongueOpenIdempotencyKey("c1", "2026-12-19"), "c1"],
  [tongueOpenIdempotencyKey("c1", "2026-12-19", ID), "c1"],
  [tongueOpenIdempotencyKey(ID, "2026-12-19"), ID.toLowerCase()],
  [`native:${ID}:tongue:${ID}:2026-12-19`, ID.toLowerCase()],
  [`native:${ID}:tongue:c1:2026-12-19`, null],
  ["tongue:c1", null],
  ["spin:c1:2026-12-19", null],
])("%s opened the card %s", (key, opened) => {
  expect(parseDictionDrawKey(key)).toBe(opened);
});
