/*
 * Turns course records into what course lists and cards show: Russian labels, filters, module
 * lines, colours, pictures and ring measurements. A module line is built in steps: lesson
 * durations are summed, the sum is rounded to an estimate, and the estimate joins the lesson
 * count, with null meaning "unknown" along the way. Counts from outside are made whole and
 * non-negative before a plural form is chosen for lessons. Picture preloading is the one part with
 * memory, a set of addresses shared by all its calls.
 */
import type { CourseSummary } from "../../api/learn/courses";
import { countWithPluralRu, pluralRu } from "../../core/plural-ru";
import { clamp } from "../../core/util/clamp";
import { resolveArtFallback } from "../../ui/art-fallback";
import { openOutsideLink } from "../../ui/links";
import type { CourseLesson, CourseModule } from "./records";

export const COURSES_COPY = {
  myLearning: "Моё обучение",
  allCourses: "Все курсы",
  withTalsa: "С Тальсой",
  filtersLabel: "Какие курсы показать",
} as const;

export const LESSONS_PENDING = "Уроки скоро появятся";

const FILTERS = [
  { id: "all", label: "Все" },
  { id: "cohort", label: "Потоки с Тальсой" },
] as const;
export type CourseFilterId = (typeof FILTERS)[number]["id"];

const matchesCourseFilter = (course: CourseSummary, filter: CourseFilterId) =>
  filter === "all" || course.courseType === "cohort";

export const filterCourses = (courses: CourseSummary[], filter: CourseFilterId) =>
  courses.filter((course) => matchesCourseFilter(course, filter));

/** A filter that would leave the list as it is, or empty, is no choice. */
export function visibleCourseFilters(courses: CourseSummary[]) {
  // "All" passes even for an empty list, so the cohort filter decides the outcome. With 2 cohort
  // courses among 5 it stays, as 0 < 2 < 5; with 5 of 5 it goes, and the lone "all" left over is
  // then dropped too.
  const isChoice = ({ id }: (typeof FILTERS)[number]) => {
    const { length } = filterCourses(courses, id);
    return id === "all" || (length > 0 && length < courses.length);
  };
  const filters = FILTERS.filter(isChoice);
  return filters.length > 1 ? filters : [];
}

/** True also for a course with no lesson done yet. */
export const isCourseInProgress = ({ progress }: Pick<CourseSummary, "progress">) =>
  progress !== undefined &&
  progress.totalCount > 0 &&
  progress.completedCount < progress.totalCount;

/**
 * Plural forms need a whole number that isn't negative: 2.9 becomes 2 and -3 becomes 0.
 */
const countOf = (amount: number) => Math.max(0, Math.trunc(amount));

export const courseCountText = (n: number) => countWithPluralRu(n, "курс", "курса", "курсов");

export const lessonCountText = (n: number) =>
  countWithPluralRu(countOf(n), "урок", "урока", "уроков");

/** "3 из 21 урока" */
export const lessonProgressText = (done: number, total: number) =>
  `${countOf(done)} из ${countOf(total)} ${pluralRu(countOf(total), "урока", "уроков", "уроков")}`;

/** "около 1 ч 40 мин". Nobody plans an evening by the minute. */
export function durationEstimateText(seconds: number | null | undefined): string | null {
  // Null, undefined, 0 and NaN are stopped by the first test, infinity by the second, negative
  // numbers by the last.
  if (!seconds || !Number.isFinite(seconds) || seconds <= 0) return null;
  const minutes = Math.round(seconds / 60);
  // The border is 55 because from there rounding to tens gives at least 60, so the branch below
  // has at least one full hour to name. Under it, 10 minutes and more go by fives (54 gives 55)
  // and less than 10 stay exact, but at least 1.
  if (minutes < 55) {
    return `около ${minutes >= 10 ? Math.round(minutes / 5) * 5 : Math.max(1, minutes)} мин`;
  }
  // Rounding comes before the split into hours, so the rest can't become 60: 5700 seconds are 95
  // minutes, rounded to 100, which is 1 hour and 40 minutes.
  const rounded = Math.round(minutes / 10) * 10;
  const hours = Math.floor(rounded / 60);
  const rest = rounded % 60;
  return rest === 0 ? `около ${hours} ч` : `около ${hours} ч ${rest} мин`;
}

const LINE_MAX = 120;
/** A line cut off earlier would say too little. */
const LEAST_CUT = 40;

export function descriptionFirstLine(text: string): string | null {
  const lines = text.replaceAll("**", "").split("\n");
  // Lines are trimmed first, so one made of blanks counts as empty and is passed over.
  const line = lines.map((each) => each.trim()).find(Boolean);
  if (!line) return null;
  if (line.length <= LINE_MAX) return line;
  const start = line.slice(0, LINE_MAX);
  // Without a blank this is -1, which is below LEAST_CUT, so the line is cut at LINE_MAX in the
  // middle of a word. Punctuation left at the cut goes before the ellipsis is added.
  const blank = start.lastIndexOf(" ");
  return `${start.slice(0, blank >= LEAST_CUT ? blank : LINE_MAX).replace(/[\s,.;:]+$/, "")}…`;
}

/** How long lessons take together, unless one of them doesn't say. */
function durationOf(lessons: CourseLesson[]): number | null {
  // A missing duration becomes 0 and fails the check below, so a partial sum isn't passed off as
  // the whole.
  const durations = lessons.map(({ durationSec = 0 }) => durationSec);
  return durations.every((each) => each > 0)
    ? durations.reduce((sum, each) => sum + each, 0)
    : null;
}

export interface ModuleSummary {
  id: string;
  title: string;
  meta: string;
}

export const moduleSummaries = (modules: CourseModule[]): ModuleSummary[] =>
  modules
    .filter(({ lessons }) => lessons.length > 0)
    .map(({ id, title, lessons }) => {
      const meta = [lessonCountText(lessons.length), durationEstimateText(durationOf(lessons))];
      // An unknown duration is null and drops out here, which leaves the lesson count without a
      // dangling separator.
      return { id, title, meta: meta.filter(Boolean).join(" · ") };
    });

const TINTS = ["#2d4453", "#5b2a86", "#8a4b08", "#6b1f2a", "#135a63"] as const;
const COURSE_ART = [
  "/course-art-portal.svg",
  "/course-art-tools.svg",
  "/course-art-ornament.svg",
  "/course-art-column.svg",
] as const;

/** The colour of a course's card, by its place in the whole list. */
export const courseTint = (index: number): string =>
  TINTS.at(index % TINTS.length) as (typeof TINTS)[number];

/**
 * An empty cover address counts as none, hence `||`. The pictures repeat after the fourth, so
 * index 6 takes the one at 2; a negative index that finds nothing falls back to the first.
 */
export const courseCoverArt = ({ coverUrl }: Pick<CourseSummary, "coverUrl">, index = 0) =>
  resolveArtFallback(coverUrl || (COURSE_ART[index % COURSE_ART.length] ?? COURSE_ART[0]));

/**
 * The gallery keeps its order, and the cover goes last unless the gallery has it already.
 */
export const courseImageUrls = ({
  galleryUrls = [],
  coverUrl,
}: Pick<CourseSummary, "galleryUrls" | "coverUrl">): string[] => [
  ...new Set([...galleryUrls, ...(coverUrl ? [coverUrl] : [])]),
];

export const RING_RADIUS = 24;

/** Length of the circle, and how much of it stays undrawn. */
export function progressRingGeometry(percent: number, radius = RING_RADIUS) {
  const circumference = 2 * Math.PI * radius;
  // The percentage is clamped so that the offset stays between 0 (full ring) and the circumference
  // (empty ring). At radius 24 the circle is about 150.8 long, and 25 percent leaves about 113.1
  // undrawn.
  return { circumference, offset: circumference * (1 - clamp(percent, 0, 100) / 100) };
}

const started = new Set<string>();

/** Has pictures decoded before they are shown, each once for the life of the page. */
export function preloadImages(urls: readonly string[], makeImage = () => new Image()): number {
  const fresh = [...new Set(urls)].filter((url) => url && !started.has(url));
  for (const url of fresh) {
    // Noted before decoding ends, so a second call made meanwhile doesn't start the same picture
    // again.
    started.add(url);
    const image = makeImage();
    image.decoding = "async";
    image.src = url;
    // `decode` may be missing, and a picture that fails to decode must not surface as an unhandled
    // rejection.
    image.decode?.().catch(() => {});
  }
  return fresh.length;
}

export const openCourseLink = (url: string) => openOutsideLink(url, "courses");

/**
 * Being current outranks the stored status, so a completed lesson that is open again reads
 * "Сейчас".
 */
export function lessonStatusLabel({ status }: Pick<CourseLesson, "status">, current: boolean) {
  if (current) return "Сейчас";
  if (status === "completed") return "Пройден";
  return status === "in_progress" ? "Продолжить" : "Не начат";
}

/** What a view is counted for. */
export const viewContextIdentity = (context: { courseVersionId: string; mediaKey?: string }) =>
  `${context.courseVersionId}:${context.mediaKey ?? ""}`;
