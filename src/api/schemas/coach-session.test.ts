/*
 * Checks the answer about one session: which fields it takes, which it drops, and where swearing
 * is masked. parse lays fields over a running session without an analysis, while sessionWith
 * builds a finished one with its text in the fields that must be masked. The last test also covers
 * the list of past sessions, which has a masking step of its own.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import { coachSessionListResponseSchema } from "./coach-analysis";
import { nativeAiSessionResponseSchema } from "./coach-session";
import { CRITERION_KEYS } from "./criteria";

const ID = "8a1b7a5e-00aa-4000-8000-000000000001";
/**
 * A fraction is fine in totalElapsedMs, but not in wordsPerMinute, as the refused 12.5 shows.
 */
const PROGRESS = {
  stage: "analyzing",
  createdAt: "2026-03-09T10:00:00Z",
  updatedAt: null,
  completedAt: null,
  totalElapsedMs: 1200.5,
};
const SESSION = {
  sessionId: ID,
  scenarioId: "",
  status: "running",
  transcript: null,
  analysis: null,
};

const parse = (fields: object) =>
  v.safeParse(nativeAiSessionResponseSchema, { session: { ...SESSION, ...fields } });

test("a take under way is known with or without its progress", () => {
  expect(parse({}).success).toBe(true);
  const training = { role: "second", place: 3 };
  const progress = { ...PROGRESS, firstHeard: "Зонт", wordsPerMinute: 112, queue: 4 };
  // Takes queue out of what is expected, because unknown fields are dropped at each level: queue
  // here, place in training and price in the session.
  const { queue, ...known } = progress;
  expect(parse({ progress, training, price: 5 }).output).toEqual({
    session: { ...SESSION, progress: known, training: { role: "second" } },
  });
});

// The last one is a real moment, but progress wants its times in UTC with a Z.
test.each([
  { firstHeard: "а".repeat(121) },
  { wordsPerMinute: 0 },
  { wordsPerMinute: 12.5 },
  { createdAt: "2026-03-09T13:00:00+03:00" },
])("progress with %j is refused", (fields) => {
  expect(parse({ progress: { ...PROGRESS, ...fields } }).success).toBe(false);
});

const AT = "2026-03-09T10:00:00Z";
const SAID = "Я, блядь, готов";
const forAllCriteria = (value: unknown) =>
  Object.fromEntries(CRITERION_KEYS.map((key) => [key, value]));

/**
 * Builds both the input and the expected result: text goes where masking applies, while the
 * transcript and the highlight hold SAID either way. A masked highlight could no longer be found
 * in the transcript.
 */
const sessionWith = (text: string) => ({
  sessionId: ID,
  scenarioId: "impromptu",
  status: "succeeded",
  transcript: SAID,
  progress: {
    stage: "ready",
    createdAt: AT,
    updatedAt: AT,
    completedAt: AT,
    totalElapsedMs: 1,
    firstHeard: text,
  },
  analysis: {
    version: "coach-analysis-v1",
    relevance: { onTopic: true, reason: text },
    scores: forAllCriteria(60),
    scoreReasons: forAllCriteria({ quote: text, insight: text }),
    summary: text,
    strengths: [text],
    growthPoints: [text],
    evidence: [],
    improvedAnswer: text,
    nextDrill: text,
    confidence: 1,
    highlights: [{ kind: "filler", phrase: SAID }],
    retry: { secondExample: text },
  },
});

test("swearing is masked in all that the coach says, but for the transcript and its highlights", () => {
  const masked = "Я, б***, готов";
  const { session } = v.parse(nativeAiSessionResponseSchema, { session: sessionWith(SAID) });
  expect(session).toEqual(sessionWith(masked));

  const row = { id: ID, createdAt: AT, scenarioTitle: "", mode: "voice", score: 60, summary: SAID };
  const { items } = v.parse(coachSessionListResponseSchema, { items: [row] });
  expect(items).toMatchObject([{ summary: masked }]);
});
