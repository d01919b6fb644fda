import { asRecord, numberValue, stringValue } from "../../api/readers";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";

/* What somebody has already seen of a week, so that it is celebrated and counted up once. */

const CELEBRATED_KEY = "sanvel.home.weekGoalReward.v1";
const MINUTES_KEY = "sanvel.home.minutesSeen.v1";

/** The first day of the week whose goal was celebrated last. */
export const readCelebratedWeek = (token: string): string | null =>
  readStoredJson(subjectKey(CELEBRATED_KEY, token), stringValue) ?? null;

export const writeCelebratedWeek = (token: string, weekStart: string) =>
  writeStoredJson(subjectKey(CELEBRATED_KEY, token), weekStart);

/** Null for another week than the one that was seen. */
export function readMinutesSeen(token: string, weekStart: string): number | null {
  const seen = readStoredJson(subjectKey(MINUTES_KEY, token), asRecord);
  return seen.week === weekStart ? (numberValue(seen.minutes) ?? null) : null;
}

export const writeMinutesSeen = (token: string, weekStart: string, minutes: number) =>
  writeStoredJson(subjectKey(MINUTES_KEY, token), { week: weekStart, minutes });
