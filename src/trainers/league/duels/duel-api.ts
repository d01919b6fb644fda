/*
 * Sends the requests for duels, matchmaking and consent to the rules, and checks each payload
 * before a caller gets it. Answers of the first protocol have a few fields checked by hand and
 * fail with an ApiRequestError; full views, lists and tickets of the newer calls go through
 * schemas that throw on a mismatch. Begun rounds and most tickets also report the server's time,
 * which countdowns can rely on. Submitting a round gives back no score: it announces the saved
 * practice, and the duel has to be fetched again for the result.
 */
import * as v from "valibot";
import { askCoach } from "../../../api/coach/coach-endpoint";
import { ask, send } from "../../../api/endpoint";
import { asRecord, stringValue } from "../../../api/readers";
import {
  confirmRequestSchema,
  currentTicketSchema,
  DUEL_GAMES,
  type DuelAttemptBody,
  type DuelDeviceAnswer,
  type DuelGame,
  type DuelList,
  type DuelListRow,
  type DuelRulesDocument,
  type DuelView,
  duelListSchema,
  duelRulesSchema,
  duelViewSchema,
  type JoinRequest,
  joinRequestSchema,
  type MatchmakingTicket,
  matchmakingTicketSchema,
} from "../../../api/schemas/duels";
import { notifyPracticeSaved } from "../../../core/api/cache";
import { ApiRequestError, isApiError } from "../../../core/api/errors";
import { noteServerTime } from "../../../core/server-time";
import { holdSession } from "../../../core/session/hold-session";

/*
 * Friends' duels were there first, and their answers are read leniently. Those of the second protocol
 * are checked in full: one field too many could be an answer that nobody may see yet.
 */

export type DuelProtocol = "v1" | "v2";

/** Friends' duels, as the first protocol tells of them: they may lack what was added later. */
export type FirstDuelView = Omit<DuelView, "source" | "opponentKind"> &
  Partial<Pick<DuelView, "source" | "opponentKind">>;
/**
 * Code that takes both protocols has to expect source and opponentKind to be undefined.
 */
export type AnyDuelView = DuelView | FirstDuelView;
/**
 * Rows of the first protocol have no issuedAt or deadline in their type at all, while source and
 * opponentKind are merely optional.
 */
export type FirstDuelRow = Omit<DuelListRow, "issuedAt" | "deadline" | "source" | "opponentKind"> &
  Partial<Pick<DuelListRow, "source" | "opponentKind">>;
export type AnyDuelRow = DuelListRow | FirstDuelRow;

export interface DuelGames {
  games: { id: string; title: string }[];
  usedToday: number;
  perDay: number;
}

/**
 * A payload of the wrong shape is reported like a failed request, so duelErrorCode can tell it by
 * DUEL_SHAPE.
 */
const unexpected = (part: string) =>
  new ApiRequestError(502, `Unexpected duel payload: ${part}`, "DUEL_SHAPE");

/**
 * The null check is needed because typeof null is also "object". Arrays pass as well.
 */
const isObject = (value: unknown) => typeof value === "object" && value !== null;

/**
 * Looks at these four fields only and returns the payload itself, so whatever else the server sent
 * is kept and unchecked.
 */
function checkDuelView(payload: unknown): FirstDuelView {
  const { id, status, expiresAt, you } = asRecord(payload);
  if (typeof id !== "string" || typeof status !== "string") throw unexpected("view");
  if (typeof expiresAt !== "string" || !isObject(you)) throw unexpected("you");
  return payload as FirstDuelView;
}

/** A round is handed out with the answer, which so tells the server's time. */
function checkBegunDuel(payload: unknown): FirstDuelView {
  const duel = checkDuelView(payload);
  noteServerTime(stringValue(asRecord(duel.attempt).issuedAt));
  return duel;
}

/**
 * Checks that a score is there without returning it; an answer without one makes the submission
 * fail.
 */
const readScore = (payload: unknown, part: string) => {
  if (!isObject(asRecord(payload).score)) throw unexpected(part);
};

/**
 * Keeps an id within its own path segment: "a/b" becomes "a%2Fb".
 */
const pathOf = (id: string) => encodeURIComponent(id);

export async function getDuelGames(token: string): Promise<DuelGames> {
  const payload = await ask(token, "GET /v1/duels/games");
  if (!Array.isArray(asRecord(payload).games)) throw unexpected("games");
  return payload as DuelGames;
}

export async function listDuels(token: string): Promise<{ duels: FirstDuelRow[] }> {
  const payload = await ask(token, "GET /v1/duels");
  if (!Array.isArray(asRecord(payload).duels)) throw unexpected("list");
  return payload as { duels: FirstDuelRow[] };
}

/** The new duel comes with its round: play begins at once. So it does with the next two. */
export const createDuel = async (token: string, game: string) =>
  checkBegunDuel(await ask(token, "POST /v1/duels", { game }));

export const acceptDuel = async (token: string, id: string) =>
  checkBegunDuel(await ask(token, `POST /v1/duels/${pathOf(id)}/accept`));

export const rematchDuel = async (token: string, id: string) =>
  checkBegunDuel(await ask(token, `POST /v1/duels/${pathOf(id)}/rematch`));

export const getDuel = async (token: string, id: string) =>
  checkDuelView(await ask(token, `GET /v1/duels/${pathOf(id)}`));

/**
 * A mismatch throws valibot's own error, not an ApiRequestError, so duelErrorCode gives null for
 * it.
 */
export const getDuelV2 = async (token: string, id: string): Promise<DuelView> =>
  v.parse(duelViewSchema, await ask(token, `GET /v2/duels/${pathOf(id)}`));

export const listDuelsV2 = async (token: string): Promise<DuelList> =>
  v.parse(duelListSchema, await ask(token, "GET /v2/duels"));

export async function submitDuelAnswers(
  token: string,
  id: string,
  answers: DuelDeviceAnswer[],
  protocol: DuelProtocol = "v1",
): Promise<void> {
  // The protocol changes only the path; both answers get the same check for a score.
  const call = `POST /${protocol}/duels/${pathOf(id)}/answers` as const;
  readScore(await ask(token, call, { answers }), "answers");
  // Comes last, so a failed request or an answer without a score announces nothing.
  notifyPracticeSaved();
}

/**
 * Ninety seconds, given as the time limit of the attempt call alone.
 */
const JUDGING_MS = 90_000;

export async function submitDuelAttempt(
  token: string,
  id: string,
  body: DuelAttemptBody,
  protocol: DuelProtocol = "v1",
): Promise<void> {
  const call = `POST /${protocol}/duels/${pathOf(id)}/attempt` as const;
  readScore(await askCoach(token, call, body, { timeoutMs: JUDGING_MS }), "attempt");
  notifyPracticeSaved();
}

/**
 * Parsing comes before the clock is noted, so a malformed ticket cannot shift the server's time.
 */
function readTicket(payload: unknown): MatchmakingTicket {
  const ticket = v.parse(matchmakingTicketSchema, payload);
  noteServerTime(ticket.serverNow);
  return ticket;
}

const MATCHMAKING = "/v1/duel-matchmaking";

/** With the same `clientRequestId` it is the same search, however often it is sent. */
export const joinMatchmaking = async (token: string, request: JoinRequest) =>
  readTicket(await ask(token, `POST ${MATCHMAKING}`, v.parse(joinRequestSchema, request)));

export const getCurrentMatchmaking = async (token: string) =>
  v.parse(currentTicketSchema, await ask(token, `GET ${MATCHMAKING}/current`));

/**
 * Both actions answer with the ticket in its new state, so callers replace the old one with the
 * result.
 */
export const matchmakingAction = async (
  token: string,
  ticketId: string,
  action: "resolve" | "cancel",
) => readTicket(await ask(token, `POST ${MATCHMAKING}/${pathOf(ticketId)}/${action}`));

/**
 * Answers with a duel and not with a ticket, so it is held to the strict view schema.
 */
export const startMatchmakingDuel = async (token: string, ticketId: string): Promise<DuelView> =>
  v.parse(duelViewSchema, await ask(token, `POST ${MATCHMAKING}/${pathOf(ticketId)}/start`));

export const confirmMatchmaking = async (token: string, ticketId: string, duelId: string) => {
  // The body is checked before anything is sent; a duelId that does not fit throws without a
  // request.
  const body = v.parse(confirmRequestSchema, { duelId });
  return readTicket(await ask(token, `POST ${MATCHMAKING}/${pathOf(ticketId)}/confirm`, body));
};

const RULES_DOCUMENT = "duel_rules";

/** Null for anything but the rules that this version knows. */
export function parseDuelRules(value: unknown): DuelRulesDocument | null {
  const rules = v.safeParse(duelRulesSchema, value);
  return rules.success ? rules.output : null;
}

/**
 * Unknown fields are dropped, not refused. The source may be absent, so such a consent still
 * parses and then fails the test for the user's own.
 */
const consentsSchema = v.object({
  items: v.array(
    v.object({
      documentType: v.string(),
      documentVersion: v.string(),
      accepted: v.boolean(),
      source: v.optional(v.unknown()),
    }),
  ),
});

export async function duelRulesAccepted(token: string, version: string): Promise<boolean> {
  // Called before the request goes out, since the session can change during the wait; the answer
  // then passes through the function it returned.
  const sameSession = holdSession(token);
  const answer = sameSession(
    await ask(token, `GET /v1/me/consents?documentType=${RULES_DOCUMENT}`),
  );
  const consents = v.safeParse(consentsSchema, answer);
  // False would mean that the rules are not accepted. An unreadable answer says nothing about
  // that, so it throws.
  if (!consents.success) throw new Error("DUEL_CONSENTS_SHAPE");
  // Takes the first entry for the rules and ignores later ones. It counts only if the user gave
  // it, it is accepted and the version is exactly the one asked for, so a new version needs a new
  // consent.
  const own = consents.output.items.find(({ documentType }) => documentType === RULES_DOCUMENT);
  return own?.source === "user" && own.accepted && own.documentVersion === version;
}

export async function acceptDuelRules(token: string, rules: DuelRulesDocument): Promise<boolean> {
  const { version, title, paragraphs } = rules;
  // Stops before anything is sent if there is no version, title or text that could have been
  // agreed to.
  if (!version || !title || paragraphs.length === 0) throw new Error("DUEL_RULES_UNAVAILABLE");
  const sameSession = holdSession(token);
  await send(token, "POST /v1/me/consents", {
    source: "user",
    documents: [{ documentType: RULES_DOCUMENT, documentVersion: version, accepted: true }],
  });
  // Checks the session once more between saving the consent and reading it back.
  sameSession();
  // The result is what the server now holds, not an assumption that the saving worked.
  return duelRulesAccepted(token, version);
}

/**
 * Compares strictly with the known games, so a caller can narrow an unknown value, such as a route
 * parameter, to DuelGame.
 */
export const isDuelGame = (value: unknown): value is DuelGame =>
  DUEL_GAMES.some((game) => game === value);

/** Why the server said no to a duel; null when it failed for anything else. */
export const duelRefusalCode = (error: unknown): string | null =>
  isApiError(error, { code: "DUEL_REFUSED" })
    ? (stringValue(error.payload?.refusal) ?? "closed")
    : null;

/**
 * Gives the code of whatever request error came up, DUEL_CLOSED for instance; other errors and
 * errors without a code give null.
 */
export const duelErrorCode = (error: unknown): string | null =>
  error instanceof ApiRequestError ? (error.code ?? null) : null;
