/*
 * Runs the hook against a fake microphone and a fake network, to check that leaving or stopping
 * early turns the microphone off and sends nothing. The tests share two variables, renewed before
 * each: the stream, and the pending answer to the microphone request. A test decides when to give
 * that answer, and so whether the person leaves before or after access is granted.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { signIn, slowAnswer } from "../../core/util/testing";
import { hidePage, openTone, pause } from "../../voice/mic/fake-microphone";
import { releaseMicSession } from "../../voice/mic/mic-session";
import { useFirstMinute } from "./use-first-minute";

let question: ReturnType<typeof slowAnswer<MediaStream>>;
let stream: MediaStream;

beforeEach(() => {
  question = slowAnswer();
  stream = openTone().stream;
  // Reads question at the moment of the call, so each test gets the answer made for it.
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockImplementation(() => question.answer);
});
afterEach(releaseMicSession);

/**
 * The tone's tracks are live from the start, so false means that somebody has stopped them.
 */
const isListening = () => stream.getTracks().some(({ readyState }) => readyState === "live");

async function openMinute() {
  const calls = fakeNetwork(() => 404);
  const accessToken = signIn("anna");
  const onClose = vi.fn();
  const { result, act, unmount } = await renderHook(() =>
    useFirstMinute({ accessToken, entry: "home", onClose, onFallbackTrainer: vi.fn() }),
  );
  return {
    // A function, because result.current is replaced as the hook renders again; a stored copy
    // would go stale.
    minute: () => result.current,
    press: (name: "start" | "finish" | "close") => act(() => result.current[name]()),
    unmount,
    takesSent: () => calls.filter(({ url }) => url.endsWith("/v1/speech/analyze")).length,
  };
}

test("whoever leaves while the microphone is asked for isn't recorded", async () => {
  const record = vi.spyOn(MediaRecorder.prototype, "start");
  const { press, unmount, minute } = await openMinute();
  await press("start");
  // Makes sure the request for the microphone is pending before the unmount; otherwise the test
  // could pass without ever having asked.
  await vi.waitFor(() => expect(minute().isStarting).toBe(true));
  await unmount();
  // The stream arrives after the hook is gone, and its tracks still have to be stopped.
  question.give(stream);
  await vi.waitFor(() => expect(isListening()).toBe(false));
  expect(record).not.toHaveBeenCalled();
});

test.each(["closes the screen", "leaves the app", "says too little"])(
  "the microphone is off, and nothing is sent, once somebody %s",
  async (how) => {
    // Answered in advance, so that pressing start leads straight on to recording.
    question.give(stream);
    const { press, minute, takesSent } = await openMinute();
    await press("start");
    await vi.waitFor(() => expect(minute().minute.phase).toBe("recording"));
    expect(isListening()).toBe(true);

    if (how === "closes the screen") await press("close");
    else if (how === "leaves the app") hidePage();
    else await press("finish");
    await vi.waitFor(() => expect(isListening()).toBe(false));
    // Leaves 100 ms for a late request to show up; a count taken at once could be 0 merely because
    // it came too early.
    await pause(100);
    expect(takesSent()).toBe(0);
    if (how !== "closes the screen") {
      // Finishing right after the start stays below the minimum length, hence "short"; hiding the
      // page gives "hidden". Both return to "invite", as this is the first attempt.
      const notice = how === "leaves the app" ? "hidden" : "short";
      expect(minute().minute).toMatchObject({ phase: "invite", notice });
    }
  },
);
