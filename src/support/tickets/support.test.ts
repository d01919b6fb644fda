/*
 * Checks support from the API calls down to the labels. The first test runs a ticket through a
 * test server whose clock it moves itself, so its steps depend on their order. The others feed
 * tickets and messages built by ticketOf and messageOf to pure functions, changing only the fields
 * that matter to the case.
 */
import { expect, test } from "vitest";
import { createSupportTicket } from "../../api/account/inbox";
import { signInToTestServer } from "../../api/testing";
import { filterFaqEntries, SUPPORT_FAQ } from "./home/faq";
import { charsLeftLine, dayLabel, messagePreviewLine } from "./support-copy";
import { messageOf, ticketOf } from "./testing";
import { buildThreadItems, signatureKeys, threadFooterState } from "./thread/thread-model";
import {
  getSupportThread,
  handOffSupportTicket,
  rateSupportTicket,
  sendSupportMessage,
} from "./thread-api";
import { featuredTicket, ticketsSummaryLine } from "./ticket-model";
import { listSupportTickets } from "./tickets-api";

test("a ticket is lived through: the assistant, the team, its end and one rating", async () => {
  const { token, send } = await signInToTestServer();
  // Moves the server's clock on by a minute instead of waiting; the answers appear in the thread
  // after such steps.
  const wait = () => send("POST /local/clock", { advanceMs: 60_000 });
  const id = (await createSupportTicket(token, { message: "Не слышит микрофон" })).ticketId ?? "";
  // The body is the same each time, so replies differ by clientMessageId alone.
  const say = (clientMessageId: string) =>
    sendSupportMessage(token, id, { body: "Да", clientMessageId });

  await wait();
  const [row] = await listSupportTickets(token);
  expect(row?.summary).toMatchObject({
    unread: true,
    assistantState: "answered",
    waitingFor: "user",
  });
  expect((await handOffSupportTicket(token, id)).assistantState).toBe("handed_off");
  // The second "a" repeats an id, so the server keeps it once: three sends leave two user messages
  // after the handoff in the list expected below.
  for (const reply of ["a", "a", "b"]) {
    await wait();
    await say(reply);
  }
  await wait();

  const { messages } = await getSupportThread(token, id);
  expect(
    messages.map((one) => one.event ?? (one.assistant ? "assistant" : one.author)).join(" "),
  ).toBe("user assistant system operator user operator user operator closed");
  // The last step of the clock closed the ticket, so a reply with a fresh id is refused.
  await expect(say("c")).rejects.toMatchObject({ code: "TICKET_CLOSED" });
  // The first rating stands: the later call with false gets the ticket back with helpful still
  // true.
  await rateSupportTicket(token, id, true);
  expect((await rateSupportTicket(token, id, false)).helpful).toBe(true);
});

test("an unread answer is featured before a newer open ticket", () => {
  const newer = ticketOf({ id: "newer", lastMessageAt: "2026-04-01T00:00:00Z" });
  // The unread ticket is both closed and older, with the default date in March against April, yet
  // it wins. The summary counts only the other one as open.
  const tickets = [newer, ticketOf({ id: "unread", unread: true, status: "closed" })];
  expect(featuredTicket(tickets)?.id).toBe("unread");
  expect(ticketsSummaryLine(tickets)).toBe("1 открытое · есть ответ");
});

test.each([
  ["review", ["created", "m1", "thanks", "out-b"]],
  ["talsa_session", ["m1", "out-b"]],
] as const)("a thread of kind %s shows an echoed reply once", (kind, keys) => {
  const { body, createdAt } = messageOf();
  const reply = {
    body,
    createdAt,
    attachmentAssetId: null,
    previewUrl: null,
    state: "failed",
  } as const;
  // Message "m1" carries the id "a", so that queued reply is already in the thread and is left
  // out, even though its state is "failed". Only "b" remains, as "out-b".
  const queue = ["a", "b"].map((clientMessageId) => ({ ...reply, clientMessageId }));
  const items = buildThreadItems(ticketOf({ kind }), [messageOf({ clientMessageId: "a" })], queue);
  expect(items.map(({ key }) => key)).toEqual(keys);
});

test("the assistant is told apart from the team only where it is shown", () => {
  const assistant = messageOf({ author: "operator", assistant: true, body: "Да,\n так" });
  const items = buildThreadItems(
    ticketOf(),
    [assistant, messageOf({ id: "m2", author: "operator" })],
    [],
  );
  // When the assistant is shown, each of the two authors gets a signature. When it isn't, both
  // messages count as one run from the team, signed once at its start.
  expect([...signatureKeys(items, true)]).toEqual(["m1", "m2"]);
  expect([...signatureKeys(items, false)]).toEqual(["m1"]);
  expect(messagePreviewLine(assistant)).toBe("Поддержка Sanvel: Да, так");
});

// Each row changes a default open ticket only in the fields it names, so the first shows that
// readonly alone ends a thread whose status is still open.
test.each([
  [{ readonly: true }, "ended"],
  [{ status: "closed", kind: "diagnosis" }, "ended"],
  [{ status: "rejected" }, "rejected"],
  [{ status: "closed", helpful: false }, "rated-unhelpful"],
] as const)("under a thread with %o stands %s", (fields, footer) => {
  expect(threadFooterState(ticketOf(fields))).toBe(footer);
});

test("days turn at midnight, and the limit is told from 3900 on", () => {
  // Half past midnight: 23:00 of the evening before is only an hour and a half back but already
  // counts as yesterday. The second date is in another year than this, so its label names the
  // year.
  const now = new Date(2026, 0, 1, 0, 30);
  expect(dayLabel(new Date(2025, 11, 31, 23).toISOString(), now)).toBe("Вчера");
  expect(dayLabel(new Date(2025, 11, 9).toISOString(), now)).toBe("9 декабря 2025");
  // 3899 is the last length without a warning.
  expect([3899, 3998].map(charsLeftLine)).toEqual([null, "Осталось 2 знака"]);
});

test.each([
  ["telegram", true, ["home-screen", "reminders", "microphone"]],
  ["web", true, ["home-screen", "reminders"]],
  ["native", false, ["reminders"]],
] as const)(
  "the questions in %s are those that apply there",
  (platformKind, hasHomeScreen, ids) => {
    const entries = filterFaqEntries(SUPPORT_FAQ, {
      platformKind,
      hasHomeScreen,
      notifyPrivacy: true,
    });
    // The first five entries are skipped, so the table lists only those that follow them.
    expect(entries.slice(5).map(({ id }) => id)).toEqual(ids);
    // The site's profile has no such button.
    const deletion = entries.find(({ id }) => id === "delete-account");
    expect(deletion?.action === undefined).toBe(platformKind === "web");
    expect(deletion?.answer[0]).toMatch(
      platformKind === "web" ? /^Откройте Sanvel в/ : /^Откройте Профиль/,
    );
  },
);
