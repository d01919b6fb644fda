/*
 * Reads and changes a single support thread over the API. Answers arrive untyped and pass through
 * readMessage and ticketOf, which check the fields the app relies on, so a malformed ticket
 * becomes an error here and not in a view. Replying, handing off, marking as read and a newly
 * accepted rating also invalidate the ticket list, as each may change what it shows.
 */
import { ask, send } from "../../api/endpoint";
import { asRecord, listOf, oneOf, stringValue } from "../../api/readers";
import { isApiError } from "../../core/api/errors";
import {
  invalidateSupportTickets,
  parseSupportTicketSummary,
  type SupportTicket,
  textOrNull,
} from "./tickets-api";

export interface SupportMessage {
  id: string;
  ticketId: string;
  createdAt: string;
  author: "user" | "operator" | "system";
  body: string;
  event: "closed" | "rejected" | null;
  hasAttachment: boolean;
  clientMessageId: string | null;
  /** Written by the assistant, not by a person. */
  assistant?: true;
}

export interface SupportThread {
  ticket: SupportTicket;
  messages: SupportMessage[];
}

export interface SupportReply {
  body: string;
  /** The same for every resend, so that the server keeps the reply once. */
  clientMessageId: string;
  attachmentAssetId?: string;
}

export interface SupportMessageSent {
  message: SupportMessage;
  ticket: SupportTicket;
  /**
   * True only when the server says so outright; a missing flag reads as false.
   */
  duplicate: boolean;
}

export interface SupportAttachmentLink {
  url: string;
  expiresAt: string;
}

/**
 * Without an id, a ticket id or a creation time there is no message, and the result is null. Other
 * fields fall back to defaults.
 */
function readMessage(value: unknown): SupportMessage | null {
  const message = asRecord(value);
  const id = stringValue(message.id);
  const ticketId = stringValue(message.ticketId);
  const createdAt = stringValue(message.createdAt);
  if (!id || !ticketId || !createdAt) return null;
  // An author that isn't recognised counts as the user. The assistant flag below is kept only for
  // an operator's message, and otherwise the key is absent, not false.
  const author = oneOf(message.author, ["operator", "system"]) ?? "user";
  return {
    id,
    ticketId,
    createdAt,
    author,
    body: stringValue(message.body) ?? "",
    event: oneOf(message.event, ["closed", "rejected"]) ?? null,
    hasAttachment: message.hasAttachment === true,
    clientMessageId: textOrNull(message.clientMessageId),
    ...(message.assistant === true && author === "operator" && { assistant: true }),
  };
}

/**
 * The failure code names the calling operation, so the same broken ticket can be told apart by
 * where it came from.
 */
function ticketOf(answer: unknown, failure: string): SupportTicket {
  const ticket = parseSupportTicketSummary(asRecord(answer).ticket);
  if (!ticket) throw new Error(failure);
  return ticket;
}

/**
 * Encoding keeps an id with a slash within one path segment. The const assertion keeps the literal
 * type of the path.
 */
const pathOf = (id: string) => `/v1/support/tickets/${encodeURIComponent(id)}` as const;

export async function getSupportThread(token: string, id: string): Promise<SupportThread> {
  const answer = asRecord(await ask(token, `GET ${pathOf(id)}`));
  const ticket = ticketOf(answer, "SUPPORT_THREAD_INVALID");
  return { ticket, messages: listOf(answer.messages, readMessage) };
}

/**
 * An id the server rejects as malformed is treated like a ticket that doesn't exist; a 400 with
 * another code isn't.
 */
export const isThreadNotFound = (error: unknown) =>
  isApiError(error, { status: 404 }) ||
  isApiError(error, { status: 400, code: "INVALID_TICKET_ID" });

export async function sendSupportMessage(
  token: string,
  id: string,
  reply: SupportReply,
): Promise<SupportMessageSent> {
  // The id goes in the header as well as in the body, so a resend must reuse the same reply id.
  const headers = { "Idempotency-Key": reply.clientMessageId };
  const answer = asRecord(await ask(token, `POST ${pathOf(id)}/messages`, reply, { headers }));
  const ticket = ticketOf(answer, "SUPPORT_MESSAGE_INVALID");
  const message = readMessage(answer.message);
  if (!message) throw new Error("SUPPORT_MESSAGE_INVALID");
  invalidateSupportTickets(token);
  return { message, ticket, duplicate: answer.duplicate === true };
}

export async function handOffSupportTicket(token: string, id: string): Promise<SupportTicket> {
  const answer = await ask(token, `POST ${pathOf(id)}/handoff`, {});
  const ticket = ticketOf(answer, "SUPPORT_HANDOFF_INVALID");
  invalidateSupportTickets(token);
  return ticket;
}

export async function markSupportTicketRead(token: string, id: string): Promise<void> {
  await send(token, `POST ${pathOf(id)}/read`, {});
  invalidateSupportTickets(token);
}

/** A ticket that is rated already comes back with that rating. */
export async function rateSupportTicket(
  token: string,
  id: string,
  helpful: boolean,
): Promise<SupportTicket> {
  try {
    const answer = await ask(token, `POST ${pathOf(id)}/rating`, { helpful });
    const ticket = ticketOf(answer, "SUPPORT_RATING_INVALID");
    invalidateSupportTickets(token);
    return ticket;
  } catch (error) {
    // A conflict means a rating is already there, so the thread is read to return it: after true,
    // a call with false still gives true. Other errors, including an invalid answer from above, go
    // on to the caller.
    if (!isApiError(error, { status: 409 })) throw error;
    return (await getSupportThread(token, id)).ticket;
  }
}

export async function getSupportAttachmentUrl(
  token: string,
  id: string,
  messageId: string,
): Promise<SupportAttachmentLink> {
  const path = `${pathOf(id)}/messages/${encodeURIComponent(messageId)}/attachment` as const;
  const answer = asRecord(await ask(token, `GET ${path}`));
  const url = stringValue(answer.url);
  if (!url) throw new Error("SUPPORT_ATTACHMENT_INVALID");
  // Without an expiry the link is dated to this moment, so it reads as already expired and isn't
  // kept for later use.
  return { url, expiresAt: stringValue(answer.expiresAt) ?? new Date().toISOString() };
}
