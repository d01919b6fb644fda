import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../../api/testing";
import { forgetServerTime } from "../../../core/server-time";
import { currentSession } from "../../../core/session/scope";
import { writeStoredToggle } from "../../../ui/kit/stored-toggle";
import { createRetellRound, type RoundContext } from "./retell-round";

/**
 * Long enough to pass the length check, so tests that need a short take override `seconds`.
 */
const SPOKEN = { audio: new Blob(["A".repeat(200)]), format: "webm" as const, seconds: 28 };

/**
 * Shared by the rounds of this file, hence cleared in `openRound` before calls are counted.
 */
const startRecorder = vi.fn();

const openAnew = (context: Partial<RoundContext> = {}) =>
  createRetellRound(() => ({
    token: currentSession()?.accessToken ?? "",
    isPractice: false,
    // No title is known beforehand, so the scene waits until the text has come.
    titleOf: () => undefined,
    intro: {
      abort: vi.fn(),
      play(_, start) {
        // Ends the scene at once, which moves the round from `ready` to `read` before `start`
        // resolves.
        start();
        return true;
      },
    },
    startRecorder,
    forgetPracticeText: vi.fn(),
    ...context,
  }));

/** A round whose text is on the screen. */
async function openRound() {
  const server = await signInToTestServer();
  startRecorder.mockClear();
  const round = openAnew();
  await round.load();
  await round.start(1);
  expect(round.stage.get()).toMatchObject({ phase: "read", isTimed: true });
  return { ...server, round };
}

test("a take of two seconds is too short, and can't be sent again", async () => {
  const { round } = await openRound();
  round.startTake();
  // The phase is `record` by now, so the second call does nothing.
  round.startTake();
  expect(startRecorder).toHaveBeenCalledOnce();
  // A take that is refused is never submitted, so the stage can be read without waiting.
  round.endTake({ ...SPOKEN, seconds: 2 });
  expect(round.stage.get()).toEqual({
    phase: "error",
    canResend: false,
    isKept: false,
    error: {
      kind: "too_short",
      message: "Запись слишком короткая. Скажите хотя бы одно предложение.",
    },
  });
});

test("a retelling whose sending fails is sent again, and counts once", async () => {
  const { round, send, sent } = await openRound();
  await send("POST /local/takes", { transcript: "Инженер рассмотрел репей под микроскопом" });
  await send("POST /local/faults", { path: "/v1/retell/analyze", status: 503 });
  round.startTake();
  round.endTake(SPOKEN);
  await vi.waitFor(() =>
    expect(round.stage.get()).toMatchObject({ phase: "error", canResend: true }),
  );
  round.resend();
  // The first call has already set `analyzing`, and only the `error` phase can be resent.
  round.resend();
  expect(round.stage.get()).toMatchObject({ phase: "analyzing", isAgain: true });
  await vi.waitFor(() => expect(round.stage.get().phase).toBe("result"));
  expect(await sent("GET /v1/retell/state")).toMatchObject({ todayRounds: 1 });
  const calls = (await send("GET /local/calls?path=/v1/retell/analyze")).body;
  // Both sendings reached the server; a set of size one shows that they had the same id.
  expect(
    new Set(calls.map((call: { body: { clientRoundId: string } }) => call.body.clientRoundId)).size,
  ).toBe(1);
});

test("a retelling whose sign-in had lapsed is sent when its trainer is opened again, and its verdict shown", async () => {
  const { round, send, sent } = await openRound();
  await send("POST /local/faults", { path: "/v1/retell/analyze", status: 401, times: 2 });
  round.startTake();
  round.endTake(SPOKEN);
  await vi.waitFor(() =>
    expect(round.stage.get()).toMatchObject({
      isKept: true,
      error: {
        message: "Вход прервался. Запись сохранена — проверим её здесь, когда вход восстановится.",
      },
    }),
  );

  const refusal = { status: 429, code: "QUOTA_LIMIT_REACHED" };
  await send("POST /local/faults", { path: "/v1/retell/analyze", ...refusal });
  // A new round has nothing in memory and must take the recording from storage.
  const onSpentDay = openAnew();
  onSpentDay.resumeHeld();
  expect(onSpentDay.stage.get().phase).toBe("analyzing");
  // A spent quota puts an earlier visit's recording off and returns to the intro, not to the gate.
  await vi.waitFor(() => expect(onSpentDay.stage.get()).toMatchObject({ phase: "intro" }));
  // Starting another round drops only a recording that is still held in memory; the one put off
  // has to survive this.
  await onSpentDay.start(1);

  const onSameDay = openAnew();
  onSameDay.resumeHeld();
  // Put off for the day, it isn't offered again yet.
  expect(onSameDay.stage.get().phase).toBe("intro");

  forgetServerTime();
  // Only `Date` is faked, so real timers keep working. A day later the recording is due again.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 24 * 3600_000 });
  const next = openAnew();
  next.resumeHeld();
  // `resumeHeld` looks into storage before it returns, so the shifted date is no longer needed.
  vi.useRealTimers();
  await vi.waitFor(() => expect(next.stage.get()).toMatchObject({ phase: "result" }));
  expect(await sent("GET /v1/retell/state")).toMatchObject({ todayRounds: 1 });
  const third = openAnew();
  third.resumeHeld();
  // Once judged, the recording has left storage.
  expect(third.stage.get().phase).toBe("intro");
});

test("a retelling that the device has no room for isn't called saved, and one thrown away is gone", async () => {
  const { round, send } = await openRound();
  // The failure gets the offline wording only while the device says that it has no network.
  vi.stubGlobal("navigator", { onLine: false });
  const fail = () => send("POST /local/faults", { path: "/v1/retell/analyze", drop: true });
  const { setItem } = localStorage;
  // Storage refuses the recording, so it remains in memory alone: it can be resent, but `isKept`
  // is false.
  localStorage.setItem = () => {
    throw new DOMException("full", "QuotaExceededError");
  };
  await fail();
  round.startTake();
  round.endTake(SPOKEN);
  await vi.waitFor(() =>
    expect(round.stage.get()).toMatchObject({
      isKept: false,
      error: { message: "Нет сети. Останьтесь здесь: отправим запись, когда появится сеть." },
    }),
  );

  localStorage.setItem = setItem;
  await fail();
  // Each sending tries to store the recording anew, and this time it fits.
  round.resend();
  await vi.waitFor(() => expect(round.stage.get()).toMatchObject({ isKept: true }));
  // Going back to the intro discards the recording from storage too, so the next round finds none.
  round.openIntro();
  const next = openAnew();
  next.resumeHeld();
  expect(next.stage.get().phase).toBe("intro");
});

test.each([true, false])("a retelling is kept as its speaker has chosen: %s", async (isKept) => {
  const { round, send } = await openRound();
  // The choice is read at sending, so it has to be stored before the take ends.
  writeStoredToggle("sanvel.impromptu.history", isKept);
  await send("POST /local/takes", { transcript: "Инженер рассмотрел репей под микроскопом" });
  round.startTake();
  round.endTake(SPOKEN);
  await vi.waitFor(() => expect(round.stage.get().phase).toBe("result"));
  const [call] = (await send("GET /local/calls?path=/v1/retell/analyze")).body;
  expect(call.body.saveToHistory).toBe(isKept);
});

test("a text that comes after the round was left is dropped", async () => {
  const { round } = await openRound();
  const next = round.start(1);
  // `start` is still at its first wait here; leaving makes it too late, and the stage keeps the
  // phase it had.
  round.leave();
  await next;
  expect(round.stage.get().phase).not.toBe("ready");
});
