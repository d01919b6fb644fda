import { truncateWithEllipsis } from "../../../core/truncate";
import { lookupTable } from "../../../core/util/lookup-table";

/* How tickets to support are named and put in order, on the support screens and where home tells of them. */

/** These are opened for people, and what they wrote first says little about them. */
const KIND_TITLES = lookupTable<string>({
  diagnosis: "Диагностика речи",
  talsa_session: "Занятие с Тальсой",
  diploma: "Диплом",
  assessment: "Итоговое задание",
});

const TITLE_MAX = 64;

export function supportTicketTitle({ kind, message }: { kind: string; message: string }): string {
  const title = KIND_TITLES[kind];
  if (title) return title;
  const firstLine = message
    .split("\n")
    .map((line) => line.trim())
    .find(Boolean);
  if (firstLine) return truncateWithEllipsis(firstLine, TITLE_MAX);
  if (kind === "idea") return "Идея";
  return kind === "review" ? "Отзыв" : "Обращение";
}

/** People read it out on the phone: "№ 3f2a". */
export const ticketShortId = (ticketId: string) => ticketId.replaceAll("-", "").slice(0, 4);

export const parseTimeMs = (isoTime: string): number => Date.parse(isoTime) || 0;

interface DatedTicket {
  lastMessageAt: string;
}

export const newestMessageFirst = (a: DatedTicket, b: DatedTicket): number =>
  parseTimeMs(b.lastMessageAt) - parseTimeMs(a.lastMessageAt);

/** The one that home and the profile tell of. */
export const latestUnreadTicket = <Ticket extends DatedTicket & { unread: boolean }>(
  tickets: readonly Ticket[],
): Ticket | undefined => tickets.filter(({ unread }) => unread).sort(newestMessageFirst)[0];

const TAG_MAX = 64;

export const ticketTag = (tag: string) => tag.slice(0, TAG_MAX);
export const bugTicketTag = (screen: string) => ticketTag(`bug:${screen}`);
