/*
 * Works out lesson order, resume points, progress and the Russian texts of a course from its
 * parsed records, without changing them. Functions that number modules or look for a next lesson
 * sort by ordinal themselves, so callers needn't. The text and the step for a closed module both
 * go through placeModules and prerequisiteOf, and so name the same module. A lesson is classed in
 * two ways, by how it looks and by what it counts as, and both feed the summaries of a module.
 * Grouping by sections instead keeps the order it is given.
 */
import type { CourseSummary } from "../../api/learn/courses";
import { countLeftRu, countWithPluralRu } from "../../core/plural-ru";
import { isCourseFinished } from "./courses-api";
import { lessonCountText } from "./presentation";
import {
  byOrdinal,
  type CourseDetail,
  type CourseLesson,
  type CourseModule,
  type CourseSection,
} from "./records";

/*
 * The order of a course: which lesson comes next, and what a closed module waits for. The server
 * alone opens modules; this only explains them.
 */

const sortModulesByOrdinal = (modules: readonly CourseModule[]) => byOrdinal(modules);
export const sortLessonsByOrdinal = (lessons: readonly CourseLesson[]) => byOrdinal(lessons);

/** The number that people read; some courses number their modules from 0 or not at all. */
const moduleNumber = ({ ordinal }: Pick<CourseModule, "ordinal">, index: number) =>
  Number.isInteger(ordinal) && ordinal > 0 ? ordinal : index + 1;

/**
 * Opening days are told in this zone unless the caller passes another, so the device's own zone
 * doesn't shift them.
 */
const TIME_ZONE = "Europe/Moscow";

/** "10 января", with the year when it is another one. */
function formatOpenDate(date: Date, now: Date, timeZone = TIME_ZONE): string {
  // The years are compared in the same zone as the printed day: 31 December 21:30 UTC is already 1
  // January in Moscow and belongs to the next year.
  const yearOf = (day: Date) =>
    new Intl.DateTimeFormat("ru-RU", { year: "numeric", timeZone }).format(day);
  // An undefined year makes Intl leave that part out.
  const year = yearOf(date) === yearOf(now) ? undefined : "numeric";
  const format = { day: "numeric", month: "long", year, timeZone } as const;
  return new Intl.DateTimeFormat("ru-RU", format).format(date);
}

interface PlacedModule {
  module: CourseModule;
  number: number;
}

function placeModules(course: Pick<CourseDetail, "modules">): PlacedModule[] {
  // The index is taken after sorting, so a module without a usable ordinal is numbered by its
  // sorted place: the third gets 3.
  return sortModulesByOrdinal(course.modules).map((module, index) => ({
    module,
    number: moduleNumber(module, index),
  }));
}

const waitsForModule = ({ release, lockedReason }: CourseModule) =>
  release?.mode === "after_previous" || lockedReason?.code === "previous_module";

/** The module that has to be passed before this one. */
function prerequisiteOf(places: PlacedModule[], { module }: PlacedModule) {
  // The order of prerequisiteModuleIds decides, not that of the modules, and ids that match no
  // module fall away.
  const named = (module.prerequisiteModuleIds ?? []).flatMap((id) =>
    places.filter((place) => place.module.id === id),
  );
  // Without a named module the one just before it counts. For the first module the index is -1 and
  // the result undefined, which both callers test for.
  return named[0] ?? places[places.findIndex((place) => place.module === module) - 1];
}

const LOCKED_MODULE_TEXT = "Этот модуль пока закрыт";

interface LockedModule {
  course: Pick<CourseDetail, "modules">;
  moduleId: string;
}

/** When a closed module opens, in a sentence. */
export function lockedModuleText({
  course,
  moduleId,
  now = new Date(),
  timeZone = TIME_ZONE,
}: LockedModule & { now?: Date; timeZone?: string }): string {
  const places = placeModules(course);
  const place = places.find(({ module }) => module.id === moduleId);
  if (!place) return LOCKED_MODULE_TEXT;
  const { module, number } = place;
  const { release, lockedReason } = module;
  const opens = `Модуль ${number} откроется`;

  // Intl throws a RangeError on an invalid date, so an opensAt that can't be parsed must not get
  // past this check; it falls through to the cases below.
  if (release?.mode === "date" && Number.isFinite(Date.parse(release.opensAt))) {
    return `${opens} ${formatOpenDate(new Date(release.opensAt), now, timeZone)}`;
  }
  if (release?.mode === "days_after_access" && release.daysAfterAccess > 0) {
    const days = countWithPluralRu(release.daysAfterAccess, "день", "дня", "дней");
    return `${opens} через ${days} после начала курса`;
  }
  // False when the module waits for something else and undefined when no module precedes it; both
  // go on to the server's message.
  const first = waitsForModule(module) && prerequisiteOf(places, place);
  if (first) return `${opens} после модуля ${first.number}`;
  // A message of spaces alone is empty after trimming, and || then gives the general text.
  return lockedReason?.message.trim() || LOCKED_MODULE_TEXT;
}

/** What can be done about a closed module. */
export interface LockedModuleStep {
  kind: "module";
  moduleId: string;
  number: number;
}

export function lockedModuleStep({ course, moduleId }: LockedModule): LockedModuleStep | null {
  const places = placeModules(course);
  const place = places.find(({ module }) => module.id === moduleId);
  if (!place) return null;
  const mode = place.module.release?.mode;
  const waitsForTime = mode === "date" || mode === "days_after_access";
  // A release by time offers no step, even when lockedReason says previous_module: passing a
  // module wouldn't be what opens this one.
  if (waitsForTime || !waitsForModule(place.module)) return null;
  const first = prerequisiteOf(places, place);
  // A prerequisite that is closed too can't be entered, so it isn't offered.
  if (!first || first.module.locked) return null;
  return { kind: "module", moduleId: first.module.id, number: first.number };
}

/** Null where there is nothing to do at all. */
export const remainingPercent = (completed: number, total: number) =>
  total <= 0 ? null : Math.max(0, Math.round(100 - (completed / total) * 100));

interface ModuleChip {
  ordinal: number;
  completed: number;
  total: number;
  locked: boolean;
}

export function moduleChipLabel({ ordinal, completed, total, locked }: ModuleChip): string {
  const name = `Модуль ${ordinal}`;
  const done = `пройдено ${completed} из ${total}`;
  if (locked) return `${name}, закрыт, ${done}`;
  // This has to come before the next check, where 0 >= 0 would call an empty module finished.
  if (total === 0) return `${name}, уроков пока нет`;
  if (completed >= total) return `${name}, пройден`;
  return `${name}, ${done}, ${countLeftRu(remainingPercent(completed, total) ?? 0, "остался", "процент", "процента", "процентов")}`;
}

type LessonContent = Pick<CourseLesson, "videoUrl" | "body" | "checkpoints">;

const hasQuestions = ({ checkpoints = [] }: Pick<CourseLesson, "checkpoints">) =>
  checkpoints.length > 0;

const SURFACE_LABELS = {
  video: "Видео",
  material: "Материал",
  quiz: "Проверка",
  task: "Задание",
} as const;
/** What a lesson looks like from outside. */
export type LessonSurface = keyof typeof SURFACE_LABELS;

/**
 * The order decides for mixed lessons: a film with text and questions is a video, and text with
 * questions is material. With none of them the lesson is a task.
 */
function lessonSurface(lesson: LessonContent): LessonSurface {
  if (lesson.videoUrl) return "video";
  if (lesson.body.trim()) return "material";
  return hasQuestions(lesson) ? "quiz" : "task";
}
export const lessonSurfaceLabel = (surface: LessonSurface | null) =>
  surface && SURFACE_LABELS[surface];

/**
 * Tells a lesson without content from others that lessonSurface would also have to name;
 * toldLessonSurface relies on it to avoid calling a closed lesson a task.
 */
export const isEmptyLesson = (lesson: LessonContent) =>
  !lesson.body.trim() && !lesson.videoUrl && !hasQuestions(lesson);

/** Null in a closed module, whose lessons come without what they hold. */
export const toldLessonSurface = (lesson: LessonContent, isClosed: boolean) =>
  isClosed && isEmptyLesson(lesson) ? null : lessonSurface(lesson);

/** What a lesson counts as. */
type LessonKind = "lesson" | "test" | "task";

function lessonKind(lesson: LessonContent): LessonKind {
  if (lesson.videoUrl) return "lesson";
  return hasQuestions(lesson) ? "test" : "task";
}

function countLessonKinds(lessons: readonly CourseLesson[]) {
  const countOf = (kind: LessonKind) => lessons.filter((each) => lessonKind(each) === kind).length;
  return { lessons: countOf("lesson"), tasks: countOf("task"), tests: countOf("test") };
}

/** "2 урока · 1 тест"; of a closed module just "3 урока". */
export function lessonKindsLine({
  lessons: all,
  locked,
}: Pick<CourseModule, "lessons" | "locked">): string {
  // The length check is needed because every() is true of an empty list. A closed module takes
  // this path only when none of its lessons shows content; a single one that does sends the whole
  // module to the count by kinds.
  if (all.length > 0 && all.every((lesson) => !toldLessonSurface(lesson, locked === true))) {
    return lessonCountText(all.length);
  }
  const { lessons, tasks, tests } = countLessonKinds(all);
  const parts = [
    lessons > 0 && lessonCountText(lessons),
    tasks > 0 && countWithPluralRu(tasks, "задание", "задания", "заданий"),
    tests > 0 && countWithPluralRu(tests, "тест", "теста", "тестов"),
  ];
  // Kinds with a zero count are false here and drop out, so a module without lessons gives an
  // empty string.
  return parts.filter(Boolean).join(" · ");
}

export interface CoursePathLesson {
  id: string;
  title: string;
  status: string;
  current: boolean;
  /**
   * Copied from the module; a lesson has no lock of its own here.
   */
  locked: boolean;
  hasQuiz: boolean;
  surface: LessonSurface | null;
}

export interface CoursePathModule {
  moduleId: string;
  moduleOrdinal: number;
  locked: boolean;
  lessons: CoursePathLesson[];
}

export const coursePathModel = (
  modules: readonly CourseModule[],
  currentLessonId: string | null,
): CoursePathModule[] =>
  sortModulesByOrdinal(modules).map(({ id, ordinal, locked = false, lessons }) => ({
    moduleId: id,
    moduleOrdinal: ordinal,
    locked,
    lessons: sortLessonsByOrdinal(lessons).map((lesson) => ({
      id: lesson.id,
      title: lesson.title,
      status: lesson.status || "not_started",
      current: lesson.id === currentLessonId,
      locked,
      hasQuiz: hasQuestions(lesson),
      surface: toldLessonSurface(lesson, locked),
    })),
  }));

/** "Модуль 2 · 3 из 4" */
export function lessonPositionLine(
  modules: readonly CourseModule[],
  lessonId: string | null,
): string | null {
  if (!lessonId) return null;
  for (const { ordinal, lessons } of sortModulesByOrdinal(modules)) {
    const place = sortLessonsByOrdinal(lessons).findIndex(({ id }) => id === lessonId);
    // Places are counted from 1 within the sorted module: index 1 of two lessons reads "2 из 2".
    if (place >= 0) return `Модуль ${ordinal} · ${place + 1} из ${lessons.length}`;
  }
  return null;
}

export function nextLessonId(
  modules: readonly CourseModule[],
  lessonId: string | null,
): string | null {
  const open = sortModulesByOrdinal(modules).filter(({ locked }) => !locked);
  // All open modules make one list, so the last lesson of one leads to the first of the next. With
  // ids 1, 2, b1, b2, lesson 2 gives b1, and b2 gives null.
  const ids = open.flatMap(({ lessons }) => sortLessonsByOrdinal(lessons).map(({ id }) => id));
  // One that isn't among them stands before the first.
  return ids[ids.indexOf(lessonId ?? "") + 1] ?? null;
}

export const isLessonCompleted = ({ status }: Pick<CourseLesson, "status">) =>
  status === "completed";

/**
 * An empty module isn't completed, although every() alone would say so; modulesActiveFirst
 * therefore keeps it among those still to be done.
 */
export const isModuleCompleted = ({ lessons }: Pick<CourseModule, "lessons">) =>
  lessons.length > 0 && lessons.every(isLessonCompleted);

export const moduleLessonCounts = ({ lessons }: Pick<CourseModule, "lessons">) => ({
  completed: lessons.filter(isLessonCompleted).length,
  total: lessons.length,
});

/** The first lesson still to be done; of a finished module the first of all. */
export function firstOpenLesson({ lessons }: Pick<CourseModule, "lessons">) {
  const sorted = sortLessonsByOrdinal(lessons);
  // Undefined when the module has no lessons.
  return sorted.find((lesson) => !isLessonCompleted(lesson)) ?? sorted[0];
}

export const moduleOfLesson = (modules: readonly CourseModule[], lessonId: string | null) =>
  modules.find(({ lessons }) => lessons.some(({ id }) => id === lessonId));

/** The lesson that a course opens on. */
export function pickResumeLessonId(
  modules: readonly CourseModule[],
  preferredLessonId: string | null | undefined,
): string | null {
  const preferred = preferredLessonId && moduleOfLesson(modules, preferredLessonId);
  // The preferred lesson is kept even when it is completed, as long as its module is open. An
  // unknown id goes on to the search below.
  if (preferred && !preferred.locked) return preferredLessonId;
  const open = modules.find(({ locked, lessons }) => !locked && lessons.length > 0);
  // Null when no open module has lessons.
  return (open && firstOpenLesson(open)?.id) ?? null;
}

/** What is still to be done stands above what is done. */
export function modulesActiveFirst(modules: readonly CourseModule[]): CourseModule[] {
  const sorted = sortModulesByOrdinal(modules);
  // Both filters keep the sorted order, so with module 1 finished, modules 1, 2, 3 become 2, 3, 1.
  return [
    ...sorted.filter((module) => !isModuleCompleted(module)),
    ...sorted.filter(isModuleCompleted),
  ];
}

export interface NextCourseSuggestion {
  courseId: string;
  title: string;
  detail: string | null;
}

export function nextCourseSuggestion(
  courses: readonly CourseSummary[],
  currentCourseId: string,
): NextCourseSuggestion | null {
  const next = courses.find((course) => course.id !== currentCourseId && !isCourseFinished(course));
  if (!next) return null;
  // The total in progress goes before lessonCount. When neither is known the total is 0, and the
  // detail is left null rather than telling of no lessons.
  const total = next.progress?.totalCount ?? next.lessonCount ?? 0;
  return {
    courseId: next.id,
    title: next.title,
    detail: total > 0 ? lessonCountText(total) : null,
  };
}

interface LessonGroup {
  /**
   * Null for lessons whose section isn't found, and for the single group made when sections are
   * off.
   */
  section: CourseSection | null;
  lessons: CourseLesson[];
}

export interface SectionedLessons {
  rootLessons: { module: CourseModule; lesson: CourseLesson }[];
  modules: { module: CourseModule; groups: LessonGroup[] }[];
}

/** A section whose lessons stand among another's heads each of their runs. */
export function groupLessonsBySections(
  modules: readonly CourseModule[],
  sectionsEnabled: boolean,
  arrange: (lessons: CourseLesson[]) => CourseLesson[] = (lessons) => lessons,
): SectionedLessons {
  if (!sectionsEnabled) {
    // The root mark has no effect here: such lessons stay in their module, in a single group that
    // exists even when it is empty.
    const whole = ({ lessons }: CourseModule) => [{ section: null, lessons: arrange(lessons) }];
    return {
      rootLessons: [],
      modules: modules.map((module) => ({ module, groups: whole(module) })),
    };
  }
  const grouped: SectionedLessons = { rootLessons: [], modules: [] };
  for (const module of modules) {
    const groups: LessonGroup[] = [];
    // Arranging comes before grouping, so the arranged order decides where runs begin and end.
    // Lessons in sections a, a, b, a give three groups: a with two, b with one, a with one.
    for (const lesson of arrange(module.lessons)) {
      if (lesson.root) {
        grouped.rootLessons.push({ module, lesson });
        // A root lesson doesn't break a run: the lessons on either side of it still join one group
        // if they share a section.
        continue;
      }
      const section = module.sections?.find(({ id }) => id === lesson.sectionId) ?? null;
      const last = groups.at(-1);
      // Sections are compared as objects, which works because they come from the same module's
      // list. The null above matters for the first lesson: with no group yet, last?.section is
      // undefined, which differs from null, so a group is opened even for a lesson without a
      // section.
      if (last?.section === section) last.lessons.push(lesson);
      else groups.push({ section, lessons: [lesson] });
    }
    grouped.modules.push({ module, groups });
  }
  return grouped;
}
