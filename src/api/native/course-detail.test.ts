/*
 * Holds the strict reader of whole courses against answers of the local test server. One test
 * shows that each served course passes unchanged and that together they use all question types.
 * The other takes a course that passes, changes one thing in a copy and compares the message of
 * the refusal. Both begin with loadCourses.
 */
import { expect, test } from "vitest";
import { listCourses, refreshCourses } from "../learn/courses";
import { COURSE_QUESTION_TYPES } from "../schemas/questions";
import { signInToTestServer } from "../testing";
import { type NativeCourseDetail, parseNativeCourseDetail } from "./course-detail";

const DAY_MS = 24 * 60 * 60 * 1000;

/** The courses as the local server sends them to the phone shell, once their dates have come. */
async function loadCourses(): Promise<NativeCourseDetail[]> {
  const { token, sent, send } = await signInToTestServer();
  await listCourses(token);
  await send("POST /local/clock", { advanceMs: 14 * DAY_MS });
  // The ids come from a list fetched after the clock has moved, so each course is asked for with
  // fourteen days already gone by.
  const courses = await refreshCourses(token);
  return Promise.all(courses.map(({ id }) => sent(`GET /v1/native/shared/courses/${id}`)));
}

test("a whole course passes as the server sends it", async () => {
  const courses = await loadCourses();
  expect(courses).toHaveLength(4);
  // The result must equal the input: the reader may neither add defaults nor leave a field out.
  for (const course of courses) expect(parseNativeCourseDetail(course)).toEqual(course);
  const types = courses
    .flatMap(({ modules }) => modules.flatMap(({ lessons }) => lessons))
    .flatMap(({ checkpoints = [] }) => checkpoints.map(({ type }) => type));
  // The courses have just passed a schema that knows only these types, so equal numbers mean that
  // each type occurs at least once.
  expect(new Set(types).size).toBe(COURSE_QUESTION_TYPES.length);
});

test("a broken course is refused whole", async () => {
  const courses = await loadCourses();
  /** What becomes of a course when a lesson with questions, in an open module, is changed. */
  const outcome = (
    change: (lesson: Lesson, module: Module, course: NativeCourseDetail) => void,
  ) => {
    // A deep copy for each case, so that one change can't leak into the next. Should no course
    // have an open module with questions, this fails outside the try below and is not mistaken for
    // a refusal.
    const course = structuredClone(
      courses.find(({ modules }) => modules.some(isOpenWithQuestions)),
    ) as NativeCourseDetail;
    const module = course.modules.find(isOpenWithQuestions) as Module;
    change(module.lessons.find(hasQuestions) as Lesson, module, course);
    try {
      parseNativeCourseDetail(course);
      return "passed";
    } catch (error) {
      return String((error as Error).message);
    }
  };

  // The untouched copy has to pass, or the refusals below would prove nothing.
  expect(outcome(() => {})).toBe("passed");
  expect(outcome((lesson) => delete lesson.definitionKey)).toBe("COURSE_DEFINITION_REQUIRED");
  expect(
    outcome((lesson, module) => {
      // The same deletion as above, but a locked module may lack the key.
      delete lesson.definitionKey;
      module.locked = true;
    }),
  ).toBe("passed");
  // Doubling the list repeats each id within one lesson.
  expect(outcome(({ checkpoints }) => checkpoints?.push(...checkpoints))).toBe(
    "COURSE_CHECKPOINT_INVALID",
  );
  expect(
    outcome(({ checkpoints }) => {
      // A negative time gets past the outline, and it is the question reader that refuses it.
      if (checkpoints?.[0]) checkpoints[0].atSec = -1;
    }),
  ).toBe("COURSE_CHECKPOINT_INVALID");
  expect(
    outcome(({ checkpoints }) => {
      // The row is well formed, but this question has no use for items: one row goes in and none
      // comes out.
      if (checkpoints?.[0]) checkpoints[0].items = [{ id: "a", label: "Лишнее" }];
    }),
  ).toBe("question.items: authored rows dropped");
  // Strict objects refuse unknown keys, and the message names the key.
  expect(outcome((lesson) => Object.assign(lesson, { root: true }))).toContain("root");
  expect(outcome((lesson) => Object.assign(lesson, { id: ".." }))).toBe("Invalid exact identity");
  expect(outcome((_lesson, _module, course) => Object.assign(course, { price: 1 }))).toContain(
    "price",
  );
});

type Module = NativeCourseDetail["modules"][number];
type Lesson = Module["lessons"][number];
/**
 * Standing below the tests is fine, because their bodies run only after the whole module has been
 * evaluated.
 */
const hasQuestions = ({ checkpoints }: Lesson) => Boolean(checkpoints?.length);
const isOpenWithQuestions = ({ locked, lessons }: Module) => !locked && lessons.some(hasQuestions);
