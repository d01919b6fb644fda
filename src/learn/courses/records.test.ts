/*
 * Feeds hand-built server payloads to the course parsers and compares what is left of them. Broken
 * attachments, lessons, modules and links vanish without an error, so those tests compare whole
 * results. A payload with nothing but an id, or a film's view context that is not exact, makes the
 * whole course throw instead.
 */
import { expect, test } from "vitest";
import { parseCourseDetail, parseCourseLesson, parseLessonAttachments } from "./records";

/**
 * Pads the number to the twelve digits of the last group; the 4 and the 8 stand where a random
 * UUID has its version and variant.
 */
const uuid = (n: number) => `00000000-0000-4000-8000-${String(n).padStart(12, "0")}`;
const pdf = (n: number, fields = {}) => ({
  id: uuid(n),
  assetId: uuid(100 + n),
  kind: "pdf",
  title: `Лист ${n}`,
  ...fields,
});
const LESSON = { id: "l1", title: "Урок" };

test("the first eight PDFs are looked at, and the sound ones kept", () => {
  // The list is cut before anything is checked, so numbers 8 and 9 are lost although they are
  // sound.
  const ten = Array.from({ length: 10 }, (_, index) => pdf(index));
  expect(parseLessonAttachments(ten)).toEqual(ten.slice(0, 8));

  const long = `  ${"а".repeat(160)}  `;
  // The kind refuses the first and the repeated id the third. Length is measured after trimming:
  // number 3 ends in a letter, so its inner spaces count and make 163, while number 4 comes down
  // to exactly 160, which is still allowed.
  const odd = [
    pdf(1, { kind: "doc" }),
    pdf(2),
    pdf(2),
    pdf(3, { title: `${long}б` }),
    pdf(4, { title: long }),
  ];
  expect(parseLessonAttachments(odd)).toEqual([pdf(2), pdf(4, { title: long.trim() })]);
});

test("a lesson's questions have ids of their own", () => {
  const question = {
    id: "q1",
    type: "true_false",
    atSec: 0,
    question: "Да?",
    correctBoolean: true,
  };
  const checkpoints = [question, { ...question, id: "q2" }, "nothing", question];
  // The suffix is the position in the raw list: the unreadable entry at 2 is dropped but still
  // counted, so the repeated q1 at 3 becomes "q1-3".
  const ids = parseCourseLesson({ ...LESSON, checkpoints })?.checkpoints?.map(({ id }) => id);
  expect(ids).toEqual(["q1", "q2", "q1-3"]);
});

test("a course stays usable without what is broken in it", () => {
  const course = parseCourseDetail({
    id: "c1",
    title: "Курс",
    curator: { name: "Анна", telegramUrl: "https://t.me.example/anna", groupUrl: "TG://join" },
    modules: [
      { id: "m3", title: "Третий", ordinal: 3, release: { mode: "date", opensAt: "soon" } },
      {
        id: "m1",
        title: "Первый",
        ordinal: 1,
        lessons: [{ ...LESSON, durationSec: 0 }, { id: "l2" }],
      },
      { id: "m2", title: "Второй", ordinal: 1, lockedReason: { code: "date", message: "" } },
      { id: "m4" },
    ],
  });
  // The allowed prefix includes the slash after the domain, so a longer host that merely begins
  // alike is dropped. Case is ignored for the comparison, yet the link is kept as written.
  expect(course.curator).toEqual({ name: "Анна", role: "curator", groupUrl: "TG://join" });
  // Modules 1 and 2 share an ordinal and keep the order they came in, because the sort is stable.
  expect(course.modules).toEqual([
    {
      id: "m1",
      title: "Первый",
      ordinal: 1,
      lessons: [{ ...LESSON, ordinal: 0, body: "", contentIds: [], status: "not_started" }],
    },
    { id: "m2", title: "Второй", ordinal: 1, lessons: [] },
    { id: "m3", title: "Третий", ordinal: 3, lessons: [] },
  ]);
});

test("a course whose views would be miscounted doesn't open", () => {
  const courseWith = (lesson: object) => ({
    id: "c1",
    title: "Курс",
    modules: [{ id: "m1", title: "Модуль", lessons: [{ ...LESSON, ...lesson }] }],
  });
  const context = { courseVersionId: uuid(1), mediaKey: `course-video-v1:${"a".repeat(64)}` };
  expect(() => parseCourseDetail(courseWith({ videoViewContext: context }))).not.toThrow();
  // Null is not the same as absent: the key is there, so the schema has to accept its value.
  expect(() => parseCourseDetail(courseWith({ videoViewContext: null }))).toThrow();
  expect(() =>
    parseCourseDetail(courseWith({ videoViewContext: { ...context, more: 1 } })),
  ).toThrow();
  expect(() => parseCourseDetail({ id: "c1" })).toThrow("Course payload is incomplete");
});
