/*
 * Talks to the league endpoints and turns their loosely typed answers into the view types below.
 * Loading, joining and leaving go through askLeague and then readLeagueState, so the caller gets
 * the whole new state each time. The outline of an answer is checked first and throws if it is
 * wrong; the read functions then take the parts one by one, with a default, a null or a dropped
 * list entry for what is missing. Hiding and reporting send a request and return nothing. The last
 * helpers sort errors by their code.
 */
import { send } from "../../api/endpoint";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "../../api/readers";
import { DEFAULT_NICKNAME } from "../../api/trainers/league-nickname";
import {
  divisionName,
  LEAGUE_REPEATABLE_CAP,
  LEAGUE_REQUIRED_DAYS,
} from "../../api/trainers/league-rules";
import { ApiRequestError, isApiError } from "../../core/api/errors";

export interface LeagueRow {
  rank: number;
  nickname: string;
  points: number;
  isYou: boolean;
  /** Stands for another member, to hide or report them. */
  ref?: string | null;
}

export interface LeagueWeek {
  /** "not_member", "starts_next_week", "waiting" or "active"; a later server may know more. */
  status: string;
  closesAt: string;
  /** "2026-Q1" */
  seasonKey: string;
  /** 0 when the server didn't say. */
  seasonWeek: number;
  seasonWeeks: number;
  group?: {
    division: number;
    divisionName: string;
    /** With those who are hidden. */
    size: number;
    /** How many of the top places move up. */
    promotes: number;
    /**
     * Rows without a rank or points are dropped, so there can be fewer than size.
     */
    rows: LeagueRow[];
  } | null;
  you?: {
    rank: number;
    points: number;
    breakdown: Record<"day" | "attempt" | "duel" | "level" | "friend", number>;
    today: { points: number; repeatableCap: number };
  } | null;
  waiting?: { copy: string; needed: number; members: number } | null;
}

export interface LeagueView {
  rulesVersion: number;
  week: LeagueWeek;
  /**
   * Also null when the status is neither of the two below.
   */
  member?: {
    status: "active" | "excluded";
    nickname: string;
    nicknameIsDefault: boolean;
    division: number;
    divisionName: string;
    /** A day or a moment: since then a new member's points count. */
    countsFrom: string;
  } | null;
  lastWeek?: {
    rank: number;
    size: number;
    points: number;
    promoted: boolean;
    division: number;
    divisionName: string;
  } | null;
  eligibility: { canJoin: boolean; blocks?: string[]; practiceDays: number; requiredDays: number };
  emblems: { seasonKey: string; earned: boolean; weeksWithPoints: number }[];
  documents?: { rules?: { documentVersion?: string | number } };
}

/**
 * Takes the form of a failed request with status 502, so code that handles ApiRequestError covers
 * a malformed answer too.
 */
const unexpected = (part: string) =>
  new ApiRequestError(502, `Unexpected league payload: ${part}`, "LEAGUE_SHAPE");

/** Without its outline an answer is refused. What lies deeper and lacks a number is left out. */
export function readLeagueState(payload: unknown): LeagueView {
  const { rulesVersion, week, eligibility, emblems } = asRecord(payload);
  // These four checks come before any part is read. Nothing replaces a missing outline, whereas
  // the parts further in have their fallbacks.
  if (typeof rulesVersion !== "number") throw unexpected("rulesVersion");
  if (typeof asRecord(week).status !== "string") throw unexpected("week");
  if (typeof asRecord(eligibility).canJoin !== "boolean") throw unexpected("eligibility");
  if (!Array.isArray(emblems)) throw unexpected("emblems");
  const { member, lastWeek, documents } = asRecord(payload);
  return {
    rulesVersion,
    week: readWeek(asRecord(week)),
    member: readMember(asRecord(member)),
    lastWeek: readLastWeek(asRecord(lastWeek)),
    eligibility: readEligibility(asRecord(eligibility)),
    emblems: listOf(emblems, (emblem) => {
      const { seasonKey, earned, weeksWithPoints } = asRecord(emblem);
      const key = stringValue(seasonKey);
      // A missing count becomes 0 and the emblem stays, whereas without a seasonKey the callback
      // gives no object and the emblem is left out.
      const weeks = numberValue(weeksWithPoints) ?? 0;
      return key && { seasonKey: key, earned: earned === true, weeksWithPoints: weeks };
    }),
    documents: { rules: { documentVersion: readVersion(documents) } },
  };
}

type Sent = Record<string, unknown>;

function readWeek({ group, you, waiting, ...week }: Sent): LeagueWeek {
  const { copy, needed, members } = asRecord(waiting);
  // The text decides whether there is a waiting part at all; the numbers alone don't make one.
  const waitingCopy = stringValue(copy);
  // readLeagueState has already checked that status is a string. It isn't narrowed further, so a
  // status this client doesn't know still reaches the caller.
  return {
    status: String(week.status),
    closesAt: stringValue(week.closesAt) ?? "",
    seasonKey: stringValue(week.seasonKey) ?? "",
    seasonWeek: numberValue(week.seasonWeek) ?? 0,
    seasonWeeks: numberValue(week.seasonWeeks) ?? 0,
    group: readGroup(asRecord(group)),
    you: readOwnPlace(asRecord(you)),
    waiting: waitingCopy
      ? {
          copy: waitingCopy,
          needed: numberValue(needed) ?? 0,
          members: numberValue(members) ?? 0,
        }
      : null,
  };
}

/**
 * Shared by the group, the member and last week. Without a division it takes 1, and without a name
 * it derives one from the number: division 3 alone gives 3 and divisionName(3).
 */
function readDivision({ division, divisionName: name }: Sent) {
  const id = numberValue(division) ?? 1;
  return { division: id, divisionName: stringValue(name) ?? divisionName(id) };
}

function readGroup(group: Sent): LeagueWeek["group"] {
  if (!Array.isArray(group.rows)) return null;
  const rows = listOf(group.rows, (row): LeagueRow | null => {
    const { rank, nickname, points, isYou, ref } = asRecord(row);
    const [place, score] = [numberValue(rank), numberValue(points)];
    // The check is for undefined and not for a falsy value, so a score of 0 doesn't drop the row.
    if (place === undefined || score === undefined) return null;
    const name = stringValue(nickname) ?? DEFAULT_NICKNAME;
    return {
      rank: place,
      nickname: name,
      points: score,
      isYou: isYou === true,
      ref: stringValue(ref) ?? null,
    };
  });
  // size falls back to the rows as they were sent, not to those that could be read: 30 sent with 2
  // unreadable give size 30 and 28 rows.
  return {
    ...readDivision(group),
    size: numberValue(group.size) ?? group.rows.length,
    promotes: numberValue(group.promotes) ?? 0,
    rows,
  };
}

function readOwnPlace(you: Sent): LeagueWeek["you"] {
  const [rank, points] = [numberValue(you.rank), numberValue(you.points)];
  // Rank and points are needed together. Gaps in the breakdown and in today's points become 0, and
  // a missing cap takes the app's own rule.
  if (rank === undefined || points === undefined) return null;
  const [from, today] = [asRecord(you.breakdown), asRecord(you.today)];
  return {
    rank,
    points,
    breakdown: {
      day: numberValue(from.day) ?? 0,
      attempt: numberValue(from.attempt) ?? 0,
      duel: numberValue(from.duel) ?? 0,
      level: numberValue(from.level) ?? 0,
      friend: numberValue(from.friend) ?? 0,
    },
    today: {
      points: numberValue(today.points) ?? 0,
      repeatableCap: numberValue(today.repeatableCap) ?? LEAGUE_REPEATABLE_CAP,
    },
  };
}

function readMember(member: Sent): LeagueView["member"] {
  const status = oneOf(member.status, ["active", "excluded"]);
  // An unknown status reads as no membership, so callers have just the two known ones to handle.
  if (!status) return null;
  return {
    status,
    nickname: stringValue(member.nickname) ?? DEFAULT_NICKNAME,
    nicknameIsDefault: member.nicknameIsDefault === true,
    ...readDivision(member),
    countsFrom: stringValue(member.countsFrom) ?? "",
  };
}

function readLastWeek(week: Sent): LeagueView["lastWeek"] {
  const [rank, size] = [numberValue(week.rank), numberValue(week.size)];
  const points = numberValue(week.points);
  // One missing number drops the whole result, as rank, size and points have no sensible default
  // here.
  if (rank === undefined || size === undefined || points === undefined) return null;
  return { rank, size, points, promoted: week.promoted === true, ...readDivision(week) };
}

const readEligibility = (eligibility: Sent): LeagueView["eligibility"] => ({
  canJoin: eligibility.canJoin === true,
  blocks: listOf(eligibility.blocks, stringValue),
  practiceDays: numberValue(eligibility.practiceDays) ?? 0,
  requiredDays: numberValue(eligibility.requiredDays) ?? LEAGUE_REQUIRED_DAYS,
});

function readVersion(documents: unknown): string | number | undefined {
  const { documentVersion } = asRecord(asRecord(documents).rules);
  // The version keeps its type, number or text, so whoever uses it must accept both, and undefined
  // as well.
  return typeof documentVersion === "number" ? documentVersion : stringValue(documentVersion);
}

async function askLeague(...call: Parameters<typeof send>): Promise<unknown> {
  const response = await send(...call);
  // A 204 has no body, and json() would reject on it.
  return response.status === 204 ? null : response.json();
}

export const getLeague = async (token: string) =>
  readLeagueState(await askLeague(token, "GET /v1/league"));

/** Without a nickname the server gives one. */
export const joinLeague = async (
  token: string,
  body: { acceptRules: true; adult: true; nickname: string | null },
) => readLeagueState(await askLeague(token, "POST /v1/league/join", body));

export const leaveLeague = async (token: string) =>
  readLeagueState(await askLeague(token, "POST /v1/league/leave"));

/** Null goes back to the one that the server gave. */
export async function saveLeagueNickname(token: string, nickname: string | null) {
  const saved = asRecord(await askLeague(token, "PUT /v1/league/nickname", { nickname }));
  // Here a missing nickname is an error and isn't replaced by DEFAULT_NICKNAME, which would pass
  // for the name that was saved.
  if (typeof saved.nickname !== "string") throw unexpected("nickname");
  return { nickname: saved.nickname, isDefault: saved.isDefault === true };
}

/** Somebody of the group, or the other side of a duel. */
export type SafetyTarget = { ref: string } | { duelId: string };
export type LeagueReportReason = "nickname" | "cheating" | "other";

export async function hideLeagueMember(token: string, target: SafetyTarget): Promise<void> {
  await send(token, "POST /v1/league/blocks", target);
}

export async function unhideDuelMember(token: string, duelId: string): Promise<void> {
  // The id becomes part of the path, so it is escaped: "a/b" goes out as "a%2Fb" and stays one
  // segment.
  await send(token, `DELETE /v1/league/blocks/duels/${encodeURIComponent(duelId)}`);
}

export async function reportLeagueMember(
  token: string,
  target: SafetyTarget,
  reason: LeagueReportReason,
  comment?: string | null,
): Promise<void> {
  // Spreading an empty or missing comment adds nothing, so the key is left out instead of going as
  // null or an empty text.
  await send(token, "POST /v1/league/reports", { ...target, reason, ...(comment && { comment }) });
}

export const isFeatureOff = (error: unknown): boolean =>
  isApiError(error, { code: "FEATURE_DISABLED" });

/** Why the server refused a nickname; null when it failed for anything else. */
export const nicknameRejection = (error: unknown): string | null =>
  isApiError(error, { code: "INVALID_NICKNAME" })
    ? (stringValue(error.payload?.reason) ?? "characters")
    : null;

/** What keeps somebody from joining, as codes of `LEAGUE_BLOCK_COPY`. */
export const joinBlocks = (error: unknown): string[] =>
  isApiError(error, { code: "LEAGUE_JOIN_BLOCKED" })
    ? listOf(error.payload?.blocks, stringValue)
    : [];
