import { describe, expect, test } from "vitest";
import { type CourseQuestion, parseCourseQuestion } from "./questions";

const BASE = { question: " Что дальше? ", atSec: 5 };
const OPTIONS = [
  { id: "a", label: "Тезис" },
  { id: "b", label: "Пример" },
];
const CHOICE = { ...BASE, options: OPTIONS, correctId: "b" };
const URL = "https://media.example/a.webp";
const read = (fields: object) => parseCourseQuestion({ ...BASE, ...fields });

test("a question without a type is a single choice, and gets what it lacks", () => {
  expect(parseCourseQuestion({ ...CHOICE, atSec: "12.5", points: -1 }, 2)).toEqual({
    id: "legacy-12.5-2",
    type: "single_choice",
    atSec: 12.5,
    question: "Что дальше?",
    attemptPolicy: "until_correct",
    points: 0,
    options: OPTIONS,
    correctIds: ["b"],
    correctId: "b",
  });
  expect(read({ ...CHOICE, type: "" })).toBeNull();
  expect(read({ ...CHOICE, type: "Single_Choice" })).toBeNull();
  for (const nothing of [null, "?", [], { ...CHOICE, atSec: -1 }, { ...CHOICE, question: " " }]) {
    expect(parseCourseQuestion(nothing)).toBeNull();
  }
});

test("a picture or sound needs an address that is open to all", () => {
  const media = (fields: object) => read({ ...CHOICE, ...fields })?.media;
  expect(media({ media: { url: URL, kind: "audio", assetId: " 7 " } })).toEqual({
    url: URL,
    kind: "audio",
    assetId: "7",
  });
  expect(media({ media: { url: "/a.webp" }, mediaUrl: URL })).toEqual({ url: URL, kind: "image" });
  expect(read({ ...CHOICE, mediaUrl: URL })).toMatchObject({ mediaUrl: URL });
  expect(media({ mediaUrl: "https://anna:secret@media.example/a.webp" })).toBeUndefined();
});

const RECT = { kind: "rect", x: 0, y: 0, width: 0.5, height: 1 };
const PICTURE = { background: { url: URL } };
const DRAG = {
  ...PICTURE,
  type: "drag_drop",
  dragObjects: [
    { id: "one", kind: "text", label: "Раз" },
    { id: "two", kind: "image", imageUrl: URL, alt: "Два" },
  ],
  dropZones: [{ id: "left", label: "Слева", shape: RECT, correctObjectIds: ["two", "one"] }],
};
const spot = (shape: object) => ({
  ...PICTURE,
  type: "hotspot",
  hotspots: [{ id: "a", label: "Рука", shape }],
});
const SLIDER = { type: "slider", min: 0, max: 10, step: 0.5 };
const MATRIX = { type: "matrix", columns: OPTIONS };

describe("a question of each type", () => {
  test.each<[string, object, Partial<CourseQuestion>]>([
    ["an old yes or no", { type: "true_false", correct: false }, { correctBoolean: false }],
    [
      "a word",
      { type: "short_answer", accepted: ["да"] },
      { accepted: ["да"], caseSensitive: false },
    ],
    ["a number", { type: "short_answer", numericTarget: "3" }, { numericTarget: 3, tolerance: 0 }],
    [
      "pairs",
      { type: "matching", pairs: [{ left: "А", right: "Б" }, { left: "В" }] },
      { pairs: [{ id: "А-Б", left: "А", right: "Б" }], distractors: [] },
    ],
    ["an order", { type: "ordering", items: OPTIONS }, { items: OPTIONS, partial: false }],
    [
      "blanks in the text",
      { type: "cloze", question: "Ясно [и| коротко ]", cloze: [{ id: "a", alternatives: ["и"] }] },
      { cloze: [{ id: "blank-0", alternatives: ["и", "коротко"], kind: "text" }] },
    ],
    [
      "blanks of their own",
      { type: "cloze", cloze: [{ id: "a", alternatives: ["и"], kind: "select", distractors: [] }] },
      { cloze: [{ id: "a", alternatives: ["и"], kind: "select" }] },
    ],
    ["a scale", { ...SLIDER, range: [2, "4.5"] }, { range: [2, 4.5] }],
    [
      "a table",
      { ...MATRIX, rows: [{ id: "r", label: "Строка", correctIds: ["a"] }] },
      { rows: [{ id: "r", label: "Строка", correctIds: ["a"] }], multiplePerRow: false },
    ],
    ["an essay", { type: "essay", allowAttachment: true }, { allowAttachment: true }],
    ["things with a place", DRAG, { dropZones: DRAG.dropZones } as Partial<CourseQuestion>],
    ["a circle at the edge", spot({ kind: "circle", x: 0.9, y: 0.5, radius: 0.1 }), {}],
  ])("%s", (_name, fields, expected) => {
    expect(read(fields)).toMatchObject(expected);
  });

  test.each<[string, object]>([
    ["two right answers to a single choice", { ...CHOICE, correctIds: ["a", "b"] }],
    ["a right answer that nobody can choose", { ...CHOICE, correctId: "c" }],
    ["two options of one name", { ...CHOICE, options: [...OPTIONS, OPTIONS[0]] }],
    ["a word and a number", { type: "short_answer", accepted: ["3"], numericTarget: 3 }],
    ["neither of them", { type: "short_answer" }],
    ["less than exact", { type: "short_answer", numericTarget: 3, tolerance: -0.5 }],
    ["one thing to put in order", { type: "ordering", items: [OPTIONS[0]] }],
    ["an open bracket", { type: "cloze", question: "Ясно [и] [коротко" }],
    ["an empty blank", { type: "cloze", question: "Ясно [ | ]" }],
    ["a value between two steps", { ...SLIDER, value: 2.25 }],
    ["a range from right to left", { ...SLIDER, range: [6, 4] }],
    [
      "an answer outside the table",
      { ...MATRIX, rows: [{ id: "r", label: "1", correctIds: ["c"] }] },
    ],
    ["an essay that asks for nothing", { type: "essay", allowAttachment: false }],
    ["an essay of half a word", { type: "essay", maxWords: 0.5 }],
    ["an essay that can't be long enough", { type: "essay", minWords: 10, maxWords: 5 }],
    [
      "a thing without a place",
      { ...DRAG, dropZones: [{ ...DRAG.dropZones[0], correctObjectIds: ["one"] }] },
    ],
    [
      "a place named like a trap",
      { ...DRAG, dropZones: [{ ...DRAG.dropZones[0], id: "__proto__" }] },
    ],
    [
      "a line instead of an area",
      spot({ kind: "polygon", points: [0, 0.5, 1].map((x) => ({ x, y: x })) }),
    ],
    ["an area beyond the picture", spot({ ...RECT, x: 0.6 })],
  ])("not %s", (_name, fields) => {
    expect(read(fields)).toBeNull();
  });
});
