/*
 * Pins down the names of levels, the lines that say what opens them, and the cases in which a
 * trainer's content isn't locked at all.
 */
import { expect, test } from "vitest";
import { levelName, TOP_LEVEL } from "../../api/trainers/level-keys";
import { challengeLockedLine, shownTrainerLevel, trainerLevelLockLabel } from "./locks";

test.each([
  [6, undefined, "Мастер"],
  [6, TOP_LEVEL, "Гуру"],
  [9, TOP_LEVEL, "Гуру"],
  [-3, undefined, "Старт"],
  [3.9, undefined, "Свободно"],
  [Number.NaN, undefined, "Старт"],
])("level %s on the scale up to %s is called %s", (level, scaleTop, name) => {
  expect(levelName(level, scaleTop)).toBe(name);
});

// Having 7 where 5 are needed is clamped and reads as 5 of 5.
test("says what opens a level and its challenge", () => {
  expect(trainerLevelLockLabel(3)).toBe("Откроется на 3 уровне · Свободно");
  expect(challengeLockedLine({ label: "Темы", have: 7, need: 5 }, 4)).toBe(
    "Темы: 5 из 5 — потом испытание",
  );
  expect(challengeLockedLine(null, 4)).toBe("Задания 4 уровня — потом испытание");
});

test("levels lock nothing in the diction deck, and nowhere while they are off or unknown", () => {
  expect(shownTrainerLevel("speech", 4, true)).toBe(4);
  expect(shownTrainerLevel("speech", 4, false)).toBeNull();
  expect(shownTrainerLevel("speech", null, true)).toBeNull();
  expect(shownTrainerLevel("tongue", 4, true)).toBeNull();
});
