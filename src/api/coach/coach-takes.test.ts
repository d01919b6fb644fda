/*
 * Runs the coach client against a test server and compares what it returns with the raw answers of
 * the same routes, so a field that a schema drops or alters shows up as a difference. Every test
 * begins with `sendTake`, which signs in, lays down the timing of one take and sends it. The tests
 * then move the server's clock by hand, and what they read depends on how far it has moved.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import { analysisRatingResponseSchema } from "../schemas/coach-session";
import { coachScoreTrendResponseSchema } from "../schemas/score-trend";
import { signInToTestServer } from "../testing";
import {
  fetchCoachSessionByClient,
  fetchCoachSessionById,
  fetchLatestCoachSession,
  getCoachLimits,
  getCoachSession,
  getPracticeVoiceLimits,
  hideCoachSessionFromHistory,
  listCoachSessions,
} from "./coach";

const TAKE_ID = "8a1b7a5e-00aa-4000-8000-000000000001";
/**
 * Stage lengths and clock steps share this unit, so one step moves the take on by one stage.
 */
const MINUTE_MS = 60_000;
const SESSIONS = "/v1/speech/sessions";

/** Somebody whose impromptu take is ready after three minutes, far more than a busy machine needs for its calls. */
async function sendTake() {
  const server = await signInToTestServer();
  // The timing is set before the take is sent: queued up to minute 1, transcribing up to 2,
  // analyzing up to 3.
  await server.send("POST /local/takes", {
    queuedMs: MINUTE_MS,
    stages: [
      { stage: "transcribing", ms: MINUTE_MS },
      { stage: "analyzing", ms: MINUTE_MS },
    ],
  });
  const { sessionId } = await server.sent("POST /v1/speech/analyze", {
    mode: "voice",
    scenarioId: "impromptu",
    scenarioTitle: "Город или деревня",
    scenarioPrompt: "Город или деревня",
    targetOutcome: "Раскрыть тему за минуту",
    saveToHistory: true,
    clientSessionId: TAKE_ID,
    training: {},
    audioBase64: "GkXfo59ChoEBQveBAULygQ",
    audioFormat: "webm",
    audioDurationSec: 24,
    consentVersion: "voice-ai-v1",
  });
  const advance = (advanceMs: number) => server.send("POST /local/clock", { advanceMs });
  return { ...server, sessionId: String(sessionId), advance };
}

test("the app reads a take's session as the coach sends it, at every stage", async () => {
  const { token, sent, sessionId, advance } = await sendTake();
  // Each round looks first and advances afterwards, so the looks fall at minutes 0, 1, 2 and 3.
  for (const stage of ["queued", "transcribing", "analyzing", "ready"] as const) {
    const { session } = await fetchCoachSessionByClient(token, TAKE_ID);
    expect(session?.progress?.stage).toBe(stage);
    // The clock went on between the two looks.
    const progress = { updatedAt: expect.any(String), totalElapsedMs: expect.any(Number) };
    const answer = (await sent(`GET ${SESSIONS}/${sessionId}`)).session;
    // Everything has to match except the two fields that depend on the moment of asking.
    expect(session).toEqual({ ...answer, progress: { ...answer.progress, ...progress } });
    await advance(MINUTE_MS);
  }
  // The take is ready by now, so whole answers are compared, with no allowance for those two
  // fields.
  const answer = await sent(`GET ${SESSIONS}/${sessionId}`);
  expect(await fetchCoachSessionById(token, sessionId)).toEqual(answer);
  const reference = { kind: "client", id: TAKE_ID } as const;
  expect(await getCoachSession(token, reference, "impromptu")).toEqual(answer);
});

test("the app reads the history, the latest take and the limits as the coach sends them", async () => {
  const { token, sent, sessionId, advance } = await sendTake();
  // A function, because the raw answer has to be fetched again after the clock moves.
  const latest = () => sent(`GET ${SESSIONS}/latest?scenarioId=impromptu`);
  expect(await fetchLatestCoachSession(token, "impromptu")).toEqual(await latest());
  await advance(3 * MINUTE_MS);
  expect(await fetchLatestCoachSession(token, "impromptu")).toEqual(await latest());

  const { items } = await listCoachSessions(token);
  // Without this, two empty lists would pass the comparison below.
  expect(items).toHaveLength(1);
  expect({ items }).toEqual(await sent(`GET ${SESSIONS}`));
  expect(await getCoachLimits(token)).toEqual(await sent("GET /v1/speech/limits"));
  expect(await getPracticeVoiceLimits(token)).toEqual(await sent("GET /v1/speech/practice-limits"));

  const hidden = { id: sessionId, saveToHistory: false };
  // Hiding comes last because it empties the history that the checks above rely on.
  expect(await hideCoachSessionFromHistory(token, sessionId)).toEqual(hidden);
  expect(await listCoachSessions(token)).toEqual({ items: [] });
});

test("votes and the trend have the shapes that the app insists on", async () => {
  const { sent, sessionId, advance } = await sendTake();
  await advance(3 * MINUTE_MS);
  const vote = { helpful: false, reasons: ["too_long"], comment: null };
  const rating = await sent(`POST /v1/speech/training-history/${sessionId}/rating`, vote);
  // Parsing must succeed and also give back the same value, so a key lost in the schema fails here
  // too.
  expect(v.parse(analysisRatingResponseSchema, rating)).toEqual(rating);
  const trend = await sent("GET /v1/speech/score-trend?days=30&scope=impromptu");
  expect(v.parse(coachScoreTrendResponseSchema, trend)).toEqual(trend);
  // One matching point is enough; the test asks nothing of the other points in the 30 days.
  const practised = expect.objectContaining({ sessions: 1, score: expect.any(Number) });
  expect(trend.points).toContainEqual(practised);
});
