/*
 * Runs the whole trainer hook in a real browser, without its screens, against a pretended server,
 * microphone and clock. A test usually opens the trainer, draws a topic, speaks for some seconds
 * and then checks the session state and what the server was sent. Answers can be replaced midway
 * or held back, which is how late refusals, lost networks and lapsed sign-ins are staged.
 * Page-wide things such as stored preferences, switches and queued takes outlive a single hook, so
 * tests that change switches or start the queue undo that when they finish.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { renderHook } from "vitest-browser-react";
import type { Outcome } from "../../../core/api/testing";
import { randomUuid } from "../../../core/util/random-uuid";
import { signIn, slowAnswer } from "../../../core/util/testing";
import {
  setLevelChallengesEnabled,
  startChallengeLaunch,
} from "../../../ui/state/levels/challenge";
import { launchOf } from "../../../ui/state/testing";
import { readTrainerPrefs, updateTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { setTrainerLooks } from "../../../ui/switches/trainer-looks";
import { hidePage, pause } from "../../../voice/mic/fake-microphone";
import { releaseMicSession } from "../../../voice/mic/mic-session";
import { keepSendingQueuedTakes } from "../../../voice/offline/offline-take-flush";
import { isTakeQueued } from "../../../voice/offline/offline-take-list";
import { dropQueuedTake, savedTakeNotice } from "../../../voice/offline/offline-takes";
import { readImpromptuSessions } from "../impromptu-sessions";
import { later, openServer, RESULT, SESSION_ID, speakInTests } from "../testing";
import type { ImpromptuSessionProps } from "./session";
import { useSession } from "./use-session";

const TOPIC_ID = "cuff_general_01";
const voice = speakInTests();

/**
 * Renders the hook for one signed-in user. Props given here replace the defaults, and rerender can
 * pass others later, as the test of the opened result does.
 */
async function openTrainer(props: Partial<ImpromptuSessionProps> = {}) {
  const accessToken = signIn("anna");
  const { result, rerender, unmount } = await renderHook(
    (now: Partial<ImpromptuSessionProps> = props) =>
      useSession({
        accessToken,
        experience: "game",
        impromptuAiEnabled: true,
        onExit: () => {},
        ...now,
      }),
  );
  // Read anew at each call, because every render returns another object; a session kept in a
  // variable would show old state.
  const session = () => result.current;
  // No screen is mounted to fill this ref, so a detached element takes the place of the reel's
  // strip.
  session().spin.stripRef.current = document.createElement("div");
  const until = (check: () => void) => vi.waitFor(check);
  const inPhase = (phase: string) => until(() => expect(session().state.phase).toBe(phase));
  // Fits rounds of one minute only, since the countdown is compared with 60. For 12 seconds it
  // waits until 48 or less remain, so that the speech is not finished before the hook has seen the
  // time pass.
  async function finishAfter(seconds: number) {
    await inPhase("speak");
    await pause(500); // for the microphone to be listened to, also on a busy machine
    later(seconds);
    await until(() => expect(session().state.timerRemaining).toBeLessThanOrEqual(60 - seconds));
    session().finishSpeech();
    await inPhase("done");
  }
  return {
    session,
    rerender,
    unmount,
    until,
    inPhase,
    // The spin is asked for again until it is accepted, as it can be refused while the trainer is
    // still getting ready. The first true ends the asking, so one topic is drawn per call.
    async draw() {
      await until(() => expect(session().spin.spinTopic()).toBe(true));
      await inPhase("spinning");
      later(5);
      await inPhase("drawn");
      return session().state.topic;
    },
    // Not for second attempts: those reach the microphone without beginRound and use finishAfter
    // alone.
    speak(seconds: number) {
      session().beginRound();
      return finishAfter(seconds);
    },
    finishAfter,
  };
}

// The first test: whoever was heard once is not asked again while the page lives.
test("nobody prepares for a speech that can't be heard", async () => {
  openServer();
  updateTrainerPrefs({ prepEnabled: true });
  const { session, draw, inPhase, until } = await openTrainer();
  const topic = await draw();
  const isCheck = (micCheck: string) =>
    until(() => expect(session().analysis.state.micCheck).toBe(micCheck));

  // With no sound at all the check cannot pass. Hiding the page during it must bring the round
  // back to the drawn topic, not lose it.
  voice.loudness = 0;
  session().beginRound();
  await isCheck("listening");
  hidePage();
  await inPhase("drawn");
  expect(session().state.topic).toBe(topic);

  // This time the check is left to run out, and the round must stop at the gate before any
  // preparation time is spent.
  session().beginRound();
  await isCheck("listening");
  await pause(200);
  later(7);
  await isCheck("silent");
  expect(session().state).toMatchObject({ phase: "ready_gate", checkFirst: true });
  // Now there is a voice to hear. The microphone session is released first, so that the next start
  // does not go on with the silent one.
  voice.loudness = 0.2;
  releaseMicSession();
  session().mic.start();
  await inPhase("prep");
  // One second more than half a minute carries the round over the preparation. The total of 60
  // then shows that the speech has its own timer.
  later(31);
  await inPhase("speak");
  expect(session().state.timerTotal).toBe(60);
});

// Only the spent quota closes the gate, and only the unknown code puts up a notice; the other two
// leave both empty. The topic from before must come back in all four cases.
test.each([
  { status: 503, error: "TRY_AGAIN_LATER", says: { notice: null, gate: null } },
  { status: 403, error: "GUEST_SIGN_IN_REQUIRED", says: { notice: null, gate: null } },
  { status: 429, error: "QUOTA_LIMIT_REACHED", says: { notice: null, gate: "day_limit" } },
  {
    status: 400,
    error: "SOMETHING_NEW",
    says: { notice: "Не удалось выбрать тему. Попробуйте ещё раз.", gate: null },
  },
])("a draw that ends in $error leaves the topic from before", async ({ status, error, says }) => {
  const server = openServer();
  const { session, draw, inPhase, until } = await openTrainer();
  const first = await draw();
  // Replaced after the first draw, so that there is an earlier topic to return to.
  server.answer("/v1/me/quotas/consume", () => Response.json({ error }, { status }));
  await until(() => expect(session().spin.spinTopic()).toBe(true));
  // The phase was already drawn before this spin, so waiting for it alone could succeed too early;
  // the end of the counting is awaited first.
  await until(() => expect(session().spin.isCounting).toBe(false));
  await inPhase("drawn");
  expect(session().state.topic).toBe(first);
  expect(session().spin).toMatchObject(says);

  // The topic that came back must be usable too, not merely shown.
  session().beginRound();
  await inPhase("speak");
  expect(session().state.topic).toBe(first);
});

// The status is 403 as in the sign-in case above, but the body is HTML and carries no error code.
// Such an answer must not take the new topic back.
test("a topic stays when a firewall answers in the server's place", async () => {
  const server = openServer();
  const { session, draw, until } = await openTrainer();
  const first = await draw();
  server.answer("/v1/me/quotas/consume", () => new Response("<p>Blocked</p>", { status: 403 }));
  const second = await draw();
  await until(() => expect(session().spin.isCounting).toBe(false));
  expect(session()).toMatchObject({ state: { topic: second }, spin: { notice: null } });
  expect(second).not.toBe(first);
});

// Both answers are held back until the round has reached the speech, since a topic can be spoken
// on before its draw has been counted.
test("a speech is broken off by a spent counter, not by an odd answer", async () => {
  const spend = [slowAnswer<Outcome>(), slowAnswer<Outcome>()];
  let draws = 0;
  openServer({
    "/v1/me/quotas/consume": () => {
      // The first draw gets the first held answer and the second draw the second; a further
      // request would get 404.
      draws += 1;
      return spend[draws - 1]?.answer ?? 404;
    },
  });
  const { session, draw, inPhase, until } = await openTrainer();
  await draw();
  session().beginRound();
  await inPhase("speak");
  // The same code that undoes a draw and shows a notice while the topic is still being chosen is
  // passed over in silence once somebody is speaking.
  spend[0]?.give(Response.json({ error: "SOMETHING_NEW" }, { status: 400 }));
  await until(() => expect(session().spin.isCounting).toBe(false));
  expect(session()).toMatchObject({ state: { phase: "speak" }, spin: { notice: null } });

  // During a speech leaving only raises the question; abortRound is the confirmed answer to it.
  session().leaveTrainer();
  await until(() => expect(session().state.abortConfirm).toBe(true));
  session().abortRound();
  await inPhase("idle");
  // The settings of the broken-off round must be back at their starting values before the next
  // draw, or the second half would begin from leftovers.
  await until(() =>
    expect(session().state).toMatchObject({ speakCapSec: 60, captureRequested: true }),
  );
  await draw();
  session().beginRound();
  await inPhase("speak");
  // A spent quota, unlike the odd answer, ends the speech, clears the topic and throws the
  // recording away.
  spend[1]?.give(Response.json({ error: "QUOTA_LIMIT_REACHED" }, { status: 429 }));
  await inPhase("idle");
  expect(session()).toMatchObject({ state: { topic: null }, spin: { gate: "day_limit" } });
  expect(session().recorder).toMatchObject({ recording: false, blob: null });
});

// The preference of 300 seconds gives way to the minute while analysis is on, but must not be
// overwritten by it.
test("an analysed speech lasts a minute, others as long as was chosen", async () => {
  openServer();
  updateTrainerPrefs({ speakSeconds: 300 });
  const { session, draw, inPhase } = await openTrainer();
  await draw();
  session().beginRound();
  await inPhase("speak");
  expect(session().state.timerTotal).toBe(60);
  // One second beyond the limit: the elapsed time must stop at 60 and not read 61.
  later(61);
  await inPhase("done");
  expect(session().state).toMatchObject({ speakElapsed: 60, prefs: { speakSeconds: 300 } });

  // A finished recording would be lost, so a new topic needs a confirmed question first.
  session().newTopic();
  await vi.waitFor(() => expect(session().confirm?.copy.title).toBe("Начать заново?"));
  session().acceptConfirm();
  await inPhase("idle");
  // With analysis off the chosen length counts again, which also proves that the preference
  // survived the first round.
  session().setAnalysisOn(false);
  await draw();
  session().beginRound();
  await inPhase("speak");
  expect(session().state.timerTotal).toBe(300);
});

/**
 * The fields of an uploaded take that the tests look at; training names the first session for a
 * second attempt and is empty otherwise.
 */
interface SentTake {
  clientSessionId: string;
  audioDurationSec: number;
  training: object;
}

// Nine seconds fall below what is sent for analysis and twelve lie above it. Both rounds are
// reported, so the server ends with two rounds and one take.
test("a short speech is counted and not analysed, a longer one is both, under one id", async () => {
  const server = openServer();
  const { session, draw, speak, inPhase } = await openTrainer();
  await draw();
  await speak(9);
  expect(session().analysis.state.status).toBe("too_short");
  await vi.waitFor(() => expect(server.sent("/v1/trainer/rounds")).toHaveLength(1));
  expect(server.sent("/v1/speech/analyze")).toEqual([]);

  session().repeatTopic();
  await vi.waitFor(() => expect(session().confirm).not.toBeNull());
  session().acceptConfirm();
  await inPhase("drawn");
  await speak(12);
  await vi.waitFor(() => expect(server.sent("/v1/trainer/rounds")).toHaveLength(2));
  await vi.waitFor(() => expect(server.sent("/v1/speech/analyze")).toHaveLength(1));
  const [take] = server.sent("/v1/speech/analyze") as SentTake[];
  const [short, long] = server.sent("/v1/trainer/rounds") as { clientRoundId: string }[];
  // The upload and the report of the same round must carry one id, so that they can be matched.
  expect(take).toMatchObject({ training: {}, clientSessionId: long?.clientRoundId });
  expect(take?.audioDurationSec).toBeGreaterThanOrEqual(12);
  // At most one decimal: 12 and 12.3 pass, 12.34 does not.
  expect(String(take?.audioDurationSec)).toMatch(/^\d+(\.\d)?$/);
  expect(short?.clientRoundId).not.toBe(long?.clientRoundId);
});

test("a challenge's minute that was too short is spoken again under the same id, and judged", async () => {
  // Set to something of one's own beforehand, so that the last check can tell whether the
  // challenge has written over it.
  updateTrainerPrefs({ mode: "research", categoryId: "cognition" });
  setLevelChallengesEnabled(true);
  onTestFinished(() => setLevelChallengesEnabled(false));
  const server = openServer();
  const { session, speak, inPhase, until } = await openTrainer();
  const [takeId, attemptId] = [randomUuid(), randomUuid()];
  // The launch begins the spin without a draw, which is why the test waits for the phases itself.
  startChallengeLaunch({
    ...launchOf("trainer", attemptId),
    takeIds: [takeId],
    issued: [TOPIC_ID],
  });
  await inPhase("spinning");
  later(5);
  await inPhase("drawn");
  // Too short to be sent, so the challenge is still owed its take after this round.
  await speak(9);
  expect(session().analysis.state.status).toBe("too_short");

  session().repeatTopic();
  await until(() => expect(session().confirm).not.toBeNull());
  session().acceptConfirm();
  await inPhase("drawn");
  await speak(12);
  await until(() => expect(server.sent("/v1/speech/analyze")).toHaveLength(1));
  expect(server.sent("/v1/speech/analyze")).toMatchObject([{ clientSessionId: takeId }]);
  await until(() => expect(server.sent("/v1/trainer/rounds")).toHaveLength(2));
  // The short round was reported under a substitute id. Had it used the challenge's, the second
  // report would have repeated an id already taken.
  const [short, long] = server.sent("/v1/trainer/rounds") as { clientRoundId: string }[];
  expect(short?.clientRoundId).not.toBe(takeId);
  expect(long?.clientRoundId).toBe(takeId);
  // The topic was the challenge's, the choice on the device is one's own.
  expect(readTrainerPrefs()).toMatchObject({ mode: "research", categoryId: "cognition" });
});

// Analysis is switched off so that the round goes directly to the preparation, without a
// microphone check before it.
test("nobody's time to prepare runs out while the page is hidden", async () => {
  openServer();
  updateTrainerPrefs({ prepEnabled: true, prepSeconds: 30 });
  const { session, draw, inPhase, until } = await openTrainer();
  session().setAnalysisOn(false);
  await draw();
  session().beginRound();
  await inPhase("prep");
  later(10);
  // Thirty seconds less the ten that passed leaves 20 at most.
  await until(() => expect(session().state.timerRemaining).toBeLessThanOrEqual(20));
  const left = session().state.timerRemaining;

  // Overriding the property fires no event, so the visibility change has to be dispatched by hand,
  // both on hiding and on coming back.
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  document.dispatchEvent(new Event("visibilitychange"));
  // Far more than the twenty seconds left, so a timer that ran on while hidden would certainly
  // have ended the phase.
  later(120);
  await pause(300);
  hidden.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await pause(300);
  expect(session().state.phase).toBe("prep");
  // Two seconds of slack cover the real pauses of the test: with 20 left before, 18 or more must
  // remain.
  expect(session().state.timerRemaining).toBeGreaterThanOrEqual(left - 2);
});

test("the last topic can be spoken on, and no other is drawn", async () => {
  // This draw is still allowed and uses up the fifth of five, so the answer is a yes with nothing
  // remaining.
  const spent = { allowed: true, limit: 5, used: 5, remaining: 0, period: "day" };
  const server = openServer({ "/v1/me/quotas/consume": () => Response.json(spent) });
  const { session, draw, inPhase, until } = await openTrainer();
  const topic = await draw();
  await until(() => expect(session().spin.spent).toBe("blocked"));
  // The refusal must come from the device: the server still counts a single request afterwards.
  expect(session().spin.spinTopic()).toBe(false);
  expect(server.sent("/v1/me/quotas/consume")).toHaveLength(1);
  session().beginRound();
  await inPhase("speak");
  expect(session().state.topic).toBe(topic);
});

test("a challenge's minute that nobody heard is spoken again under the same id, without a question", async () => {
  setLevelChallengesEnabled(true);
  onTestFinished(() => setLevelChallengesEnabled(false));
  // The server accepts the upload but hears no speech in it, unlike the nine-second take, which is
  // not uploaded at all.
  const silence = () => Response.json({ error: "COACH_SPEECH_NOT_HEARD" }, { status: 422 });
  const server = openServer({ "/v1/speech/analyze": silence });
  const { session, speak, inPhase, until } = await openTrainer();
  const takeId = randomUuid();
  startChallengeLaunch({
    ...launchOf("trainer", randomUuid()),
    takeIds: [takeId],
    issued: [TOPIC_ID],
  });
  await inPhase("spinning");
  later(5);
  await inPhase("drawn");
  await speak(12);
  await until(() => expect(session().analysis.state.failure).toBe("not_heard"));

  // No acceptConfirm follows: a recording that nobody heard is no loss, so the repeat must begin
  // without asking.
  session().repeatTopic();
  await inPhase("drawn");
  await speak(12);
  await until(() => expect(server.sent("/v1/speech/analyze")).toHaveLength(2));
  const takes = server.sent("/v1/speech/analyze") as SentTake[];
  // Reusing the id is right here, as the first upload under it did not count as the challenge's
  // attempt.
  expect(takes.map(({ clientSessionId }) => clientSessionId)).toEqual([takeId, takeId]);
});

// Three takes in a row on one topic, with the training field of each upload telling whether the
// server should see a first or a second attempt.
test("a second attempt goes straight to the microphone, and a third one is a first again", async () => {
  const server = openServer({ "/v1/speech/analyze": () => Response.json(RESULT) });
  const { session, draw, speak, finishAfter, until, inPhase } = await openTrainer();
  await draw();
  await speak(12);
  await until(() => expect(session().analysis.state.status).toBe("ready"));

  session().recordAgain();
  // The result has both a transcript and an improved answer, so the choice is shown instead of an
  // immediate start.
  await until(() => expect(session().retryChoice?.said?.text).toBe(RESULT.transcript));
  server.answer("/v1/speech/analyze", () =>
    Response.json({ error: "COACH_TRAINING_COMPLETED" }, { status: 409 }),
  );
  // Takes the improved answer, which the later check of the kept text expects. The 409 set just
  // before is meant for the upload of this attempt.
  session().startSecondAttempt(session().retryChoice?.example ?? null);
  // The round starts from the microphone check, so only the finishing half of speak is needed.
  await finishAfter(12);
  expect(session().isSecondTake).toBe(true);
  expect(session().keeps.text?.text).toBe("Я помогаю командам договариваться.");
  await until(() => expect(session().analysis.state.failure).toBe("cycle_closed"));

  // An ordinary repeat carries no focus over, so it asks first and the third upload has an empty
  // training again.
  session().repeatTopic();
  await until(() => expect(session().confirm).not.toBeNull());
  session().acceptConfirm();
  await inPhase("drawn");
  await speak(12);
  await until(() => expect(server.sent("/v1/speech/analyze")).toHaveLength(3));
  const trainings = server.sent("/v1/speech/analyze").map(({ training }: SentTake) => training);
  expect(trainings).toEqual([{}, { firstSessionId: SESSION_ID }, {}]);
});

/**
 * The answer to a lookup of one session. The extra fields are spread last, so they replace the
 * nulls of an unfinished one.
 */
const sessionOf = (status: string, more: object = {}) =>
  Response.json({
    session: {
      sessionId: SESSION_ID,
      scenarioId: "impromptu",
      status,
      transcript: null,
      analysis: null,
      ...more,
    },
  });
const isReady = () => sessionOf("succeeded", { analysis: RESULT.analysis });

test("a take that found no network is sent when it is back, once, and shows its analysis", async () => {
  const server = openServer({ "/v1/speech/analyze": () => "offline" });
  const { session, draw, speak, until } = await openTrainer();
  // Starts the resending in the background; what it returns stops it again at the end of the test.
  onTestFinished(keepSendingQueuedTakes());
  await draw();
  await speak(12);
  await until(() => expect(session().analysis.savedOffline).not.toBeNull());
  const { clientSessionId } = session().analysis.state;
  expect(session().analysis).toMatchObject({
    savedOffline: clientSessionId,
    state: { status: "failed", failure: "network" },
  });

  // Failed tries while offline are in the list as well. Only what comes after this count shows
  // that the kept take was sent once.
  const before = server.sent("/v1/speech/analyze").length;
  server.answer("/v1/speech/analyze", () =>
    Response.json({ status: "queued", sessionId: SESSION_ID }, { status: 202 }),
  );
  // Set before the network returns, because the upload itself only answers that the take is
  // queued; the finished analysis comes from this lookup.
  server.answer("/v1/speech/sessions/by-client", isReady);
  // The browser was never really offline, so the event that wakes the queue is sent by the test.
  window.dispatchEvent(new Event("online"));
  await until(() => expect(session().analysis.state.status).toBe("ready"));
  const arrived = server.sent("/v1/speech/analyze").slice(before) as SentTake[];
  expect(arrived.map((take) => take.clientSessionId)).toEqual([clientSessionId]);
});

// A refusal that reaches a kept take later must end in the same state as one given at once, and
// nothing may remain marked as saved offline.
test.each([
  [400, "COACH_AUDIO_TOO_SHORT", { status: "too_short" }],
  [422, "COACH_SPEECH_NOT_HEARD", { status: "failed", failure: "not_heard" }],
])(
  "a kept take that is refused later (%i %s) is waited for no more",
  async (status, error, end) => {
    const server = openServer({ "/v1/speech/analyze": () => "offline" });
    const { session, draw, speak, until } = await openTrainer();
    onTestFinished(keepSendingQueuedTakes());
    await draw();
    await speak(12);
    await until(() => expect(session().analysis.savedOffline).not.toBeNull());

    server.answer("/v1/speech/analyze", () => Response.json({ error }, { status }));
    window.dispatchEvent(new Event("online"));
    await until(() => expect(session().analysis.state).toMatchObject(end));
    expect(session().analysis.savedOffline).toBeNull();
  },
);

test("a take that finds the sign-in lapsed is kept, and sent once it is renewed", async () => {
  // A 401 is not treated as a final refusal: the take is kept as after a network failure, and only
  // the notice names the sign-in as the cause.
  const server = openServer({ "/v1/speech/analyze": () => 401 });
  const { session, draw, speak, until } = await openTrainer();
  onTestFinished(keepSendingQueuedTakes());
  await draw();
  await speak(12);
  await until(() => expect(session().analysis.savedOffline).not.toBeNull());
  expect(session().analysis.state).toMatchObject({ status: "failed", failure: "network" });
  expect(savedTakeNotice(null)).toBe("Запись сохранена — отправим, когда вход восстановится");

  server.answer("/v1/speech/analyze", () =>
    Response.json({ status: "queued", sessionId: SESSION_ID }, { status: 202 }),
  );
  server.answer("/v1/speech/sessions/by-client", isReady);
  // Signing in is the only trigger here; no online event is sent.
  signIn("anna");
  await until(() => expect(session().analysis.state.status).toBe("ready"));
});

test("a take is kept for a better network even when the next round has begun, or the screen is left", async () => {
  // Held back so that the upload fails only after the round was replaced and the hook unmounted.
  const upload = slowAnswer<Outcome>();
  const server = openServer({ "/v1/speech/analyze": () => upload.answer });
  const { session, draw, speak, until, inPhase, unmount } = await openTrainer();
  await draw();
  await speak(12);
  await until(() => expect(server.sent("/v1/speech/analyze")).toHaveLength(1));
  // Read now, since starting a new topic resets the analysis and with it the id.
  const id = session().analysis.state.clientSessionId as string;
  session().newTopic();
  await until(() => expect(session().confirm).not.toBeNull());
  session().acceptConfirm();
  await inPhase("idle");
  await unmount();
  // Registered before the upload fails, so that the kept take does not stay behind for other tests
  // even if the last check fails.
  onTestFinished(() => dropQueuedTake(signIn("anna"), id));
  upload.give("offline");
  await until(() => expect(isTakeQueued("anna", id)).toBe(true));
});

test("leaving asks when something would be lost, and says what becomes of the take", async () => {
  openServer();
  const onExit = vi.fn();
  const { session, draw, speak, until } = await openTrainer({ onExit });
  await draw();
  await speak(12);
  // The body of the question depends on this status, so it must be reached before leaving is
  // tried.
  await until(() => expect(session().analysis.state.status).toBe("queued"));
  session().leaveTrainer();
  await until(() =>
    expect(session().confirm?.copy.body).toBe(
      "Разбор придёт позже — пришлём уведомление, он появится в «Практике».",
    ),
  );
  // Cancelling must only close the question; the exit may happen once, after the second question
  // is accepted.
  session().cancelConfirm();
  await until(() => expect(session().confirm).toBeNull());
  expect(onExit).not.toHaveBeenCalled();
  session().leaveTrainer();
  await until(() => expect(session().confirm).not.toBeNull());
  session().acceptConfirm();
  expect(onExit).toHaveBeenCalledOnce();
});

test("no later analysis is promised for a take that the device could not keep", async () => {
  // Makes each write to the browser's database fail as it does when storage is full, so the upload
  // under way is the only copy.
  vi.spyOn(IDBObjectStore.prototype, "put").mockImplementation(() => {
    throw new DOMException("Full", "QuotaExceededError");
  });
  const upload = slowAnswer<Outcome>();
  const server = openServer({ "/v1/speech/analyze": () => upload.answer });
  const { session, draw, speak, until } = await openTrainer();
  const asks = (body: string) => until(() => expect(session().confirm?.copy.body).toBe(body));
  await draw();
  await speak(12);
  await until(() => expect(server.sent("/v1/speech/analyze")).toHaveLength(1));
  // The question stays open across the answer below: its text must change from the warning to the
  // promise without being asked for again.
  session().leaveTrainer();
  await asks("Запись ещё отправляется. Если связь прервётся, она пропадёт.");
  upload.give(Response.json({ status: "queued", sessionId: SESSION_ID }, { status: 202 }));
  await asks("Разбор придёт позже — пришлём уведомление, он появится в «Практике».");
});

test("the refusal of a take that has left the screen is not shown for the next round", async () => {
  const upload = slowAnswer<Outcome>();
  const server = openServer({ "/v1/speech/analyze": () => upload.answer });
  const { session, draw, speak, until, inPhase } = await openTrainer();
  await draw();
  await speak(12);
  const id = session().analysis.state.clientSessionId as string;
  // The take must be in the queue first; otherwise the later wait for its disappearance could
  // succeed before the refusal was handled.
  await until(() => expect(isTakeQueued("anna", id)).toBe(true));
  await until(() => expect(server.sent("/v1/speech/analyze")).toHaveLength(1));
  session().newTopic();
  await until(() => expect(session().confirm).not.toBeNull());
  session().acceptConfirm();
  await inPhase("idle");

  upload.give(Response.json({ error: "QUOTA_LIMIT_REACHED" }, { status: 429 }));
  // Its leaving the queue is the sign that the refusal has been dealt with, and only then does an
  // idle state prove anything.
  await until(() => expect(isTakeQueued("anna", id)).toBe(false));
  await draw();
  expect(session().analysis.state.status).toBe("idle");
});

test("a take stays out of the history when that is switched off", async () => {
  const server = openServer();
  const { session, draw, speak, until } = await openTrainer();
  // Chosen before the round, because the choice is sent along with the take when the speech ends.
  session().setKeepsHistory(false);
  await draw();
  await speak(12);
  await until(() =>
    expect(server.sent("/v1/speech/analyze")).toMatchObject([{ saveToHistory: false }]),
  );
});

test("what stays on the screen for a second attempt shows no swearing", async () => {
  const said = "Я за город, сука.";
  // The same sentence stands in the transcript and in three fields of the analysis, so each of
  // these ways to the screen is covered.
  const analysis = {
    ...RESULT.analysis,
    improvedAnswer: said,
    growthPoints: [said],
    nextDrill: said,
  };
  openServer({
    "/v1/speech/analyze": () => Response.json({ ...RESULT, transcript: said, analysis }),
  });
  const { session, draw, speak, until } = await openTrainer();
  await draw();
  await speak(12);
  await until(() => expect(session().analysis.state.status).toBe("ready"));
  expect(JSON.stringify(session().analysis.state.result?.analysis)).not.toContain("сука");
  session().recordAgain();
  // The first letter stays and the rest of the word becomes asterisks, in the text said as well as
  // in the example.
  const shown = { text: "Я за город, с***." };
  await until(() => expect(session().retryChoice).toMatchObject({ said: shown, example: shown }));
});

test("a take on its way is there again after a reload, under its topic", async () => {
  const server = openServer();
  const before = await openTrainer();
  const topic = await before.draw();
  await before.speak(12);
  await before.until(() => expect(before.session().analysis.state.status).toBe("queued"));
  // Prepared for the second opening, which looks the take up and must find it still running.
  server.answer("/v1/speech/sessions/by-client", () => sessionOf("running"));
  await before.unmount();

  // A second hook on the same stored data plays the page after the reload; nothing is passed from
  // the first one but the expected title.
  const { session, until } = await openTrainer();
  await until(() => expect(session().isResultOpened).toBe(true));
  expect(session().openedTitle).toBe(topic?.title);
  expect(session().analysis.state.status).toBe("queued");
  server.answer("/v1/speech/sessions/by-client", isReady);
  // Asks at once instead of waiting for the hook's next look at the session.
  session().analysis.check();
  await until(() => expect(session().analysis.state.status).toBe("ready"));
  expect(session()).toMatchObject({ isResultOpened: true, openedTitle: topic?.title });
  // One entry, although the take was shown by two hooks.
  expect(readImpromptuSessions(signIn("anna"))).toEqual([SESSION_ID]);
});

test("the first topic comes by itself, and never again after something was shown or pressed", async () => {
  // Both looks are needed, along with the one-tap prop and the possibility to switch experience,
  // for the sphere to pull itself.
  setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v3: true });
  onTestFinished(() => setTrainerLooks({}));
  openServer({
    "/v1/speech/sessions/by-client": isReady,
    "/v1/speech/sessions/": isReady,
  });
  const oneTap = { impromptuOneTap: true, onSwitchExperience: () => {} };

  const fresh = await openTrainer(oneTap);
  await fresh.until(() => expect(fresh.session().sphere.pullsItself).toBe(true));
  // A press anywhere on the page is enough to end the offer, even one that hits no control.
  await userEvent.click(document.body);
  await fresh.until(() => expect(fresh.session().sphere.pullsItself).toBe(false));
  await fresh.unmount();

  const opened = await openTrainer({
    ...oneTap,
    initialImpromptuResult: { sessionId: SESSION_ID, title: null },
  });
  await opened.until(() => expect(opened.session().analysis.state.status).toBe("ready"));
  // Without the counters nothing pulls itself anyway, so the final check would pass for the wrong
  // reason if they were still missing.
  await opened.until(() => expect(opened.session().usage).not.toBeNull());
  // The app forgets what the trainer was opened on.
  await opened.rerender({ ...oneTap, initialImpromptuResult: null });
  // Back at the entry with the opening props gone, the trainer looks fresh, yet the first topic
  // must not come by itself.
  opened.session().closeOpenedResult();
  await opened.until(() => expect(opened.session().isResultOpened).toBe(false));
  expect(opened.session().sphere.pullsItself).toBe(false);
});
