/*
 * Reads, records and remembers the visit streak. An answer to a read or to a visit is normalized
 * and then kept in three places: the cache entry of the token, a cache entry for the latest
 * streak, and a persisted copy. Peeking goes through these in the same order, so something can be
 * shown while a request is still running or after a restart. Acknowledging a reward only tells the
 * server.
 */
import * as v from "valibot";
import {
  peekCached,
  persistResponseCopy,
  putCached,
  readPersistedCopy,
} from "../../core/api/cache";
import { ask, cachedRead, isNativeSession, send } from "../endpoint";
import { visitStreakCacheKey } from "../keys";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "../readers";
import { normalizeVisitRitual, type VisitRitual } from "./rituals";

/**
 * Offsets are counted in days from 0, and the end is not included: the first single day runs from
 * 0 to 1.
 */
interface VisitStreakSegment {
  fromOffset: number;
  toOffset: number;
  days: number;
  filled: boolean;
}

/** The days in a row on which the person opened the app, and the way to the next reward. */
export interface VisitStreak {
  /** The server's day, "2026-03-09". */
  today: string;
  /** This was the first visit of the day. */
  isNewDay: boolean;
  streak: number;
  longestStreak: number;
  phaseTarget: 7 | 14 | 30 | 90 | 180 | 365;
  daysToReward: number;
  completedLadder: boolean;
  rewardAlreadyEarned: boolean;
  pendingRitualAchievementCode: string | null;
  pendingRitual: VisitRitual | null;
  segments: VisitStreakSegment[];
}

/**
 * Null marks an entry that is no object, so that it gets no place among the segments.
 */
function readSegment(value: unknown): VisitStreakSegment | null {
  if (typeof value !== "object" || value === null) return null;
  const segment = asRecord(value);
  return {
    fromOffset: numberValue(segment.fromOffset) ?? 0,
    toOffset: numberValue(segment.toOffset) ?? 0,
    days: numberValue(segment.days) ?? 1,
    filled: segment.filled === true,
  };
}

/**
 * Serves the server's answer, the native snapshot and the stored copy alike, and gives each gap a
 * default. Flags count only when they are true itself, so 1 becomes false. The target 7 is missing
 * from the list because it is also the fallback: 7 and 21 both end as 7.
 */
export function normalizeVisitStreak(value: unknown): VisitStreak {
  const answer = asRecord(value);
  return {
    today: stringValue(answer.today) ?? "",
    isNewDay: answer.isNewDay === true,
    streak: numberValue(answer.streak) ?? 0,
    longestStreak: numberValue(answer.longestStreak) ?? 0,
    phaseTarget: oneOf(numberValue(answer.phaseTarget), [14, 30, 90, 180, 365]) ?? 7,
    daysToReward: numberValue(answer.daysToReward) ?? 0,
    completedLadder: answer.completedLadder === true,
    rewardAlreadyEarned: answer.rewardAlreadyEarned === true,
    pendingRitualAchievementCode: stringValue(answer.pendingRitualAchievementCode) ?? null,
    pendingRitual: normalizeVisitRitual(answer.pendingRitual),
    segments: listOf(answer.segments, readSegment),
  };
}

/** A renewed token must not blank the streak, so the last one also lies under a name of its own. */
const LATEST = "latest";
const LATEST_KEY = `visit-streak:${LATEST}`;
const STORAGE_KEY = "sanvel.visitStreak.v1";
/**
 * Given to both cache entries, but not to the persisted copy.
 */
const TTL_MS = 90_000;

const streaks = cachedRead({
  key: visitStreakCacheKey,
  ttlMs: TTL_MS,
  load: async (token) => {
    const answer = await ask(token, "GET /v1/me/visit-streak");
    // A web session gets the streak as the answer itself; a native one finds it under visitStreak
    // and has it checked first.
    if (!isNativeSession(token)) return keep(token, normalizeVisitStreak(answer));
    // Imported on demand, so a web session does not load the native schemas for this.
    const { nativeVisitSnapshotSchema } = await import("../native/facade");
    // Throws on a misfit, before keep could overwrite the last good streak.
    const snapshot = v.parse(nativeVisitSnapshotSchema, asRecord(answer).visitStreak);
    return keep(token, normalizeVisitStreak(snapshot));
  },
});

/**
 * Puts the streak under the token as well, because recordVisit does not pass through the loader;
 * without that, getVisitStreak could still give the streak from before the visit.
 */
function keep(token: string, streak: VisitStreak): VisitStreak {
  streaks.put(token, streak);
  putCached(LATEST_KEY, streak, TTL_MS);
  persistResponseCopy(STORAGE_KEY, LATEST, streak);
  return streak;
}

export const getVisitStreak = (token: string): Promise<VisitStreak> => streaks.get(token);

/** Today counts from now on. */
export const recordVisit = async (token: string): Promise<VisitStreak> =>
  keep(token, normalizeVisitStreak(await ask(token, "POST /v1/me/visit")));

/**
 * Stored data may have any shape. Without a numeric streak it is refused, since normalizing it
 * would show a streak of 0 as if it were known.
 */
const readCopy = (stored: unknown) =>
  typeof asRecord(stored).streak === "number" ? normalizeVisitStreak(stored) : null;

/**
 * The token's own entry comes first, as the others may be older. Undefined means that nothing is
 * known, and the caller may then show optimisticVisitStreak.
 */
export function peekVisitStreak(token: string): VisitStreak | undefined {
  const cached = streaks.peek(token) ?? peekCached<VisitStreak>(LATEST_KEY);
  return cached ?? readPersistedCopy(STORAGE_KEY, LATEST, readCopy) ?? undefined;
}

/** What the first visit of all will bring, to show before the server has said so. */
export const optimisticVisitStreak = (today = ""): VisitStreak => ({
  today,
  isNewDay: true,
  streak: 1,
  longestStreak: 1,
  phaseTarget: 7,
  daysToReward: 6,
  segments: Array.from({ length: 7 }, (_, day) => ({
    fromOffset: day,
    toOffset: day + 1,
    days: 1,
    filled: day === 0,
  })),
  completedLadder: false,
  rewardAlreadyEarned: false,
  pendingRitualAchievementCode: null,
  pendingRitual: null,
});

/** The reward was seen and is not shown again. */
export async function ackVisitRitual(token: string, code: string): Promise<void> {
  // No kept streak is changed here; the next recorded visit brings one without the pending ritual.
  await send(token, "POST /v1/me/visit/ritual/ack", { code });
}
