/*
 * These tests fix the Russian texts about closed modules and the rules for choosing and grouping
 * lessons. Modules are built through parseCourseModule, so its treatment of left-out fields takes
 * part in the results. Dates are compared with a fixed moment, which keeps the expected texts
 * independent of the clock.
 */
import { expect, test } from "vitest";
import {
  coursePathModel,
  groupLessonsBySections,
  lessonKindsLine,
  lessonPositionLine,
  lockedModuleStep,
  lockedModuleText,
  moduleChipLabel,
  modulesActiveFirst,
  nextCourseSuggestion,
  nextLessonId,
  pickResumeLessonId,
} from "./path";
import { type CourseModule, parseCourseModule } from "./records";

/**
 * Ids count from "1" and ordinals from 0, so two statuses give lessons "1" and "2" with ordinals 0
 * and 1.
 */
const lessons = (...statuses: string[]) =>
  statuses.map((status, index) => ({ id: `${index + 1}`, title: "Урок", ordinal: index, status }));

const moduleOf = (fields: object) =>
  parseCourseModule({ title: "Модуль", lessons: [], ...fields }) as CourseModule;

const NOW = new Date("2026-03-09T12:00:00Z");

// 21:30 UTC on 2 April is 00:30 on 3 April in Moscow, hence the later day. Zero days names no
// moment, and assessment_required isn't a wait for another module, so that row ends at the
// server's message with its spaces trimmed.
test.each([
  ["на дату", { mode: "date", opensAt: "2026-04-02T21:30:00Z" }, "Модуль 4 откроется 3 апреля"],
  [
    "в другом году",
    { mode: "date", opensAt: "2027-01-10T06:00:00Z" },
    "Модуль 4 откроется 10 января 2027 г.",
  ],
  [
    "через дни",
    { mode: "days_after_access", daysAfterAccess: "3" },
    "Модуль 4 откроется через 3 дня после начала курса",
  ],
  ["через ноль дней", { mode: "days_after_access", daysAfterAccess: 0 }, "Скоро"],
  ["после прошлого", { mode: "after_previous" }, "Модуль 4 откроется после модуля 3"],
])("a closed module says when it opens: %s", (_, release, text) => {
  const lockedReason = { code: "assessment_required", message: " Скоро " };
  const modules = [1, 2, 3, 4].map((ordinal) =>
    moduleOf({ id: `m${ordinal}`, ordinal, locked: ordinal === 4, release, lockedReason }),
  );
  expect(lockedModuleText({ course: { modules }, moduleId: "m4", now: NOW })).toBe(text);
});

test("a closed module leads to the one that has to be passed, if that is open", () => {
  const closed = { locked: true, release: { mode: "after_previous" } };
  // m3 names "gone", which matches no module and is skipped, so m1 is chosen over the neighbour
  // m2. For m1 the later locked: false overrides the spread.
  const modules = [
    moduleOf({ id: "m1", ordinal: 1, ...closed, locked: false }),
    moduleOf({ id: "m2", ordinal: 2, ...closed }),
    moduleOf({ id: "m3", ordinal: 3, ...closed, prerequisiteModuleIds: ["gone", "m1"] }),
    moduleOf({ id: "m4", ordinal: 4, ...closed }),
  ];
  const course = { modules };
  expect(lockedModuleText({ course, moduleId: "m3" })).toBe("Модуль 3 откроется после модуля 1");
  expect(lockedModuleStep({ course, moduleId: "m3" })).toEqual({
    kind: "module",
    moduleId: "m1",
    number: 1,
  });
  // m4 names no prerequisite and so waits for m3, which is closed itself and can't be offered as a
  // step.
  expect(lockedModuleStep({ course, moduleId: "m4" })).toBeNull();
  // Nothing stands before the first module and there is no server message, so the general text
  // remains.
  expect(lockedModuleText({ course, moduleId: "m1" })).toBe("Этот модуль пока закрыт");
  expect(lockedModuleStep({ course, moduleId: "m1" })).toBeNull();
});

test("modules without numbers are counted in the texts", () => {
  const unnumbered = ["a", "b"].map((id) => moduleOf({ id, release: { mode: "after_previous" } }));
  // The second module has no number of its own and is counted by place, whatever number c carries.
  const course = { modules: [...unnumbered, moduleOf({ id: "c", ordinal: 2 })] };
  expect(lockedModuleText({ course, moduleId: "b" })).toBe("Модуль 2 откроется после модуля 1");
});

// One lesson of three leaves 66.67 percent, read out as 67. A closed module is told as closed
// before its counts are judged.
test.each([
  [{ completed: 2, total: 5, locked: true }, "Модуль 2, закрыт, пройдено 2 из 5"],
  [{ completed: 0, total: 0, locked: false }, "Модуль 2, уроков пока нет"],
  [{ completed: 5, total: 5, locked: false }, "Модуль 2, пройден"],
  [{ completed: 1, total: 3, locked: false }, "Модуль 2, пройдено 1 из 3, осталось 67 процентов"],
])("a module's chip is read out: %o", (counts, label) => {
  expect(moduleChipLabel({ ordinal: 2, ...counts })).toBe(label);
});

test("a course goes on at the lesson that was left, and past closed modules", () => {
  const done = moduleOf({ id: "m1", ordinal: 1, lessons: lessons("completed", "completed") });
  const open = {
    id: "m2",
    ordinal: 2,
    lessons: [
      { id: "b2", title: "Б", ordinal: 2 },
      { id: "b1", title: "Б", ordinal: 1 },
    ],
  };
  const closed = { id: "m3", ordinal: 3, locked: true, lessons: [{ id: "c1", title: "В" }] };
  const modules = [moduleOf(open), moduleOf(closed)];

  expect(pickResumeLessonId(modules, "b2")).toBe("b2");
  // c1 is in a closed module, so the choice falls to the open one, where b1 comes first by ordinal
  // though b2 is written first.
  expect(pickResumeLessonId(modules, "c1")).toBe("b1");
  expect(pickResumeLessonId([done], null)).toBe("1");
  expect(pickResumeLessonId([moduleOf(closed)], "c1")).toBeNull();

  expect(nextLessonId([done, ...modules], "2")).toBe("b1");
  // b2 is the last open lesson, as m3 is closed. From c1, which isn't among the open lessons, the
  // search starts at the very first.
  expect(nextLessonId([done, ...modules], "b2")).toBeNull();
  expect(nextLessonId([done, ...modules], "c1")).toBe("1");
  expect(lessonPositionLine([done, ...modules], "b2")).toBe("Модуль 2 · 2 из 2");

  expect(modulesActiveFirst([done, ...modules]).map(({ id }) => id)).toEqual(["m2", "m3", "m1"]);
  const path = coursePathModel(modules, "b1");
  expect(path[0]?.lessons.map(({ id, current }) => [id, current])).toEqual([
    ["b1", true],
    ["b2", false],
  ]);
  // What a closed module holds isn't told.
  expect(path.map(({ lessons }) => lessons[0]?.surface)).toEqual(["task", null]);
  // Both modules hold lessons without content, but only in the open one does that make them tasks.
  expect(modules.map(lessonKindsLine)).toEqual(["2 задания", "1 урок"]);
});

test("sections head each run of their lessons, and root lessons stand above the modules", () => {
  const placed = ["a", "a", "b", "a", "unknown"].map((sectionId, index) => ({
    id: `${index}`,
    title: "Урок",
    sectionId,
  }));
  const sections = [
    { id: "a", title: "А" },
    { id: "b", title: "Б" },
  ];
  const root = { id: "root", title: "Начало", root: true, sectionId: "a" };
  // The root lesson is placed last and names section "a", yet it must leave the module's groups
  // when sections are on.
  const module = moduleOf({ id: "m", sections, lessons: [...placed, root] });

  const { rootLessons, modules } = groupLessonsBySections([module], true);
  expect(rootLessons.map(({ lesson }) => lesson.id)).toEqual(["root"]);
  const groups = modules[0]?.groups ?? [];
  // The lesson of "b" splits those of "a" into runs of two and one. The unknown section gives a
  // group with a null section.
  expect(groups.map(({ section, lessons }) => [section?.id, lessons.length])).toEqual([
    ["a", 2],
    ["b", 1],
    ["a", 1],
    [undefined, 1],
  ]);

  const plain = groupLessonsBySections([module], false);
  expect(plain.rootLessons).toEqual([]);
  // With sections off the root lesson stays in the module: five placed lessons and the root make
  // six.
  expect(plain.modules[0]?.groups[0]?.lessons).toHaveLength(6);
});

test("the next course is another one that isn't finished", () => {
  const course = (id: string, completedCount?: number) => ({
    id,
    title: id,
    ...(completedCount !== undefined && { progress: { completedCount, totalCount: 3 } }),
  });
  // "this" is skipped as the current course and "done" as finished with 3 of 3. The detail tells
  // the total of 3, not what is left.
  const list = [course("this", 0), course("done", 3), course("begun", 1)] as never[];
  expect(nextCourseSuggestion(list, "this")).toEqual({
    courseId: "begun",
    title: "begun",
    detail: "3 урока",
  });
  expect(nextCourseSuggestion([course("new")] as never[], "this")?.detail).toBeNull();
  expect(nextCourseSuggestion(list.slice(0, 2), "this")).toBeNull();
});
