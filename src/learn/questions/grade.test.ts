/*
 * Checks the grading of answers, and the geometry and shuffling that it and the forms lean on.
 * Questions go through the real parser once, when the file loads, and a table then runs answers of
 * right, wrong and unusable form against them. The later tests cover what the table leaves out: a
 * single attempt, circles on a board that isn't square, and the order of choices.
 */
import { expect, test } from "vitest";
import { parseCourseQuestion } from "../../api/schemas/questions";
import { automaticCourseCheckpointAttempt, gradeCourseAnswer } from "./grade";
import { courseBoardPoint, courseShapeAnchor, courseShapeBoxStyle } from "./shapes";
import { courseShuffleKey, shuffleCourseItems } from "./shuffle";

/**
 * Throws when the parser refuses the fields, so that a broken fixture stops the file instead of
 * passing for a wrong answer.
 */
function ask(fields: object) {
  const question = parseCourseQuestion({ atSec: 0, question: "Что дальше?", ...fields });
  if (!question) throw new Error("No question");
  return question;
}

const abc = ["a", "b", "c"].map((id) => ({ id, label: id }));
const background = { url: "https://media.test/room.png" };
/**
 * Covers 0 to 0.2 both ways, in shares of the board. The point (0.2, 0.2) in the table is its far
 * corner and still counts as inside.
 */
const corner = {
  id: "corner",
  label: "Угол",
  shape: { kind: "rect", x: 0, y: 0, width: 0.2, height: 0.2 },
};
/**
 * Its slanted edge is the line x + y = 1.5. So (0.6, 0.6) is inside, (0.75, 0.75) lies right on
 * the edge and counts, and (0.8, 0.8) is outside.
 */
const triangle = {
  kind: "polygon",
  points: [
    { x: 0.5, y: 0.5 },
    { x: 1, y: 0.5 },
    { x: 0.5, y: 1 },
  ],
};

/**
 * The table names questions by these keys. In number, 1.4 with a tolerance of 0.11 takes in 1.5
 * but not 1.6. In twins two pairs share a text, so "same" may be chosen twice but not three times.
 */
const QUESTIONS = {
  one: ask({ options: abc, correctIds: ["b"] }),
  several: ask({ type: "multiple_response", options: abc, correctIds: ["a", "b"] }),
  truth: ask({ type: "true_false", correctBoolean: false }),
  word: ask({ type: "short_answer", accepted: ["Ёж", "ёжик"] }),
  exactWord: ask({ type: "short_answer", accepted: ["Анна"], caseSensitive: true }),
  number: ask({ type: "short_answer", numericTarget: 1.4, tolerance: 0.11 }),
  pairs: ask({
    type: "matching",
    pairs: [
      { id: "1", left: "один", right: "first" },
      { id: "2", left: "два", right: "second" },
    ],
    distractors: ["third"],
  }),
  twins: ask({
    type: "matching",
    pairs: ["same", "same", "other"].map((right, id) => ({ id: `${id}`, left: `${id}`, right })),
    distractors: ["spare"],
  }),
  order: ask({ type: "ordering", items: abc }),
  gaps: ask({
    type: "cloze",
    cloze: [
      { id: "where", kind: "select", alternatives: ["здесь"], distractors: ["там"] },
      { id: "who", kind: "text", alternatives: ["Я"], caseSensitive: true },
    ],
  }),
  tenths: ask({ type: "slider", min: 0, max: 1, step: 0.1, value: 0.3 }),
  range: ask({ type: "slider", min: 0, max: 10, step: 1, range: [2, 4] }),
  rows: ask({
    type: "matrix",
    columns: abc,
    rows: [
      { id: "r1", label: "1", correctIds: ["a", "b"] },
      { id: "r2", label: "2", correctIds: ["c"] },
    ],
    multiplePerRow: true,
  }),
  places: ask({
    type: "drag_drop",
    background,
    dragObjects: ["lamp", "book"].map((id) => ({ id, kind: "text", label: id })),
    dropZones: [
      { ...corner, correctObjectIds: ["lamp"] },
      { ...corner, id: "desk", correctObjectIds: ["book"] },
    ],
  }),
  spots: ask({
    type: "hotspot",
    background,
    hotspots: [corner, { id: "window", label: "Окно", shape: triangle }],
  }),
  essay: ask({ type: "essay", minWords: 5 }),
};

// "No answer" means that the attempt doesn't count, which differs from being wrong. For tenths,
// 0.1 + 0.2 is slightly more than 0.3 in binary and must still be right, while 0.35 lies between
// two steps and 1.1 beyond the end. For word, capitals and outer blanks don't matter, but е and ё
// are different letters. An essay gives no verdict here whatever its text.
test.each<[keyof typeof QUESTIONS, unknown, "right" | "wrong" | "no answer"]>([
  ["one", "b", "right"],
  ["one", "a", "wrong"],
  ["one", "d", "no answer"],
  ["several", ["b", "a"], "right"],
  ["several", ["a"], "wrong"],
  ["several", ["a", "b", "c"], "wrong"],
  ["several", ["a", "b", "b"], "no answer"],
  ["several", [], "no answer"],
  ["truth", false, "right"],
  ["truth", "false", "no answer"],
  ["word", "  ёЖИК ", "right"],
  ["word", "еж", "wrong"],
  ["word", " ", "no answer"],
  ["exactWord", "анна", "wrong"],
  ["number", " 1.5 ", "right"],
  ["number", "1.6", "wrong"],
  ["number", "1,5", "no answer"],
  ["pairs", { 1: "first", 2: "second" }, "right"],
  ["pairs", { 1: "third", 2: "second" }, "wrong"],
  ["pairs", { 1: "first", 2: "first" }, "no answer"],
  ["pairs", { 1: "first" }, "no answer"],
  ["twins", { 0: "same", 1: "same", 2: "other" }, "right"],
  ["twins", { 0: "same", 1: "spare", 2: "same" }, "wrong"],
  ["twins", { 0: "same", 1: "same", 2: "same" }, "no answer"],
  ["twins", { 0: "same", 1: "other", 2: "other" }, "no answer"],
  ["order", ["a", "b", "c"], "right"],
  ["order", ["b", "a", "c"], "wrong"],
  ["order", ["a", "b"], "no answer"],
  ["gaps", { where: "здесь", who: " Я" }, "right"],
  ["gaps", { where: "здесь", who: "я" }, "wrong"],
  ["gaps", { where: "там", who: "Я" }, "wrong"],
  ["gaps", { where: "везде", who: "Я" }, "no answer"],
  ["gaps", { where: "здесь", who: " " }, "no answer"],
  ["tenths", 0.1 + 0.2, "right"],
  ["tenths", 0.35, "no answer"],
  ["tenths", 1.1, "no answer"],
  ["range", 4, "right"],
  ["range", 5, "wrong"],
  ["rows", { r1: ["b", "a"], r2: "c" }, "right"],
  ["rows", { r1: ["a"], r2: ["c"] }, "wrong"],
  ["rows", { r1: ["a", "b"], r2: [] }, "no answer"],
  ["places", { lamp: "corner", book: "desk" }, "right"],
  ["places", { lamp: "corner", book: "corner" }, "wrong"],
  ["places", { lamp: "corner", book: "floor" }, "no answer"],
  ["spots", { x: 0.2, y: 0.2 }, "right"],
  ["spots", { x: 0.75, y: 0.75 }, "right"],
  ["spots", { x: 0.6, y: 0.6 }, "right"],
  ["spots", { x: 0.8, y: 0.8 }, "wrong"],
  ["spots", { x: 0.2, y: 0.2, z: 0 }, "no answer"],
  ["essay", "Много слов", "no answer"],
])("%s: %j is %s", (name, answer, verdict) => {
  const correct = verdict === "right";
  const valid = verdict !== "no answer";
  // None of these questions sets attemptPolicy, so complete goes with correct: a wrong answer
  // leaves the question open.
  expect(gradeCourseAnswer(QUESTIONS[name], answer)).toEqual({ valid, correct, complete: correct });
  const attempt = valid ? { correct, complete: correct } : null;
  expect(automaticCourseCheckpointAttempt(QUESTIONS[name], answer)).toEqual(attempt);
});

test("a single attempt settles a question, right or wrong", () => {
  const question = ask({ options: abc, correctIds: ["b"], attemptPolicy: "single" });
  expect(gradeCourseAnswer(question, "a")).toEqual({ valid: true, correct: false, complete: true });
  // "d" is no option, so it doesn't use up the single attempt.
  expect(gradeCourseAnswer(question, "d")).toMatchObject({ complete: false });
});

test("on a wide board a circle reaches further to the side than down", () => {
  // The radius is a share of each side of the board. On 400 by 200 pixels, 0.1 reaches 40 pixels
  // to the side and 20 down.
  const shape = { kind: "circle", x: 0.5, y: 0.5, radius: 0.1 } as const;
  const question = ask({ type: "hotspot", background, hotspots: [{ ...corner, shape }] });
  // The board begins at (10, 20), so its middle is at (210, 120) on the page.
  const press = (left: number, top: number) =>
    gradeCourseAnswer(
      question,
      courseBoardPoint({ left: 10, top: 20, width: 400, height: 200 }, left, top),
    );

  // 25 pixels down is 0.125 of the height and misses; 36 pixels to the side is 0.09 of the width
  // and hits.
  expect(press(210, 120 + 25)).toMatchObject({ valid: true, correct: false });
  expect(press(210 + 36, 120)).toMatchObject({ correct: true });
  // One pixel left of the board gives x below 0, which is no point on it.
  expect(press(9, 120)).toMatchObject({ valid: false });
  // A board without size can't turn a press into shares.
  expect(courseBoardPoint({ left: 0, top: 0, width: 0, height: 0 }, 0, 0)).toBeNull();
  expect(gradeCourseAnswer(question, courseShapeAnchor(shape))).toMatchObject({ correct: true });
  expect(courseShapeBoxStyle(shape)).toMatchObject({ left: "40%", width: "20%", height: "20%" });
});

test("choices lie the same way everywhere, and move on with each attempt", () => {
  // Each letter is an item and its own id, so an order can be read as a word.
  const shuffle = (key: string, items = "abcd") =>
    shuffleCourseItems([...items], `${key}:choices`, (id) => id).join("");
  const keyOf = (attempt: number) =>
    courseShuffleKey("video", { id: "q1", atSec: 0 }, 0, attempt, "L1");

  expect(keyOf(0)).toBe("video:lesson-L1:0:q1:attempt-0");
  // Orders are written out, so a change to the shuffling shows up here. Attempt 1 is "acbd" moved
  // on by one place; attempt 5 has gone round the four items once and lands on the same order.
  expect([0, 1, 5].map((attempt) => shuffle(keyOf(attempt)))).toEqual(["acbd", "cbda", "cbda"]);
  expect(shuffle(keyOf(1), "a")).toBe("a");
  // An empty id gives way to the second at which the question comes, and the lesson part drops out
  // when no lesson is named.
  expect(courseShuffleKey("text", { id: "", atSec: 12.5 })).toBe("text:0:12.5:attempt-0");
});
