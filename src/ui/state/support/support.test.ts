/*
 * Checks how links and start parameters become places in the support screen, and how tickets get
 * their titles and their order. Links are read strictly, start parameters more loosely.
 */
import { expect, test } from "vitest";
import { truncateWithEllipsis } from "../../../core/truncate";
import { supportRouteFromHref, supportRouteFromStartParam } from "./support-route";
import { latestUnreadTicket, supportTicketTitle, ticketShortId } from "./support-tickets";

const TICKET = "3f2a91c0-1111-4222-8333-0123456789ab";

// An unknown topic still opens a new ticket without a kind, but one of 33 letters makes the whole
// link invalid. An id in capitals is refused here.
test.each([
  [" support ", { view: "home" }],
  ["support:new", { view: "new" }],
  ["support:new:idea", { view: "new", kind: "idea" }],
  ["support:new:billing", { view: "new" }],
  [`support:new:${"a".repeat(33)}`, null],
  [`support:${TICKET}`, { view: "thread", ticketId: TICKET }],
  [`support:${TICKET.toUpperCase()}`, null],
  ["courses", null],
])("a link to %j", (href, route) => {
  expect(supportRouteFromHref(href)).toEqual(route);
});

test("a start into support forgives how its ticket is written", () => {
  const thread = { view: "thread", ticketId: TICKET };
  expect(supportRouteFromStartParam(`support__ ${TICKET.toUpperCase()}`)).toEqual(thread);
  // An incomplete id still leads into support, only not to a thread.
  expect(supportRouteFromStartParam("support__3f2a")).toEqual({ view: "home" });
  expect(supportRouteFromStartParam("speech")).toBeNull();
});

// A fixed title for the kind beats the message; otherwise the first line with text counts. The
// long one has 62 + 1 + 2 = 65 characters, one over the limit of 64, and no space is left before
// the ellipsis.
test.each([
  ["talsa_session", "Хочу на вторник", "Занятие с Тальсой"],
  ["support", " \n  Не слышно урок \nТретий", "Не слышно урок"],
  ["support", `${"а".repeat(62)} бв`, `${"а".repeat(62)}…`],
  ["idea", " \n ", "Идея"],
  ["refund", "", "Обращение"],
])("a ticket of the kind %s is called by what it says", (kind, message, title) => {
  expect(supportTicketTitle({ kind, message })).toBe(title);
});

test("of the unread tickets, the one with the newest answer is told of", () => {
  const ticket = (id: string, lastMessageAt: string, unread = true) => ({
    id,
    lastMessageAt,
    unread,
  });
  const newest = ticket("b", "2026-03-02T10:00:00Z");
  // An unreadable time counts as 0 and sorts last. Ticket "c" is newer, but has been read.
  expect(
    latestUnreadTicket([
      ticket("a", "no time"),
      newest,
      ticket("c", "2026-03-03T10:00:00Z", false),
    ]),
  ).toBe(newest);
  expect(latestUnreadTicket([])).toBeUndefined();
  expect(ticketShortId(TICKET)).toBe("3f2a");
  expect(truncateWithEllipsis("ровно", 5)).toBe("ровно");
});
