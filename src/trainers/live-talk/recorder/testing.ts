import { vi } from "vitest";
import type { LiveRecorderEnv } from "./recorder-env";

/* What the tests of long recordings need. No part of the app imports it. */

/** Says what it heard between start and stop, a moment after it was stopped. */
export class FakeRecorder {
  state = "inactive";
  mimeType = "audio/webm";
  ondataavailable?: (event: { data: Blob }) => void;
  onstop?: () => void;
  onerror?: () => void;
  private from = 0;

  start() {
    this.state = "recording";
    this.from = Date.now();
  }
  stop() {
    this.state = "inactive";
    const heard = `${this.from / 1000}-${Date.now() / 1000}`;
    setTimeout(() => {
      this.ondataavailable?.({ data: new Blob([heard]) });
      this.onstop?.();
    }, 20);
  }
}

/** A page with a microphone. `leave()` hides it. */
export function fakeRecorderEnv() {
  const recorders: FakeRecorder[] = [];
  const track = { stop: vi.fn() };
  let leave = () => {};
  const env: LiveRecorderEnv = {
    openMicrophone: vi.fn(async () => ({ getTracks: () => [track] }) as unknown as MediaStream),
    createRecorder() {
      const recorder = new FakeRecorder();
      recorders.push(recorder);
      return recorder as unknown as MediaRecorder;
    },
    now: () => Date.now(),
    setTimer: (act, ms) => setTimeout(act, ms) as unknown as number,
    clearTimer: clearTimeout,
    onLeave(call) {
      leave = call;
      return () => {
        leave = () => {};
      };
    },
  };
  return { env, recorders, track, leave: () => leave() };
}
