/*
 * Turns tickets into what the support screens show: badge, subline, summary line, order and link
 * target. The functions are pure and keep no state, and they share `isTicketOpen` as the one rule
 * for what counts as open. Sessions with the expert get their badge from a table by status alone,
 * while for other tickets unread answers and the awaited side matter as well. `featuredTicket`
 * picks one ticket, and `otherTickets` lists the rest once given its id.
 */
import { countWithPluralRu } from "../../core/plural-ru";
import { newestMessageFirst } from "../../ui/state/support/support-tickets";
import { USUAL_ANSWER_TIME } from "./support-copy";
import type { SupportTicket, SupportTicketKind, SupportTicketStatus } from "./tickets-api";

/** Sessions with the expert, whose time is arranged in the ticket. */
export const isBookedTicketKind = (kind: SupportTicketKind) =>
  kind === "diagnosis" || kind === "talsa_session";

/**
 * Takes just the status, so partial tickets fit. Both "closed" and "rejected" count as not open.
 */
export const isTicketOpen = ({ status }: Pick<SupportTicket, "status">) =>
  status === "open" || status === "in_progress";

export interface StatusBadge {
  label: string;
  tone: "secondary" | "primary" | "accent" | "neutral";
}

/**
 * The `Record` type demands an entry for each status, so one added to the list won't compile until
 * it has a badge here.
 */
const BOOKED_BADGES: Record<SupportTicketStatus, StatusBadge> = {
  open: { label: "Заявка принята", tone: "secondary" },
  in_progress: { label: "Согласуем время", tone: "primary" },
  closed: { label: "Проведена", tone: "neutral" },
  rejected: { label: "Отменена", tone: "neutral" },
};

/**
 * The first match wins, so the order matters. An open support ticket that is unread and waits for
 * the user shows "Есть ответ", and "Ждём вас" only once it was read.
 */
export function supportStatusBadge(ticket: SupportTicket): StatusBadge {
  if (isBookedTicketKind(ticket.kind)) return BOOKED_BADGES[ticket.status];
  if (ticket.status === "rejected") return { label: "Отклонено", tone: "neutral" };
  if (ticket.status === "closed") return { label: "Закрыто", tone: "neutral" };
  if (ticket.unread) return { label: "Есть ответ", tone: "primary" };
  if (ticket.waitingFor === "user") return { label: "Ждём вас", tone: "accent" };
  return { label: "Ждём ответа", tone: "neutral" };
}

/**
 * A rejected ticket reads as closed here, too. With `waitingFor` null, an open one gets the usual
 * answer time, the same as when the operator is awaited.
 */
export function ticketSubline(ticket: SupportTicket): string {
  if (!isTicketOpen(ticket)) return "Обращение закрыто";
  return ticket.waitingFor === "user" ? "Ждём вашего ответа" : USUAL_ANSWER_TIME;
}

/** "1 открытое · есть ответ" */
export function ticketsSummaryLine(
  tickets: readonly Pick<SupportTicket, "status" | "unread">[],
): string {
  if (tickets.length === 0) return "Пока нет обращений";
  const openCount = tickets.filter(isTicketOpen).length;
  // Parts that don't apply are `false` and get filtered out. One open and one unread ticket give
  // both parts, an unread closed ticket alone gives "есть ответ", and closed tickets that were
  // read leave an empty string, which the fallback replaces.
  const parts = [
    openCount > 0 && countWithPluralRu(openCount, "открытое", "открытых", "открытых"),
    tickets.some(({ unread }) => unread) && "есть ответ",
  ];
  return parts.filter(Boolean).join(" · ") || "Открытых обращений нет";
}

/** The latest with an unread answer, else the latest that is open. */
export const featuredTicket = (tickets: readonly SupportTicket[]): SupportTicket | null =>
  tickets
    .filter((ticket) => ticket.unread || isTicketOpen(ticket))
    .sort((a, b) => Number(b.unread) - Number(a.unread) || newestMessageFirst(a, b))[0] ?? null;

/**
 * `filter` makes a new array, so sorting leaves the caller's list as it was. A null `featuredId`
 * matches no ticket and keeps them all.
 */
export const otherTickets = (tickets: readonly SupportTicket[], featuredId: string | null) =>
  tickets.filter(({ id }) => id !== featuredId).sort(newestMessageFirst);

/** Where a notice leads. One from support that names no place opens support, if that is a screen. */
export function notificationSupportHref(
  type: string,
  href: string | null | undefined,
  supportChat: boolean,
): string | null {
  // A named place wins whatever the type, even without a support screen. An empty string counts as
  // none.
  if (href) return href;
  const isFromSupport = type === "support_answer" || type === "support_message";
  return supportChat && isFromSupport ? "support" : null;
}
