/*
 * Turns course records into what the catalogue shows: entries to go on with, card texts and covers
 * fetched ahead. Missing progress counts as zero throughout, and a text that can't be made is
 * dropped rather than shown empty.
 */
import type { CourseSummary } from "../../api/learn/courses";
import { runDeferred } from "../../core/run-deferred";
import { clamp } from "../../core/util/clamp";
import {
  courseImageUrls,
  descriptionFirstLine,
  durationEstimateText,
  isCourseInProgress,
  LESSONS_PENDING,
  lessonCountText,
  lessonProgressText,
  preloadImages,
} from "./presentation";

/** A course to go on with. */
export interface ContinueLearningEntry {
  courseId: string;
  courseTitle: string;
  lessonTitle: string | null;
  /** "3 из 21 урока · осталось около 1 ч 40 мин" */
  line: string;
  percent: number;
}

/**
 * Rounded and held within 0 to 100, so 14.3 becomes 14 and a course without progress gives 0.
 */
const percentOf = ({ progress }: Pick<CourseSummary, "progress">) =>
  clamp(Math.round(progress?.percent ?? 0), 0, 100);

const progressText = ({ progress }: Pick<CourseSummary, "progress">) =>
  lessonProgressText(progress?.completedCount ?? 0, progress?.totalCount ?? 0);

/**
 * Without an estimate its empty result is passed on, and the caller's filter then drops the
 * separator too.
 */
function leftText({ remainingSec }: Pick<CourseSummary, "remainingSec">) {
  const left = durationEstimateText(remainingSec);
  return left && `осталось ${left}`;
}

/** Whatever has been begun comes first. */
export function continueLearningEntries(
  courses: readonly CourseSummary[],
): ContinueLearningEntry[] {
  const open = courses.filter(isCourseInProgress);
  const isBegun = ({ progress }: CourseSummary) => (progress?.completedCount ?? 0) > 0;
  // Filtering twice keeps the given order within both groups; finished courses are already gone.
  return [...open.filter(isBegun), ...open.filter((course) => !isBegun(course))].map((course) => ({
    courseId: course.id,
    courseTitle: course.title,
    lessonTitle: course.resumeLessonTitle ?? null,
    line: [progressText(course), leftText(course)].filter(Boolean).join(" · "),
    percent: percentOf(course),
  }));
}

export interface CourseCardModel {
  meta: string[];
  line: string | null;
  progress: { label: string; percent: number } | null;
  cohortTag: boolean;
}

/** How much there is to do: "14 уроков", "около 1 ч". */
export function courseMeta(course: CourseSummary, lessonCount: number): string[] {
  // Pending lessons win over any count. A count of 0 yields false, which the filter below removes.
  const lessons = course.lessonsPending
    ? LESSONS_PENDING
    : lessonCount > 0 && lessonCountText(lessonCount);
  const duration = !course.lessonsPending && durationEstimateText(course.durationSec);
  return [lessons, duration].filter((text): text is string => Boolean(text));
}

/**
 * `lessonCount` falls back to the progress total only when it is absent; a 0 stays 0. With a total
 * of 0 there is no progress bar, as there is nothing to measure against.
 */
export function courseCardModel(course: CourseSummary): CourseCardModel {
  const { progress, lessonCount, description, outcomes } = course;
  const total = progress?.totalCount ?? 0;
  return {
    meta: courseMeta(course, lessonCount ?? total),
    line: descriptionFirstLine(description) ?? outcomes[0] ?? null,
    progress: total > 0 ? { label: progressText(course), percent: percentOf(course) } : null,
    cohortTag: course.courseType === "cohort",
  };
}

const LATEST_MS = 2000;

/** Has the first pictures decoded in a quiet moment. The result calls it off. */
export function preloadCatalogCovers(courses: readonly CourseSummary[], count = 4): () => void {
  // One picture at most for each of the first `count` courses; a course without any adds nothing.
  const urls = courses.slice(0, count).flatMap((course) => courseImageUrls(course).slice(0, 1));
  // Read again when the deferred job runs, so calling the result before then prevents the loading.
  // Afterwards it has no effect.
  let isWanted = urls.length > 0;
  if (isWanted) runDeferred(() => void (isWanted && preloadImages(urls)), LATEST_MS);
  return () => {
    isWanted = false;
  };
}
