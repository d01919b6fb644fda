/*
 * Checks what state, failure and callbacks follow from the sender's outcomes, and which late
 * answers are dropped, with a fake sender and monitor. `sendPhrase` creates a take, sends a typed
 * phrase and lets the promises run; the tests then call the take's methods and read `state` or the
 * recorded calls. The consent answer is shared by the tests, so it is reset after each one.
 */
import { afterEach, expect, test, vi } from "vitest";
import type { askAiConsent } from "../../api/coach/ai-consent";
import { ApiRequestError } from "../../core/api/errors";
import { slowAnswer } from "../../core/util/testing";
import { takeFailureOf } from "../../voice/send/take-failure";
import type { ScreenTake, SentTake } from "../../voice/send/take-sender";
import { analysisWith } from "../../voice/testing";
import { createFirstTake, type FirstTakeSending } from "./first-take";
import { measuredTake } from "./testing";

type Consent = Awaited<ReturnType<typeof askAiConsent>>;
/**
 * `vi.mock` is hoisted above the imports, so what its factory uses must be hoisted too. The
 * promise sits in an object and is read at each call, which lets a test swap it between two sends.
 */
const consent = vi.hoisted(() => ({ answer: Promise.resolve<Consent>("given") }));
vi.mock("../../api/coach/ai-consent", () => ({ askAiConsent: () => consent.answer }));
afterEach(() => {
  consent.answer = Promise.resolve("given");
});

const READY: SentTake = {
  kind: "ready",
  answer: { sessionId: "s1", transcript: "Я Анна.", analysis: analysisWith({}) },
};
/**
 * `isSaved` stands for a recording parked on the device, which `fail` looks at before it picks a
 * message by the kind of failure.
 */
const failed = (error: unknown, isSaved = false): SentTake => ({
  kind: "failed",
  error,
  failure: takeFailureOf(error),
  kept: Promise.resolve(isSaved),
  saved: Promise.resolve(isSaved),
});
const refusal = (status: number, code?: string) => failed(new ApiRequestError(status, "no", code));
/**
 * A timer runs after the promise callbacks already queued, so the chained awaits in `send` are
 * through by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

/**
 * A promise as `outcome` leaves the send open until the test settles it. The spaces around the
 * phrase serve the test of the request body, which expects them gone.
 */
async function sendPhrase(outcome: SentTake | Promise<SentTake>, more?: Partial<FirstTakeSending>) {
  const options = { accessToken: "t", onRecorded: vi.fn(), onReady: vi.fn(), ...more };
  const sender = { send: vi.fn(async (_take: ScreenTake) => outcome), forget() {} };
  const monitor = { begin: vi.fn(), finish: vi.fn() };
  const take = createFirstTake(
    () => options,
    () => ({ sender, monitor }),
  );
  take.sendText("  Я Анна, дизайнер.  ");
  await settled();
  return {
    take,
    sender,
    monitor,
    onReady: options.onReady,
    sent: () => sender.send.mock.calls.flat(),
  };
}

// No `onRefused` is given here, so the used-up attempt is an ordinary failure that can be resent.
// `isWaiting` stays true through these failures, and a session that already exists yields no
// failure: the wait just goes on.
test.each([
  [
    failed(new TypeError("offline"), true),
    { message: "Сервер не ответил. Запись сохранена на телефоне", canResend: true, saved: true },
  ],
  [
    refusal(502),
    {
      message: "Сервер не ответил. Разбор ещё может прийти — или отправьте текст ещё раз.",
      canResend: true,
    },
  ],
  [
    refusal(429),
    { message: "Бесплатные разборы сейчас закончились. Продолжим без разбора.", canResend: false },
  ],
  [
    refusal(403, "COACH_FIRST_RUN_ATTEMPT_USED"),
    { message: "Не получилось отправить текст. Попробуйте ещё раз.", canResend: true },
  ],
  [refusal(409, "COACH_SESSION_ALREADY_EXISTS"), null],
  [refusal(422, "COACH_SPEECH_NOT_HEARD"), { canResend: false, notHeard: true }],
])("what the wait says of a failed send: %#", async (outcome, failure) => {
  const { take } = await sendPhrase(outcome);
  expect(take.state.get()).toMatchObject({ isWaiting: true, failure });
});

// With `onRefused` given, such a code ends the wait and shows no failure.
test("a refused attempt is left to the run that asks for it, with its place in the chain", async () => {
  const onRefused = vi.fn();
  const chain = { attempt: 2, previousSessionId: "s1", variant: "direct" } as const;
  const { take, sent } = await sendPhrase(refusal(409, "COACH_FIRST_RUN_EXPIRED"), {
    onRefused,
    chain,
  });
  expect(onRefused).toHaveBeenCalledWith("COACH_FIRST_RUN_EXPIRED");
  expect(take.state.get()).toMatchObject({ isWaiting: false, failure: null });
  expect(await sent()[0]?.request()).toMatchObject({
    text: "Я Анна, дизайнер.",
    firstRunFlow: "t10",
    firstRunAttempt: 2,
    previousSessionId: "s1",
    firstRunVariant: "direct",
  });
});

// `analysisFailed` marks the pending take, and `resend` passes that mark on as `awaitAck`; the id
// is the same because the pending object is.
test("a resend keeps the take's id, and its failed session is not looked at meanwhile", async () => {
  const { take, sent } = await sendPhrase({ kind: "queued", sessionId: "s1" });
  take.analysisFailed();
  take.resend();
  await settled();
  const [first, second] = sent();
  expect(second?.attempt.clientSessionId).toBe(first?.attempt.clientSessionId);
  expect([first?.awaitAck, second?.awaitAck]).toEqual([undefined, true]);
});

test("whoever declines may send it still; the question that ends late says nothing of the next take", async () => {
  const { answer, give } = slowAnswer<Consent>();
  consent.answer = answer;
  const no = new ApiRequestError(400, "no", "AI_CONSENT_DECLINED");
  const { take, sent } = await sendPhrase(failed(no));
  expect(take.state.get().failure).toMatchObject({ declined: true, canResend: true });

  // This second question stays open for good, so `isAsked` could turn false only through the first
  // one's answer, whose ticket is outdated.
  consent.answer = new Promise(() => {});
  take.resend();
  give("given");
  await settled();
  expect(take.state.get().isAsked).toBe(true);
  expect(sent()).toHaveLength(2);
});

test("a silent recording whose analysis failed is not offered to be sent again", async () => {
  const { take } = await sendPhrase({ kind: "queued", sessionId: "s1" });
  const features = { ...measuredTake([]), reliability: "insufficient_signal" } as const;
  // Unlike typed text, a recording is accepted during a wait, so it replaces the phrase. Its
  // measured features then decide that nothing was heard.
  take.sendVoice({ blob: new Blob(["silence"]), format: "webm", seconds: 20, features });
  await settled();
  take.analysisFailed();
  expect(take.state.get().failure).toMatchObject({ canResend: false, notHeard: true });
});

test("after a resend the answer to the first sending is too late", async () => {
  const first = slowAnswer<SentTake>();
  const { take, sender, onReady } = await sendPhrase(first.answer);
  // Only the resend gets this endless answer; the first call already holds `first.answer`.
  sender.send.mockReturnValueOnce(new Promise(() => {}));
  take.resend();
  await settled();
  first.give(refusal(502));
  await settled();
  expect(take.state.get()).toMatchObject({ isWaiting: true, failure: null });
  expect(onReady).not.toHaveBeenCalled();
});

test("a take of an earlier page that never arrived is asked for anew", async () => {
  const { take, monitor } = await sendPhrase(READY);
  // The wait ended with `READY`, so this call must change nothing.
  take.neverArrived();
  expect(take.state.get()).toMatchObject({ isWaiting: false, failure: null });

  take.follow({ clientSessionId: "earlier", mode: "voice", at: 0 });
  expect(monitor.begin).toHaveBeenLastCalledWith(
    expect.objectContaining({ clientSessionId: "earlier" }),
    { recovered: true },
  );
  take.neverArrived();
  const message = "Не получилось отправить запись. Запишите ещё раз.";
  expect(take.state.get().failure).toEqual({ message, canResend: false });
});

test("an analysis is told once, and not after the take was abandoned", async () => {
  expect((await sendPhrase(READY)).onReady).toHaveBeenCalledOnce();
  // `send` leaves a polled answer untold, so `onReady` stays silent here.
  expect((await sendPhrase({ ...READY, isPolled: true })).onReady).not.toHaveBeenCalled();

  let answer = (_outcome: SentTake) => {};
  const late = new Promise<SentTake>((resolve) => {
    answer = resolve;
  });
  const { take, monitor, onReady } = await sendPhrase(late);
  take.abandon();
  answer(READY);
  await settled();
  expect(monitor.finish).toHaveBeenCalledOnce();
  expect(onReady).not.toHaveBeenCalled();
});
