/*
 * Checks what becomes of a measured take when its platform recorder stops unasked: on a live
 * microphone a new recorder carries it on, without one the take ends and is handed over.
 */
import { afterEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { isMicBusy } from "../../core/bridge/mic-busy";
import { hasLiveMicStream, releaseMicSession } from "./mic-session";
import { useMeasuredRecorder } from "./use-measured-recorder";

afterEach(releaseMicSession);

async function record() {
  const starts = vi.spyOn(MediaRecorder.prototype, "start");
  const [onTake, onRestart] = [vi.fn(), vi.fn()];
  const { result } = await renderHook(() => useMeasuredRecorder({ onTake, onRestart }));
  result.current.start();
  await vi.waitFor(() => expect(result.current.elapsed).toBeGreaterThan(0), { timeout: 10_000 });
  // Looked up at each call, because a restart puts a new recorder in place of the first.
  const platform = () => starts.mock.contexts.at(-1) as MediaRecorder;
  return { recorder: result.current, platform, onTake, onRestart };
}

test("a paused take outlives a recorder that stops by itself, and goes on", async () => {
  const { recorder, platform, onTake, onRestart } = await record();
  expect(recorder.pause()).toBe(true);
  expect(isMicBusy()).toBe(false);

  // Goes past the take's own stop, so its stage is still "paused" when the stop event arrives, and
  // that leads to a restart.
  platform().stop();
  await vi.waitFor(() => expect(onRestart).toHaveBeenCalledOnce());
  expect(platform().state).toBe("paused");
  expect([recorder.resume(), isMicBusy()]).toEqual([true, true]);

  await recorder.stop();
  expect(onTake).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ format: "webm", features: expect.any(Object) }),
    { isBrokenOff: false },
  );
  expect(hasLiveMicStream()).toBe(false);
});

test("a take that has lost its microphone is handed over as broken off", async () => {
  const { platform, onTake, onRestart } = await record();
  // With no live audio track left a restart is turned down, and the take finishes in stage
  // "recording", which makes isBrokenOff true.
  for (const track of platform().stream.getTracks()) track.stop();
  platform().stop();
  await vi.waitFor(() =>
    expect(onTake).toHaveBeenCalledWith(expect.any(Object), { isBrokenOff: true }),
  );
  expect(onRestart).not.toHaveBeenCalled();
});
