import { ask } from "../../api/endpoint";
import { asRecord, listOf, stringValue } from "../../api/readers";

/** What home and the profile tell of a ticket. */
export interface SupportTicket {
  id: string;
  kind: string;
  message: string;
  lastMessageAt: string;
  unread: boolean;
}

/** Until support brings its own list, with all that its screens show. */
export async function refreshSupportTickets(
  token: string,
): Promise<{ summary: SupportTicket | null }[]> {
  const { tickets } = asRecord(await ask(token, "GET /v1/support/tickets"));
  return listOf(tickets, (value) => {
    const ticket = asRecord(value);
    const id = stringValue(ticket.id);
    const lastMessageAt = stringValue(ticket.lastMessageAt);
    if (!id || !lastMessageAt) return null;
    const kind = stringValue(ticket.kind) ?? "support";
    const message = stringValue(ticket.message) ?? "";
    return { summary: { id, kind, message, lastMessageAt, unread: ticket.unread === true } };
  });
}
