/*
 * Pairs accounts that search for the same game, using one list of tickets shared by all of them. A
 * ticket goes from searching to ready once a duel has been opened for it, then to started, or it
 * ends as cancelled or expired. No timer runs: each request on a stored ticket first calls moveOn
 * to catch up with the clock, and repeated resolve calls do the matching. Two people start by both
 * confirming, while a bot's opponent starts through its own route.
 */
import { randomUUID } from "node:crypto";
import * as v from "valibot";
import {
  DUEL_SEARCH_SEC,
  type JoinRequest,
  joinRequestSchema,
  type MatchmakingTicket,
} from "../../src/api/schemas/duels";
import { type Call, readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { allowance, duelById, issue, openDuel, opponentOf, sideOf, viewOf } from "./duels";
import { areApart } from "./league-members";

type EndReason = Extract<MatchmakingTicket, { state: "cancelled" }>["reason"];

/** Times are in ms. Whoever has stopped asking is gone, and meets nobody. */
interface Ticket extends JoinRequest {
  id: string;
  accountId: string;
  createdAt: number;
  /**
   * Renewed by resolve alone. Reading the current ticket does not count as asking.
   */
  askedAt: number;
  state: MatchmakingTicket["state"];
  reason: EndReason | null;
  /**
   * Null until a match is made. Two paired tickets carry the same id, and that is their only link.
   */
  duelId: string | null;
  /**
   * Holds 0 until the ticket is ready, and is read only in that state.
   */
  readyDeadline: number;
  isConfirmed: boolean;
}

const SEARCH_MS = DUEL_SEARCH_SEC * 1000;
const PRESENCE_MS = 12_000;
const CONFIRM_MS = 20_000;
const BOT_WAITS_MS = 60_000;
const KEPT_TICKETS = 200;

const iso = (ms: number) => new Date(ms).toISOString();
const isActive = ({ state }: Ticket) => state === "searching" || state === "ready";

/** Finds somebody who looks for the same game at the same time, and a bot when nobody does. */
export const duelMatchmaking = defineFamily({
  name: "duel-matchmaking",
  shared: () => ({ tickets: [] as Ticket[] }),
  routes(app, service) {
    const tickets = () => duelMatchmaking.shared(service).tickets;
    const ticketIn = (c: Call, account: Account) => {
      const id = c.req.param("id");
      const own = tickets().find((one) => one.id === id && one.accountId === account.id);
      return own ?? refuse(404, "TICKET_NOT_FOUND");
    };

    app.get("/v1/duel-matchmaking/current", (c) => {
      const account = service.account(c);
      const own = tickets().findLast(({ accountId }) => accountId === account.id);
      // Catches up first, so that a search or a match whose time has passed is not shown as
      // active.
      if (own) moveOn(service, own);
      const isShown = own && (isActive(own) || own.state === "started");
      return c.json({ ticket: isShown ? answerOf(service, own, account) : null });
    });

    app.post("/v1/duel-matchmaking", async (c) => {
      const account = service.account(c);
      const wanted = v.safeParse(joinRequestSchema, await readBody(c));
      if (!wanted.success) refuse(400, "JOIN_INVALID");
      const own = tickets().filter(({ accountId }) => accountId === account.id);
      const { clientRequestId } = wanted.output;
      // A repeated join gets its first ticket back, before the feature and the daily limit are
      // checked. Otherwise a retry could cancel the very search it began.
      const known = own.find((one) => one.clientRequestId === clientRequestId);
      if (known) return c.json(answerOf(service, known, account));

      if (!service.isOn(account, "duel_matchmaking_v1")) refuse(403, "FEATURE_DISABLED");
      const { usedToday, perDay } = allowance(service, account);
      if (usedToday >= perDay) refuse(409, "DUEL_REFUSED", { refusal: "daily_limit" });
      // Somebody has one search, on whatever device they began it.
      for (const one of own.filter(isActive)) end(service, one, "cancelled", "cancelled");

      const now = service.now();
      const ticket: Ticket = {
        ...wanted.output,
        id: randomUUID(),
        accountId: account.id,
        createdAt: now,
        askedAt: now,
        state: "searching",
        reason: null,
        duelId: null,
        readyDeadline: 0,
        isConfirmed: false,
      };
      tickets().push(ticket);
      // The list is in order of creation, so the oldest tickets go first. With 201 tickets one is
      // removed; below the limit the count is negative, which splice takes as 0.
      tickets().splice(0, tickets().length - KEPT_TICKETS);
      return c.json(answerOf(service, ticket, account));
    });

    app.post("/v1/duel-matchmaking/:id/resolve", (c) => {
      const account = service.account(c);
      const ticket = ticketIn(c, account);
      // This has to come before askedAt is renewed. The other way round, a search that had already
      // lapsed would look fresh again.
      moveOn(service, ticket);
      ticket.askedAt = service.now();
      if (ticket.state === "searching") findOpponent(service, ticket, account);
      return c.json(answerOf(service, ticket, account));
    });

    app.post("/v1/duel-matchmaking/:id/cancel", (c) => {
      const account = service.account(c);
      const ticket = ticketIn(c, account);
      moveOn(service, ticket);
      if (isActive(ticket)) end(service, ticket, "cancelled", "cancelled");
      return c.json(answerOf(service, ticket, account));
    });

    app.post("/v1/duel-matchmaking/:id/confirm", async (c) => {
      const account = service.account(c);
      const ticket = ticketIn(c, account);
      const { duelId } = await readBody(c);
      moveOn(service, ticket);
      // Checks that the client confirms the match it was shown, since the ticket may belong to
      // another duel or to none.
      if (duelId !== ticket.duelId) refuse(409, "DUEL_MISMATCH");
      if (ticket.state === "ready") {
        ticket.isConfirmed = true;
        const peer = peerOf(service, ticket);
        // The first to confirm only leaves a mark, and the second starts both. A bot has no
        // ticket, so a match with one never begins here.
        if (peer?.isConfirmed) begin(service, [ticket, peer]);
      }
      return c.json(answerOf(service, ticket, account));
    });

    app.post("/v1/duel-matchmaking/:id/start", (c) => {
      const account = service.account(c);
      const ticket = ticketIn(c, account);
      moveOn(service, ticket);
      const duel = duelById(service, ticket.duelId ?? "");
      if (!duel?.bot) refuse(409, "BOT_REQUIRED");
      // A repeated start finds the ticket already started, skips this, and gets the same duel
      // without a new deadline.
      if (ticket.state === "ready") begin(service, [ticket]);
      if (ticket.state !== "started") refuse(409, "TICKET_OVER");
      return c.json(viewOf(service, duel, account));
    });
  },
});

/** What has happened to a ticket by the time alone. */
function moveOn(service: Service, ticket: Ticket): void {
  const now = service.now();
  // Someone who waits for a bot is given the search time plus 12 seconds since last asking. Being
  // matched with a person needs a request within the last 12 seconds.
  if (ticket.state === "searching" && now > ticket.askedAt + SEARCH_MS + PRESENCE_MS) {
    end(service, ticket, "expired", "presence_expired");
  }
  if (ticket.state === "ready" && now > ticket.readyDeadline) {
    end(service, ticket, "expired", "ready_expired");
  }
}

function findOpponent(service: Service, ticket: Ticket, account: Account): void {
  const now = service.now();
  const { game } = ticket;
  // Goes through the tickets from the oldest, so whoever has waited longest is met first. Nothing
  // here awaits, so no other request can take the same ticket between the check and the match.
  for (const other of duelMatchmaking.shared(service).tickets) {
    if (other.state !== "searching" || other.game !== game) continue;
    const peer = service.accounts().find(({ id }) => id === other.accountId);
    if (!peer || peer === account || now > other.askedAt + PRESENCE_MS) continue;
    if (areApart(account, peer)) continue;
    const duel = openDuel(service, {
      game,
      challenger: peer,
      opponent: account,
      source: "matchmaking",
    });
    // Both tickets get the same deadline. If now is 100 s, each side has until 120 s to confirm.
    for (const one of [ticket, other]) meet(one, duel.id, now + CONFIRM_MS);
    return;
  }
  // A bot is offered only when the full search time since createdAt has passed without a person.
  if (now < ticket.createdAt + SEARCH_MS) return;
  const duel = openDuel(service, {
    game,
    challenger: account,
    source: "matchmaking",
    bot: ticket.botLevel,
  });
  meet(ticket, duel.id, now + BOT_WAITS_MS);
}

function meet(ticket: Ticket, duelId: string, readyDeadline: number): void {
  Object.assign(ticket, { state: "ready", duelId, readyDeadline } satisfies Partial<Ticket>);
}

/**
 * The check on duelId matters: without it, two tickets that both still have null would count as a
 * pair.
 */
const peerOf = (service: Service, { id, duelId }: Ticket) =>
  duelMatchmaking
    .shared(service)
    .tickets.find((other) => duelId && other.duelId === duelId && other.id !== id);

function begin(service: Service, both: Ticket[]): void {
  const duel = duelById(service, both[0]?.duelId ?? "");
  if (!duel) return;
  // Only now do the rounds run and count towards the daily allowance. A match that was never begun
  // costs nobody a duel.
  issue(service, duel, "challenger");
  if (!duel.bot) issue(service, duel, "opponent");
  for (const ticket of both) ticket.state = "started";
}

/** The other side of a pair that never began is free again, and told so. */
function end(
  service: Service,
  ticket: Ticket,
  state: "cancelled" | "expired",
  reason: EndReason,
): void {
  const peer = peerOf(service, ticket);
  Object.assign(ticket, { state, reason } satisfies Partial<Ticket>);
  const duel = duelById(service, ticket.duelId ?? "");
  // A duel that is still open would otherwise outlive its tickets. One that is already closed
  // keeps its status and time.
  if (duel?.status === "open") {
    duel.status = "cancelled";
    duel.closedAt = service.now();
  }
  if (peer && isActive(peer)) {
    // When the time to confirm runs out, both sides get the same reason, even one that had
    // confirmed. In the other cases the peer learns that its opponent is gone.
    const itsReason = reason === "ready_expired" ? reason : "opponent_unavailable";
    Object.assign(peer, { state: "expired", reason: itsReason } satisfies Partial<Ticket>);
  }
}

/**
 * Builds the answer for the ticket's present state. An ended ticket gets its reason but no
 * opponent, and from ready onwards the duel and the opponent must still exist, or the request is
 * refused.
 */
function answerOf(service: Service, ticket: Ticket, account: Account): MatchmakingTicket {
  const { id, game, botLevel, createdAt, state } = ticket;
  const search = {
    id,
    game,
    botLevel,
    createdAt: iso(createdAt),
    serverNow: service.isoNow(),
    deadline: iso(createdAt + SEARCH_MS),
  };
  if (state === "searching") return { ...search, state, pollAfterMs: 1000 };
  if (state === "cancelled" || state === "expired") {
    return { ...search, state, reason: ticket.reason ?? "cancelled" };
  }
  const duel = duelById(service, ticket.duelId ?? "") ?? refuse(404, "DUEL_NOT_FOUND");
  const opponent =
    opponentOf(service, duel, sideOf(duel, account)) ?? refuse(409, "OPPONENT_UNAVAILABLE");
  const found = { ...search, duelId: duel.id, opponent };
  if (state === "started") return { ...found, state };
  return {
    ...found,
    state,
    readyDeadline: iso(ticket.readyDeadline),
    ownConfirmed: ticket.isConfirmed,
    peerConfirmed: peerOf(service, ticket)?.isConfirmed ?? false,
  };
}
