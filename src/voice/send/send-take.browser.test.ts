/*
 * Follows takes from sending to their end, with the network faked and the recordings kept in
 * IndexedDB. Most tests use the local `sendTake`, which answers uploads and session lookups
 * separately and returns probes for the calls made and for what the device still holds. After a
 * success the device is tidied in the background, so tests poll for that; after a failure they
 * wait for `saved` first. The last test goes through `createTakeSender` and listens for the saved
 * practice.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { onPracticeSaved } from "../../core/api/cache";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn, slowAnswer } from "../../core/util/testing";
import { flushQueuedTakesIfListed } from "../offline/offline-take-flush";
import { isTakeQueued } from "../offline/offline-take-list";
import { createIndexedDbTakeStore } from "../offline/offline-take-store";
import { dropQueuedTake } from "../offline/offline-takes";
import { analysisWith, recordedRequest, writtenAnalysisAnswer } from "../testing";
import { type OutgoingTake, sendTake as send } from "./send-take";
import { createTakeSender } from "./take-sender";

const SESSION_ID = "8a1b7a5e-00aa-4000-8000-000000000001";
const QUEUED = { status: "queued", sessionId: SESSION_ID };

const TAKEN = { kind: "queued", sessionId: SESSION_ID };

beforeEach(() => localStorage.clear());

/** Sends a take to a coach that answers so. */
function sendTake(
  answer: () => Outcome | Promise<Outcome>,
  readSession: () => Outcome = () => 404,
  more: Partial<OutgoingTake> = {},
) {
  const token = signIn("anna");
  // Whatever is not an upload gets the answer of `readSession`. With its default 404 the lookup
  // finds nothing, and the failure of the upload stands.
  const calls = fakeNetwork(({ url }) => (url.endsWith("/analyze") ? answer() : readSession()));
  const request = recordedRequest();
  const { clientSessionId, scenarioId } = request;
  const attempt = { clientSessionId, scenarioId, startedAt: Date.now(), mode: "voice" } as const;
  // Sends the same request with the same `clientSessionId`, so a recording still on the device
  // counts as a duplicate and falls under the rules of a parked take.
  const again = () => send(token, { attempt, request: () => request, ...more });
  // Clearing `localStorage` doesn't reach IndexedDB, so each take is removed by its own test.
  onTestFinished(() => dropQueuedTake(token, clientSessionId));
  return {
    token,
    again,
    end: again(),
    uploads: () => calls.filter(({ url }) => url.endsWith("/analyze")).length,
    looks: () => calls.filter(({ url }) => url.includes("/by-client/")).length,
    isListed: () => isTakeQueued("anna", clientSessionId),
    async isOnDevice() {
      const takes = await createIndexedDbTakeStore().list("anna");
      return takes.some((take) => take.clientSessionId === clientSessionId);
    },
  };
}

test("a recording lies on the device while it is on its way, and goes out once", async () => {
  const upload = slowAnswer<Outcome>();
  const take = sendTake(() => upload.answer);
  await expect.poll(take.isOnDevice).toBe(true);

  // Another tab comes into view, or the network is back for a moment.
  expect(await flushQueuedTakesIfListed(take.token)).toMatchObject({ sent: 0, kept: 1 });
  // The flush left the take alone, because `sendTake` holds its id until the answer is there.
  // Without that hold the recording would go out twice.
  expect(take.uploads()).toBe(1);
  upload.give(Response.json(QUEUED));
  expect(await take.end).toEqual(TAKEN);
  // Polled because `sendTake` returns its success without waiting for the recording to be dropped.
  await expect.poll(take.isListed).toBe(false);
  expect(await take.isOnDevice()).toBe(false);
});

const refusal = (status: number, error: string) => () => Response.json({ error }, { status });

/** Once the device has done what the failure asks. */
async function failureOf(end: ReturnType<typeof send>) {
  const outcome = await end;
  if (outcome.kind !== "failed") throw new Error(`The take is ${outcome.kind}`);
  // `saved` settles only after the recording was dropped or kept, so the device can be checked
  // right afterwards.
  return { failure: outcome.failure, isSaved: await outcome.saved };
}

// The two flags say whether the recording stays on the device, first for a fresh take, then for a
// parked one. They differ for `limit` and `coach_failed`: a fresh take is let go there, while a
// parked one stays.
test.each([
  ["no_answer", () => "offline" as const, true, true],
  ["no_answer", () => new Response("<title>Firewall</title>", { status: 403 }), true, true],
  ["server_trouble", () => 502, true, true],
  ["signed_out", () => 401, true, true],
  ["limit", refusal(429, "QUOTA_LIMIT_REACHED"), false, true],
  ["coach_failed", refusal(503, "COACH_TEMPORARILY_UNAVAILABLE"), false, true],
  ["exists", refusal(409, "COACH_SESSION_ALREADY_EXISTS"), false, false],
  ["refused", refusal(422, "COACH_SPEECH_NOT_HEARD"), false, false],
])("what %s does to a fresh take and to a parked one", async (failure, answer, fresh, parked) => {
  const take = sendTake(answer);
  // Narrower than being kept: after `server_trouble` the recording stays on the device, yet
  // `saved` is false.
  const isSaved = failure === "no_answer" || failure === "signed_out";
  expect(await failureOf(take.end)).toEqual({ failure, isSaved });
  expect([take.isListed(), await take.isOnDevice()]).toEqual([fresh, fresh]);

  // The first sending finds no network and parks the take. The second, under the same id, then
  // meets the real answer as a parked one.
  let isOnline = false;
  const resent = sendTake(() => (isOnline ? answer() : "offline"));
  expect(await failureOf(resent.end)).toMatchObject({ isSaved: true });
  isOnline = true;
  expect(await failureOf(resent.again())).toMatchObject({ failure });
  expect([resent.isListed(), await resent.isOnDevice()]).toEqual([parked, parked]);

  // This take has a new id and no duplicate on the device, so `hasWaited` alone must bring in the
  // parked rules.
  const waited = sendTake(answer, undefined, { hasWaited: true });
  expect(await failureOf(waited.end)).toMatchObject({ failure });
  expect(waited.isListed()).toBe(parked);
});

test("an empty recording is not sent, and one that must stay in memory is not called saved", async () => {
  const empty = sendTake(() => 500, undefined, {
    // Four characters are fewer than the 16 of `MIN_AUDIO_CHARS`, so the take fails before
    // anything is stored or sent.
    request: () => recordedRequest({ audioBase64: "GkXf" }),
  });
  expect(await failureOf(empty.end)).toEqual({ failure: "unreadable", isSaved: false });
  expect(empty.uploads()).toBe(0);

  // With `parks: false` nothing is put on the device, so `saved` is false even for `no_answer`.
  const held = sendTake(() => "offline", undefined, { parks: false });
  expect(await failureOf(held.end)).toEqual({ failure: "no_answer", isSaved: false });
  expect(await held.isOnDevice()).toBe(false);
});

test("retries follow a missing answer, and end with a refusal", async () => {
  let looks = 0;
  const take = sendTake(
    () => (looks < 2 ? "offline" : Response.json({ error: "NO" }, { status: 422 })),
    () => {
      looks += 1;
      return 404;
    },
    { retryDelaysMs: [1, 1, 1, 1] },
  );
  expect(await failureOf(take.end)).toMatchObject({ failure: "refused" });
  // Uploads 1 and 2 go unanswered, and each is followed by a lookup. Upload 3 gets the 422, which
  // calls for no lookup and ends the loop with two delays unused.
  expect(looks).toBe(2);
});

test("a server without any answer is not waited for much longer", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  onTestFinished(() => void vi.useRealTimers());
  const take = sendTake(
    () => "silent",
    () => "silent",
  );
  let hasEnded = false;
  void take.end.then(() => {
    hasEnded = true;
  });
  await expect.poll(take.uploads).toBe(1);
  // The time limit of a voice upload. Only when it has run out does the lookup start, and that
  // meets silence too.
  await vi.advanceTimersByTimeAsync(100_000);
  await expect.poll(take.looks).toBe(1);
  expect(hasEnded).toBe(false);
  await vi.advanceTimersByTimeAsync(5_000);
  await expect.poll(() => hasEnded).toBe(true);
  // The lookup's own failure is swallowed, so the error reported is still the timeout of the
  // upload.
  expect(await take.end).toMatchObject({ failure: "no_answer", error: { code: "COACH_TIMEOUT" } });
});

test("when only the answer was lost, nothing is sent again", async () => {
  // `scenarioId` has to match that of the request, or the session is ignored. A running session is
  // reported as queued, hence `TAKEN`.
  const running = { sessionId: SESSION_ID, scenarioId: "impromptu", status: "running" };
  const session = { ...running, transcript: null, analysis: null };
  const take = sendTake(
    () => "offline",
    () => Response.json({ session }),
  );
  expect(await take.end).toEqual(TAKEN);
  await expect.poll(take.isListed).toBe(false);
});

test.each([
  ["goes on its way after its speaker has left", false],
  ["had to wait on the device", true],
])("home learns of a practice whose take %s", async (_, hasToWait) => {
  const token = signIn("anna");
  const upload = slowAnswer<Outcome>();
  let isOnline = !hasToWait;
  fakeNetwork(({ url }) => {
    if (!url.endsWith("/analyze")) return 404;
    return isOnline ? upload.answer : "offline";
  });
  const request = recordedRequest();
  const { clientSessionId, scenarioId } = request;
  const attempt = { clientSessionId, scenarioId, startedAt: Date.now(), mode: "voice" } as const;
  const sender = createTakeSender(() => ({ accessToken: token, onParkedEnd() {} }));
  const sending = sender.send({ attempt, request: () => request });
  if (hasToWait) await expect.poll(() => isTakeQueued("anna", clientSessionId)).toBe(true);
  // Only the offline case can be awaited here. In the other the upload is still open until
  // `upload.give`, and waiting would never end.
  if (hasToWait) await sending;
  sender.forget();

  const hearPractice = vi.fn();
  // Listens only from here on, after the sender was told to forget, so what is heard comes from a
  // take that finished without its speaker.
  onTestFinished(onPracticeSaved(hearPractice));
  isOnline = true;
  upload.give(Response.json(writtenAnalysisAnswer(analysisWith({}))));
  await sending;
  await vi.waitFor(async () => {
    // Its first sending may still hold it for a moment.
    if (hasToWait) await flushQueuedTakesIfListed(token);
    // Once, even though the flush may have run several times before the take was free.
    expect(hearPractice).toHaveBeenCalledOnce();
  });
});
