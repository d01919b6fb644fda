/*
 * Drives a talk from opening the screen to its result with the real recorder and upload queue. The
 * server calls, the consent question and the cache notice are mocks, the page is a fake, and time
 * is a fake clock that the tests push on. Most of the cases are about what happens when something
 * breaks off: a closed screen, a lost line, a refused upload, a crash, or a consent that was
 * withdrawn. They check what the server is told, what stays noted on the device and which view the
 * speaker ends on.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { aiConsentBeforeStart } from "../../api/coach/ai-consent";
import { notifyPracticeSaved } from "../../core/api/cache";
import { ApiRequestError } from "../../core/api/errors";
import { memoryStorage, slowAnswer } from "../../core/util/testing";
import { createLiveTalk } from "./live-talk";
import * as api from "./live-talk-api";
import { fakeRecorderEnv } from "./recorder/testing";

vi.mock("./live-talk-api");
vi.mock("../../api/coach/ai-consent");
vi.mock("../../core/api/cache");

const offline = new ApiRequestError(504, "no answer", "COACH_TIMEOUT");
/**
 * The async form also lets promises settle between timers, so pass(0) flushes answers that are
 * ready without moving the clock.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

const recordingOf = (status: api.LiveSpeechRecording["status"]): api.LiveSpeechRecording => ({
  id: "talk",
  mode: "my_speech",
  status,
  durationSec: 90,
  chunkCount: 2,
  marks: [],
  failureReason: null,
  createdAt: "2026-03-09T10:00:00Z",
  finishedAt: null,
  analysis: null,
  hasText: false,
});

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  // Resetting drops the answers of the mocks along with their calls, so it has to come before the
  // defaults below are set.
  vi.resetAllMocks();
  // Checksums take real time, which these tests don't wait for.
  vi.stubGlobal("crypto", { randomUUID: () => "id" });
  vi.mocked(aiConsentBeforeStart).mockResolvedValue(true);
  vi.mocked(api.getLiveSpeechState).mockResolvedValue({
    modes: ["my_speech"],
    consent: { accepted: true, version: "1", title: "", body: null },
    minutes: { maxPlan: 60 },
    today: { recordings: 0, recordingsLimit: 5, minutes: 0, minutesLimit: 120 },
  });
  vi.mocked(api.startLiveRecording).mockResolvedValue(recordingOf("recording"));
  // The upload address is the chunk's index as text, so a test can refuse one particular minute by
  // its address.
  vi.mocked(api.requestChunkSlot).mockImplementation(async (_token, _id, { index }) => ({
    index,
    path: "",
    token: "",
    uploadUrl: `${index}`,
  }));
  vi.mocked(api.finishLiveRecording).mockResolvedValue(recordingOf("processing"));
  vi.mocked(api.getLiveRecording).mockResolvedValue(recordingOf("done"));
  vi.mocked(api.cancelLiveRecording).mockResolvedValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * Opens the screen and waits for the first load. Without that wait start() would return at once,
 * because it does nothing until the speech state is there.
 */
async function openTalk() {
  const page = fakeRecorderEnv();
  const talk = createLiveTalk({ token: "t", env: page.env, onClose: vi.fn() });
  const close = talk.open();
  await pass(0);
  return { ...page, talk, close, view: () => talk.state.get().view };
}

test("whoever closes while the consent is asked for isn't asked for the microphone", async () => {
  const consent = slowAnswer<boolean>();
  vi.mocked(aiConsentBeforeStart).mockReturnValue(consent.answer);
  const { env, talk, close } = await openTalk();
  // Not awaited: it hangs on the consent answer that is given two lines further down, after the
  // close.
  void talk.start();
  close();
  consent.give(true);
  await pass(1);
  expect(env.openMicrophone).not.toHaveBeenCalled();
});

test.each([
  ["a lost line", offline],
  ["a lapsed sign-in", new ApiRequestError(401, "TOKEN_EXPIRED")],
  ["a firewall's no", new ApiRequestError(403, "Forbidden")],
])(
  "a talk that was closed gives the microphone back, and is asked about after %s, until server and app know",
  async (_after, error) => {
    // The finish fails once, then a read fails once, and from then on reads say "recording". That
    // status tells the app that its finish never arrived, so the next round asks again, well
    // before the regular 160 seconds are over.
    vi.mocked(api.finishLiveRecording).mockRejectedValueOnce(error);
    vi.mocked(api.getLiveRecording).mockRejectedValueOnce(error);
    vi.mocked(api.getLiveRecording).mockResolvedValue(recordingOf("recording"));
    const { talk, track, close } = await openTalk();
    await talk.start();
    await pass(90);
    close();
    await pass(1);
    expect(track.stop).toHaveBeenCalled();
    expect(api.finishLiveRecording).toHaveBeenCalledTimes(1);

    await pass(60);
    expect(api.finishLiveRecording).toHaveBeenCalledTimes(2);
    // The number of reads is noted after the second finish was heard. If it is still the same ten
    // minutes later, the polling has really ended.
    const reads = vi.mocked(api.getLiveRecording).mock.calls.length;
    await pass(600);
    expect(api.getLiveRecording).toHaveBeenCalledTimes(reads);
    expect(notifyPracticeSaved).toHaveBeenCalledOnce();
  },
);

test("the server hears of a last minute that was lost, and the app of a practice", async () => {
  // Ninety seconds make chunk 0 with 60 seconds and chunk 1 with 30. Only the second is refused,
  // so one upload still arrives and the talk is analysed.
  vi.mocked(api.uploadLiveChunk).mockImplementation(async (url) => {
    if (url === "1") throw new ApiRequestError(403, "refused", "NO");
  });
  const { talk, view } = await openTalk();
  await talk.start();
  await pass(90);
  talk.stop();
  await pass(10);
  // The count is 2 although only one chunk arrived: it goes by the highest index, not by the
  // number of uploads.
  const whole = { durationSec: 90, chunkCount: 2, marks: [] };
  expect(api.finishLiveRecording).toHaveBeenCalledWith("t", "talk", whole);
  expect(view()).toMatchObject({ kind: "result", recording: { status: "done" } });
  expect(notifyPracticeSaved).toHaveBeenCalledOnce();
});

test("after each minute the device knows how far a talk has come, so that a crash loses none", async () => {
  const storage = memoryStorage();
  vi.stubGlobal("localStorage", storage);
  // Reads the device's notes straight from storage, as the next visit would find them after a
  // crash.
  const noted = () => JSON.parse(storage.getItem("sanvel.draft.take.live") ?? "[]");
  const { talk } = await openTalk();
  await talk.start();
  await pass(59);
  expect(noted()).toEqual([]);
  // At 61 seconds the first chunk has been handed over, and the note says 60 seconds and one
  // chunk. The mark is set at 61, so it shows up only in the note that is written with the second
  // chunk.
  await pass(2);
  expect(noted()).toMatchObject([{ id: "talk", durationSec: 60, chunkCount: 1, marks: [] }]);
  talk.mark();
  await pass(60);
  expect(noted()).toMatchObject([{ id: "talk", durationSec: 120, chunkCount: 2, marks: [61] }]);
});

test("when nothing has arrived, the speaker reads so", async () => {
  vi.mocked(api.uploadLiveChunk).mockRejectedValue(new ApiRequestError(403, "refused", "NO"));
  // The last look at the server fails too, so there is no ended recording to show and the speaker
  // goes back to the setup with an error.
  vi.mocked(api.getLiveRecording).mockRejectedValue(offline);
  const { talk, view } = await openTalk();
  await talk.start();
  await pass(30);
  talk.stop();
  await pass(10);
  expect(view()).toEqual({ kind: "setup" });
  expect(talk.state.get().error).toBe("Запись не дошла до нас.");
});

test("a talk that was left is deleted when its speaker doesn't allow the analysis any more", async () => {
  // A talk that an earlier visit left behind. Opening the screen is enough to have it taken up;
  // nothing is started here.
  const left = { id: "left", keptAt: 0, durationSec: 90, chunkCount: 2, marks: [] };
  const storage = memoryStorage({ "sanvel.draft.take.live": JSON.stringify([left]) });
  vi.stubGlobal("localStorage", storage);
  const declined = new ApiRequestError(400, "no", "AI_CONSENT_DECLINED");
  vi.mocked(api.finishLiveRecording).mockRejectedValueOnce(declined);
  await openTalk();
  expect(api.cancelLiveRecording).toHaveBeenCalledWith("t", "left");
  // The note has to go as well, or each later visit would ask about a deleted talk again.
  expect(storage).toHaveLength(0);
});
