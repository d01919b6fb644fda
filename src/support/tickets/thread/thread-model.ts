/*
 * Turns a ticket, its messages and the queue of unsent replies into what a thread shows: ordered
 * items, days, signatures, waiting and typing states, the footer and the route to a new ticket.
 * The functions keep no state and leave the lists they are given unchanged, so they can be called
 * again on each change. buildThreadItems comes first; groupItemsByDay, signatureKeys and
 * waitingForAnswer rely on its order.
 */
import type { SupportRoute } from "../../../ui/state/support/support-route";
import { parseTimeMs, ticketShortId } from "../../../ui/state/support/support-tickets";
import type { OutgoingSupportMessage } from "../drafts";
import { calendarDayOf, dayLabel } from "../support-copy";
import type { SupportMessage, SupportThread } from "../thread-api";
import { isBookedTicketKind, isTicketOpen } from "../ticket-model";
import type { SupportTicket } from "../tickets-api";

export const CLOSED_TICKET_NOTICE =
  "Прошлое обращение уже закрыто. Напишите здесь, и мы откроем новое.";
const THANKS_LINE = "Спасибо! Передали команде. Появятся вопросы, напишем здесь.";

export type ThreadItem = { key: string; createdAt: string } & (
  | { type: "message"; message: SupportMessage }
  | { type: "outgoing"; outgoing: OutgoingSupportMessage }
  | { type: "created" | "thanks"; text: string }
);

const oldestFirst = (a: { createdAt: string }, b: { createdAt: string }) =>
  parseTimeMs(a.createdAt) - parseTimeMs(b.createdAt);

const messageOf = (item?: ThreadItem) => (item?.type === "message" ? item.message : undefined);
const needsNoAnswer = ({ kind }: SupportTicket) => kind === "review" || kind === "idea";

/**
 * A reply can be in both lists for a while, in the queue and as the server's copy. Dropping the
 * queued one keeps it from being shown twice.
 */
export const notEchoedOutgoing = (messages: SupportMessage[], outgoing: OutgoingSupportMessage[]) =>
  outgoing.filter(
    (reply) => !messages.some((one) => one.clientMessageId === reply.clientMessageId),
  );

/**
 * A known clientMessageId keeps its place in the queue, so a retry doesn't move the reply.
 */
export function upsertOutgoing(list: OutgoingSupportMessage[], item: OutgoingSupportMessage) {
  const isSame = (one: OutgoingSupportMessage) => one.clientMessageId === item.clientMessageId;
  return list.some(isSame) ? list.map((one) => (isSame(one) ? item : one)) : [...list, item];
}

export function mergeThreadMessage(messages: SupportMessage[], message: SupportMessage) {
  // Without the null check, two messages that have no clientMessageId would count as copies, and
  // one would push out the other.
  const isCopy = ({ id, clientMessageId }: SupportMessage) =>
    id === message.id || (clientMessageId !== null && clientMessageId === message.clientMessageId);
  return [...messages.filter((one) => !isCopy(one)), message].sort(oldestFirst);
}

export function buildThreadItems(
  ticket: SupportTicket,
  messages: SupportMessage[],
  outgoing: OutgoingSupportMessage[],
): ThreadItem[] {
  const items = [
    ...messages.map((message): ThreadItem => {
      return { type: "message", key: message.id, createdAt: message.createdAt, message };
    }),
    ...notEchoedOutgoing(messages, outgoing).map((reply): ThreadItem => {
      const key = `out-${reply.clientMessageId}`;
      return { type: "outgoing", key, createdAt: reply.createdAt, outgoing: reply };
    }),
  ].sort(oldestFirst);

  const firstOwn = items.find(
    (one) => one.type === "outgoing" || messageOf(one)?.author === "user",
  );
  if (firstOwn && needsNoAnswer(ticket)) {
    // The thanks take the time of the first own item, so they fall on the same day, and the splice
    // puts them right after it.
    const { createdAt } = firstOwn;
    const thanks: ThreadItem = { type: "thanks", key: "thanks", createdAt, text: THANKS_LINE };
    items.splice(items.indexOf(firstOwn) + 1, 0, thanks);
  }
  if (isBookedTicketKind(ticket.kind)) return items;

  // Takes the earlier of the two times. If the first message is from 23:59 and the ticket from
  // 00:01, the line gets 23:59; with 00:01 the later day would be headed first and the earlier one
  // below it.
  const { createdAt } = items[0] && oldestFirst(items[0], ticket) < 0 ? items[0] : ticket;
  const text = `Обращение №${ticketShortId(ticket.id)} создано`;
  return [{ type: "created", key: "created", createdAt, text }, ...items];
}

/**
 * Compares with the last group alone, so the items have to be in order of time, or one day would
 * get two groups with the same key.
 */
export function groupItemsByDay(items: ThreadItem[], now = new Date()) {
  const groups: { key: string; label: string; items: ThreadItem[] }[] = [];
  for (const item of items) {
    const key = calendarDayOf(item.createdAt);
    const last = groups.at(-1);
    if (last?.key === key) last.items.push(item);
    else groups.push({ key, label: dayLabel(item.createdAt, now), items: [item] });
  }
  return groups;
}

/** Answers that begin a run of one author. Give it the items of one day: each day signs anew. */
export function signatureKeys(items: ThreadItem[], assistantDistinct: boolean): Set<string> {
  const signed = items.filter((item, index) => {
    // At index 0, and after a queued or added row, before is undefined, so the answer is signed.
    // When two answers of the assistant are followed by one of the team, assistantDistinct signs
    // the first and the third; without it just the first is signed.
    const [message, before] = [messageOf(item), messageOf(items[index - 1])];
    if (message?.author !== "operator") return false;
    if (before?.author !== "operator") return true;
    return assistantDistinct && before.assistant !== message.assistant;
  });
  return new Set(signed.map(({ key }) => key));
}

export const lastOperatorMessageId = (messages: SupportMessage[]) =>
  messages.findLast(({ author }) => author === "operator")?.id ?? null;

const isWithAssistant = (ticket: SupportTicket) =>
  isTicketOpen(ticket) && ticket.assistantState !== "handed_off";

/**
 * One operator answer without the assistant mark is enough to end this, even if assistantState
 * isn't "handed_off".
 */
export const assistantEligible = ({ ticket, messages }: SupportThread) =>
  ticket.kind === "support" &&
  isWithAssistant(ticket) &&
  !messages.some(({ author, assistant }) => author === "operator" && !assistant);

export const assistantTyping = (thread: SupportThread, recentlySent: boolean) =>
  assistantEligible(thread) &&
  thread.messages.findLast(({ author }) => author !== "system")?.author === "user" &&
  (thread.ticket.assistantState === "answering" || recentlySent);

/** The answer under which the team can be called. */
export function handoffTargetId({ ticket, messages }: SupportThread): string | null {
  // Looks at the very last message, so a later one, even from the system, takes the button away.
  const last = messages.at(-1);
  return isWithAssistant(ticket) && last?.assistant ? last.id : null;
}

export function waitingForAnswer(ticket: SupportTicket, items: ThreadItem[]): boolean {
  if (needsNoAnswer(ticket) || !isTicketOpen(ticket) || ticket.waitingFor === "user") return false;
  const last = items.findLast(
    (item) =>
      item.type === "outgoing" || (item.type === "message" && item.message.author !== "system"),
  );
  // A queued reply can be last too, but gives no message here, so the line that the team has the
  // message waits for the server's copy.
  return messageOf(last)?.author === "user";
}

export type ThreadFooterState =
  "composer" | "ended" | "rejected" | "rate" | "rated-helpful" | "rated-unhelpful";

export function threadFooterState(ticket: SupportTicket): ThreadFooterState {
  if (ticket.readonly) return "ended";
  if (isTicketOpen(ticket)) return ticket.canReply ? "composer" : "ended";
  if (isBookedTicketKind(ticket.kind)) return "ended";
  if (ticket.status === "rejected") return "rejected";
  // null has to be tested first: it is falsy too and would pass for "rated-unhelpful".
  if (ticket.helpful === null) return "rate";
  return ticket.helpful ? "rated-helpful" : "rated-unhelpful";
}

export const newTicketRoute = (
  ticket: Pick<SupportTicket, "id" | "status">,
  notice?: string,
): SupportRoute & { view: "new" } => ({
  view: "new",
  ...(notice && { notice }),
  ...(!isTicketOpen(ticket) && { fromTicketId: ticket.id }),
});
