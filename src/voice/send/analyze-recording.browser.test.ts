/*
 * Sends a recording through a fake network in a real browser and looks at what stays behind on the
 * device. A take is kept in two places, the IndexedDB store and the list of queued takes, and the
 * tests expect the two to agree. An accepted take or a final refusal clears it, while a failure
 * that may pass leaves it waiting. An upload without an answer is followed by a look at the
 * session, which can show that the take arrived after all.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn, slowAnswer } from "../../core/util/testing";
import { flushQueuedTakesIfListed } from "../offline/offline-take-flush";
import { isTakeQueued } from "../offline/offline-take-list";
import { createIndexedDbTakeStore } from "../offline/offline-take-store";
import { recordedRequest } from "../testing";
import { analyzeRecording } from "./analyze-recording";

const SESSION_ID = "8a1b7a5e-00aa-4000-8000-000000000001";
const QUEUED = { status: "queued", sessionId: SESSION_ID };

beforeEach(() => localStorage.clear());

/** Sends a take to a coach that answers so. */
function sendTake(
  answer: () => Outcome | Promise<Outcome>,
  readSession: () => Outcome = () => 404,
) {
  const token = signIn("anna");
  // Whatever isn't an upload is taken for a look at the session, which by default finds none.
  const calls = fakeNetwork(({ url }) => (url.endsWith("/analyze") ? answer() : readSession()));
  const request = recordedRequest();
  const { clientSessionId, scenarioId } = request;
  const recovery = { clientSessionId, scenarioId, startedAt: Date.now(), mode: "voice" } as const;
  // A failure comes out of end as a plain value, so a test may await it late without an unhandled
  // rejection.
  return {
    token,
    end: analyzeRecording(token, request, recovery).catch((error: Error) => error),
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
  // The answer is held back until give is called, so the state in between can be examined.
  const upload = slowAnswer<Outcome>();
  const take = sendTake(() => upload.answer);
  // The take has to be stored before the flush below, which would otherwise have nothing to keep.
  await expect.poll(take.isOnDevice).toBe(true);

  // Another tab comes into view, or the network is back for a moment.
  expect(await flushQueuedTakesIfListed(take.token)).toMatchObject({ sent: 0, kept: 1 });
  // Still one: the flush left the take alone because its first upload was under way.
  expect(take.uploads()).toBe(1);
  upload.give(Response.json(QUEUED));
  expect(await take.end).toEqual(QUEUED);
  // Polled, as the clearing need not be finished when the result arrives.
  await expect.poll(take.isListed).toBe(false);
  expect(await take.isOnDevice()).toBe(false);
});

/**
 * The code in the body matters as well as the status: the 503 with its code below drops the
 * recording, while a bare 502 keeps it.
 */
const refusal = (status: number, error: string) => () => Response.json({ error }, { status });
test.each([
  { name: "no network", answer: () => "offline" as const, isKept: true },
  { name: "a gateway in trouble", answer: () => 502, isKept: true },
  { name: "a sign-in that ran out", answer: () => 401, isKept: true },
  { name: "nothing heard", answer: refusal(422, "COACH_SPEECH_NOT_HEARD"), isKept: false },
  { name: "a spent counter", answer: refusal(429, "QUOTA_LIMIT_REACHED"), isKept: false },
  {
    name: "a coach that gave up",
    answer: refusal(503, "COACH_TEMPORARILY_UNAVAILABLE"),
    isKept: false,
  },
])("after $name the recording waits on the device: $isKept", async ({ answer, isKept }) => {
  const take = sendTake(answer);
  expect(await take.end).toBeInstanceOf(Error);
  await expect.poll(take.isListed).toBe(isKept);
  expect(await take.isOnDevice()).toBe(isKept);
});

test("a server without any answer is not waited for much longer", async () => {
  // Only timeouts and the date are faked; whatever else the browser schedules goes on for real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  onTestFinished(() => void vi.useRealTimers());
  const take = sendTake(
    () => "silent",
    () => "silent",
  );
  // A flag instead of an await, which would wait forever while the faked clock stands still.
  let hasEnded = false;
  void take.end.then(() => {
    hasEnded = true;
  });
  // The request must be out before the clock moves, so that its time limit is already running.
  await expect.poll(take.uploads).toBe(1);
  await vi.advanceTimersByTimeAsync(100_000);
  // Within 100 seconds the upload is given up and the session is looked up once. That look is
  // silent too, and five more seconds end the wait.
  await expect.poll(take.looks).toBe(1);
  expect(hasEnded).toBe(false);
  await vi.advanceTimersByTimeAsync(5_000);
  await expect.poll(() => hasEnded).toBe(true);
  expect(await take.end).toMatchObject({ code: "COACH_TIMEOUT" });
});

test("when only the answer was lost, nothing is sent again", async () => {
  // A running session proves that the upload arrived. The caller therefore gets the same result as
  // after an ordinary answer, and the take leaves the list.
  const running = { sessionId: SESSION_ID, scenarioId: "impromptu", status: "running" };
  const session = { ...running, transcript: null, analysis: null };
  const take = sendTake(
    () => "offline",
    () => Response.json({ session }),
  );
  expect(await take.end).toEqual(QUEUED);
  await expect.poll(take.isListed).toBe(false);
});
