/*
 * Makes the course calls to the server and turns the answers into the app's records, throwing when
 * an answer lacks what is needed. Paths come from a few shared builders, so that ids are escaped
 * in one way. Native sessions get an extra, stricter shape check on some calls before the usual
 * reading. Finished lessons go through the unsent reports, under the same key that
 * `getCourseDetail` later asks about, so a lesson done offline shows as done. Saving progress or a
 * rating drops the cached course list, but only after the answer has been accepted.
 */
import * as v from "valibot";
import { ask, isNativeSession, send } from "../../api/endpoint";
import { coursesListCacheKey } from "../../api/keys";
import {
  type CourseSummary,
  courseFieldsInit,
  normalizeCourseProgress,
} from "../../api/learn/courses";
import { asRecord, oneOf, stringValue, withoutAbsent } from "../../api/readers";
import { uuid } from "../../api/schemas/atoms";
import {
  type CourseRatingEligibility,
  type CourseRatingSaved,
  courseRatingEligibilitySchema,
  courseRatingSavedSchema,
  type RatingSummary,
} from "../../api/schemas/course-rating";
import {
  type CourseViewBody,
  courseViewContextSchema,
  type LessonViewBody,
  lessonViewContextSchema,
  type ViewAck,
  viewAckSchema,
} from "../../api/schemas/course-views";
import { isReportUnsent, sendReport } from "../../api/trainers/unsent-reports";
import { invalidateCache } from "../../core/api/cache";
import { isApiError } from "../../core/api/errors";
import { holdSession } from "../../core/session/hold-session";
import { resolveSession, StaleSessionError } from "../../core/session/scope";
import {
  type CourseDetail,
  type DiplomaApplicationState,
  type DiplomaRequest,
  type DiplomaSubmitResult,
  type LessonMedia,
  type LessonProgressResult,
  mapLessons,
  parseCourseDetail,
  parseDiplomaApplication,
  readLessonViewContext,
} from "./records";

/**
 * Escaping keeps an id in one segment: "a/b" becomes `/v1/courses/a%2Fb`. The const assertion
 * keeps the `/v1/` prefix in the type, which `postViewRecord` asks for.
 */
const coursePath = (courseId: string) => `/v1/courses/${encodeURIComponent(courseId)}` as const;
const lessonPath = (courseId: string, lessonId: string) =>
  `${coursePath(courseId)}/lessons/${encodeURIComponent(lessonId)}` as const;

/**
 * Throws the signal's own reason, so that callers can tell an abort from a failed request. Without
 * a signal it does nothing.
 */
function endIfAborted(signal?: AbortSignal): void {
  if (signal?.aborted) throw signal.reason;
}

/** Phone apps live on for years: they refuse an answer that isn't exactly theirs. */
const nativeShapes = () => import("../../api/native/facade");

/** A lesson that the device has kept is done, also where the server hasn't heard of it. */
export async function getCourseDetail(token: string, courseId: string): Promise<CourseDetail> {
  // Taken before the request and applied to the answer. Taken after the await, it would know just
  // the session of that later moment.
  const sameSession = holdSession(token);
  const call = `GET ${coursePath(courseId)}` as const;
  const answer = await ask(token, call, undefined, courseFieldsInit(token));
  // The result of the parse is dropped: it is there to throw on a wrong shape, and the course is
  // still read by `parseCourseDetail`. The import is dynamic, so other sessions don't load this
  // module.
  if (isNativeSession(token)) {
    const { parseNativeCourseDetail } = await import("../../api/native/course-detail");
    parseNativeCourseDetail(answer);
  }
  const course = parseCourseDetail(sameSession(answer));
  // The lookup uses the id from the answer, so `markLessonProgress` has to be called with that
  // same id for its kept report to be found.
  return mapLessons(course, (lesson) =>
    isLessonUnsent(token, course.id, lesson.id) ? { ...lesson, status: "completed" } : lesson,
  );
}

/** The addresses of films stop working after some hours; this gives a new one. */
export async function getCourseLessonMedia(
  token: string,
  courseId: string,
  lessonId: string,
): Promise<LessonMedia> {
  const sameSession = holdSession(token);
  const call = `GET ${lessonPath(courseId, lessonId)}/media` as const;
  const answer = await ask(token, call, undefined, courseFieldsInit(token));
  if (isNativeSession(token)) {
    v.parse((await nativeShapes()).nativeSharedCourseMediaSchema, answer);
  }
  const media = asRecord(sameSession(answer));
  const videoUrl = stringValue(media.videoUrl);
  // A lesson without a film address ends here as an error, so callers never get an empty
  // `videoUrl`.
  if (!videoUrl) throw new Error("COURSE_VIDEO_UNAVAILABLE");
  return withoutAbsent({ videoUrl, videoViewContext: readLessonViewContext(media) });
}

export const recordCourseView = (
  token: string,
  courseId: string,
  body: CourseViewBody,
  signal: AbortSignal,
) => postViewRecord(token, coursePath(courseId), body, signal, false);

export const recordLessonView = (
  token: string,
  courseId: string,
  lessonId: string,
  body: LessonViewBody,
  signal: AbortSignal,
) => postViewRecord(token, lessonPath(courseId, lessonId), body, signal, true);

const visitId = { visitId: uuid };
/**
 * Strict objects refuse unknown keys, so a field added to a view body must be added to its context
 * schema too, or the view is no longer sent.
 */
const courseViewBodySchema = v.strictObject({ ...courseViewContextSchema.entries, ...visitId });
const lessonViewBodySchema = v.strictObject({ ...lessonViewContextSchema.entries, ...visitId });

/**
 * Shared by course and lesson views; `isLesson` picks the schema and has to agree with the path.
 * The signal is looked at again after each await, because an abort may fall between two steps, and
 * its late answer must not be returned as a result.
 */
async function postViewRecord(
  token: string,
  path: `/v1/${string}`,
  body: CourseViewBody | LessonViewBody,
  signal: AbortSignal,
  isLesson: boolean,
): Promise<ViewAck> {
  endIfAborted(signal);
  if (!resolveSession(token)) throw new StaleSessionError("token");
  const sameSession = holdSession(token);
  // Checked before sending, so a malformed body throws here and never reaches the server.
  const checked = v.parse(isLesson ? lessonViewBodySchema : courseViewBodySchema, body);
  const init = { cache: "no-store", signal } as const;
  const response = await send(token, `POST ${path}/views`, checked, init);
  endIfAborted(signal);
  const answer: unknown = await response.json();
  endIfAborted(signal);
  return v.parse(viewAckSchema, sameSession(answer));
}

/** What was answered, and to which version of the questions. */
interface LessonCompletion {
  definitionKey?: string;
  answers?: { questionId: string; answer: unknown }[];
}

/**
 * This string is both the request and the key of its kept report. If its form changes,
 * `isLessonUnsent` no longer finds reports stored under the old one.
 */
const progressCall = (courseId: string, lessonId: string) =>
  `POST ${lessonPath(courseId, lessonId)}/progress` as const;

/** It was done, and the server hears of it later. */
export const isLessonUnsent = (token: string, courseId: string, lessonId: string) =>
  isReportUnsent(token, progressCall(courseId, lessonId));

/**
 * Resolves once the server has confirmed the lesson. For a finished lesson a rejection doesn't
 * mean the work is lost, as the report may be waiting to be sent; "in_progress" goes out directly
 * and isn't kept.
 */
export async function markLessonProgress(
  token: string,
  courseId: string,
  lessonId: string,
  status: "in_progress" | "completed",
  completion?: LessonCompletion,
): Promise<LessonProgressResult> {
  const native = isNativeSession(token) ? await nativeShapes() : null;
  // Answers go along with a finished lesson only. With "in_progress" the spread gets false and
  // adds nothing, so the body is `{ status: "in_progress" }` even if `completion` was passed.
  const body = { status, ...(status === "completed" && completion) };
  // Stands before `sendReport`, so that a body of the wrong shape isn't kept and sent again later.
  if (native) v.parse(native.nativeSharedCourseProgressInputSchema, body);
  const call = progressCall(courseId, lessonId);
  // A lesson that was learnt counts, even if the server hears of it another day.
  const response = await (status === "completed"
    ? sendReport(token, { call, id: call, bodies: [body] })
    : send(token, call, body));
  const answer: unknown = await response.json();
  if (native) v.parse(native.nativeSharedCourseProgressSchema, answer);

  const result = asRecord(answer);
  // Either status is accepted, not just the one asked for: a lesson sent as "in_progress" may come
  // back as "completed", and that is what the caller gets.
  const known = oneOf(result.status, ["in_progress", "completed"]);
  if (result.lessonId !== lessonId || !known) throw new Error("COURSE_PROGRESS_RESPONSE_INVALID");
  const progress = normalizeCourseProgress(result.progress);
  // The list names the lesson to go on with.
  invalidateCache(coursesListCacheKey(token));
  return withoutAbsent({ lessonId, status: known, progress });
}

export async function getCourseRating(
  token: string,
  courseId: string,
): Promise<CourseRatingEligibility> {
  const call = `GET ${coursePath(courseId)}/rating` as const;
  // Bypasses the browser's HTTP cache, since whether a rating may be given can change between two
  // openings.
  const answer = await ask(token, call, undefined, { cache: "no-store" });
  return v.parse(courseRatingEligibilitySchema, answer);
}

export interface CourseRatingPayload {
  score: number;
  comment: string | null;
  /** Where it was given. */
  source: "course_complete" | "course_page";
  appVersion?: string;
}

export async function saveCourseRating(
  token: string,
  courseId: string,
  payload: CourseRatingPayload,
): Promise<CourseRatingSaved> {
  const answer = await ask(token, `PUT ${coursePath(courseId)}/rating`, payload);
  // Parsed before the cache is dropped, so an answer of the wrong shape throws and leaves the
  // cached list in place.
  const saved = v.parse(courseRatingSavedSchema, answer);
  // The list shows the average.
  invalidateCache(coursesListCacheKey(token));
  return saved;
}

export async function getDiplomaApplication(
  token: string,
  courseId: string,
): Promise<DiplomaApplicationState> {
  const answer = asRecord(await ask(token, `GET ${coursePath(courseId)}/diploma-application`));
  const { eligible, completed, application } = answer;
  const prefill = asRecord(answer.prefill);
  // Reads leniently: a flag counts as set only when it is literally `true`, and absent prefill
  // fields become null, so the form gets the same keys every time.
  return {
    eligible: eligible === true,
    completed: completed === true,
    application: parseDiplomaApplication(application),
    prefill: {
      fullName: stringValue(prefill.fullName) ?? null,
      phone: stringValue(prefill.phone) ?? null,
      email: stringValue(prefill.email) ?? null,
    },
  };
}

export async function submitDiplomaApplication(
  token: string,
  courseId: string,
  request: DiplomaRequest,
): Promise<DiplomaSubmitResult> {
  const call = `POST ${coursePath(courseId)}/diploma-applications` as const;
  const answer = asRecord(await ask(token, call, request));
  const ticketId = stringValue(answer.ticketId);
  if (answer.ok !== true || !ticketId) throw new Error("DIPLOMA_APPLICATION_RESPONSE_INVALID");
  const { status, alreadySubmitted } = answer;
  // The status decides if it is "updated" or "created"; the flag counts just when it is neither.
  // With no status and no flag the result is "created".
  const isUpdate = status === "updated" || (status !== "created" && alreadySubmitted === true);
  // Both fields come from `isUpdate`, so they can't contradict each other as the server's own may.
  return {
    ticketId,
    status: isUpdate ? "updated" : "created",
    alreadySubmitted: isUpdate,
    application: parseDiplomaApplication(answer.application),
  };
}

const courseAttachmentPath = (courseId: string, lessonId: string, attachmentId: string) =>
  `${lessonPath(courseId, lessonId)}/attachments/${encodeURIComponent(attachmentId)}` as const;

export async function fetchAttachmentPdf(
  token: string,
  courseId: string,
  lessonId: string,
  attachmentId: string,
  disposition: "inline" | "attachment",
  signal?: AbortSignal,
): Promise<Blob> {
  const path = `${courseAttachmentPath(courseId, lessonId, attachmentId)}/pdf` as const;
  // Uses `send` and not `ask`, because the body is read as a blob here.
  const response = await send(token, `GET ${path}?disposition=${disposition}`, undefined, {
    headers: { accept: "application/pdf" },
    cache: "no-store",
    signal,
  });
  const pdf = await response.blob();
  // Covers an abort that comes when the body has already been read, so a closed viewer isn't
  // handed a file.
  endIfAborted(signal);
  return pdf;
}

/** An address that opens for a moment without a sign-in, for the host's own downloader. */
export async function getAttachmentDownloadUrl(
  token: string,
  courseId: string,
  lessonId: string,
  attachmentId: string,
): Promise<{ url: string; fileName: string }> {
  const path = courseAttachmentPath(courseId, lessonId, attachmentId);
  const init = { cache: "no-store" } as const;
  const answer = asRecord(await ask(token, `GET ${path}/pdf-download-url`, undefined, init));
  const url = stringValue(answer.url) ?? "";
  if (!/^https:\/\//i.test(url)) throw new Error("PDF_DOWNLOAD_URL_INVALID");
  return { url, fileName: stringValue(answer.fileName) ?? "sanvel.pdf" };
}

class CourseLoadTimeoutError extends Error {
  override name = "CourseLoadTimeoutError";

  constructor(label: string) {
    super(`${label} did not answer in time`);
  }
}

/** The request itself goes on; nobody waits for it any more. */
export function withCourseLoadTimeout<T>(
  promise: Promise<T>,
  label: string,
  ms = 20_000,
): Promise<T> {
  // Assigned inside the promise below, whose executor runs at once, so it is set before `finally`
  // can clear it.
  let timer: ReturnType<typeof setTimeout>;
  const end = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new CourseLoadTimeoutError(label)), ms);
  });
  // The timer is cleared whichever side wins; otherwise it would stay pending for up to 20 seconds
  // after a quick answer. A rejection that comes after the time limit is already handled by the
  // race and isn't reported as unhandled.
  return Promise.race([promise, end]).finally(() => clearTimeout(timer));
}

export type CourseLoadFailureKind = "not_found" | "network";

/**
 * Everything that isn't recognised as a missing course counts as "network", including the timeout
 * above and answers that failed to parse.
 */
export const courseLoadFailureKind = (error: unknown): CourseLoadFailureKind =>
  isApiError(error, { status: 404 }) || isApiError(error, { code: "COURSE_NOT_FOUND" })
    ? "not_found"
    : "network";

/** False while the course isn't loaded. */
export const isCourseFinished = (course: Pick<CourseSummary, "progress"> | null | undefined) => {
  // Missing progress becomes 0 of 0, and the test for a positive total keeps that from passing as
  // finished, since 0 >= 0 holds. A count above the total, such as 15 of 14, still counts as
  // finished.
  const { totalCount, completedCount } = course?.progress ?? { totalCount: 0, completedCount: 0 };
  return totalCount > 0 && completedCount >= totalCount;
};

/** Null takes the average away. */
export function withCourseRating<Course extends CourseSummary>(
  { rating: _, ...course }: Course,
  rating: RatingSummary | null | undefined,
): Course {
  // The old rating was already left out of the copy, so without a new one the key is absent and
  // not null. The course passed in isn't changed.
  return { ...course, ...(rating && { rating }) } as Course;
}
