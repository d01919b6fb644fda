/*
 * Builds complete tickets and messages for tests from fixed defaults. The given fields are spread
 * last and win, and both defaults share one ticket id and one moment, so they fit together unless
 * a test changes them.
 */
import type { SupportMessage } from "./thread-api";
import type { SupportTicket } from "./tickets-api";

const AT = "2026-03-09T12:00:00.000Z";

export const ticketOf = (fields: Partial<SupportTicket> = {}): SupportTicket => ({
  id: "7c1e-00",
  kind: "support",
  status: "open",
  message: "Вопрос",
  tag: null,
  createdAt: AT,
  updatedAt: AT,
  lastMessageAt: AT,
  waitingFor: "operator",
  closedAt: null,
  helpful: null,
  ratedAt: null,
  unread: false,
  readonly: false,
  canReply: true,
  ...fields,
});

export const messageOf = (fields: Partial<SupportMessage> = {}): SupportMessage => ({
  id: "m1",
  ticketId: "7c1e-00",
  createdAt: AT,
  author: "user",
  body: "Вопрос",
  event: null,
  hasAttachment: false,
  clientMessageId: null,
  ...fields,
});
