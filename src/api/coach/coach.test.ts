/*
 * Checks the coach client against answers that the test itself dictates: which paths it calls,
 * what it hands on and what it refuses. `openCoach` gives each test `say`, which sets the body of
 * an answer, and `calls`, which lists the requests made. A test says an answer before each client
 * call that reaches the coach, and some compare the call log, in order, at the end.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../testing";
import {
  fetchCoachSessionByClient,
  fetchLatestCoachSession,
  getCoachSession,
  getPracticeVoiceSession,
  hideCoachSessionFromHistory,
  listCoachSessions,
  rateCoachAnalysis,
} from "./coach";

const ID = "8a1b7a5e-00aa-4000-8000-000000000001";
const SESSION = {
  sessionId: ID,
  scenarioId: "impromptu",
  status: "running",
  transcript: null,
  analysis: null,
};

/** A coach that says what it is told to. */
async function openCoach() {
  const { token, send } = await signInToTestServer();
  // The pattern covers everything under /v1/speech/, so the body doesn't depend on which route the
  // client picks.
  const say = (body: unknown) => send("POST /local/faults", { path: "/v1/speech/*", body });
  // Each call becomes "METHOD path query". URLSearchParams writes a space as "+", and the trim
  // removes the blank left by an empty query.
  const calls = async () =>
    (await send("GET /local/calls?path=/v1/speech/*")).body.map(
      ({ method, path, query }: { method: string; path: string; query: object }) =>
        [method, path, new URLSearchParams({ ...query })].join(" ").trim(),
    );
  return { token, say, calls };
}

test("a take is found by either of its ids, or not known yet", async () => {
  const { token, say, calls } = await openCoach();
  await say({ session: SESSION });
  // The upper-case id shows that it is lowered before it goes into the path, as the log below
  // confirms.
  const reference = { kind: "server", id: ID.toUpperCase() } as const;
  expect(await getCoachSession(token, reference, "impromptu")).toEqual({ session: SESSION });
  // A null session is a valid reply and skips the identity check.
  await say({ session: null });
  expect(await getPracticeVoiceSession(token, ID)).toEqual({ session: null });
  expect(await calls()).toEqual([
    `GET /v1/speech/sessions/${ID}`,
    `GET /v1/speech/sessions/by-client/${ID}`,
  ]);
});

test("the session of another take or scenario is refused", async () => {
  const { token, say } = await openCoach();
  const mismatch = { status: 503, code: "COACH_SESSION_MISMATCH" };
  // Only the first "1" changes, giving "8a2b7a5e-...". The id stays well formed, so the request
  // goes out and the reply is what gets refused.
  const id = ID.replace("1", "2");
  await say({ session: SESSION });
  await expect(getCoachSession(token, { kind: "server", id })).rejects.toMatchObject(mismatch);
  await say({ session: SESSION });
  // For a client id the reply's `sessionId` isn't compared, so the mismatch comes from "retell"
  // against "impromptu".
  const own = { kind: "client", id } as const;
  await expect(getCoachSession(token, own, "retell")).rejects.toMatchObject(mismatch);

  // This id fails the pattern before any request, so no answer is prepared for it.
  const noReference = getCoachSession(token, { kind: "client", id: "../limits" });
  await expect(noReference).rejects.toMatchObject({ status: 400, code: "INVALID_SESSION_ID" });
});

test("the history can be listed and lose a take, and broken answers are refused", async () => {
  const { token, say, calls } = await openCoach();
  const item = {
    id: ID,
    createdAt: "2026-03-09T10:00:00Z",
    scenarioTitle: "Экспромт",
    mode: "voice",
    score: 70,
    summary: "Ясно.",
  };
  // An empty `scenarioId` is accepted but doesn't come through in the result.
  await say({ items: [{ ...item, scenarioId: "" }] });
  expect(await listCoachSessions(token)).toEqual({ items: [item] });
  await say({ session: null });
  expect(await fetchLatestCoachSession(token, "first minute")).toEqual({ session: null });
  await say({ id: ID, saveToHistory: false });
  expect(await hideCoachSessionFromHistory(token, ID)).toEqual({ id: ID, saveToHistory: false });
  // "lost" is a status that the schema doesn't accept, so parsing rejects the whole answer.
  await say({ session: { ...SESSION, status: "lost" } });
  await expect(fetchCoachSessionByClient(token, ID)).rejects.toThrow();
  expect(await calls()).toEqual([
    "GET /v1/speech/sessions limit=20",
    "GET /v1/speech/sessions/latest scenarioId=first+minute",
    `PATCH /v1/speech/sessions/${ID}`,
    `GET /v1/speech/sessions/by-client/${ID}`,
  ]);
});

test("a vote goes out with its reasons, and a broken answer is no vote", async () => {
  const { token, say } = await openCoach();
  const rating = { helpful: false, ratedAt: "2026-03-09T10:00:00Z" };
  await say({ rating });
  const details = { reasons: ["off_topic"], comment: null };
  expect(await rateCoachAnalysis(token, ID, false, details)).toEqual(rating);
  // The call rejects instead of passing on a vote whose `helpful` is a string.
  await say({ rating: { helpful: "no" } });
  await expect(rateCoachAnalysis(token, ID, true)).rejects.toThrow();
});
