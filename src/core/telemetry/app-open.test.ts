/*
 * Pins how a start parameter becomes an entry and a target, and which campaigns are sent to the
 * server. Both work without a page or a network, as the sender is handed in.
 */
import { expect, test, vi } from "vitest";
import { entryAttribution, makeTrafficSourceReporter } from "./app-open";

test.each([
  [[undefined], { entry: "direct" }],
  [["site__main"], { entry: "site", target: "site" }],
  [["topic_Night-7"], { entry: "friend", target: "topic" }],
  [["duel__42"], { entry: "other", target: "duel" }],
  [["LM_guide"], { entry: "lead", target: "lm" }],
  [["courses"], { entry: "bot_link", target: "courses" }],
  [["Привет"], { entry: "other" }],
  [["n_0a1b", "trainer__night"], { entry: "bot_tracked", target: "trainer" }],
  [["n_0a1b", undefined], { entry: "bot_tracked" }],
  [["trainer", undefined, "week_sanvel"], { entry: "week_sanvel", target: "trainer" }],
] as const)("whoever comes with %j is counted as %j", ([start, resolved, src], attribution) => {
  expect(entryAttribution(start, resolved, src)).toEqual(attribution);
});

test("a campaign is reported once for each profile", () => {
  // Every sending fails, yet the repeated report below isn't sent again: a source is noted before
  // its sending ends.
  const send = vi.fn().mockRejectedValue(new Error("offline"));
  const report = makeTrafficSourceReporter(send);
  // Not current, so it is neither sent nor noted, and the third report still goes out.
  report("anna", "token", "tga_spring", false);
  report("anna", "token", "trainer", true);
  report("anna", "token", "tga_spring", true);
  report("anna", "token", "tga_spring", true);
  report("boris", "other token", "tga_spring", true);
  expect(send.mock.calls).toEqual([
    ["token", "tga_spring"],
    ["other token", "tga_spring"],
  ]);
});
