import { parseSupportHref, parseSupportStartParam } from "../../../core/start-param";

/** A place inside the support screen. The root keeps it, since links and pushes lead straight there. */
export type SupportRoute =
  { view: "home" } | { view: "thread"; ticketId: string } | ({ view: "new" } & NewTicketSetup);

/** What a new ticket begins with. */
export interface NewTicketSetup {
  kind?: "question" | "bug" | "idea" | "review";
  /** Tells the team where a question comes from; nobody sees it. */
  tag?: string;
  /** Stands above the text. */
  hint?: string;
  /** Stands under the title. */
  notice?: string;
  /** The finished ticket that this one goes on from. */
  fromTicketId?: string;
  /** A screenshot that is uploaded already. */
  attachment?: { assetId: string; previewUrl: string | null };
}

/** "support:new:idea" and its kin; null for other links. */
export function supportRouteFromHref(href: string): SupportRoute | null {
  const link = parseSupportHref(href);
  return link?.view === "new" ? supportNewRouteForTopic(link.topic) : link;
}

export function supportRouteFromStartParam(param?: string | null): SupportRoute | null {
  const link = parseSupportStartParam(param);
  if (!link) return null;
  return link.ticketId ? { view: "thread", ticketId: link.ticketId } : { view: "home" };
}

function supportNewRouteForTopic(topic?: string | null): SupportRoute {
  const isKind = topic === "bug" || topic === "idea" || topic === "review";
  return isKind ? { view: "new", kind: topic } : { view: "new" };
}
