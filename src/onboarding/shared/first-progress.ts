import { asRecord } from "../../api/readers";
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { DAY_MS } from "../../core/app-day";
import { readStoredJson, sessionStorageOrNull, writeStoredJson } from "../../core/storage";
import { countAnalysisFillers } from "../../voice/feedback/achievement-links";

/** The award that the first phrase has unlocked. */
export interface FirstReward {
  code: string;
  title: string;
}

export interface FirstProgress {
  scenarioId: string;
  fillerCount: number;
}

/** A guest's first result, kept until there is an account to earn its award. */
export interface GuestProgress extends FirstProgress {
  accountId: string;
  at: number;
}

const GUEST_PROGRESS_KEY = "sanvel.first-run.guest-progress";
const GUEST_PROGRESS_MS = DAY_MS;
const MAX_FILLERS = 24;

export const firstProgressOf = (analysis: CoachAnalysis): FirstProgress => ({
  scenarioId: SELF_INTRO_SCENARIO_ID,
  fillerCount: Math.min(MAX_FILLERS, countAnalysisFillers(analysis)),
});

function parkGuestProgress(record: GuestProgress | null): void {
  writeStoredJson(GUEST_PROGRESS_KEY, record, sessionStorageOrNull());
}

/** Another account's record stays where it is. */
export function takeGuestProgress(accountId: string, now: number): GuestProgress | null {
  function readFresh(stored: unknown) {
    const { at, ...rest } = asRecord(stored);
    return typeof at === "number" && now - at < GUEST_PROGRESS_MS ? { at, rest } : null;
  }
  const parked = readStoredJson(GUEST_PROGRESS_KEY, readFresh, sessionStorageOrNull());
  if (parked?.rest.accountId !== accountId) return null;

  parkGuestProgress(null);
  const { scenarioId, fillerCount } = parked.rest;
  const isWhole = typeof scenarioId === "string" && typeof fillerCount === "number";
  return isWhole ? { scenarioId, fillerCount, accountId, at: parked.at } : null;
}

/** Reports the first take, and gives the award that it has unlocked. */
export async function reportFirstRunProgress(plan: {
  progress: FirstProgress;
  accountId: string;
  /** A guest's report may be refused; it is made again after the sign-in. */
  waitsForSignIn: boolean;
  now: number;
  report: (progress: FirstProgress) => Promise<{ achievementsUnlocked: FirstReward[] } | undefined>;
}): Promise<FirstReward | null> {
  const { progress, accountId, waitsForSignIn, now, report } = plan;
  if (waitsForSignIn) parkGuestProgress({ ...progress, accountId, at: now });
  const answer = await report(progress);
  if (waitsForSignIn && answer) takeGuestProgress(accountId, now);
  const award = answer?.achievementsUnlocked[0];
  return award ? { code: award.code, title: award.title } : null;
}
