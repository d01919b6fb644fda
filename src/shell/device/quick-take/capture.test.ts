/*
 * Drives the capture class against a fake shell: `calls` logs the operations by name and `answers`
 * holds what they return, so a test can spoil one answer and look at the error code, the snapshot
 * and the calls that followed. The class binds itself to the session when it is made and remembers
 * what it has read, so every test gets a new one. Answers that are held back let a cancel, a
 * disposal or a change of account overtake a call.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { isMicBusy } from "../../../core/bridge/mic-busy";
import { clearCurrentSession } from "../../../core/session/scope";
import { memoryStorage, signIn, slowAnswer } from "../../../core/util/testing";
import { RECORDING_CUT_KEY } from "../../../ui/resume/recording-cut";
import { QuickTakeCapture, setButtonRecordingGuard } from "./capture";

const ANNA = "5a17e100-0000-4000-8000-00000000000a";
const BORIS = "5a17e100-0000-4000-8000-00000000000b";
const CAPTURE = "5a17e100-0000-4000-8000-0000000000c1";
const HANDLE = "5a17e100-0000-4000-8000-0000000000d1";
/**
 * `bytes` is 4 because the audio below is the word "take"; its Base64 must then be 4 * ceil(4 / 3)
 * = 8 characters long.
 */
const DETAILS = {
  handle: HANDLE,
  captureId: CAPTURE,
  bytes: 4,
  durationSec: 12,
  codec: "aac",
  mimeType: "audio/mp4",
  channels: 1,
  reason: "user",
};
const AUDIO = { ...DETAILS, base64: btoa("take") };
const RECORDING = {
  captureId: CAPTURE,
  state: "recording",
  elapsed: 0,
  reason: null,
  take: null,
};
/**
 * `elapsed` and `reason` repeat the take's own duration and reason, since the parser refuses a
 * status in which they differ.
 */
const STOPPED = { ...RECORDING, state: "stopped", elapsed: 12, reason: "user", take: DETAILS };
const WISH = { profile: "practice", maxSeconds: 180 } as const;

let capture: QuickTakeCapture;
let calls: string[];
/** What the shell answers to each operation; a function is asked anew each time. */
let answers: Record<string, unknown>;

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  calls = [];
  answers = {
    start: RECORDING,
    status: RECORDING,
    stop: STOPPED,
    cancel: {},
    discard: {},
    readOnce: AUDIO,
    adoptQuickTake: { take: { ...DETAILS, recordedAt: 1000, topic: null } },
  };
  vi.stubGlobal("window", {
    location: new URL("https://app.example/"),
    phoneShell: {
      isNativePlatform: () => true,
      async nativePromise(_plugin: string, operation: string) {
        calls.push(operation);
        // Looked up at the moment of the call, so a test may change an answer after the capture
        // was made.
        const answer = answers[operation];
        return typeof answer === "function" ? answer() : answer;
      },
    },
  });
  // The window and the session have to be in place before the constructor runs, because it throws
  // without either.
  signIn(ANNA, { provider: "native" });
  capture = new QuickTakeCapture();
});
// Disposal also gives back the microphone, which would otherwise stay busy for the next test.
afterEach(() => capture.dispose());

const refusal = (code: string) => expect.objectContaining({ code });

test("a take of the button is read once, with its bytes as they were recorded", async () => {
  const take = await capture.readQuickTake();
  expect(take).toMatchObject({ durationSec: 12, recordedAt: 1000, topic: null, format: "m4a" });
  expect(await take?.blob.text()).toBe("take");
  // The shell offers the same handle again; it is refused before a second `readOnce` is sent.
  await expect(capture.readQuickTake()).rejects.toEqual(refusal("STALE_CAPTURE"));
  expect(calls.filter((name) => name === "readOnce")).toHaveLength(1);

  answers.adoptQuickTake = { take: null };
  expect(await capture.readQuickTake()).toBeNull();
  expect(await capture.discardQuickTake()).toBe(false);
});

const adopted = (change: object) => ({
  adoptQuickTake: { take: { ...DETAILS, recordedAt: 1000, topic: null, ...change } },
});
// The last rows reach different checks. "tak" encodes to 4 characters and "take it all" to 16,
// where 8 are due. The underscore makes decoding throw. "dGFrZR==" has the right length and even
// decodes to "take", but encoding that again gives "dGFrZQ==", so only the comparison finds it.
test.each([
  ["one key too many", adopted({ owner: "anna" })],
  ["a key too few", { adoptQuickTake: {} }],
  ["a list", { adoptQuickTake: [] }],
  ["its handle for its id", adopted({ handle: CAPTURE })],
  ["an id of another shape", adopted({ captureId: "1" })],
  ["more than a button records", adopted({ durationSec: 606 })],
  ["no length", adopted({ durationSec: 0 })],
  ["half a byte", adopted({ bytes: 3.5 })],
  ["too many bytes", adopted({ bytes: 2_700_001 })],
  ["another codec", adopted({ codec: "opus" })],
  ["a blank topic", adopted({ topic: " " })],
  ["no time", adopted({ recordedAt: Number.NaN })],
  ["audio of another take", { readOnce: { ...AUDIO, durationSec: 13 } }],
  ["audio that is too short", { readOnce: { ...AUDIO, base64: btoa("tak") } }],
  ["audio that is too long", { readOnce: { ...AUDIO, base64: btoa("take it all") } }],
  ["audio in another alphabet", { readOnce: { ...AUDIO, base64: "dGF_ZQ==" } }],
  ["stray bits after the audio", { readOnce: { ...AUDIO, base64: "dGFrZR==" } }],
])("a take of the button with %s is refused", async (_, change) => {
  Object.assign(answers, change);
  await expect(capture.readQuickTake()).rejects.toEqual(refusal("INVALID_RESPONSE"));
});

test("ids may come in capitals, and are kept small", async () => {
  answers.start = { ...RECORDING, captureId: CAPTURE.toUpperCase() };
  expect((await capture.start(WISH)).captureId).toBe(CAPTURE);
});

test("a capture holds the microphone until it has ended, and its audio is read once", async () => {
  expect(await capture.start(WISH)).toMatchObject({ state: "recording", take: null });
  expect(isMicBusy()).toBe(true);
  // The take has to name the same reason as the status. An end in the background is also what
  // leaves the mark of a cut recording.
  answers.stop = { ...STOPPED, reason: "background", take: { ...DETAILS, reason: "background" } };
  answers.readOnce = { ...AUDIO, reason: "background" };
  answers.status = answers.stop;
  const { take } = await capture.stop();
  expect(await take?.blob.text()).toBe("take");
  expect(isMicBusy()).toBe(false);
  expect(localStorage.getItem(RECORDING_CUT_KEY)).not.toBeNull();

  // The very same object: a known handle is answered from what was read before, without asking for
  // the audio again.
  expect((await capture.status()).take).toBe(take);
  expect(calls.filter((name) => name === "readOnce")).toHaveLength(1);
});

test.each([
  ["a third wish", { ...WISH, loud: true }],
  ["a profile nobody knows", { profile: "karaoke", maxSeconds: 10 }],
  ["more than its profile allows", { profile: "diagnosis", maxSeconds: 61 }],
  ["no time at all", { profile: "diagnosis", maxSeconds: 0 }],
])("a capture with %s never reaches the phone", async (_, wish) => {
  await expect(capture.start(wish as typeof WISH)).rejects.toEqual(refusal("INVALID_ARGUMENTS"));
  expect(calls).toEqual([]);
});

// Each row breaks the tie between fields that are valid alone: the reason "limit" meets a take
// that says "user", and 11 seconds meet a take of 12.
test.each([
  ["one key too many", { ...STOPPED, loud: true }],
  ["another capture", { ...STOPPED, captureId: HANDLE }],
  ["a take while it records", { ...STOPPED, state: "recording" }],
  ["no reason for its end", { ...STOPPED, reason: null, take: null }],
  ["a take that ended otherwise", { ...STOPPED, reason: "limit" }],
  ["a take of another length", { ...STOPPED, elapsed: 11 }],
])("a capture that ends with %s is called off", async (_, answer) => {
  await capture.start(WISH);
  answers.stop = answer;
  await expect(capture.stop()).rejects.toEqual(refusal("INVALID_RESPONSE"));
  expect(capture.getSnapshot()).toMatchObject({ state: "cancelled", reason: "invalidAudio" });
  expect(calls.at(-1)).toBe("cancel");
  expect(isMicBusy()).toBe(false);
});

// The failed read has used up the handle, so the audio couldn't be asked for again. The discard
// isn't the last call, as a cancel of the capture follows it.
test("audio that can't be used is deleted from the phone", async () => {
  await capture.start(WISH);
  answers.readOnce = { ...AUDIO, base64: "" };
  await expect(capture.stop()).rejects.toEqual(refusal("INVALID_RESPONSE"));
  expect(calls).toContain("discard");
});

test("one thing at a time: the same question shares its answer, another one is refused", async () => {
  await capture.start(WISH);
  const { answer, give } = slowAnswer();
  answers.status = () => answer;
  // The first call sets `pending` before it yields, so the second one, made in the same tick,
  // already finds it.
  const looks = [capture.status(), capture.status()];
  await expect(capture.stop()).rejects.toEqual(refusal("BUSY"));
  await expect(capture.readQuickTake()).rejects.toEqual(refusal("BUSY"));
  give(RECORDING);
  await Promise.all(looks);
  expect(calls.filter((name) => name === "status")).toHaveLength(1);
});

test("no capture begins while the phone's button records", async () => {
  const remove = setButtonRecordingGuard(async () => true);
  await expect(capture.start(WISH)).rejects.toEqual(refusal("BUSY"));
  // The guard is module state and would block the captures of later tests as well.
  remove();
  expect(calls).toEqual([]);
  await capture.start(WISH);
});

test("a refused start leaves everything as it was", async () => {
  answers.start = () => Promise.reject({ code: "MICROPHONE_DENIED" });
  await expect(capture.start(WISH)).rejects.toEqual(refusal("MICROPHONE_DENIED"));
  expect(capture.getSnapshot().state).toBe("idle");
  // A code that isn't on the plugin's list is turned into the general one.
  answers.start = () => Promise.reject({ code: "E_17" });
  await expect(capture.start(WISH)).rejects.toEqual(refusal("RECORDING_FAILED"));
});

// A cancel leaves the object usable and only retires the running work; the other three retire the
// object itself.
test.each([
  ["cancel", "CAPTURE_RETIRED", () => capture.cancel()],
  ["dispose", "SESSION_RETIRED", () => capture.dispose()],
  ["another account", "SESSION_RETIRED", () => signIn(BORIS, { provider: "native" })],
  ["a sign-out", "SESSION_RETIRED", () => clearCurrentSession()],
])("%s overtakes a start, and the phone is told to stop", async (_, code, overtake) => {
  const { answer, give } = slowAnswer();
  answers.start = () => answer;
  const start = capture.start(WISH);
  const end = expect(start).rejects.toEqual(refusal(code));
  // By now the shell has been asked but hasn't answered, so no capture id is known and the
  // overtaking step can't send a cancel itself. Only the late answer brings the id by which the
  // phone is told to stop.
  await vi.waitFor(() => expect(calls).toContain("start"));
  await overtake();
  give(RECORDING);
  await end;
  expect(calls.at(-1)).toBe("cancel");
  expect(isMicBusy()).toBe(false);
});

test("a recording that arrives after a change of account is refused", async () => {
  const { answer, give } = slowAnswer();
  answers.readOnce = () => answer;
  const end = expect(capture.readQuickTake()).rejects.toEqual(refusal("SESSION_RETIRED"));
  await vi.waitFor(() => expect(calls).toContain("readOnce"));
  signIn(BORIS, { provider: "native" });
  give(AUDIO);
  await end;
  // Refused although nothing is under way now: a retired capture doesn't come back to life.
  await expect(capture.readQuickTake()).rejects.toEqual(refusal("SESSION_RETIRED"));
});

test("only the phone's own account may record", () => {
  signIn(ANNA, { provider: "telegram" });
  expect(() => new QuickTakeCapture()).toThrow("AUTHENTICATION_REQUIRED");
  // The session is still of the wrong provider, yet the message is the one about an outdated app,
  // because the shell is checked first.
  vi.stubGlobal("window", { location: new URL("https://app.example/") });
  expect(() => new QuickTakeCapture()).toThrow("Обновите Sanvel");
});
