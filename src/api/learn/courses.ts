/*
 * Loads the list of courses, turns each loosely typed card into a summary with settled defaults,
 * and keeps the result both in memory and on the device. A load asks the server, checks the answer
 * strictly if the session is native, reads the cards and stores the finished list under the
 * account. Peeking looks in memory first and then at the stored copy, which passes through the
 * same card reader again. That reader must therefore accept its own output and leave it unchanged.
 * Refreshing drops only the copy in memory.
 */
import * as v from "valibot";
import { invalidateCache, persistResponseCopy, readPersistedCopy } from "../../core/api/cache";
import { holdSession } from "../../core/session/hold-session";
import { ask, type CallInit, cachedRead, isNativeSession } from "../endpoint";
import { accountKey, coursesListCacheKey } from "../keys";
import {
  asRecord,
  listOf,
  numberValue,
  positiveValue,
  stringValue,
  wholeListOf,
  withoutAbsent,
} from "../readers";
import { normalizeRatingSummary, type RatingSummary } from "../schemas/course-rating";
import { type CourseViewContext, courseViewContextSchema } from "../schemas/course-views";

export interface CourseProgress {
  completedCount: number;
  totalCount: number;
  completedLessonIds: string[];
  resumeLessonId: string | null;
  /**
   * Taken from the server and not worked out from the two counts; 0 when it is missing.
   */
  percent: number;
}

/** A group that takes a course together, on fixed dates. */
interface CourseCohort {
  number: number;
  startsAt: string | null;
  endsAt: string | null;
  prelearnModuleId: string | null;
}

/** How the lessons open. */
type CourseReleasePlan =
  { kind: "all_open" | "scheduled" | "sequential" } | { kind: "starts_later"; opensAt: string };

/** A course as the lists show it. */
export interface CourseSummary {
  id: string;
  slug: string;
  /** What the course is sold as; the home screen names it this way. */
  productSlug?: string;
  title: string;
  description: string;
  coverUrl: string | null;
  galleryUrls?: string[];
  /**
   * True unless the card says false, so a card that is silent about it counts as open.
   */
  hasAccess: boolean;
  viewContext?: CourseViewContext;
  progress?: CourseProgress;
  courseType: "cohort" | "evergreen";
  cohort: CourseCohort | null;
  outcomes: string[];
  /**
   * This and the two durations are there only when positive; a screen never has to tell 0 from
   * unknown.
   */
  lessonCount?: number;
  durationSec?: number;
  remainingSec?: number;
  durationEstimated?: true;
  resumeLessonTitle?: string;
  diplomaEligible: boolean;
  lessonsPending: boolean;
  releasePlan?: CourseReleasePlan;
  rating?: RatingSummary;
  /**
   * This and the next three come together or not at all: without a boolean here, the others are
   * not read.
   */
  nextCohortOffer?: boolean;
  cohortStarted?: boolean;
  waitlisted?: boolean;
  rollingEnrollment?: boolean;
}

export function normalizeCourseProgress(value: unknown): CourseProgress | undefined {
  const progress = asRecord(value);
  const completedCount = numberValue(progress.completedCount);
  const totalCount = numberValue(progress.totalCount);
  // Both counts are needed. The test is for undefined and not for falsy, because 0 of 14 is a
  // valid progress.
  if (completedCount === undefined || totalCount === undefined) return undefined;
  const { resumeLessonId } = progress;
  return {
    completedCount,
    totalCount,
    completedLessonIds: listOf(progress.completedLessonIds, stringValue),
    resumeLessonId: typeof resumeLessonId === "string" ? resumeLessonId : null,
    percent: numberValue(progress.percent) ?? 0,
  };
}

/**
 * Gives a cohort even for a value that holds nothing: number 1 and no dates. A course of type
 * "cohort" thus always has an object here.
 */
function readCohort(value: unknown): CourseCohort {
  const cohort = asRecord(value);
  return {
    number: numberValue(cohort.number) ?? 1,
    startsAt: stringValue(cohort.startsAt) ?? null,
    endsAt: stringValue(cohort.endsAt) ?? null,
    prelearnModuleId: stringValue(cohort.prelearnModuleId) ?? null,
  };
}

function readReleasePlan(value: unknown): CourseReleasePlan | undefined {
  const { kind, opensAt } = asRecord(value);
  // A kind that isn't named here falls out of the switch, and the course then has no release plan.
  switch (kind) {
    case "all_open":
    case "scheduled":
    case "sequential":
      return { kind };
    case "starts_later": {
      const date = stringValue(opensAt);
      // A later start without its date is dropped whole, since the type promises `opensAt`.
      return date ? { kind, opensAt: date } : undefined;
    }
  }
}

const MOST_PICTURES = 8;

function readGallery(value: unknown): string[] | undefined {
  if (!Array.isArray(value)) return undefined;
  // Only absolute web addresses pass, in whatever case the scheme is written; "/a.png" does not.
  const urls = listOf(value, stringValue).filter((url) => /^https?:\/\//i.test(url));
  // Doubles go before the cut, so a repeated address doesn't use up one of the eight places. The
  // order of first appearance stays.
  return [...new Set(urls)].slice(0, MOST_PICTURES);
}

/** Whether the next group takes people, and how this person stands to it. */
function readNextCohort({ nextCohortOffer, ...card }: Record<string, unknown>) {
  if (typeof nextCohortOffer !== "boolean") return {};
  return {
    nextCohortOffer,
    cohortStarted: card.cohortStarted === true,
    waitlisted: card.waitlisted === true,
    rollingEnrollment: card.rollingEnrollment === true,
  };
}

/** Null for what is no course. Throws when the course would be counted under a wrong version. */
export function normalizeCourseSummary(value: unknown): CourseSummary | null {
  const card = asRecord(value);
  const id = stringValue(card.id);
  const title = stringValue(card.title);
  // An empty id or title counts as missing. The null tells `listOf` to leave the card out.
  if (!id || !title) return null;
  // The key's presence decides, not its value: a card without `viewContext` is read without one,
  // but null or an unknown shape makes `v.parse` throw.
  const viewContext =
    "viewContext" in card ? v.parse(courseViewContextSchema, card.viewContext) : undefined;
  // Any other type, or none, is read as "evergreen", and a cohort on such a card is then ignored.
  const isCohort = card.courseType === "cohort";
  // Trimmed here and filtered below, so an outcome of nothing but spaces disappears.
  const outcomes = listOf(card.outcomes, stringValue).map((outcome) => outcome.trim());
  return withoutAbsent({
    id,
    slug: stringValue(card.slug) ?? id,
    productSlug: stringValue(card.productSlug),
    title,
    description: stringValue(card.description) ?? "",
    coverUrl: stringValue(card.coverUrl) ?? null,
    galleryUrls: readGallery(card.galleryUrls),
    hasAccess: card.hasAccess !== false,
    viewContext,
    progress: normalizeCourseProgress(card.progress),
    courseType: isCohort ? "cohort" : "evergreen",
    cohort: isCohort ? readCohort(card.cohort) : null,
    outcomes: outcomes.filter(Boolean),
    lessonCount: positiveValue(card.lessonCount),
    durationSec: positiveValue(card.durationSec),
    remainingSec: positiveValue(card.remainingSec),
    durationEstimated: card.durationEstimated === true || undefined,
    resumeLessonTitle: stringValue(card.resumeLessonTitle),
    diplomaEligible: card.diplomaEligible === true,
    lessonsPending: card.lessonsPending === true,
    releasePlan: readReleasePlan(card.releasePlan),
    rating: normalizeRatingSummary(card.rating) ?? undefined,
    ...readNextCohort(card),
  });
}

/** What this client understands of a course; the server leaves out the rest. */
export const courseFieldsInit = (token: string): CallInit => ({
  headers: {
    "X-Sanvel-Course-Fields": isNativeSession(token)
      ? "lessons-pending,lesson-duration,view-context,lesson-attachments"
      : "view-context",
  },
});

/** Phone apps live on for years: they refuse an answer that isn't exactly theirs. */
async function checkNativeList(answer: unknown): Promise<void> {
  // `rest` must be empty: `{ items, total: 3 }` is refused even if each card in it is right.
  const { items, ...rest } = asRecord(answer);
  if (!Array.isArray(items) || Object.keys(rest).length > 0) {
    throw new Error("COURSE_RESPONSE_INVALID");
  }
  // Loaded on demand, so sessions that aren't native never fetch the schemas.
  const { nativeSharedCourseCardSchema } = await import("../native/facade");
  for (const card of items) v.parse(nativeSharedCourseCardSchema, card);
}

/** Servers also count the lessons of a course that nobody has opened yet. */
export const isBegun = ({ progress }: Pick<CourseSummary, "progress">): boolean =>
  progress !== undefined && (progress.completedCount > 0 || progress.resumeLessonId !== null);

/** Its cards say neither who takes part in a group nor what was begun: all have their progress. */
function readNativeCard(card: unknown): CourseSummary | null {
  const course = normalizeCourseSummary(card);
  // A begun course keeps its progress and access as the card gave them. Begun means a completed
  // lesson or one to resume; a total alone is not enough.
  if (!course || isBegun(course)) return course;
  // Takes the key out altogether instead of setting it to undefined.
  const { progress: _, ...unbegun } = course;
  // The card can't tell who belongs to a group, so a course with a cohort is closed until begun,
  // and others are open. With 0 of 14 lessons done and none to resume, a cohort course ends up
  // without progress and with `hasAccess` false.
  return { ...unbegun, hasAccess: course.courseType !== "cohort" };
}

const STORAGE_KEY = "sanvel.courses.v1";

const courses = cachedRead({
  key: coursesListCacheKey,
  load: async (token) => {
    // Taken before the first wait, while the session is still the one that asked.
    const sameSession = holdSession(token);
    const answer = await ask(token, "GET /v1/courses", undefined, courseFieldsInit(token));
    const isNative = isNativeSession(token);
    // The check may wait for its schemas to load, time in which the session can change, so its
    // result passes through `sameSession` before anything is stored.
    if (isNative) sameSession(await checkNativeList(answer));
    const readCard = isNative ? readNativeCard : normalizeCourseSummary;
    const list = listOf(asRecord(answer).items, readCard);
    // Reached only when the answer was accepted, so a failed load leaves the earlier copy alone.
    // It lies under the account without the session's epoch, so that it can be found after a
    // restart.
    persistResponseCopy(STORAGE_KEY, accountKey(token), list);
    return list;
  },
});
export const listCourses = (token: string): Promise<CourseSummary[]> => courses.get(token);

export function peekCourses(token: string): CourseSummary[] | undefined {
  // What was stored are finished summaries, not the server's cards. `normalizeCourseSummary` must
  // keep what `readNativeCard` decided, such as `hasAccess: false`.
  const read = (stored: unknown) => wholeListOf(stored, normalizeCourseSummary);
  return (
    courses.peek(token) ?? readPersistedCopy(STORAGE_KEY, accountKey(token), read) ?? undefined
  );
}

export function refreshCourses(token: string): Promise<CourseSummary[]> {
  // The copy on the device stays, so `peekCourses` can still show the old list while the new one
  // is on its way.
  invalidateCache(coursesListCacheKey(token));
  return listCourses(token);
}
