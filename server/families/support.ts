/*
 * Holds each account's support tickets with their threads, and writes the answers to them. No
 * timer runs: a user's message sets a due time on the thread, and the answer is added when a later
 * call to `ticketsOf` finds that time reached. Routes for a single ticket go through `find`, which
 * brings the tickets up to date before their state is checked. New tickets and replies both end in
 * `expectAnswer`, which chooses between assistant and team.
 */
import { randomUUID } from "node:crypto";
import { type Call, readBody, refuse } from "../answers";
import content from "../content/support.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { assistantAnswer, teamAnswer } from "../support/answers";
import { addMessage, endTicket, type Thread, type Ticket } from "../support/ticket";
import { notify } from "./notifications";
import { isOwnUpload, linkToUpload, openUpload } from "./uploads";

const KINDS = ["support", "idea", "review"];
/**
 * Milliseconds from the user's message, or from the handoff, to the answer.
 */
const ANSWER_AFTER_MS = { assistant: 3000, team: 45_000 };

export const support = defineFamily({
  name: "support",
  account: () => ({
    /** Newest first. */
    tickets: [] as Ticket[],
    /** By the ticket's id. */
    threads: {} as Record<string, Thread>,
  }),
  content,
  routes(app, service) {
    // Searches only the caller's own tickets, so another account's ticket id gives the same 404 as
    // an unknown one.
    function find(c: Call) {
      const account = service.account(c);
      const ticket = ticketsOf(service, account).find(({ id }) => id === c.req.param("id"));
      if (!ticket) refuse(404, "TICKET_NOT_FOUND");
      return { account, ticket, thread: threadOf(account, ticket) };
    }

    // An answer that has fallen due is among the notices, whoever asks first.
    app.get("/v1/notifications/*", (c, next) => {
      // The list is not used: the call is made for the answers and notices it writes before `next`
      // passes the request on.
      ticketsOf(service, service.account(c));
      return next();
    });

    app.get("/v1/support/tickets", (c) =>
      c.json({ tickets: ticketsOf(service, service.account(c)) }),
    );

    app.post("/v1/support/tickets", async (c) => {
      const account = service.account(c);
      const { tickets } = support.of(account);
      const { kind, message, tag, clientMessageId, attachmentAssetId, contactEmail } =
        await readBody(c);
      if (typeof message !== "string" || !message.trim()) refuse(400, "MESSAGE_REQUIRED");
      const clientId = typeof clientMessageId === "string" ? clientMessageId : null;
      // A repeated request with the same client id gets the ticket it made before, so a retry
      // opens no second one. Without a client id there is nothing to match, and each request opens
      // a ticket.
      const known = clientId && tickets.find((ticket) => ticket.clientMessageId === clientId);
      if (known) return c.json({ ticketId: known.id });

      // An unknown kind is not refused but filed as `support`.
      const about = {
        kind: KINDS.find((one) => one === kind) ?? "support",
        message,
        tag: typeof tag === "string" ? tag : null,
        clientMessageId: clientId,
        ...(typeof contactEmail === "string" && { contactEmail }),
      };
      // `ownAsset` runs before `openTicket`, so a refused attachment leaves no ticket behind.
      const ticket = openTicket(service, account, about, ownAsset(account, attachmentAssetId));
      return c.json({ ticketId: ticket.id });
    });

    app.get("/v1/support/tickets/:id", (c) => {
      const { ticket, thread } = find(c);
      return c.json({ ticket, messages: thread.messages });
    });

    app.post("/v1/support/tickets/:id/messages", async (c) => {
      const { body, clientMessageId, attachmentAssetId } = await readBody(c);
      // Looked up after the body has arrived: nothing is awaited from here on, so the ticket
      // cannot change between the checks and the new message.
      const { account, ticket, thread } = find(c);
      if (typeof clientMessageId !== "string") refuse(400, "CLIENT_MESSAGE_ID_REQUIRED");
      // Comes before the readonly and closed checks, so a retry of a message already accepted
      // still succeeds after the ticket has closed.
      const known = thread.messages.find((one) => one.clientMessageId === clientMessageId);
      if (known) return c.json({ message: known, ticket, duplicate: true });

      if (ticket.readonly) refuse(409, "TICKET_READONLY");
      if (ticket.closedAt) refuse(409, "TICKET_CLOSED");
      const assetId = ownAsset(account, attachmentAssetId);
      // The text may be blank when there is an attachment, but it must still be a string.
      if (typeof body !== "string" || !(body.trim() || assetId)) refuse(400, "MESSAGE_REQUIRED");
      const reply = { body, clientMessageId, assetId, createdAt: service.isoNow() };
      const message = addMessage(ticket, thread, { author: "user", ...reply });
      expectAnswer(service, account, ticket);
      return c.json({ message, ticket, duplicate: false });
    });

    app.post("/v1/support/tickets/:id/handoff", (c) => {
      const { ticket, thread } = find(c);
      if (ticket.closedAt) refuse(409, "TICKET_CLOSED");
      // A second handoff changes nothing; calling the team again would repeat the system message
      // and push its answer back.
      if (ticket.assistantState !== "handed_off") callTeam(ticket, thread, service.now());
      return c.json({ ticket });
    });

    app.post("/v1/support/tickets/:id/read", (c) => {
      find(c).ticket.unread = false;
      return c.json({ ok: true });
    });

    app.post("/v1/support/tickets/:id/rating", async (c) => {
      const { helpful } = await readBody(c);
      const { ticket } = find(c);
      if (typeof helpful !== "boolean") refuse(400, "RATING_INVALID");
      // `ratedAt` marks a rated ticket, since `helpful` may rightly be false. A rating cannot be
      // changed.
      if (ticket.ratedAt) refuse(409, "ALREADY_RATED");
      Object.assign(ticket, { helpful, ratedAt: service.isoNow() });
      return c.json({ ticket });
    });

    app.get("/v1/support/tickets/:id/messages/:message/attachment", (c) => {
      const { account, thread } = find(c);
      const message = thread.messages.find(({ id }) => id === c.req.param("message"));
      if (!message?.assetId) refuse(404, "ATTACHMENT_NOT_FOUND");
      return c.json(linkToUpload(c, service, account, message.assetId));
    });

    app.post("/v1/support/upload-url", async (c) => {
      const slot = openUpload(c, service, service.account(c), await readBody(c), ["image/jpeg"]);
      // The client knows nothing of the storage, so the address carries the token.
      return c.json({ ...slot, uploadUrl: `${slot.uploadUrl}?token=${slot.token}` });
    });
  },
});

/**
 * Only undefined means no attachment. Other values, null included, go to `isOwnUpload` and are
 * refused with 400 if it rejects them.
 */
function ownAsset(account: Account, assetId: unknown): string | undefined {
  if (assetId === undefined) return undefined;
  return isOwnUpload(account, assetId) ? String(assetId) : refuse(400, "INVALID_ATTACHMENT");
}

/** A thread begins with the ticket's own text. */
function threadOf(account: Account, ticket: Ticket, assetId?: string): Thread {
  // The thread is created on first use and then reused, so `assetId` counts only in the call that
  // creates it.
  const { threads } = support.of(account);
  const known = threads[ticket.id];
  if (known) return known;
  const thread: Thread = { messages: [], due: null };
  const { message: body, createdAt, clientMessageId } = ticket;
  addMessage(ticket, thread, { author: "user", body, createdAt, clientMessageId, assetId });
  threads[ticket.id] = thread;
  return thread;
}

function expectAnswer(service: Service, account: Account, ticket: Ticket): void {
  const isAssistantFirst =
    ticket.kind === "support" &&
    ticket.assistantState !== "handed_off" &&
    service.isOn(account, "support_ai_v1");
  if (isAssistantFirst) ticket.assistantState = "answering";
  const by = isAssistantFirst ? "assistant" : "team";
  // An answer already pending keeps its time: messages at 0 and 2000 ms both wait for the
  // assistant's answer at 3000 ms.
  threadOf(account, ticket).due ??= { by, at: service.now() + ANSWER_AFTER_MS[by] };
}

function callTeam(ticket: Ticket, thread: Thread, time: number): void {
  Object.assign(ticket, { assistantState: "handed_off", waitingFor: "operator" });
  const createdAt = new Date(time).toISOString();
  addMessage(ticket, thread, {
    author: "system",
    body: "Позвали команду. Она ответит здесь.",
    createdAt,
  });
  // Replaces whatever was pending. A handoff at 1000 ms drops the assistant's answer due at 3000
  // and expects the team at 46000.
  thread.due = { by: "team", at: time + ANSWER_AFTER_MS.team };
}

/** With every answer that has fallen due by now. */
function ticketsOf(service: Service, account: Account): Ticket[] {
  const { tickets } = support.of(account);
  for (const ticket of tickets) {
    const thread = threadOf(account, ticket);
    // A loop, because an assistant's answer may itself call the team. If it is due at 3000 ms and
    // does so, the team's is due at 48000, and a first request at 60000 writes both.
    while (thread.due && thread.due.at <= service.now())
      answer(service, account, ticket, thread.due);
  }
  return tickets;
}

function answer(
  service: Service,
  account: Account,
  ticket: Ticket,
  due: NonNullable<Thread["due"]>,
) {
  const texts = support.content(service);
  const thread = threadOf(account, ticket);
  // Stamped with the time it fell due, not the time of the request that wrote it, so a late visit
  // still shows the expected times.
  const createdAt = new Date(due.at).toISOString();
  const { title, bodies } = texts.notices.support_answer;
  // Cleared before the branches, since `callTeam` may set a new due answer that clearing later
  // would lose.
  thread.due = null;

  if (due.by === "assistant") {
    const { body, callsTeam } = assistantAnswer(texts, ticket, thread);
    addMessage(ticket, thread, { author: "operator", assistant: true, body, createdAt });
    ticket.assistantState = "answered";
    // The team's wait counts from the assistant's due time, not from now.
    if (callsTeam) callTeam(ticket, thread, due.at);
  } else {
    const { body, closes } = teamAnswer(texts, ticket, thread);
    addMessage(ticket, thread, { author: "operator", body, createdAt });
    ticket.status = "in_progress";
    if (closes) endTicket(ticket, thread, "closed", createdAt);
  }
  // The first text is for the assistant's answer, the second for the team's.
  const body = bodies[due.by === "assistant" ? 0 : 1] ?? "";
  notify(service, account, { type: "support_answer", title, body, href: `support:${ticket.id}` });
}

/** Begins a conversation with the team, whatever it is about. */
export function openTicket(
  service: Service,
  account: Account,
  about: Pick<Ticket, "kind" | "message"> & Partial<Ticket>,
  assetId?: string,
): Ticket {
  const now = service.isoNow();
  // `about` is spread last, so what the caller gives replaces these defaults.
  const ticket: Ticket = {
    id: randomUUID(),
    status: "open",
    tag: null,
    clientMessageId: null,
    createdAt: now,
    updatedAt: now,
    lastMessageAt: now,
    waitingFor: "operator",
    closedAt: null,
    helpful: null,
    ratedAt: null,
    unread: false,
    readonly: false,
    canReply: true,
    ...about,
  };
  // Added at the front to keep the newest first.
  support.of(account).tickets.unshift(ticket);
  // Must come before `expectAnswer`, which would otherwise create the thread without the
  // attachment.
  threadOf(account, ticket, assetId);
  expectAnswer(service, account, ticket);
  notify(service, account, {
    type: "support_ticket_created",
    ...support.content(service).notices.support_ticket_created,
    href: `support:${ticket.id}`,
  });
  return ticket;
}

/** What only the team can do to a ticket. */
export function steerTicket(
  service: Service,
  id: string,
  { status, readonly }: Record<string, unknown>,
) {
  // The id comes without its account, so accounts are searched in turn, and those passed on the
  // way get their due answers written too.
  for (const account of service.accounts()) {
    const ticket = ticketsOf(service, account).find((one) => one.id === id);
    if (!ticket) continue;
    // Only `true` has an effect; there is no way back to writable here.
    if (readonly === true) Object.assign(ticket, { readonly, canReply: false });
    if (status === "closed" || status === "rejected") {
      endTicket(ticket, threadOf(account, ticket), status, service.isoNow());
    }
    return ticket;
  }
  return refuse(404, "TICKET_NOT_FOUND");
}

/**
 * Reads the list as stored and, unlike `ticketsOf`, writes no due answers.
 */
export const openTickets = (account: Account) =>
  support.of(account).tickets.filter(({ closedAt }) => !closedAt);
