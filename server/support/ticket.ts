/*
 * Describes a support ticket with its conversation, and changes the two together. A message goes
 * into the thread and into the ticket's summary fields in one step, so a message pushed by hand
 * would leave the ticket behind. Ending a ticket takes the same path with a system message, then
 * settles the status and drops the answer that was due.
 */
import { randomUUID } from "node:crypto";

export interface Ticket {
  id: string;
  kind: string;
  status: "open" | "in_progress" | "closed" | "rejected";
  message: string;
  tag: string | null;
  /** The client's own id of the message: sent twice, kept once. */
  clientMessageId: string | null;
  createdAt: string;
  updatedAt: string;
  lastMessageAt: string;
  waitingFor: "operator" | "user" | null;
  closedAt: string | null;
  helpful: boolean | null;
  ratedAt: string | null;
  unread: boolean;
  readonly: boolean;
  canReply: boolean;
  contactEmail?: string;
  assistantState?: "answering" | "answered" | "handed_off";
  lastMessageAssistant?: boolean;
}

export interface Message {
  id: string;
  ticketId: string;
  createdAt: string;
  author: "user" | "operator" | "system";
  body: string;
  event?: "closed" | "rejected";
  clientMessageId?: string | null;
  hasAttachment: boolean;
  assetId?: string;
  assistant?: boolean;
}

export interface Thread {
  messages: Message[];
  /** Who will answer next, and when. */
  due: { by: "assistant" | "team"; at: number } | null;
}

export function addMessage(
  ticket: Ticket,
  thread: Thread,
  fields: Pick<Message, "author" | "body" | "createdAt"> & Partial<Message>,
): Message {
  // `fields` comes last, so an `id` or `hasAttachment` given by the caller wins over the one made
  // here.
  const message = {
    id: randomUUID(),
    ticketId: ticket.id,
    hasAttachment: !!fields.assetId,
    ...fields,
  };
  thread.messages.push(message);
  ticket.updatedAt = ticket.lastMessageAt = message.createdAt;
  // Undefined for a message without the mark, which clears what an earlier assistant reply left.
  ticket.lastMessageAssistant = message.assistant;
  // A system message passes both conditions by and leaves `waitingFor` and `unread` as they were.
  if (message.author === "user") ticket.waitingFor = "operator";
  if (message.author === "operator") Object.assign(ticket, { waitingFor: "user", unread: true });
  return message;
}

export function endTicket(
  ticket: Ticket,
  thread: Thread,
  event: "closed" | "rejected",
  at: string,
) {
  addMessage(ticket, thread, { author: "system", body: "", event, createdAt: at });
  // `waitingFor` has to be cleared here, since the system message above doesn't touch it.
  Object.assign(ticket, { status: event, closedAt: at, canReply: false, waitingFor: null });
  thread.due = null;
}
