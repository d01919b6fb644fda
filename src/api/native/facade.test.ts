/*
 * Holds the shell's schemas against answers of the test server and against small inputs written by
 * hand. An answer has to pass and come back equal; then the same answer with one thing changed has
 * to fail, so each refusal has a single cause. The table in the middle covers what may be sent for
 * a lesson, and the last test covers the way from the start answer to a profile.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import { signInToTestServer } from "../testing";
import { memberProfileFromNativeBootstrap } from "./facade";
import {
  nativeBootstrapSchema,
  nativeSharedCourseCardSchema,
  nativeSharedCourseMediaSchema,
  nativeSharedCourseProgressInputSchema,
  nativeSharedCourseProgressSchema,
} from "./shapes";

const COURSES = "/v1/native/shared/courses";

test("a lesson's film and progress pass as the server sends them, and nothing else does", async () => {
  const { sent } = await signInToTestServer({ provider: "native" });
  // The first card leads to its course and from there to a lesson; it is also the sound base for
  // the spoiled cards below.
  const [card] = (await sent(`GET ${COURSES}`)).items;
  const { modules } = await sent(`GET ${COURSES}/${card.id}`);
  const lesson = `${COURSES}/${card.id}/lessons/${modules[0].lessons[0].id}`;

  const media = await sent(`GET ${lesson}/media`);
  expect(v.parse(nativeSharedCourseMediaSchema, media)).toEqual(media);
  // 3600 is a proper number, but the schema takes one literal, 21 600, and nothing else.
  expect(v.is(nativeSharedCourseMediaSchema, { ...media, expiresIn: 3600 })).toBe(false);
  const progress = await sent(`POST ${lesson}/progress`, { status: "completed" });
  expect(v.parse(nativeSharedCourseProgressSchema, progress)).toEqual(progress);
  // Two dots are an ordinary string, so only the extra check on lesson ids can refuse them.
  expect(v.is(nativeSharedCourseProgressSchema, { ...progress, lessonId: ".." })).toBe(false);

  // Nine addresses are one more than a card may have. A rating from nobody has to be null, not a
  // count of 0.
  const galleryUrls = Array(9).fill("https://media.example/a.webp");
  const rating = { average: 5, count: 0 };
  for (const change of [{ galleryUrls }, { rating }, { lessonCount: -1 }, { price: 5 }]) {
    expect(v.is(nativeSharedCourseCardSchema, { ...card, ...change })).toBe(false);
  }
});

/**
 * "0f" taken 32 times makes the 64 hex digits that a key must have; the table adds one more to
 * spoil it.
 */
const definitionKey = `course-completion-v1:${"0f".repeat(32)}`;
const answers = [{ questionId: "q1", answer: ["a"] }];

// Answers need the key of the questions they belong to, while completion alone needs neither. A
// lesson in progress may carry nothing but its status.
test.each([
  [{ status: "completed" }, true],
  [{ status: "completed", definitionKey, answers }, true],
  [{ status: "completed", answers }, false],
  [{ status: "completed", definitionKey: `${definitionKey}0` }, false],
  [{ status: "in_progress" }, true],
  [{ status: "in_progress", definitionKey }, false],
])("progress %j may be sent: %s", (progress, isAllowed) => {
  expect(v.is(nativeSharedCourseProgressInputSchema, progress)).toBe(isAllowed);
});

test("a person is read from the shell's start, and a deleted one is none", async () => {
  const { sent } = await signInToTestServer({ provider: "native", onboarded: false });
  const answer = await sent("GET /v1/native/bootstrap");
  // The extra field "more" must do no harm: the start answer is read by a plain object schema,
  // which drops unknown keys. The answer is read anew at each call, so a change made to it between
  // calls counts.
  const profileWith = (onboarding: object | null) =>
    memberProfileFromNativeBootstrap(
      v.parse(nativeBootstrapSchema, { ...answer, me: { ...answer.me, onboarding }, more: 1 }),
    );
  // Neither an active status nor a finished quiz, so onboarding is still open.
  expect(profileWith(null)).toMatchObject({ onboardingCompleted: false, onboardingAnswers: {} });
  // Only texts count as choices, so the 7 has to vanish from "improve" while "pace" stays.
  const answers = { goal: "work", improve: ["pace", 7], week: [3], age: 30 };
  const quiz = { quizVersion: "v1", answers, completedAt: "2026-03-09T10:00:00Z" };
  expect(profileWith(quiz)).toMatchObject({
    onboardingCompleted: true,
    onboardingAnswers: { goal: "work", improve: ["pace"] },
  });
  // No status but onboarding and active is known, so parsing throws before a profile is made. This
  // changes the shared answer and therefore has to come last.
  answer.me.profile.status = "deleted";
  expect(() => profileWith(null)).toThrow();
});
