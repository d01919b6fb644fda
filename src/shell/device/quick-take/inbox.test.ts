/*
 * Drives a real inbox, with the review logic behind it, over mocked services and a `waiting`
 * variable that plays the phone's memory. The host reads that variable live, and the `read` and
 * `discard` mocks empty it, so a test can tell whether the recording is still on the phone. The
 * setup before a test ends with `follow(true)`, which leaves the inbox open and idle for `TAKE`. A
 * test then swaps a service or `waiting`, acts, and looks at the store, the requests sent and
 * `onOpenResult`.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { slowAnswer } from "../../../core/util/testing";
import type { TakeFailure } from "../../../voice/send/take-failure";
import type { QuickTake } from "../device-plugin";
import { createQuickTakeInbox, type InboxServices } from "./inbox";

const TAKE: QuickTake = {
  durationSec: 75,
  recordedAt: 1000,
  expiresAt: 90_000_000,
  reason: "user",
  topic: null,
};

let waiting: QuickTake | null;
let services: { [name in keyof InboxServices]: ReturnType<typeof vi.fn> };
const onOpenResult = vi.fn();
let inbox: ReturnType<typeof createQuickTakeInbox>;

/**
 * `kept` has settled already, yet the inbox reads it through `then`, so the phase is set once
 * without the answer and again a moment later.
 */
const failed = (failure: TakeFailure, isKept = true) => ({
  kind: "failed",
  failure,
  error: null,
  kept: Promise.resolve(isKept),
});

beforeEach(() => {
  waiting = TAKE;
  onOpenResult.mockReset();
  services = {
    isOnline: vi.fn(() => true),
    consent: vi.fn(async () => true),
    quota: vi.fn(async () => "open"),
    // The phone hands a recording over once.
    read: vi.fn(async () => {
      const take = waiting;
      waiting = null;
      return take && { ...take, blob: new Blob(["take"]) };
    }),
    toBase64: vi.fn(async () => "A".repeat(64)),
    newId: vi.fn(() => "take-1"),
    send: vi.fn(async () => ({ kind: "queued", sessionId: "session-1" })),
    lookUp: vi.fn(async () => null),
    discard: vi.fn(async () => {
      waiting = null;
    }),
    refreshQuotas: vi.fn(),
  };
  // The factory returns the same `services` object at each call, so a mock that a test replaces
  // later is still picked up when the next action begins.
  inbox = createQuickTakeInbox(
    {
      accessToken: () => "token",
      waiting: () => waiting,
      refresh: async () => {},
      onOpenResult,
    },
    () => services as unknown as InboxServices,
  );
  inbox.follow(true);
});

const shown = () => inbox.state.get();

test("a take comes up, is analysed, and its result opens", async () => {
  expect(shown()).toMatchObject({ isOpen: true, phase: { stage: "idle" } });
  // The first call turns the phase to busy before its first wait, so the second finds work under
  // way and returns at once. The result may not be there yet by then, hence the `waitFor`.
  void inbox.review();
  await inbox.review();
  await vi.waitFor(() => expect(onOpenResult).toHaveBeenCalledWith("session-1"));
  expect(services.send).toHaveBeenCalledOnce();
  expect(services.send.mock.lastCall?.[0]).toMatchObject({
    scenarioId: "presentation-opening",
    scenarioTitle: "Начало выступления",
    audioDurationSec: 75,
    clientSessionId: "take-1",
  });
  expect(shown().isOpen).toBe(false);
});

// These answers come before `read`, so the recording hasn't left the phone. Unknown counters are
// told as being offline, a declined consent goes back to idle without a text, and a rejected
// question ends in the failure branch, which finds the take still waiting.
test.each([
  ["no network", { isOnline: () => false }, "Нет интернета. Запись подождёт на телефоне."],
  ["unknown counters", { quota: async () => "unknown" }, "Нет интернета."],
  ["no analyses left", { quota: async () => "blocked" }, "Разборы «Убеждения» пока закончились."],
  ["no consent", { consent: async () => false }, undefined],
  ["a failing question", { consent: () => Promise.reject() }, "Разбор сейчас недоступен."],
])("with %s the take stays on the phone", async (_, change, text) => {
  Object.assign(services, change);
  await inbox.review();
  expect(services.read).not.toHaveBeenCalled();
  expect(waiting).toBe(TAKE);
  if (text)
    expect(shown().phase).toMatchObject({ stage: "kept", text: expect.stringMatching(text) });
  else expect(shown().phase.stage).toBe("idle");
});

// The lower limit is exact, the upper one has a second of tolerance: 181 passes and is sent as
// 180, while 181.5 is over 181 and is turned down.
test.each([
  [9.9, "Запись короче 10 секунд — такую не разбираем.", null],
  [10, null, 10],
  [181, null, 180],
  [181.5, "Запись длиннее 3 минут — такую пока не разбираем.", null],
])("a take of %s s", async (durationSec, text, sentLength) => {
  waiting = { ...TAKE, durationSec };
  await inbox.review();
  if (text) expect(shown().phase).toMatchObject({ text });
  // Without a request `lastCall` is undefined, which becomes null here and matches the rows where
  // nothing may be sent.
  expect(services.send.mock.lastCall?.[0].audioDurationSec ?? null).toBe(sentLength);
});

test.each([
  ["no_answer", true, "Сервер не ответил. Запись сохранена на телефоне", true],
  ["no_answer", false, "Не удалось отправить. Попробуйте ещё раз.", true],
  ["server_trouble", true, "Не удалось отправить. Попробуйте ещё раз.", true],
  ["declined", true, "Не удалось отправить. Попробуйте ещё раз.", true],
  ["limit", true, /пока закончились. Запись подождёт на телефоне/, false],
  // Nowhere but in this page: it must not be called safe.
  ["limit", false, "Не удалось отправить. Попробуйте ещё раз.", true],
  ["refused", false, "Разобрать эту запись не получилось.", false],
] as const)("after %s, kept: %s", async (failure, isKept, text, retry) => {
  services.send.mockResolvedValue(failed(failure, isKept));
  await inbox.review();
  // The text can change once `kept` settles. For `no_answer` with a kept take, the general failure
  // text comes first and the notice of the saved take replaces it, so the check has to poll.
  await vi.waitFor(() =>
    expect(shown().phase).toEqual({
      stage: "unsent",
      text: typeof text === "string" ? text : expect.stringMatching(text),
      retry,
    }),
  );
});

test("another try sends the same take under the same name", async () => {
  services.send.mockResolvedValueOnce(failed("server_trouble"));
  await inbox.review();
  // Closing holds on to an unsent take that has a request. Since `read` has emptied the phone,
  // reopening finds no other take and shows the same phase.
  inbox.close();
  inbox.open();
  expect(shown().phase.stage).toBe("unsent");
  await inbox.retry();
  const [[first], [second]] = services.send.mock.calls as [[object], [object]];
  // Identity matters: the very same request object carries the same `clientSessionId`, by which
  // the coach can recognise the take.
  expect(second).toBe(first);
  expect(services.read).toHaveBeenCalledOnce();
  expect(onOpenResult).toHaveBeenCalledWith("session-1");
});

test("a take that the coach knows already opens its result", async () => {
  services.send.mockResolvedValue(failed("exists"));
  services.lookUp.mockResolvedValue("session-7");
  await inbox.review();
  expect(onOpenResult).toHaveBeenCalledWith("session-7");
});

test("a take that was put off stays away until the app comes back", () => {
  inbox.close();
  // Closing stored 1000 as `closedFor`, equal to the `recordedAt` of the waiting take, so this
  // look at the phone doesn't open it.
  inbox.follow(true);
  expect(shown().isOpen).toBe(false);
  inbox.forgetClosed();
  inbox.follow(false);
  expect(shown().isOpen).toBe(false);
  inbox.follow(true);
  expect(shown().isOpen).toBe(true);
});

test("a new take is shown in place of one that was sent in vain, and is the one to be deleted", async () => {
  services.send.mockResolvedValue(failed("no_answer"));
  await inbox.review();
  inbox.close();
  // 5000 differs both from the put-off 1000, so the inbox opens, and from the take it still holds,
  // so that one is dropped and the waiting one takes its place.
  waiting = { ...TAKE, recordedAt: 5000 };
  inbox.follow(true);
  expect(inbox.shownTake()).toBe(waiting);
  inbox.askRemove();
  await inbox.remove();
  expect(services.discard).toHaveBeenCalledOnce();
  expect(shown()).toMatchObject({ isOpen: false, phase: { stage: "idle" } });
});

test("after another sign-in an answer changes nothing", async () => {
  const { answer, give } = slowAnswer();
  services.send.mockReturnValue(answer);
  const review = inbox.review();
  await vi.waitFor(() => expect(services.send).toHaveBeenCalled());
  // The reset raises the turn counter. The work that is under way compares it with the number it
  // started with and leaves its outcome unapplied.
  inbox.reset();
  give({ kind: "queued", sessionId: "session-1" });
  await review;
  expect(onOpenResult).not.toHaveBeenCalled();
  expect(shown()).toMatchObject({ isOpen: false, taken: null });
});

test("a recording that can't be read is not called safe", async () => {
  // The failure comes after `read`, when the phone has nothing left. The text must therefore not
  // promise that the recording waits there.
  services.toBase64.mockRejectedValue(new Error("AUDIO_READ_FAILED"));
  await inbox.review();
  expect(shown().phase).toMatchObject({ text: "Разобрать эту запись не получилось." });
  expect(services.send).not.toHaveBeenCalled();
});
