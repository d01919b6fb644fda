import { randomUUID } from "node:crypto";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { hashOf, isSecretOf, newSecret } from "../secrets";
import type { Service } from "../service";
import type { Account } from "../state";
import { signInOnSite } from "./web-auth";

/** What somebody proved to own: an address, or a person known to Google. */
export interface Identity {
  provider: "email" | "google";
  /** The address, or Google's own id. */
  key: string;
  /** What people know it by. */
  hint: string;
}

interface Ticket {
  id: string;
  secret: string;
  identity: Identity;
  /** The account that it fits, if it may be joined without signing in there first. */
  accountId?: string;
  expiresAt: number;
}

const LIFE_MS = 15 * 60 * 1000;

/** Joins further ways of signing in to an account. A ticket works once, whatever comes of it. */
export const webLinks = defineFamily({
  name: "web-links",
  /** As "google:1234". */
  account: () => ({ identities: [] as string[] }),
  shared: () => ({ tickets: [] as Ticket[] }),
  routes(app, service) {
    const takeTicket = ({ ticketId, secret }: Record<string, unknown>): Ticket => {
      const own = webLinks.shared(service);
      const isMeant = (one: Ticket) => one.id === ticketId && isSecretOf(one.secret, secret);
      const ticket = own.tickets.find(isMeant);
      own.tickets = own.tickets.filter((one) => one !== ticket && one.expiresAt > service.now());
      const isValid = ticket && ticket.expiresAt > service.now();
      return isValid ? ticket : refuse(410, "LINK_TICKET_EXPIRED");
    };

    app.post("/v1/web/auth/link", async (c) => {
      const account = service.account(c);
      const { identity } = takeTicket(await readBody(c));
      join(service, account, identity);
      return c.json({ ok: true });
    });

    app.post("/v1/web/auth/link/accept", async (c) => {
      const { identity, accountId } = takeTicket(await readBody(c));
      const account = service.accounts().find(({ id }) => id === accountId);
      if (!account) refuse(410, "LINK_TICKET_EXPIRED");
      join(service, account, identity);
      return c.json(signInOnSite(c, service, account));
    });
  },
});

const nameOf = ({ provider, key }: Identity) => `${provider}:${key}`;

export const ownerOf = (service: Service, identity: Identity): Account | undefined =>
  service
    .accounts()
    .find(
      (account) =>
        webLinks.of(account).identities.includes(nameOf(identity)) ||
        (identity.provider === "email" && account.email?.toLowerCase() === identity.key),
    );

function join(service: Service, account: Account, identity: Identity): void {
  const owner = ownerOf(service, identity);
  if (owner && owner !== account) refuse(409, "WEB_IDENTITY_TAKEN");
  if (owner) return;
  webLinks.of(account).identities.push(nameOf(identity));
  if (identity.provider === "email") account.email ??= identity.key;
}

/** Ends a sign-in whose identity has no account yet, and says how to join it to one. */
export function offerToLink(service: Service, identity: Identity, match?: Account): never {
  const secret = newSecret();
  const ticket = {
    id: randomUUID(),
    secret: hashOf(secret),
    identity,
    accountId: match?.id,
    expiresAt: service.now() + LIFE_MS,
  };
  webLinks.shared(service).tickets.push(ticket);
  refuse(409, "WEB_IDENTITY_NOT_LINKED", {
    link: {
      ticketId: ticket.id,
      secret,
      provider: identity.provider,
      hint: identity.hint,
      ...(match && { match: true }),
      expiresIn: LIFE_MS / 1000,
    },
  });
}
