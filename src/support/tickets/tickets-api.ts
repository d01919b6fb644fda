/*
 * Reads the member's support tickets from the server and turns untyped JSON into typed rows.
 * `listSupportTickets` and `refreshSupportTickets` first ask whether the route is missing, then go
 * through one cache keyed by token, whose loader runs `parseSupportTicketRow` on the answer. That
 * parser tries the full summary and falls back to the basic fields when it can't be had.
 */
import { ask, cachedRead } from "../../api/endpoint";
import { supportTicketsCacheKey } from "../../api/keys";
import { asRecord, listOf, oneOf, stringValue } from "../../api/readers";
import { invalidateCache } from "../../core/api/cache";
import { nativeRouteMissing } from "../../core/api/native-routes";

/**
 * These lists serve twice: `oneOf` checks server values against them, and the types below are
 * derived from them, so a value added here reaches both.
 */
const KINDS = [
  "support",
  "review",
  "idea",
  "diagnosis",
  "talsa_session",
  "diploma",
  "assessment",
  "refund",
  "course_expert",
] as const;
const STATUSES = ["open", "in_progress", "closed", "rejected"] as const;
const ASSISTANT_STATES = ["answering", "answered", "handed_off"] as const;

export type SupportTicketKind = (typeof KINDS)[number];
export type SupportTicketStatus = (typeof STATUSES)[number];

export interface SupportTicket {
  id: string;
  kind: SupportTicketKind;
  status: SupportTicketStatus;
  /** The text that it was opened with. */
  message: string;
  tag: string | null;
  createdAt: string;
  updatedAt: string;
  waitingFor: "operator" | "user" | null;
  lastMessageAt: string;
  closedAt: string | null;
  /** The member's rating. */
  helpful: boolean | null;
  ratedAt: string | null;
  unread: boolean;
  readonly: boolean;
  canReply: boolean;
  assistantState?: (typeof ASSISTANT_STATES)[number];
  /**
   * Present only as `true`: the parser leaves the key out otherwise, as it does for an unknown
   * `assistantState`.
   */
  lastMessageAssistant?: true;
}

export interface SupportTicketRow
  extends Pick<SupportTicket, "id" | "message" | "kind" | "status" | "createdAt" | "updatedAt"> {
  /** Null for a ticket without a thread. */
  summary: SupportTicket | null;
}

/**
 * Unlike a fallback by truthiness, this keeps an empty string as it is.
 */
export const textOrNull = (value: unknown) => (typeof value === "string" ? value : null);

/**
 * Splits fields into those a thread can't do without and those with a default. A missing id,
 * creation time or last message time, or a flag that isn't boolean, gives null for the whole
 * summary, while an unknown kind becomes "support" and an unknown status "open".
 */
export function parseSupportTicketSummary(value: unknown): SupportTicket | null {
  const { unread, canReply, helpful, ...ticket } = asRecord(value);
  const id = stringValue(ticket.id);
  const createdAt = stringValue(ticket.createdAt);
  const lastMessageAt = stringValue(ticket.lastMessageAt);
  if (!id || !createdAt || !lastMessageAt) return null;
  // Checked by type, since `false` is a proper value for both.
  if (typeof unread !== "boolean" || typeof canReply !== "boolean") return null;
  const assistantState = oneOf(ticket.assistantState, ASSISTANT_STATES);
  return {
    id,
    kind: oneOf(ticket.kind, KINDS) ?? "support",
    status: oneOf(ticket.status, STATUSES) ?? "open",
    message: stringValue(ticket.message) ?? "",
    tag: textOrNull(ticket.tag),
    createdAt,
    updatedAt: stringValue(ticket.updatedAt) ?? createdAt,
    waitingFor: oneOf(ticket.waitingFor, ["operator", "user"]) ?? null,
    lastMessageAt,
    closedAt: textOrNull(ticket.closedAt),
    helpful: typeof helpful === "boolean" ? helpful : null,
    ratedAt: textOrNull(ticket.ratedAt),
    unread,
    readonly: ticket.readonly === true,
    canReply,
    ...(assistantState && { assistantState }),
    ...(ticket.lastMessageAssistant === true && { lastMessageAssistant: true }),
  };
}

/**
 * Needs only an id and a message, so a ticket without thread fields still makes a row. An empty
 * message is refused here, though the summary alone would accept it.
 */
export function parseSupportTicketRow(value: unknown): SupportTicketRow | null {
  const row = asRecord(value);
  const id = stringValue(row.id);
  const message = stringValue(row.message);
  if (!id || !message) return null;
  const summary = parseSupportTicketSummary(row);
  // Stands in for missing dates, so such a row sorts as if it were new.
  const now = new Date().toISOString();
  return {
    id,
    message,
    kind: summary?.kind ?? oneOf(row.kind, ["review", "idea", "diagnosis"]) ?? "support",
    status: oneOf(row.status, STATUSES) ?? "open",
    createdAt: stringValue(row.createdAt) ?? now,
    updatedAt: stringValue(row.updatedAt) ?? now,
    summary,
  };
}

const PATH = "/v1/support/tickets";

/**
 * `peek` and `get` below share this entry, and the key must be the one `invalidateSupportTickets`
 * clears, or a refresh would miss it.
 */
const tickets = cachedRead({
  key: supportTicketsCacheKey,
  load: async (token) =>
    listOf(asRecord(await ask(token, `GET ${PATH}`)).tickets, parseSupportTicketRow),
});

export const peekSupportTickets = tickets.peek;

export const invalidateSupportTickets = (token: string) =>
  invalidateCache(supportTicketsCacheKey(token));

/**
 * A missing route gives an empty list without a request for the tickets.
 */
export async function listSupportTickets(token: string): Promise<SupportTicketRow[]> {
  return (await nativeRouteMissing(token, PATH)) ? [] : tickets.get(token);
}

/**
 * With the route missing, the cached rows are returned and stay cached, as nothing could replace
 * them. Otherwise the entry is dropped before `get`, so that the read goes to the server and not
 * to the older answer.
 */
export async function refreshSupportTickets(token: string): Promise<SupportTicketRow[]> {
  if (await nativeRouteMissing(token, PATH)) return tickets.peek(token) ?? [];
  invalidateSupportTickets(token);
  return tickets.get(token);
}
