import { send } from "../../api/endpoint";
import { asRecord, listOf, stringValue } from "../../api/readers";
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
  seasonWeek: number;
  seasonWeeks: number;
  group?: {
    division: number;
    divisionName: string;
    /** With those who are hidden. */
    size: number;
    /** How many of the top places move up. */
    promotes: number;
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

/** Only its outline is checked; what lies deeper is as the server sent it. */
export interface LeagueView {
  rulesVersion: number;
  week: LeagueWeek;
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

const unexpected = (part: string) =>
  new ApiRequestError(502, `Unexpected league payload: ${part}`, "LEAGUE_SHAPE");

export function readLeagueState(payload: unknown): LeagueView {
  const { rulesVersion, week, eligibility, emblems } = asRecord(payload);
  if (typeof rulesVersion !== "number") throw unexpected("rulesVersion");
  if (typeof asRecord(week).status !== "string") throw unexpected("week");
  if (typeof asRecord(eligibility).canJoin !== "boolean") throw unexpected("eligibility");
  if (!Array.isArray(emblems)) throw unexpected("emblems");
  return payload as LeagueView;
}

async function askLeague(...call: Parameters<typeof send>): Promise<unknown> {
  const response = await send(...call);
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
  await send(token, `DELETE /v1/league/blocks/duels/${encodeURIComponent(duelId)}`);
}

export async function reportLeagueMember(
  token: string,
  target: SafetyTarget,
  reason: LeagueReportReason,
  comment?: string | null,
): Promise<void> {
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
