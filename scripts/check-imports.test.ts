import { expect, test } from "vitest";
import { importFault } from "./check-imports";

test.each([
  ["home/HomeScreen", "ui/kit/Button", undefined],
  ["core/session/scope", "api/flags", "a lower layer imports from an upper one"],
  ["home/HomeScreen", "app/navigation", "a lower layer imports from an upper one"],
  ["home/HomeScreen", "practice/tiles", undefined],
  ["home/HomeScreen", "practice/hub/parts/Tile", "reaches into another feature's subfolder"],
  ["app/screens/lazy-screens", "practice/hub/PracticeHubScreen", undefined],
  ["ui/kit/Button", "dev/kit/Bars", "a lower layer imports from an upper one"],
  ["home/today/Card", "home/copy/texts", undefined],
  ["trainers/impromptu/Round", "trainers/framework/round/Frame", undefined],
  [
    "trainers/impromptu/Round",
    "trainers/retell/parts/Text",
    "reaches into another feature's subfolder",
  ],
  ["home/HomeScreen", "trainers/framework/round/Frame", "reaches into another feature's subfolder"],
])("%s may import %s: %s", (from, to, fault) => {
  expect(importFault(from, to)).toBe(fault);
});
