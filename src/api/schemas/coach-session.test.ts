import * as v from "valibot";
import { expect, test } from "vitest";
import { nativeAiSessionResponseSchema } from "./coach-session";

const ID = "8a1b7a5e-00aa-4000-8000-000000000001";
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
  const { queue, ...known } = progress;
  expect(parse({ progress, training, price: 5 }).output).toEqual({
    session: { ...SESSION, progress: known, training: { role: "second" } },
  });
});

test.each([
  { firstHeard: "а".repeat(121) },
  { wordsPerMinute: 0 },
  { wordsPerMinute: 12.5 },
  { createdAt: "2026-03-09T13:00:00+03:00" },
])("progress with %j is refused", (fields) => {
  expect(parse({ progress: { ...PROGRESS, ...fields } }).success).toBe(false);
});
