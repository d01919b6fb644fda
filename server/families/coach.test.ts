/*
 * Drives the coach's endpoints through a test server, from sending a take to its history, trend,
 * limits and progress. `openCoach` gives each test its own server with a signed-up account and the
 * helpers to talk to it. A test first plans how the coming takes will turn out, then sends
 * recordings and moves the server's clock to bring them through their stages. Plans are used up in
 * the order in which takes are accepted, so `plan` has to come before the `analyze` it is meant
 * for.
 */
import { randomUUID } from "node:crypto";
import * as v from "valibot";
import { expect, test } from "vitest";
import {
  coachLatestSessionResponseSchema,
  coachSessionListResponseSchema,
} from "../../src/api/schemas/coach-analysis";
import {
  analysisRatingResponseSchema,
  nativeAiSessionResponseSchema,
} from "../../src/api/schemas/coach-session";
import { coachScoreTrendResponseSchema } from "../../src/api/schemas/score-trend";
import type { NewAccount } from "../state";
import { openTestServer, type Reply } from "../testing";

/**
 * This scenario belongs to the `persuasion` trainer, which is why the tests below read that
 * counter and ask for that trainer's history.
 */
const TASK = {
  scenarioId: "salary-negotiation",
  scenarioTitle: "Разговор о зарплате",
  scenarioPrompt: "Попросите руководителя о повышении",
  targetOutcome: "Договориться о сумме",
  saveToHistory: true,
};
/**
 * Each call makes a new client id, so two calls are two takes. To send the same take again, a test
 * must reuse the object. `changes` come last and win over the defaults.
 */
const recording = (changes: object = {}) => ({
  ...TASK,
  mode: "voice",
  audioBase64: "A".repeat(64),
  audioFormat: "webm",
  audioDurationSec: 24,
  consentVersion: "voice-ai-v1",
  clientSessionId: randomUUID(),
  training: {},
  ...changes,
});

/**
 * `call` sends the account's token, while `plan` and `advance` steer the server itself and go
 * without one.
 */
async function openCoach(account?: NewAccount) {
  const { send, signUp } = await openTestServer();
  const token = await signUp(account);
  const call = (path: string, body?: unknown) => send(path, body, token);
  return {
    call,
    plan: (take: object) => send("POST /local/takes", take),
    advance: (advanceMs: number) => send("POST /local/clock", { advanceMs }),
    analyze: (body: object) => call("POST /v1/speech/analyze", body),
    counter: async (key: string) => (await call("GET /v1/me/quotas")).body.counters[key].used,
  };
}

const codeOf = ({ status, body }: Reply) => [status, body.error];

test("a queued take goes through its stages, and both sides' ids lead to it", async () => {
  const { call, plan, advance, analyze } = await openCoach();
  // Puts the take's stages at 0 ms for queued, 1000 for transcribing, 3000 for analyzing and 5000
  // for ready; the `advance` calls below step onto each of these borders.
  await plan({
    transcript: "Прошу поднять оклад.",
    queuedMs: 1000,
    stages: [
      { stage: "transcribing", ms: 2000 },
      { stage: "analyzing", ms: 2000 },
    ],
  });
  const take = recording();
  const queued = await analyze(take);
  expect([queued.status, queued.body.status]).toEqual([202, "queued"]);

  const look = async () => {
    // The id is sent in capitals to show that the lookup doesn't depend on case.
    const path = `GET /v1/speech/sessions/by-client/${take.clientSessionId.toUpperCase()}`;
    const { status, progress, transcript } = (await call(path)).body.session;
    return [status, progress.stage, progress.firstHeard, transcript];
  };
  expect(await look()).toEqual(["queued", "queued", undefined, null]);
  // Sending again while the take is under way is refused, as there is no analysis to repeat yet.
  expect(codeOf(await analyze(take))).toEqual([409, "COACH_SESSION_ALREADY_EXISTS"]);
  await advance(1000);
  expect(await look()).toEqual(["running", "transcribing", undefined, null]);
  await advance(2000);
  // What was heard shows up first as `firstHeard`, while the transcript itself stays null until
  // the end.
  expect(await look()).toEqual(["running", "analyzing", "Прошу поднять оклад.", null]);
  await advance(2000);
  expect(await look()).toEqual(["succeeded", "ready", undefined, "Прошу поднять оклад."]);

  const { session } = (await call(`GET /v1/speech/sessions/${queued.body.sessionId}`)).body;
  // The planned transcript has three words, and 24 seconds is the length that `recording` states.
  expect(session.analysis.speechMetrics).toMatchObject({ wordCount: 3, durationSec: 24 });
  // Once the take is done, the same sending gets the finished session back and starts no new one.
  expect((await analyze(take)).body.sessionId).toBe(session.sessionId);
});

test("while a take is analysed, its sending waits and others can watch", async () => {
  const { call, analyze, advance } = await openCoach();
  const take = recording();
  // Not awaited on purpose: without `queuedMs` the answer stays open until the take is ready, and
  // the clock is moved only further down.
  const answer = analyze(take);
  const path = `GET /v1/speech/sessions/by-client/${take.clientSessionId}`;
  // The take must have arrived before the clock moves, or its stages would be counted from the
  // later time. Until then the lookup has no session, hence the `?.`.
  await expect.poll(async () => (await call(path)).body.session?.status).toBe("queued");
  await advance(10_000);

  const { headers, body } = await answer;
  expect(headers.get("x-sanvel-analysis-timed")).toBe("1");
  // Nobody listened: the transcript is a prepared one, and the analysis knows it.
  expect(body.transcript.length).toBeGreaterThan(100);
  expect(body.analysis.confidence).toBeLessThanOrEqual(0.5);
  expect(body.analysis.speechMetrics.durationSec).toBe(24);
});

test("a take is counted once, and not at all when nothing came of it", async () => {
  const { call, plan, analyze, counter } = await openCoach();
  // The same take is sent four times: not heard, failed, analysed, and then repeated from what is
  // stored. Only the third adds to the counter.
  const take = recording();
  await plan({ outcome: "not_heard" });
  const silent = await analyze(take);
  expect(codeOf(silent)).toEqual([422, "COACH_SPEECH_NOT_HEARD"]);
  expect(silent.body.attemptRefunded).toBe(true);
  expect(await counter("persuasion")).toBe(0);

  await plan({ outcome: "failed" });
  expect(codeOf(await analyze(take))).toEqual([503, "COACH_TEMPORARILY_UNAVAILABLE"]);
  await plan({});
  const first = await analyze(take);
  // The whole body is compared, so the repeat has to keep the session id and the latency too.
  expect((await analyze(take)).body).toEqual(first.body);
  expect(await counter("persuasion")).toBe(1);

  // One use is spent by now, so a limit of 1 leaves none. The take sent next must be a new one,
  // since a known id would get its old answer before any counter is checked.
  const limits = { persuasion: { limit: 1, period: "lifetime" } };
  await call("PUT /local/content/quotas", limits);
  expect(codeOf(await analyze(recording()))).toEqual([429, "COACH_LIMIT_REACHED"]);
});

test("a second attempt belongs to the first, costs nothing, and there is no third", async () => {
  const { call, plan, analyze, counter } = await openCoach();
  await plan({ times: 2, stages: [] });
  const first = (await analyze(recording())).body;
  const training = { firstSessionId: first.sessionId };
  const again = recording({ training });
  const second = (await analyze(again)).body;
  // Averages the five scores, so a single score may fall as long as the second attempt is better
  // as a whole.
  const mean = ({ analysis }: { analysis: { scores: object } }) =>
    Object.values(analysis.scores).reduce((sum: number, score) => sum + score, 0) / 5;
  expect(mean(second)).toBeGreaterThan(mean(first));
  // Still 1: a take whose attempt is above one has no counter to use up.
  expect(await counter("persuasion")).toBe(1);
  expect(codeOf(await analyze(recording({ training })))).toEqual([409, "COACH_TRAINING_COMPLETED"]);

  const path = `/v1/speech/training-history/${first.sessionId}`;
  const { session } = (await call(`GET ${path}`)).body;
  // The first take was sent with an empty `training`; both fields were written into it when the
  // second one was accepted.
  expect(session.training).toEqual({
    role: "first",
    childClientSessionId: again.clientSessionId,
  });
  // The session asked for isn't among its own linked ones, so just the second attempt is left.
  expect(session.linkedSessions).toMatchObject([{ id: second.sessionId, training }]);
  expect(session.context.targetOutcome).toBe(TASK.targetOutcome);

  const vote = { helpful: false, reasons: ["too_long"], comment: "Длинно" };
  expect((await call(`POST ${path}/rating`, vote)).body.rating).toMatchObject(vote);
  const list = (await call("GET /v1/speech/training-history?trainer=persuasion")).body.items;
  // Newest first: the second attempt has no rating and gives null, the first one has the false it
  // was given above.
  expect(list.map(({ helpful }: { helpful: unknown }) => helpful)).toEqual([null, false]);
});

test("the app can read whatever the coach answers, at every stage of a take", async () => {
  const { call, plan, advance, analyze } = await openCoach();
  // Checks status and schema in one comparison, and names the path when it fails, since many paths
  // go through here.
  const read = async (schema: v.GenericSchema, path: string, body?: unknown) => {
    const answer = await call(path, body);
    expect([answer.status, v.safeParse(schema, answer.body).issues], path).toEqual([
      200,
      undefined,
    ]);
    return answer.body;
  };
  // A transcript of 18,000 characters made of one-letter words, to try the schemas on an extreme
  // take.
  await plan({ stages: [], transcript: "э ".repeat(9000) });
  const first = (await analyze(recording({ audioDurationSec: 400 }))).body;
  await plan({ stages: [], outcome: "off_topic" });
  // This hidden take never shows in the lists below, so four takes are sent but three statuses are
  // expected.
  await analyze(recording({ saveToHistory: false }));
  await plan({ outcome: "failed" });
  await analyze(recording());
  // Queued for one second and analysed for another, so each turn of the loop below, which ends by
  // moving the clock 1000 ms, finds the next status.
  await plan({ queuedMs: 1000, stages: [{ stage: "analyzing", ms: 1000 }] });
  const training = { firstSessionId: first.sessionId };
  await analyze(recording({ training }));
  const rating = `POST /v1/speech/training-history/${first.sessionId}/rating`;
  await read(analysisRatingResponseSchema, rating, { helpful: true });

  for (const status of ["queued", "running", "succeeded"]) {
    const latest = `GET /v1/speech/sessions/latest?scenarioId=${TASK.scenarioId}`;
    await read(coachLatestSessionResponseSchema, latest);
    await read(coachSessionListResponseSchema, "GET /v1/speech/sessions?limit=20");
    const list = "GET /v1/speech/training-history?trainer=persuasion";
    const { items } = (await call(list)).body;
    expect(items.map((item: { status: string }) => item.status)).toEqual([
      status,
      "failed",
      "succeeded",
    ]);
    for (const { id } of items) {
      await read(nativeAiSessionResponseSchema, `GET /v1/speech/sessions/${id}`);
    }
    await advance(1000);
  }
  for (const scope of ["all", "impromptu"]) {
    const trend = `GET /v1/speech/score-trend?days=30&scope=${scope}`;
    await read(coachScoreTrendResponseSchema, trend);
  }
});

test("with `saveToHistory` off, a session keeps its scores and loses its transcript", async () => {
  const { call, plan, analyze } = await openCoach();
  await plan({ times: 2 });
  const secret = (await analyze(recording({ saveToHistory: false }))).body;
  // The answer to the sending itself still has the transcript; only what is looked up later has
  // lost it.
  expect(secret.transcript).not.toBeNull();
  const { session } = (await call(`GET /v1/speech/sessions/${secret.sessionId}`)).body;
  expect(session.transcript).toBeNull();
  expect(session.analysis).not.toHaveProperty("scoreReasons");
  expect(session.analysis.improvedAnswer).toBe(secret.analysis.improvedAnswer);

  const text = "Я считаю, что заслужил прибавку. Например, в ноябре мы закрыли 340 заказов.";
  const written = { ...TASK, mode: "text", text, clientSessionId: randomUUID() };
  const { sessionId } = (await analyze(written)).body;
  const listed = async () => (await call("GET /v1/speech/sessions")).body.items.length;
  const keptData = async () => {
    const { url } = (await call("POST /v1/me/export")).body;
    return JSON.stringify((await call(`GET ${url}`)).body);
  };
  // Two separate pieces of the typed text, in any case, so that a remainder in a quote is caught
  // as well as one in the transcript.
  const words = /я считаю|340 заказов/i;
  // Two takes were sent, but the first was never kept.
  expect(await listed()).toBe(1);
  expect(await keptData()).toMatch(words);
  await call(`PATCH /v1/speech/sessions/${sessionId}`, { saveToHistory: false });
  expect(await listed()).toBe(0);
  expect(await keptData()).not.toMatch(words);
  const { points } = (await call("GET /v1/speech/score-trend?days=7&scope=all")).body;
  // The last point is today. Both takes are counted there, though by now neither is in the
  // history.
  expect(points.at(-1).sessions).toBe(2);
});

test("the first run has three takes, and a failed one can be repeated", async () => {
  const { plan, analyze, counter } = await openCoach();
  // Every call makes a new client id, so the refusals below come from the attempt's number and not
  // from a repeated id. Without `firstRunAttempt` the server takes it for the first.
  const say = (firstRunAttempt?: number, previousSessionId?: string) => {
    const chain = { firstRunPhrase: true, firstRunFlow: "t10", firstRunAttempt, previousSessionId };
    return analyze(
      recording({ scenarioId: "diagnosis-self-intro", training: undefined, ...chain }),
    );
  };
  await plan({});
  const { sessionId, analysis } = (await say()).body;
  expect(analysis.firstRunVariants.withExample).toContain("ваш случай");
  expect(codeOf(await say(2, randomUUID()))).toEqual([403, "COACH_FIRST_RUN_NOT_ALLOWED"]);

  await plan({ outcome: "failed" });
  expect((await say(2, sessionId)).status).toBe(503);
  await plan({ times: 2 });
  // The failed try didn't use up attempt 2, so it can be sent again; once it has succeeded, the
  // same number is refused.
  expect((await say(2, sessionId)).status).toBe(200);
  expect(codeOf(await say(2, sessionId))).toEqual([409, "COACH_FIRST_RUN_ATTEMPT_USED"]);
  expect((await say(3, sessionId)).status).toBe(200);
  expect(await counter("diagnosis")).toBe(0);
});

test("who only hears what the coach says has practised too, and a round that follows adds no minutes", async () => {
  const { call, plan, analyze } = await openCoach();
  await plan({ times: 2, stages: [] });
  // Gives the minutes of the week, followed by one list of trainers for each entry of the first
  // week.
  const progress = async () => {
    const { minutesThisWeek, firstWeek } = (await call("GET /v1/me/progress")).body;
    return [minutesThisWeek, ...Object.values(firstWeek?.trainers ?? {})];
  };
  const selfIntro = { scenarioId: "diagnosis-self-intro", audioDurationSec: 60 };
  await analyze(recording({ ...selfIntro, training: { firstMinute: true } }));
  // The scenario is that of a self-introduction, yet the practice goes to `first_minute`, because
  // that mark is checked before the scenario.
  expect(await progress()).toEqual([1, ["first_minute"]]);

  const take = recording({ audioDurationSec: 60 });
  await analyze(take);
  await call("POST /v1/trainer/rounds", {
    topicId: take.scenarioId,
    mode: "voice",
    clientRoundId: randomUUID(),
    speakElapsedSec: 60,
  });
  // One minute for each of the two takes. The round has the take's topic and another 60 seconds,
  // and would make it 3 if it were added.
  expect(await progress()).toEqual([2, ["first_minute", "persuasion"]]);
});

// `earned` lists what each report of progress should unlock: the first report gives the award and
// the second gives nothing new. An empty list means that no report is sent at all.
test.each([
  { run: "tells of it", earned: [["practice_first"], []] },
  { run: "was left before its analysis", earned: [] },
])("the first run's phrase is a day of practice when the run $run", async ({ earned }) => {
  const { call, analyze } = await openCoach({ onboarded: false });
  const phrase = { scenarioId: "diagnosis-self-intro", firstRunPhrase: true, training: undefined };
  await analyze(recording(phrase));
  for (const awards of earned) {
    const said = { scenarioId: phrase.scenarioId, fillerCount: 2 };
    const { ritual } = (await call("POST /v1/me/coach-progress", said)).body;
    expect(ritual.achievementsUnlocked.map(({ code }: { code: string }) => code)).toEqual(awards);
  }
  await call("POST /v1/onboarding/complete", { quizVersion: "v1", answers: {} });
  const { streak, minutesThisWeek } = (await call("GET /v1/me/progress")).body;
  expect([streak.current, minutesThisWeek]).toEqual([1, 1]);
  const { events } = (await call("GET /v1/me/achievement-events")).body;
  // The award is told once: if a report has already named it, no event is left, otherwise one is
  // waiting.
  expect(events).toHaveLength(earned.length > 0 ? 0 : 1);
});
