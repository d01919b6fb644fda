import { randomUUID } from "node:crypto";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { notify } from "./notifications";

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
}

const KINDS = ["support", "idea", "review"];

export const support = defineFamily({
  name: "support",
  account: () => ({
    /** Newest first. */
    tickets: [] as Ticket[],
  }),
  routes(app, service) {
    app.get("/v1/support/tickets", (c) =>
      c.json({ tickets: support.of(service.account(c)).tickets }),
    );

    app.post("/v1/support/tickets", async (c) => {
      const account = service.account(c);
      const { tickets } = support.of(account);
      const { kind, message, tag, clientMessageId } = await readBody(c);
      if (typeof message !== "string" || !message.trim()) refuse(400, "MESSAGE_REQUIRED");
      const clientId = typeof clientMessageId === "string" ? clientMessageId : null;
      const known = clientId && tickets.find((ticket) => ticket.clientMessageId === clientId);
      if (known) return c.json({ ticketId: known.id });

      const ticket = openTicket(service, account, {
        kind: KINDS.find((one) => one === kind) ?? "support",
        message,
        tag: typeof tag === "string" ? tag : null,
        clientMessageId: clientId,
      });
      return c.json({ ticketId: ticket.id });
    });
  },
});

/** Begins a conversation with the team, whatever it is about. */
export function openTicket(
  service: Service,
  account: Account,
  about: Pick<Ticket, "kind" | "message"> & Partial<Ticket>,
): Ticket {
  const now = service.isoNow();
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
  support.of(account).tickets.unshift(ticket);
  notify(service, account, {
    type: "support_ticket_created",
    title: "Обращение принято",
    body: "Прочитаем сегодня и ответим здесь же.",
    href: `support:${ticket.id}`,
  });
  return ticket;
}

export const openTickets = (account: Account) =>
  support.of(account).tickets.filter(({ closedAt }) => !closedAt);
