/*
 * Puts chooseT10 and helloSkipRollout through tables of cases. Each row changes a few fields of
 * one newcomer who would otherwise get the two-take run, so a row shows what those changes alone
 * do to the choice.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { memoryStorage } from "../../core/util/testing";
import { chooseT10, helloSkipRollout } from "./choose-run";

// A new storage for each case, so a run begun in one row isn't found by the next.
beforeEach(() => void vi.stubGlobal("localStorage", memoryStorage()));

const BEGUN = {
  v9: ["sanvel.first-run-v9.v1:anna", '{"stage":"speak","startedAt":1}'],
  t10: ["sanvel.first-run-t10:anna", "{}"],
} as const;
/**
 * Shuts everybody out of the rollout, so a true result must come from the saved run.
 */
const NOBODY = { percent: 0 };

test.each<[Partial<Parameters<typeof chooseT10>[0]> & { begun?: "v9" | "t10" }, boolean]>([
  [{}, true],
  [{ t10Config: null }, true],
  [{ t10Config: { percent: "100" } }, true],
  [{ t10Config: undefined }, false],
  [{ t10Config: { percent: null } }, false],
  [{ t10Config: { platforms: ["ios"] } }, false],
  [{ platform: "ios", begun: "t10" }, false],
  [{ t10Config: NOBODY, begun: "t10" }, true],
  [{ t10Config: NOBODY, begun: "t10", replay: true }, false],
  [{ wow: false, begun: "t10" }, false],
  [{ begun: "v9" }, false],
  [{ begun: "v9", replay: true }, true],
  [{ reoffer: true }, false],
  [{ guest: true }, false],
])("with %o the run has two takes: %s", ({ begun, ...changes }, isT10) => {
  if (begun) localStorage.setItem(BEGUN[begun][0], BEGUN[begun][1]);
  // An empty config has no percent and therefore lets everybody in.
  const newcomer = { accountId: "anna", t10Config: {}, wow: true, replay: false };
  expect(chooseT10({ ...newcomer, platform: "telegram", ...changes })).toBe(isT10);
});

test.each([
  [undefined, undefined],
  [50, true],
  [{ percent: null }, true],
  [{ percent: 150 }, true],
  [{ percent: "" }, false],
  [{ percent: "all" }, false],
])("the experiment's config %o gives %s", (config, isIn) => {
  expect(helloSkipRollout("anna", config)).toBe(isIn);
});
