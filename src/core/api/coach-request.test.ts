/*
 * Sends calls to the coach through a faked network and checks which error or answer the caller
 * ends up with. `coachRequest` turns silence, refusals and a busy mentor into errors with a status
 * and a code, and lets other answers through. The clock is faked, so that long waits cost no time,
 * and the session is cleared before each test because it outlives them.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { clearCurrentSession } from "../session/scope";
import { setApiErrorCodeListener } from "../util/api-error-code";
import { memoryStorage, signIn } from "../util/testing";
import { type CoachTiming, coachRequest } from "./coach-request";
import { ORIGINS } from "./origins";
import { endOf, fakeNetwork, type Outcome } from "./testing";

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("localStorage", memoryStorage());
  clearCurrentSession();
});

const TURN = "/v1/mentor/session/7/turn";
const answer = (status: number, body: object) => Response.json(body, { status });

// Silence and a lost line end alike, since both count as a cut-off fetch and become a 504. A
// refund counts only as the boolean true, so the text "true" gives false. The code is taken from
// `error` first and from `code` if that is missing. A 202 is an error only with one of the
// mentor's two codes.
test.each<{ what: string; outcome: Outcome; end: object }>([
  {
    what: "an answer that doesn't come in time",
    outcome: "silent",
    end: { status: 504, code: "COACH_TIMEOUT" },
  },
  {
    what: "a lost connection",
    outcome: "offline",
    end: { status: 504, code: "COACH_TIMEOUT" },
  },
  {
    what: "an attempt that failed and is given back",
    outcome: answer(500, { error: "ANALYSIS_FAILED", attemptRefunded: true }),
    end: { status: 500, code: "ANALYSIS_FAILED", attemptRefunded: true },
  },
  {
    what: "an attempt that is not given back",
    outcome: answer(422, { code: "NOT_HEARD", attemptRefunded: "true", left: 2 }),
    end: { code: "NOT_HEARD", attemptRefunded: false, payload: { left: 2 } },
  },
  {
    what: "a mentor who is still busy",
    outcome: answer(202, { error: "MENTOR_OPERATION_PENDING" }),
    end: { status: 202, code: "MENTOR_OPERATION_PENDING" },
  },
  {
    what: "a session that was only accepted so far",
    outcome: answer(202, { sessionId: 7 }),
    end: { status: 202, ok: true },
  },
])("$what is told apart, and nothing is sent twice", async ({ outcome, end }) => {
  const calls = fakeNetwork(() => outcome);
  const timing: CoachTiming = {};
  const post = { method: "POST", body: "{}" };

  // The `undefined` keeps the default time limit, so that `timing` can be passed after it.
  expect(await endOf(coachRequest(TURN, post, signIn("anna"), undefined, timing))).toMatchObject(
    end,
  );
  // Only reading calls and the speech analysis may be repeated; a turn is a POST to another path,
  // so even a lost line leaves it at one call.
  expect(calls).toHaveLength(1);
  expect(timing.sentAt).toBeGreaterThanOrEqual(0);
});

test("an answer may take 70 seconds", async () => {
  fakeNetwork(async () => {
    // One second below the default limit of 70,000 ms.
    await new Promise((done) => setTimeout(done, 69_000));
    return 200;
  });
  expect(await endOf(coachRequest(TURN, {}, signIn("anna")))).toMatchObject({ status: 200 });
});

test("the day's last analysis opens the notice about it, and other codes reach their listener", async () => {
  // A real event target in place of the window, because the error raises the daily cap as an event
  // there.
  const page = Object.assign(new EventTarget(), { location: new URL("https://app.example/") });
  vi.stubGlobal("window", page);
  const onDailyCap = vi.fn();
  page.addEventListener("sanvel:ai-daily-cap", onDailyCap);
  const onCode = vi.fn();
  setApiErrorCodeListener(onCode);
  const token = signIn("anna");

  fakeNetwork(() => answer(429, { error: "AI_DAILY_CAP" }));
  await endOf(coachRequest(TURN, {}, token));
  // The error's constructor takes one way or the other: the cap goes to the window and is kept
  // from the code listener, any other code goes to the listener alone.
  expect([onDailyCap.mock.calls.length, onCode.mock.calls.length]).toEqual([1, 0]);
  fakeNetwork(() => answer(429, { error: "TOO_MANY" }));
  await endOf(coachRequest(TURN, {}, token));
  expect([onDailyCap.mock.calls.length, onCode.mock.calls]).toEqual([1, [["TOO_MANY"]]]);
  // The listener is held outside the test and would hear the codes of later ones.
  setApiErrorCodeListener(null);
});

test("a build without a coach says so", async () => {
  // `build` is read anew at each call, before the session or the network is touched, so no fake
  // network is needed here.
  vi.spyOn(ORIGINS.coach, "build", "get").mockReturnValue("");
  const end = { status: 503, code: "COACH_NOT_CONFIGURED" };
  await expect(coachRequest(TURN, {})).rejects.toMatchObject(end);
});
