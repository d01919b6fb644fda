import { expect, test } from "vitest";
import type { ScreenKey } from "../../core/screen-key";
import { mayCelebrate } from "./rituals";

test.each<[ScreenKey, { isCovered?: boolean }, boolean]>([
  ["home", {}, true],
  ["profile", {}, true],
  ["home", { isCovered: true }, false],
  // Its entry, the countdown, the recording, the wait and the result are all one screen.
  ["trainer", {}, false],
  ["support", {}, false],
])("on %s with %o a celebration may come: %s", (screen, around, expected) => {
  expect(mayCelebrate({ screen, isCovered: false, ...around })).toBe(expected);
});
