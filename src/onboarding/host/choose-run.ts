/*
 * Decides which first run an account gets and whether it has the wow look. Remote configs are read
 * as unknown values, reduced to a percent, and handed to isInRollout with the experiment's name
 * and the account. chooseT10 then weighs that result against the kind of run asked for and against
 * what the device has saved.
 */
import { asRecord } from "../../api/readers";
import { firstRunWowState } from "../../api/start/launch-switches";
import { readStoredText } from "../../core/storage";
import { isInRollout } from "../../ui/fnv1a";
import type { FirstRunPlatform } from "../shared/run-platform";
import { loadV9FirstRunState } from "../shared/v9-state";
import { T10_STATE_KEY_PREFIX } from "../two-take/saved-run-key";

/* Which first run somebody gets, and in which look. */

export interface WowLook {
  on: boolean;
  consentInMicSheet: boolean;
}

/** Everybody without a `percent`; nobody with one that is no number. */
function rolloutPercent(config: unknown): number {
  // The default replaces a missing percent but not null: null goes on to the next line and becomes
  // 0, while "25" becomes 25.
  const { percent = 100 } = asRecord(config);
  return typeof percent === "number" || typeof percent === "string" ? Number(percent) : 0;
}

export function readWowLook(accountId: string): WowLook {
  const { on: isSwitchedOn, config } = firstRunWowState();
  const on = isSwitchedOn && isInRollout("firstrun_wow", accountId, rolloutPercent(config));
  // Needs the look itself and a literal true; a string such as "true" doesn't count.
  return { on, consentInMicSheet: on && asRecord(config).consentInMicSheet === true };
}

function t10RolloutOn(accountId: string, platform: FirstRunPlatform, config: unknown) {
  // An undefined config means off, but null passes and is then read as a config without a percent.
  if (config === undefined || platform !== "telegram") return false;
  const { platforms } = asRecord(config);
  // A list without telegram shuts everybody out, an empty one too. A value that is no array sets
  // no limit.
  if (Array.isArray(platforms) && !platforms.includes("telegram")) return false;
  return isInRollout("firstrun_t10", accountId, rolloutPercent(config));
}

/** Undefined without a config. Unlike above, a `percent` of another type means everybody. */
function experiment(name: string, accountId: string, config: unknown): boolean | undefined {
  // Keeps "no config" apart from false, which means the account was left out.
  if (config === undefined) return undefined;
  const { percent } = asRecord(config);
  const isGiven = typeof percent === "number" || typeof percent === "string";
  return isInRollout(name, accountId, isGiven ? Number(percent) : 100);
}

export const helloSkipRollout = (accountId: string, config: unknown) =>
  experiment("hello_skip", accountId, config);
export const firstRunQuizRollout = (accountId: string, config: unknown) =>
  experiment("firstrun_quiz", accountId, config);

/** Whether it is the two-take run. A run that was begun is finished as it began. */
export function chooseT10(question: {
  accountId: string;
  platform: FirstRunPlatform;
  t10Config?: unknown;
  wow: boolean;
  reoffer?: boolean;
  guest?: boolean;
  replay: boolean;
}): boolean {
  const { accountId, platform, t10Config, wow, reoffer, guest, replay } = question;
  // Stands before the look at storage, so without wow even a begun two-take run isn't chosen.
  if (reoffer || !wow) return false;
  const isInT10 = t10RolloutOn(accountId, platform, t10Config);
  // A replay goes by the rollout alone; saved runs of either kind have no say.
  if (replay) return isInT10;
  if (guest) return false;
  // Any non-empty saved text counts, unparsed. It outranks the rollout, so lowering the percent to
  // 0 doesn't take a begun run away.
  if (platform === "telegram" && readStoredText(T10_STATE_KEY_PREFIX + accountId)) return true;
  // Somebody with a saved v9 state stays out of the two-take run, though the rollout would let
  // them in.
  return isInT10 && !loadV9FirstRunState(accountId);
}
