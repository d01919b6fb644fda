/*
 * Runs the page's shared microphone session against the browser's media devices, with spies on
 * getUserMedia that count its calls or script its answer. The stream, the generation counter and
 * the guard are module state, so they outlast a case unless it clears them. The cases follow a
 * request through its waits for the guard, for another request and for a visible page, and check
 * that a release meanwhile calls it off.
 */
import { afterEach, expect, test, vi } from "vitest";
import { clearCurrentSession } from "../../core/session/scope";
import { hidePage, pause } from "./fake-microphone";
import {
  acquireMicStream,
  blockMicWhile,
  CANCELLED_MESSAGE,
  hasLiveMicStream,
  releaseMicSession,
} from "./mic-session";

// Without this the next case could be handed the live stream of this one and never reach
// getUserMedia.
afterEach(releaseMicSession);

const spyOnRequests = () => vi.spyOn(navigator.mediaDevices, "getUserMedia");
const isLive = (stream: MediaStream) => stream.getTracks().every((t) => t.readyState === "live");
const CANCELLED = { name: "AbortError", message: CANCELLED_MESSAGE };

test("everybody who listens gets the same stream after one request", async () => {
  const requests = spyOnRequests();
  const [first, second] = await Promise.all([acquireMicStream(), acquireMicStream()]);
  expect(second).toBe(first);
  expect(await acquireMicStream()).toBe(first);
  expect(requests).toHaveBeenCalledOnce();
  expect(hasLiveMicStream()).toBe(true);
});

test.each([
  ["the page is hidden", hidePage],
  ["the page is left", () => window.dispatchEvent(new Event("pagehide"))],
  ["the account leaves", () => clearCurrentSession()],
])("the microphone is given back when %s, also one that comes too late", async (_, leave) => {
  const stream = await acquireMicStream();
  leave();
  expect(isLive(stream)).toBe(false);
  expect(hasLiveMicStream()).toBe(false);

  // Opened past the session, so that the mock can deliver it after the release. The request's
  // ticket is outdated by then, and the session has to stop these tracks before it rejects.
  const tooLate = await navigator.mediaDevices.getUserMedia({ audio: true });
  spyOnRequests().mockImplementation(async () => {
    leave();
    return tooLate;
  });
  await expect(acquireMicStream()).rejects.toMatchObject(CANCELLED);
  expect(isLive(tooLate)).toBe(false);
  expect(hasLiveMicStream()).toBe(false);
});

test("a page out of sight gets the microphone once it is back", async () => {
  const requests = spyOnRequests();
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  const stream = acquireMicStream();
  await pause(50);
  expect(requests).not.toHaveBeenCalled();
  hidden.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  expect(isLive(await stream)).toBe(true);
});

test("a raw stream becomes a voice again, anew if the platform doesn't really switch it", async () => {
  const raw = await acquireMicStream({ processing: "raw" });
  const [track] = raw.getAudioTracks();
  expect(track?.getSettings()).toMatchObject({ echoCancellation: false, noiseSuppression: false });

  // Resolves without changing anything: the track goes on reporting echoCancellation false where a
  // voice needs true, so the session stops it and opens another.
  vi.spyOn(track as MediaStreamTrack, "applyConstraints").mockResolvedValue();
  const voice = await acquireMicStream();
  expect(voice).not.toBe(raw);
  expect([isLive(raw), isLive(voice)]).toEqual([false, true]);
  expect(voice.getAudioTracks()[0]?.getSettings()).toMatchObject({ echoCancellation: true });
});

test("a raw and a processed request share one open microphone", async () => {
  const requests = spyOnRequests();
  const [raw] = await Promise.all([acquireMicStream({ processing: "raw" }), acquireMicStream()]);
  // Holds on either path: if the raw track could be switched there was one request, if not there
  // were two, and the last one's stream is the shared one.
  expect(await acquireMicStream()).toBe(await requests.mock.results.at(-1)?.value);
  const streams = await Promise.all(requests.mock.results.map(({ value }) => value));
  expect(streams[0]).toBe(raw);
  expect(streams.filter(isLive)).toHaveLength(1);
});

test("a platform that can't leave the voice alone still gives its microphone", async () => {
  const refusal = new DOMException("", "OverconstrainedError");
  const requests = spyOnRequests().mockRejectedValueOnce(refusal);
  expect(isLive(await acquireMicStream({ processing: "raw" }))).toBe(true);
  expect(requests).toHaveBeenLastCalledWith({ audio: true });

  // The raw stream from above is still live and would be returned at once, leaving the prepared
  // denial unused.
  releaseMicSession();
  const denial = new DOMException("", "NotAllowedError");
  requests.mockRejectedValueOnce(denial);
  await expect(acquireMicStream({ processing: "raw" })).rejects.toBe(denial);
});

test("nobody gets the microphone while a take is recorded outside the page", async () => {
  const removeFirst = blockMicWhile(async () => false);
  const remove = blockMicWhile(async () => true);
  // Removing a guard that has been replaced must leave the newer one in force.
  removeFirst();
  await expect(acquireMicStream()).rejects.toMatchObject({ name: "NotReadableError" });
  remove();
  expect(isLive(await acquireMicStream())).toBe(true);

  // The page is left while the guard still thinks about it.
  releaseMicSession();
  // The ticket is taken before the guard is asked, so this release outdates it, and the request
  // fails although the guard answers false.
  const stop = blockMicWhile(async () => {
    releaseMicSession();
    return false;
  });
  await expect(acquireMicStream()).rejects.toMatchObject(CANCELLED);
  stop();
});
