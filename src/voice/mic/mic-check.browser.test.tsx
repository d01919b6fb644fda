/*
 * Runs the microphone check against an oscillator instead of a person, with real audio contexts
 * and real time. The voiced timer is tested first with hand-made blocks, then a whole check with
 * its possible results, and last the hook that ties checks to a screen. The tone starts silent in
 * each test, and the pauses before it is turned up give the check some quiet to compare it with.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { renderHook } from "vitest-browser-react";
import { openTone, pause } from "./fake-microphone";
import { createVoicedTimer, runMicCheck, useMicCheck } from "./mic-check";

/** Before the first touch a page may not listen to itself. */
beforeAll(() => userEvent.click(document.body));

test("a voice is heard after 0.3 seconds, an even noise never", () => {
  const hears = (...loudness: number[]) => {
    const timer = createVoicedTimer();
    // Each block stands for 10 ms at one constant loudness.
    for (const level of loudness) timer.push(new Float32Array(8).fill(level), 0.01);
    return timer.heard();
  };
  const silence = [0, 0];
  // 30 blocks add up to exactly the 0.3 seconds needed; 29 stop at 0.29.
  expect(hears(...silence, ...new Array(30).fill(0.1))).toBe(true);
  expect(hears(...silence, ...new Array(29).fill(0.1))).toBe(false);
  // A full second of sound, but with no quieter moment there is no range between the lowest and
  // the highest level.
  expect(hears(...new Array(100).fill(0.1))).toBe(false);
});

test("a microphone check ends with the first words", async () => {
  const { stream, play } = openTone();
  const onLevel = vi.fn();
  // A limit this long leaves the tone as the way for the check to end.
  const check = runMicCheck({ stream, onLevel, durationMs: 60_000 });
  await pause(300);
  play(0.2);
  expect(await check).toBe("heard");
  expect(onLevel).toHaveBeenLastCalledWith(expect.closeTo(0.86, 1));
});

test("a microphone check tells silence from not having listened", async () => {
  const { stream } = openTone();
  const suspended = () => {
    const context = new AudioContext();
    // A context that claims to stay suspended yields no heard block, so the time runs out as
    // "unavailable", not "silent".
    vi.spyOn(context, "state", "get").mockReturnValue("suspended");
    return context;
  };
  const caller = new AbortController();
  // Aborted while it listens; the last entry below gets the same signal already aborted.
  const called = runMicCheck({ stream, signal: caller.signal });
  caller.abort();
  const results = [
    runMicCheck({ stream, durationMs: 1500 }),
    runMicCheck({ stream, durationMs: 500, createContext: suspended }),
    runMicCheck({ stream, createContext: () => null }),
    called,
    runMicCheck({ stream, signal: caller.signal }),
  ];
  expect(await Promise.all(results)).toEqual([
    "silent",
    "unavailable",
    "unavailable",
    "cancelled",
    "cancelled",
  ]);
});

test("a new check takes the place of the one under way", async () => {
  const { stream, play } = openTone();
  const { result, act, unmount } = await renderHook(() => useMicCheck());
  let first: Promise<string> | undefined;
  let second: Promise<string> | undefined;
  await act(() => {
    first = result.current.check(stream);
    second = result.current.check(stream);
  });
  // The second check aborts the first, whose late result must not replace "listening".
  expect(await first).toBe("cancelled");
  expect(result.current.status).toBe("listening");
  await pause(300);
  play(0.2);
  expect(await second).toBe("heard");
  // The hook rounds the level of about 0.86 to tenths. State may follow the promise a little
  // later, hence the wait.
  await vi.waitFor(() => expect(result.current).toMatchObject({ status: "heard", level: 0.9 }));

  await act(() => result.current.reset());
  expect(result.current).toMatchObject({ status: "idle", level: 0 });
  const last = result.current.check(stream);
  // Unmounting runs the hook's cleanup, which aborts the check under way.
  await unmount();
  expect(await last).toBe("cancelled");
});
