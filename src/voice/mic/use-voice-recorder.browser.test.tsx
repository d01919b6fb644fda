/*
 * Checks how takes begin, end and get lost by running the recorder hook in a browser page and
 * reading its state as a screen would. `openScreen` renders the hook, `record` presses start and
 * waits until the state says `recording`, and the tests then stop, hide, unmount or interrupt the
 * take. The microphone stream is shared and can outlive a take, so it is released after each test.
 * The last three tests swap MediaRecorder for SilentRecorder, to decide by hand when sound and the
 * stop event arrive.
 */
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { aiConsentGate } from "../../core/api/ai-consent-gate";
import { isMicBusy, setHapticsMicGuard } from "../../core/bridge/mic-busy";
import { signIn, slowAnswer } from "../../core/util/testing";
import { hidePage, pause } from "./fake-microphone";
import { acquireMicStream, hasLiveMicStream, releaseMicSession } from "./mic-session";
import { type RecorderOptions, useVoiceRecorder } from "./use-voice-recorder";

let openMicrophone: MockInstance<typeof navigator.mediaDevices.getUserMedia>;

beforeEach(() => {
  openMicrophone = vi.spyOn(navigator.mediaDevices, "getUserMedia");
});
afterEach(releaseMicSession);

async function openScreen(options: RecorderOptions = {}) {
  const { result, unmount } = await renderHook(() => useVoiceRecorder(options));
  // The hook returns a new object at each render, so it is read anew at each use; one that was
  // kept would show old state.
  const recorder = () => result.current;
  return {
    recorder,
    unmount,
    async record() {
      recorder().start();
      await vi.waitFor(() => expect(recorder().recording).toBe(true));
    },
  };
}

test("everybody who stops a take gets its one recording", async () => {
  const { recorder, record } = await openScreen({ releaseOnStop: true });
  await record();
  expect([isMicBusy(), recorder().starting]).toEqual([true, false]);
  // A press during a take has to change nothing: both stops below still give the one recording,
  // after one microphone request.
  recorder().start();
  await pause(500);

  // Both stops are asked for before either has an answer. `toBe` compares identity, so they must
  // share one Blob, not two equal ones.
  const [first, second] = await Promise.all([recorder().stop(), recorder().stop()]);
  expect(first?.size).toBeGreaterThan(200);
  expect(second).toBe(first);
  await vi.waitFor(() =>
    expect(recorder()).toMatchObject({ recording: false, blob: first, format: "webm" }),
  );
  expect([isMicBusy(), hasLiveMicStream()]).toEqual([false, false]);
  expect(openMicrophone).toHaveBeenCalledOnce();

  recorder().reset();
  await vi.waitFor(() => expect(recorder()).toMatchObject({ blob: null, elapsed: 0 }));
});

test("a take ends by itself when its time is over", async () => {
  const { recorder, record } = await openScreen({ maxSeconds: 1 });
  await record();
  await vi.waitFor(() => expect(recorder().recording).toBe(false));
  expect(recorder().elapsed).toBe(1);
  // Stopping after the time ran out gives the recording that is already there.
  expect(await recorder().stop()).toBe(recorder().blob);
  expect(recorder().blob?.size).toBeGreaterThan(200);
  // The next take needs no new request.
  expect(hasLiveMicStream()).toBe(true);
});

test.each([-3600, 3600])(
  "a clock that is set by %i s changes no take's length",
  async (seconds) => {
    const { recorder, record } = await openScreen({ maxSeconds: 2, wallClock: true });
    await record();
    const now = Date.now;
    // `now` holds the real clock, since calling `Date.now` in here would call the mock itself. A
    // length reckoned from this clock would be over at once with +3600, and last an hour too long
    // with -3600.
    vi.spyOn(Date, "now").mockImplementation(() => now() + seconds * 1000);
    await pause(1000);
    // One of the two seconds has passed, so the jump forward hasn't ended the take; the wait below
    // shows that the jump back doesn't prolong it.
    expect(recorder().recording).toBe(true);
    await vi.waitFor(() => expect(recorder().recording).toBe(false), { timeout: 5000 });
    expect(recorder().elapsed).toBe(2);
  },
);

test.each([{ releaseOnHide: true }, {}])(
  "what was said until the page is hidden is kept, with %o",
  async (options) => {
    const { recorder, record } = await openScreen(options);
    await record();
    await pause(500);
    hidePage();
    expect((await recorder().stop())?.size).toBeGreaterThan(200);
    // The stream is let go on hiding even where `releaseOnHide` isn't set.
    expect(hasLiveMicStream()).toBe(false);
  },
);

test("a microphone that is taken away leaves what was said, and a word about it", async () => {
  const { recorder, record } = await openScreen();
  await record();
  await pause(500);
  // This relies on `acquireMicStream` giving the stream that the take is using. A track stopped
  // from code fires no `ended` event, but MediaRecorder stops by itself once all tracks have
  // ended.
  for (const track of (await acquireMicStream()).getTracks()) track.stop();
  await vi.waitFor(() => expect(recorder().recording).toBe(false));
  expect(recorder().blob?.size).toBeGreaterThan(200);
  expect(recorder().error).toBe("Запись прервалась. Сохранённый фрагмент может быть неполным.");
});

test("stopping while the microphone opens calls the take off", async () => {
  const { recorder } = await openScreen();
  const begin = vi.spyOn(MediaRecorder.prototype, "start");
  // Taken before the mock below, this is a real stream and the first call of the spy; the
  // recorder's own request is the second, hence the count of 2.
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
  const opening = slowAnswer<MediaStream>();
  openMicrophone.mockReturnValueOnce(opening.answer);
  recorder().start();
  await vi.waitFor(() => expect(openMicrophone).toHaveBeenCalledTimes(2));
  // The answer is still pending here, so stop must not wait for it.
  expect(await recorder().stop()).toBeNull();
  await vi.waitFor(() =>
    expect(recorder()).toMatchObject({ starting: false, empty: true, error: null }),
  );

  // The stream comes after the take was called off. It has to be closed at once, or the microphone
  // would stay on with nobody using it.
  opening.give(stream);
  await vi.waitFor(() => expect(stream.getTracks()[0]?.readyState).toBe("ended"));
  expect(begin).not.toHaveBeenCalled();
});

test.each([
  { keepStreamOnUnmount: true, isKept: true },
  { keepStreamOnUnmount: false, isKept: false },
])("a take goes with its screen, the microphone stays: $isKept", async ({ isKept, ...options }) => {
  const { recorder, record, unmount } = await openScreen(options);
  await record();
  // Asked before the screen goes and awaited after: leaving wins, and the caller gets null instead
  // of hanging.
  const recording = recorder().stop();
  await unmount();
  expect(await recording).toBeNull();
  expect([hasLiveMicStream(), isMicBusy()]).toEqual([isKept, false]);
});

test("whoever can't record is told why", async () => {
  const { recorder } = await openScreen({ errorCopy: { denied: "Нет доступа" } });
  openMicrophone.mockRejectedValueOnce(new DOMException("", "NotAllowedError"));
  recorder().start();
  await vi.waitFor(() =>
    expect(recorder()).toMatchObject({ starting: false, error: "Нет доступа" }),
  );

  // `errorCopy` names only `denied`, so this other failure is told in the standard words.
  vi.stubGlobal("MediaRecorder", undefined);
  recorder().start();
  await vi.waitFor(() =>
    expect(recorder().error).toBe(
      "Этот браузер не поддерживает запись. Можно продолжить раунд без неё.",
    ),
  );
});

test("without the consent to AI processing the microphone stays closed", async () => {
  aiConsentGate.plugIn(() => Promise.reject(new Error("declined")));
  const aiConsentToken = signIn("anna", { provider: "native" });
  const { recorder } = await openScreen({ aiConsentToken });
  recorder().start();
  await vi.waitFor(() => expect(recorder().error).toMatch(/^Запись не началась: без вашего/));
  expect(recorder().starting).toBe(false);
  // Consent is asked before the microphone, so a refusal leaves no request behind.
  expect(openMicrophone).not.toHaveBeenCalled();
});

test("neither the start cue nor the phone's buzz gets into a guarded take", async () => {
  const order: string[] = [];
  window.Telegram = {
    WebApp: {
      initData: "user=1",
      HapticFeedback: { impactOccurred: (s) => order.push(String(s)) },
    },
  };
  setHapticsMicGuard(true);
  // With the stream already open, the time measured below isn't spent on opening the microphone.
  await acquireMicStream();
  const begin = vi.spyOn(MediaRecorder.prototype, "start");
  const { recorder, record } = await openScreen({ soundEnabled: true });

  const pressedAt = performance.now();
  await record();
  // The wait between press and take leaves the cue time to fade before recording begins.
  expect(performance.now() - pressedAt).toBeGreaterThan(110);
  expect(begin).toHaveBeenCalledOnce();
  expect(order).toEqual(["medium"]);
  await recorder().stop();
  // The second buzz comes with the stop, not while the take runs.
  expect(order).toEqual(["medium", "light"]);

  setHapticsMicGuard(false);
  delete window.Telegram;
});

/** A platform whose recorder does only what the test makes it do. */
class SilentRecorder extends EventTarget {
  /**
   * The recorder under test creates the instance itself; the constructor leaves it here so that a
   * test can call its handlers.
   */
  static last: SilentRecorder;
  static isTypeSupported = () => true;
  mimeType = "audio/mp4";
  state = "inactive";
  ondataavailable = (_event: { data: Blob }) => {};
  onstop = () => {};
  constructor() {
    super();
    SilentRecorder.last = this;
  }
  start() {
    this.state = "recording";
  }
  /**
   * Changes the state and fires nothing: `onstop` comes when a test calls it, or not at all.
   */
  stop() {
    this.state = "inactive";
  }
}

test("the last second of sound is kept when it comes after the stop", async () => {
  vi.stubGlobal("MediaRecorder", SilentRecorder);
  const { recorder, record } = await openScreen();
  await record();
  SilentRecorder.last.ondataavailable({ data: new Blob(["one "]) });
  const recording = recorder().stop();
  // The stop event comes first and the last chunk 20 ms later, so the recording can't be put
  // together right at the event: that would give "one " without "two".
  SilentRecorder.last.onstop();
  await pause(20);
  SilentRecorder.last.ondataavailable({ data: new Blob(["two"]) });
  expect(await (await recording)?.text()).toBe("one two");
  await vi.waitFor(() => expect(recorder().format).toBe("m4a"));
});

test("a recorder that never says that it stopped doesn't hold the take back", async () => {
  vi.stubGlobal("MediaRecorder", SilentRecorder);
  const { recorder, record } = await openScreen();
  await record();
  SilentRecorder.last.ondataavailable({ data: new Blob(["all"]) });
  // `onstop` is not called in this test, so the answer has to come without it.
  expect(await (await recorder().stop())?.text()).toBe("all");
});

test("a take without any sound is empty", async () => {
  vi.stubGlobal("MediaRecorder", SilentRecorder);
  const { recorder, record } = await openScreen();
  await record();
  const recording = recorder().stop();
  SilentRecorder.last.onstop();
  // No chunk came, and the result is null rather than a Blob of size 0.
  expect(await recording).toBeNull();
  await vi.waitFor(() => expect(recorder()).toMatchObject({ empty: true, blob: null }));
});
