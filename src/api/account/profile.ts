/*
 * Reads a person's progress, awards, theme and invitations, and reports practice and consents to
 * the server. Statistics and gamification are cached reads whose loaders fill gaps with defaults,
 * so screens get complete objects. Reporting a take clears those caches together with related
 * ones, which makes the next read ask anew. Functions differ in how they fail: some swallow errors
 * and give undefined or false, while invitations tell a disabled feature from a malformed answer.
 * Launch consents are remembered on the device by account and document version.
 */
import * as v from "valibot";
import { invalidateCache, notifyPracticeSaved } from "../../core/api/cache";
import { isApiError } from "../../core/api/errors";
import { runIfNativeRouteExists } from "../../core/api/native-routes";
import { holdSession } from "../../core/session/hold-session";
import { accountScopedKey, resolveSession } from "../../core/session/scope";
import { readStoredText, writeStoredText } from "../../core/storage";
import { clamp } from "../../core/util/clamp";
import { ask, cachedRead, jsonOrNull, prefetch, send } from "../endpoint";
import {
  gamificationCacheKey,
  notificationsCacheKey,
  practiceProgressCacheKey,
  profileStatsCacheKey,
} from "../keys";
import { normalizeRitual, type RitualOutcome } from "../practice/rituals";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "../readers";
import { type InvitesSummary, invitesSummarySchema } from "../schemas/invites";
import { THEME_PREFERENCES, type ThemePreference } from "../start/member";

/**
 * Serves as both the type and the reading list: a name added here becomes a field of
 * `ProfileStats` and is read from the answer, with 0 as its default.
 */
const STAT_COUNTS = [
  "streak",
  "freeMissRemaining",
  "practiceDays",
  "practiceDaysThisWeek",
  "practicesCompleted",
  "practicesThisWeek",
  "knowledgeCompleted",
  "knowledgeTotal",
  "coursesCompleted",
  "coursesTotal",
  "lessonsCompleted",
  "lessonsTotal",
  "ticketsOpen",
  "phaseProgress",
  "courseProgress",
] as const;

/** What a person has done so far, counted. */
export interface ProfileStats extends Record<(typeof STAT_COUNTS)[number], number> {
  /** Days that the present stretch of the way takes. */
  phase: 7 | 30 | 90 | 180;
  goalPercent: number;
  focusKey: "work" | "public" | "personal";
  goalEpoch: string;
}

function normalizeProfileStats(value: unknown): ProfileStats {
  const answer = asRecord(value);
  // Goes through the fixed names, not the answer's own keys, so unknown fields are left behind and
  // no count is undefined.
  const counts = STAT_COUNTS.map((name) => [name, numberValue(answer[name]) ?? 0]);
  const epoch = stringValue(answer.goalEpoch);
  // The epoch is asked only when `focusKey` is no usable text. So an epoch of "public" alone gives
  // the focus "public", while an unknown `focusKey` gives "work" whatever the epoch says.
  const focusKey = oneOf(stringValue(answer.focusKey) ?? epoch, ["public", "personal"]) ?? "work";
  return {
    ...(Object.fromEntries(counts) as Record<(typeof STAT_COUNTS)[number], number>),
    phase: oneOf(numberValue(answer.phase), [30, 90, 180]) ?? 7,
    goalPercent: clamp(numberValue(answer.goalPercent) ?? 0, 0, 100),
    focusKey,
    goalEpoch: epoch ?? focusKey,
  };
}

const stats = cachedRead({
  key: profileStatsCacheKey,
  load: async (token) => normalizeProfileStats(await ask(token, "GET /v1/me/stats")),
});
export const getProfileStats = (token: string): Promise<ProfileStats> => stats.get(token);
export const peekProfileStats = (token: string) => stats.peek(token);
/**
 * For changes made outside this module that affect the counts; `reportCoachProgress` uses it too.
 */
export const invalidateProfileStats = (token: string) =>
  invalidateCache(profileStatsCacheKey(token));

interface GamificationRank {
  key: string;
  title: string;
  minXp: number;
  ordinal: number;
}

export interface GamificationAchievement {
  code: string;
  title: string;
  description: string;
  category: string;
  comingSoon: boolean;
  sortOrder: number;
  imageUrl: string;
  unlocked: boolean;
  unlockedAt: string | null;
  xpReward: number;
}

/** Points, rank and awards. */
export interface Gamification {
  totalXp: number;
  rank: GamificationRank;
  nextRank: GamificationRank | null;
  /**
   * Null when the server gives no number, which is different from 0 points left to go.
   */
  xpToNextRank: number | null;
  achievements: GamificationAchievement[];
  /** What this person's invitations carry. */
  referralCode: string;
}

/**
 * Stands in when the answer has no readable rank, so `rank` is never null, while `nextRank` may
 * be.
 */
const FIRST_RANK: GamificationRank = { key: "novice", title: "Новичок", minXp: 0, ordinal: 0 };

/**
 * Key and title are both required. For the present rank the null is replaced by `FIRST_RANK`; for
 * the next one it is kept and means that none is known.
 */
function readRank(value: unknown): GamificationRank | null {
  const rank = asRecord(value);
  const key = stringValue(rank.key);
  const title = stringValue(rank.title);
  if (!key || !title) return null;
  return {
    key,
    title,
    minXp: numberValue(rank.minXp) ?? 0,
    ordinal: numberValue(rank.ordinal) ?? 0,
  };
}

/**
 * The `&&` chain gives an empty text or undefined when code or title is lacking, and `listOf`
 * leaves such entries out. That explains the odd return type.
 */
function readAchievement(value: unknown): GamificationAchievement | "" | undefined {
  const achievement = asRecord(value);
  const code = stringValue(achievement.code);
  const title = stringValue(achievement.title);
  return (
    code &&
    title && {
      code,
      title,
      description: stringValue(achievement.description) ?? "",
      category: stringValue(achievement.category) ?? "general",
      comingSoon: achievement.comingSoon === true,
      sortOrder: numberValue(achievement.sortOrder) ?? 0,
      imageUrl: stringValue(achievement.imageUrl) ?? `/achievements/${code}.svg`,
      unlocked: achievement.unlocked === true,
      unlockedAt: stringValue(achievement.unlockedAt) ?? null,
      xpReward: numberValue(achievement.xpReward) ?? 0,
    }
  );
}

const gamification = cachedRead({
  key: gamificationCacheKey,
  // Both ranks go through the same reader, and an award that can't be read costs only itself, not
  // the whole answer.
  load: async (token): Promise<Gamification> => {
    const answer = asRecord(await ask(token, "GET /v1/me/gamification"));
    return {
      totalXp: numberValue(answer.totalXp) ?? 0,
      rank: readRank(answer.rank) ?? FIRST_RANK,
      nextRank: readRank(answer.nextRank),
      xpToNextRank: numberValue(answer.xpToNextRank) ?? null,
      achievements: listOf(answer.achievements, readAchievement),
      referralCode: stringValue(answer.referralCode) ?? "",
    };
  },
});
export const getGamification = (token: string): Promise<Gamification> => gamification.get(token);
export const peekGamification = (token: string) => gamification.peek(token);

/**
 * The statistics are fetched ahead without a condition, gamification only through the native route
 * check. Nothing is returned, so the caller can't wait for either.
 */
export function prefetchProfileWave1(token: string): void {
  prefetch(() => getProfileStats(token));
  void runIfNativeRouteExists(token, "/v1/me/gamification", () => getGamification(token));
}

/** An award that was earned and not shown yet. */
export interface AchievementEvent {
  id: string;
  code: string;
  title: string;
  description: string;
  unlockedAt: string;
}

export async function listAchievementEvents(token: string): Promise<AchievementEvent[]> {
  const { events } = asRecord(await ask(token, "GET /v1/me/achievement-events"));
  // Unlike other readers here, this one has no defaults: an event without one of its five texts is
  // left out as a whole.
  return listOf(events, (value) => {
    const event = asRecord(value);
    const id = stringValue(event.id);
    const code = stringValue(event.code);
    const title = stringValue(event.title);
    const description = stringValue(event.description);
    const unlockedAt = stringValue(event.unlockedAt);
    return (
      id &&
      code &&
      title &&
      description &&
      unlockedAt && { id, code, title, description, unlockedAt }
    );
  });
}

export async function ackAchievementEvent(token: string, eventId: string): Promise<void> {
  // The id comes from the server's list and is encoded to stay a single path segment. The list
  // isn't cached, so nothing has to be cleared.
  await send(token, `POST /v1/me/achievement-events/${encodeURIComponent(eventId)}/ack`, {});
}

/** Tells the server of an analysed take. Gives what it earned, if anything; never fails. */
export async function reportCoachProgress(
  token: string,
  { scenarioId, fillerCount }: { scenarioId: string; fillerCount: number },
): Promise<RitualOutcome | undefined> {
  try {
    // If this send fails, the code goes straight to the catch: no cache is cleared and no listener
    // is told.
    const response = await send(token, "POST /v1/me/coach-progress", { scenarioId, fillerCount });
    // The caches are cleared before the body is read. The take is already accepted by then, so
    // even an unreadable body leaves no old points, notifications or progress behind.
    invalidateCache(gamificationCacheKey(token));
    invalidateCache(notificationsCacheKey(token));
    invalidateProfileStats(token);
    invalidateCache(practiceProgressCacheKey(token));
    // Comes after the clearing, so that whoever reloads on this signal doesn't get the old cached
    // values.
    notifyPracticeSaved();
    return normalizeRitual(asRecord(await response.json()).ritual);
  } catch {
    // Undefined covers both a failed request and an unreadable answer, so callers can't conclude
    // from it that the take wasn't recorded.
    return undefined;
  }
}

/**
 * Null stands for no choice as well as for a theme name that this app doesn't know.
 */
const readTheme = (answer: unknown) =>
  oneOf(asRecord(answer).themePreference, THEME_PREFERENCES) ?? null;

export const getThemePreference = async (token: string): Promise<ThemePreference | null> =>
  readTheme(await ask(token, "GET /v1/me/theme"));

/**
 * If the server accepts but doesn't name a known theme, the theme that was sent is given back. A
 * failed request rejects, so the caller can undo its change.
 */
export const updateThemePreference = async (
  token: string,
  themePreference: ThemePreference,
): Promise<ThemePreference> =>
  readTheme(await ask(token, "PUT /v1/me/theme", { themePreference })) ?? themePreference;

/** Says who invited this person. False when that doesn't count. */
export async function claimReferral(token: string, code: string): Promise<boolean> {
  try {
    await send(token, "POST /v1/me/referral/claim", { code });
    return true;
  } catch {
    // A lost connection gives false just like a refused code, so false doesn't prove that the code
    // is bad.
    return false;
  }
}

/**
 * "disabled" carries no summary, so callers have to check `kind` before they read one.
 */
export type InvitesResult = { kind: "disabled" } | { kind: "ready"; summary: InvitesSummary };

/**
 * A class of its own lets callers tell a broken answer from a failed request with `instanceof`.
 */
export class InvitesMalformedError extends Error {
  override name = "InvitesMalformedError";

  constructor() {
    super("Malformed invites summary");
  }
}

export async function fetchInvites(token: string): Promise<InvitesResult> {
  let response: Response;
  try {
    response = await send(token, "GET /v1/me/invites");
  } catch (error) {
    // Only a 404 means that the feature is off. Other errors go on to the caller, so an outage
    // doesn't look like a disabled feature.
    if (isApiError(error, { status: 404 })) return { kind: "disabled" };
    throw error;
  }
  // A body that isn't JSON also ends in the malformed error, because the schema gets null in its
  // place.
  const parsed = v.safeParse(invitesSummarySchema, await jsonOrNull(response));
  if (!parsed.success) throw new InvitesMalformedError();
  return { kind: "ready", summary: parsed.output };
}

/** The version of the legal documents that people agree to. */
export const LEGAL_VERSION = "1.1";

/**
 * Sent together and all marked as accepted. A refusal that the person gave earlier is kept by the
 * server, as the profile tests show.
 */
const LAUNCH_CONSENTS = ["terms", "privacy", "marketing_opt_in_shown", "marketing_notifications"];

/** Once for each account on this device: what using the phone app agrees to. */
export async function acceptLaunchConsents(token: string): Promise<{ ok: true; cached: boolean }> {
  // Taken before the request, because the account may change while the answer is on its way.
  const sameSession = holdSession(token);
  const key = accountScopedKey("sanvel.legal.accepted", resolveSession(token));
  // The stored value is the version, not a plain flag. With "1.1" stored nothing is sent; after a
  // change of `LEGAL_VERSION` the comparison fails and the consents go out once more.
  if (readStoredText(key) === LEGAL_VERSION) return { ok: true, cached: true };

  const documents = LAUNCH_CONSENTS.map((documentType) => ({
    documentType,
    documentVersion: LEGAL_VERSION,
    accepted: true,
  }));
  await send(token, "POST /v1/me/consents", { documents });
  // Written only after a successful send and only if the session still holds. Otherwise no mark is
  // left, and the next launch sends the consents again.
  if (!sameSession.isOver()) writeStoredText(key, LEGAL_VERSION);
  return { ok: true, cached: false };
}
