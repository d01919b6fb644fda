import { expect, test } from "vitest";
import type { ScreenKey } from "../../core/screen-key";
import { mayCelebrate } from "./rituals";

test.each<[ScreenKey, { isAllowed?: boolean; isCovered?: boolean }, boolean]>([
  ["home", {}, true],
  ["profile", {}, true],
  ["home", { isCovered: true }, false],
  // Its entry, the countdown, the recording and the wait are all one screen.
  ["trainer", {}, false],
  ["trainer", { isAllowed: true }, true],
  ["trainer", { isAllowed: true, isCovered: true }, false],
  ["support", {}, false],
])("on %s with %o a celebration may come: %s", (screen, around, expected) => {
  expect(mayCelebrate({ screen, isAllowed: false, isCovered: false, ...around })).toBe(expected);
});
