/*
 * Pins down the rules around a spoken take: the request it is sent with, how its length and its
 * errors are judged, when a round is analysed, how the state moves, and what is kept in storage.
 * The checks call plain functions, and the reducer is driven by folding actions over the idle
 * state, so no screen is rendered. The storage checks find a fresh `localStorage` before each
 * test, so none sees what another wrote. One id and one token run through the cases, and news
 * under a different id stands for another take.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../../../core/api/errors";
import { memoryStorage } from "../../../core/util/testing";
import { analysisWith, scoresOf } from "../../../voice/testing";
import { addImpromptuSession, readImpromptuSessions } from "../impromptu-sessions";
import { classifyImpromptuError } from "./outcome";
import {
  type ImpromptuPendingTake,
  readImpromptuPending,
  writeImpromptuPending,
} from "./pending-take";
import { buildImpromptuRequest } from "./request";
import {
  impromptuTakeOutcome,
  impromptuTakeSeconds,
  isImpromptuAnalysisOn,
  restoredAttemptActions,
} from "./rules";
import { IDLE_ANALYSIS, type ImpromptuAnalysisAction, impromptuAnalysisReducer } from "./state";
import type { ImpromptuTakePayload } from "./take";

/**
 * Three parts like a JWT, with only the middle one filled in: the storage key is made from the
 * token, so it needs a readable subject.
 */
const TOKEN = `x.${btoa(JSON.stringify({ sub: "anna" }))}.x`;
const ID = "8a1b7a5e-00aa-4000-8000-000000000001";
const RESULT = { sessionId: "s1", transcript: "Я за город.", analysis: analysisWith({}) };

beforeEach(() => vi.stubGlobal("localStorage", memoryStorage()));

/**
 * A complete take that the cases change one field at a time. The blanks around the title are there
 * to be trimmed.
 */
const TAKE: ImpromptuTakePayload = {
  clientSessionId: ID,
  blob: new Blob(),
  format: "webm",
  durationSec: 24,
  features: null,
  topicTitle: " Город или деревня ",
  firstSessionId: null,
  saveToHistory: true,
};

test("a take goes to the coach with its topic, its length and its first attempt", () => {
  const request = (change: Partial<ImpromptuTakePayload>) =>
    buildImpromptuRequest({ ...TAKE, ...change }, "GkXfo59ChoEBQveBAULygQ");
  // Null `features` add no `audioFeatures` field, and without a first attempt `training` is an
  // empty object rather than one with a null id.
  expect(request({})).toEqual({
    mode: "voice",
    scenarioId: "impromptu",
    scenarioTitle: "Город или деревня",
    scenarioPrompt: "Город или деревня",
    targetOutcome: "Раскрыть тему за минуту",
    audioBase64: "GkXfo59ChoEBQveBAULygQ",
    audioFormat: "webm",
    audioDurationSec: 24,
    saveToHistory: true,
    consentVersion: "voice-ai-v1",
    clientSessionId: ID,
    training: {},
  });
  // Blanks alone trim to an empty title, which gives way to the trainer's own name.
  expect(request({ topicTitle: "  " }).scenarioTitle).toBe("Экспромт");
  // 250 letters are cut to 200, for the prompt as for the title, since both are the same string.
  expect(request({ topicTitle: "ж".repeat(250) }).scenarioPrompt).toHaveLength(200);
  expect(request({ firstSessionId: "s1" }).training).toEqual({ firstSessionId: "s1" });
  // 75 s comes down to the upper limit of 60, while the others only lose their second decimal:
  // 10.04 becomes 10 and 41.25 becomes 41.3.
  const lengths = [75, 10.04, 12.34, 41.25].map(
    (durationSec) => request({ durationSec }).audioDurationSec,
  );
  expect(lengths).toEqual([60, 10, 12.3, 41.3]);
});

// The recording's length counts up to what the clock ran, so 61 s of 58 gives 58. Without a
// recording the clock's 12 s is long enough, and the outcome is "no_audio". Length is judged
// before the recording, so 9.9 s is too short although there is one.
test.each([
  { captured: 41.2, timer: 58, seconds: 41.2, hasRecording: true, outcome: "send" },
  { captured: 61, timer: 58, seconds: 58, hasRecording: true, outcome: "send" },
  { captured: null, timer: 12, seconds: 12, hasRecording: false, outcome: "no_audio" },
  { captured: 9.9, timer: 12, seconds: 9.9, hasRecording: true, outcome: "too_short" },
])("$captured s recorded of $timer s: $outcome", ({ captured, timer, seconds, ...take }) => {
  expect(impromptuTakeSeconds(captured, timer)).toBe(seconds);
  expect(impromptuTakeOutcome(seconds, take.hasRecording)).toBe(take.outcome);
});

// The status alone doesn't decide. A 503 can be sent again with an unknown code but is final with
// COACH_TEMPORARILY_UNAVAILABLE, and a 409 means a closed cycle or a take that the server already
// has. An error that is no `ApiRequestError` is read as a broken connection.
test.each([
  [new ApiRequestError(429, "", "QUOTA_LIMIT_REACHED"), { kind: "blocked", gate: "day_limit" }],
  [new TypeError("Failed to fetch"), { kind: "network" }],
  [new ApiRequestError(504, "", "COACH_TIMEOUT"), { kind: "network" }],
  [new ApiRequestError(503, "", "SOMETHING"), { kind: "network" }],
  [new ApiRequestError(408, ""), { kind: "network" }],
  [new ApiRequestError(503, "", "COACH_TEMPORARILY_UNAVAILABLE"), { kind: "final" }],
  [new ApiRequestError(413, "", "AUDIO_TOO_LARGE"), { kind: "final" }],
  [new ApiRequestError(422, "", "COACH_SPEECH_NOT_HEARD"), { kind: "not_heard" }],
  [new ApiRequestError(403, "", "IMPROMPTU_AI_DISABLED"), { kind: "disabled" }],
  [new ApiRequestError(400, "", "COACH_AUDIO_TOO_SHORT"), { kind: "too_short" }],
  [new ApiRequestError(409, "", "COACH_TRAINING_COMPLETED"), { kind: "cycle_closed" }],
  [new ApiRequestError(409, "", "COACH_SESSION_ALREADY_EXISTS"), { kind: "exists" }],
])("%o is read as %o", (error, kind) => {
  expect(classifyImpromptuError(error)).toEqual(kind);
});

// Each row names only what differs from the usual round. A challenge overrides both the switch and
// the spent counter, but not "soon", which is checked first.
test.each([
  { case: "as chosen", isOn: true },
  { case: "switched off", isWanted: false, isOn: false },
  { case: "the counter is spent", isCounterSpent: true, isOn: false },
  { case: "a second attempt is free", isCounterSpent: true, isSecondTake: true, isOn: true },
  {
    case: "a challenge needs it",
    isWanted: false,
    isCounterSpent: true,
    isChallenge: true,
    isOn: true,
  },
  { case: "there is none", availability: "soon" as const, isChallenge: true, isOn: false },
])("the next round is analysed, $case: $isOn", ({ case: _, isOn, ...rules }) => {
  const usual = {
    availability: "available",
    isWanted: true,
    isChallenge: false,
    isSecondTake: false,
    isCounterSpent: false,
  } as const;
  expect(isImpromptuAnalysisOn({ ...usual, ...rules })).toBe(isOn);
});

/**
 * Gives the state after these actions, starting from idle.
 */
const after = (...actions: ImpromptuAnalysisAction[]) =>
  actions.reduce(impromptuAnalysisReducer, IDLE_ANALYSIS);
const upload = { type: "upload", clientSessionId: ID } as const;

test("a broken upload goes on as soon as the server turns out to have the take", () => {
  // The upload has to come first, because a network error changes only a take that is on its way.
  const broken = after(upload, { type: "network_error", clientSessionId: ID });
  expect(broken).toMatchObject({ status: "failed", failure: "network" });
  const found = impromptuAnalysisReducer(broken, {
    type: "progress",
    clientSessionId: ID,
    stage: "analyzing",
  });
  expect(found).toMatchObject({ status: "queued", stage: "analyzing", failure: null });
  // A final failure is not reopened by progress that comes late. `toBe` asks for the very same
  // object, as the reducer gives its state back when an action doesn't apply.
  const final = after(upload, { type: "failed", clientSessionId: ID });
  const late = { type: "progress", clientSessionId: ID, stage: "analyzing" } as const;
  expect(impromptuAnalysisReducer(final, late)).toBe(final);
});

test("the news of another take is ignored, unless the screen has no take yet", () => {
  const other = { clientSessionId: "other", scenarioId: "impromptu", startedAt: 1, mode: "voice" };
  const news = { type: "ready", clientSessionId: "other", result: RESULT } as const;
  // Written again so that `mode` has the literal type "voice"; in `other` it has widened to a
  // string.
  const attempt = { ...other, mode: "voice" } as const;
  // Dropped because the screen follows a take with another id.
  expect(restoredAttemptActions(after(upload), attempt, true, news)).toEqual([]);
  // Dropped although the state is idle, because the screen is sending a take of its own.
  expect(restoredAttemptActions(IDLE_ANALYSIS, attempt, true, news)).toEqual([]);
  // Here two actions come back: "recover" makes the state follow the other id, and only then does
  // "ready" apply to it.
  const shown = after(...restoredAttemptActions(IDLE_ANALYSIS, attempt, false, news));
  expect(shown).toMatchObject({ status: "ready", sessionId: "s1", result: RESULT });
  // The reducer guards itself too: without a "recover" before it, "ready" for another id changes
  // nothing.
  expect(after(upload, news)).toEqual(after(upload));
});

const PENDING: ImpromptuPendingTake = {
  clientSessionId: ID,
  topicId: "cuff_general_01",
  topicTitle: "Город или деревня",
  durationSec: 24.3,
  firstSessionId: "s1",
  first: { scores: scoresOf(60), fillersPer100: null, hedges: 2 },
  startedAt: 5,
};

test("a take on its way is remembered whole or not at all, for its account alone", () => {
  writeImpromptuPending(TOKEN, PENDING);
  expect(readImpromptuPending(TOKEN)).toEqual(PENDING);
  expect(readImpromptuPending("no subject")).toBeNull();

  // Takes one criterion out, so that the scores are incomplete.
  const { goalFit: _, ...fewScores } = scoresOf(60);
  // An empty topic id, a missing score and an array in place of the object: each makes the whole
  // entry unreadable, with no part of it saved.
  for (const broken of [
    { ...PENDING, topicId: "" },
    { ...PENDING, first: { ...PENDING.first, scores: fewScores } },
    [PENDING],
  ]) {
    // Writing checks nothing, hence the cast; the schema is applied on reading.
    writeImpromptuPending(TOKEN, broken as ImpromptuPendingTake);
    expect(readImpromptuPending(TOKEN)).toBeNull();
  }
});

test("the fifty newest analyses are known as impromptu ones", () => {
  // Ids s0 to s50 are one too many, so the oldest, s0, drops out.
  for (let id = 0; id < 51; id += 1) addImpromptuSession(TOKEN, `s${id}`);
  addImpromptuSession(TOKEN, "s9");
  const ids = readImpromptuSessions(TOKEN);
  expect(ids).toHaveLength(50);
  // The repeated s9 moves to the front instead of being added twice. Were it there twice, the
  // limit of fifty would have pushed out s1, which is still the last.
  expect([ids[0], ids[1], ids.at(-1), ids.indexOf("s9")]).toEqual(["s9", "s50", "s1", 0]);
});
