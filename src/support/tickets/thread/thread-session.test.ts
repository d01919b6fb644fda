/*
 * Drives createThreadSession through its public methods with fake time, a stub page and stub
 * storage, and checks how it polls, keeps unsent replies and gives refused ones back. beforeEach
 * signs an account in and makes a ticket with one message, from which the replaced read and send
 * answer. open and reply bring a session to a known state, and readsIn counts the reads in a
 * stretch of time.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../../../core/api/errors";
import { clearCurrentSession, setCurrentSession } from "../../../core/session/scope";
import { memoryStorage, signIn } from "../../../core/util/testing";
import {
  onReplyMoved,
  readSupportNewDraft,
  readSupportOutgoing,
  readSupportThreadDraft,
  writeSupportNewDraft,
} from "../drafts";
import { messageOf, ticketOf } from "../testing";
import { getSupportThread, type SupportThread, sendSupportMessage } from "../thread-api";
import { createThreadSession } from "./thread-session";

vi.mock("../thread-api", { spy: true });
const read = vi.mocked(getSupportThread);
const send = vi.mocked(sendSupportMessage);
/**
 * The async form lets promise callbacks run between timers, so pass(0) is enough for an answer
 * that is ready to arrive.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const refusal = (code: string) => new ApiRequestError(409, code, code);

let page: EventTarget & { visibilityState: string };
let thread: SupportThread;

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  page = Object.assign(new EventTarget(), { visibilityState: "visible" });
  vi.stubGlobal("document", page);
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  setCurrentSession({ provider: "telegram", accountId: "anna", accessToken: "t", expiresIn: 60 });
  // At 10 s old, the ticket has 20 s left of the 30 s in which the assistant is awaited.
  const createdAt = new Date(Date.now() - 10_000).toISOString();
  thread = { ticket: ticketOf({ createdAt }), messages: [messageOf({ createdAt })] };
  // Looks the variable up at call time, so a test can change thread after the setup.
  read.mockImplementation(async () => thread);
  send.mockImplementation(async (_token, _id, { body, clientMessageId }) => {
    const message = messageOf({
      id: "m2",
      body,
      clientMessageId,
      createdAt: new Date().toISOString(),
    });
    return { message, ticket: thread.ticket, duplicate: false };
  });
});

afterEach(() => {
  clearCurrentSession();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

async function open({ isAssistantOn = true } = {}) {
  const host = {
    token: "t",
    onNavigate: vi.fn(),
    onTicketsChanged() {},
    onAttachmentRefused: vi.fn(),
  };
  const session = createThreadSession(thread.ticket.id, () => host);
  const leave = session.open();
  session.awaitAssistant(isAssistantOn);
  await pass(0);
  // Types and sends before it returns, so a test can act ahead of the answer by awaiting the
  // promise later.
  function reply(text: string) {
    session.type(text);
    session.send(null);
    return pass(0);
  }
  return { session, host, leave, reply };
}

async function readsIn(ms: number) {
  read.mockClear();
  await pass(ms);
  return read.mock.calls.length;
}

function turnPage(visibilityState: string) {
  page.visibilityState = visibilityState;
  page.dispatchEvent(new Event("visibilitychange"));
}

test("a fresh ticket is read every 2 s while the assistant types, then every 15 s, and never unseen", async () => {
  const { session, leave } = await open();
  // The reads fall at 2, 4 and so on up to 18 s, which makes 9.
  expect(await readsIn(19_000)).toBe(9);
  expect(session.get().isTyping).toBe(true);
  await pass(1000);
  expect(session.get().isTyping).toBe(false);
  // Typing ended at 20 s and the 15 s timer started there, so its first read falls just outside
  // this stretch.
  expect(await readsIn(14_999)).toBe(0);
  expect(await readsIn(15_001)).toBe(2);

  turnPage("hidden");
  expect(await readsIn(60_000)).toBe(0);
  turnPage("visible");
  expect(read).toHaveBeenCalledOnce();
  leave();
  expect(await readsIn(60_000)).toBe(0);
});

test("an assistant that keeps answering keeps its row, but not the fast reads", async () => {
  thread.ticket.assistantState = "answering";
  const { session } = await open();
  await pass(30_000);
  // The first 30 s used up the fast reads; the next 30 s hold two, 15 s apart.
  expect(await readsIn(30_000)).toBe(2);
  expect(session.get().isTyping).toBe(true);
});

test("without the consent nobody types", async () => {
  const { session } = await open({ isAssistantOn: false });
  expect(await readsIn(15_000)).toBe(1);
  expect(session.get().isTyping).toBe(false);
});

test("a read that left before a reply can't hide it", async () => {
  const { session, reply } = await open();
  let answerLate = (_: SupportThread) => {};
  // Holds back the poll at 2 s. It is answered after the reply was sent, with a thread that lacks
  // it.
  read.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  await pass(2000);
  await reply("Ещё вопрос");
  answerLate(thread);
  await pass(0);
  expect(session.get().thread?.messages.at(-1)?.body).toBe("Ещё вопрос");
});

test("a failed reply is there after a reload, and two presses resend it once under its id", async () => {
  send.mockRejectedValueOnce(new TypeError("no network"));
  const before = await open();
  await before.reply("Алло");
  before.leave();

  const { session } = await open();
  const id = session.get().queue[0]?.clientMessageId ?? "";
  session.retry(id);
  // The first retry is still on its way, so this one must not send. The two calls checked below
  // are the failed one and a single resend.
  session.retry(id);
  await pass(0);
  const sent = { body: "Алло", clientMessageId: id };
  expect(send.mock.calls.map((call) => call[2])).toEqual([sent, sent]);
  expect(readSupportOutgoing(thread.ticket.id)).toEqual([]);
});

test("a reply that failed on one page stays kept while another reads the same thread", async () => {
  await open();
  send.mockRejectedValueOnce(new TypeError("no network"));
  const { reply, leave } = await open();
  await reply("Алло");
  leave();
  // The first page was not left and keeps polling; its reads must not wipe what the other page
  // stored.
  await pass(60_000);
  expect(readSupportOutgoing(thread.ticket.id)).toMatchObject([{ body: "Алло" }]);
});

test("a refused reply comes back below the text that was typed meanwhile", async () => {
  const { session, host, reply } = await open();
  send.mockRejectedValueOnce(refusal("INVALID_ATTACHMENT"));
  const refused = reply("Первое");
  // Typed while the refusal is on its way, so it stays on top, and the refused text goes below it
  // after a blank line.
  session.type("Второе");
  await refused;
  expect(session.get()).toMatchObject({ text: "Второе\n\nПервое", queue: [] });
  expect(host.onAttachmentRefused).toHaveBeenCalledOnce();

  writeSupportNewDraft({ kind: "idea", text: "Черновик" });
  send.mockRejectedValueOnce(refusal("TICKET_CLOSED"));
  await reply("Поздно");
  // A closed ticket moves the text to the draft of a new one, below what is there, and the kind
  // turns from "idea" to "question".
  expect(readSupportNewDraft()).toEqual({ kind: "question", text: "Черновик\n\nПоздно" });
});

test("a reply that is refused after the thread was left reaches the open form", async () => {
  const { host, leave, reply } = await open();
  send.mockRejectedValueOnce(refusal("TICKET_CLOSED"));
  const late = reply("Вдогонку");
  // Left before the refusal arrives: the text goes to the listener, and the session must not
  // navigate any more.
  leave();
  const form = vi.fn();
  const closeForm = onReplyMoved(form);
  await late;
  closeForm();
  expect(form.mock.calls).toEqual([["Вдогонку"]]);
  expect(host.onNavigate).not.toHaveBeenCalled();
});

test("nothing that was typed is left for the next member", async () => {
  const { reply } = await open();
  writeSupportNewDraft({ kind: "idea", text: "Личное" });
  send.mockRejectedValueOnce(refusal("TICKET_CLOSED"));
  const late = reply("Тоже личное");
  // The account changes while the refusal is on its way, so the late text must not land in the
  // next account's drafts.
  clearCurrentSession();
  signIn("boris");
  await late;
  expect(readSupportNewDraft()).toBeNull();
  expect([readSupportThreadDraft("7"), readSupportOutgoing("7")]).toEqual(["", []]);
});
