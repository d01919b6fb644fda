/*
 * Renders the counter hook against two prepared answers, a used-up day and a fresh one, and lets
 * the date change while it stays mounted.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { fakeNetwork, inTurn } from "../../../core/api/testing";
import { signIn } from "../../../core/util/testing";
import { useSpeechCounter } from "./use-speech-counter";

test("what is over for today isn't over tomorrow, on a page that stays open", async () => {
  // `answer(0)` is 3 used of 3 and not allowed; `answer(3)` is 0 used and allowed.
  const answer = (remaining: number) => {
    const speech = { allowed: remaining > 0, remaining, used: 3 - remaining, limit: 3 };
    return Response.json({ counters: { speech: { ...speech, period: "day" } } });
  };
  fakeNetwork(inTurn(answer(0), answer(3)));
  // `setTimeout` isn't faked, so waiting inside `expect.poll` goes on in real time.
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
  vi.setSystemTime("2026-03-09T20:00:00Z");
  const token = signIn("anna");
  const { result, act } = await renderHook(() => useSpeechCounter(token));
  await expect.poll(() => result.current.gateKind).toBe("blocked");

  await act(() => {
    vi.setSystemTime("2026-03-10T02:00:00Z");
    // Setting the clock fires no timers by itself; advancing it runs the intervals that have come
    // due.
    vi.advanceTimersByTime(60_000);
  });
  await expect.poll(() => result.current.gateKind).toBeNull();
});
