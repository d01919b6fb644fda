import * as v from "valibot";
import {
  type CourseProgress,
  type CourseSummary,
  normalizeCourseSummary,
} from "../../api/learn/courses";
import {
  asRecord,
  listOf,
  numberValue,
  oneOf,
  positiveValue,
  stringValue,
  trimmedValue,
  unlessEmpty,
  withoutAbsent,
} from "../../api/readers";
import { uuid } from "../../api/schemas/atoms";
import { type LessonViewContext, lessonViewContextSchema } from "../../api/schemas/course-views";
import { type CourseQuestion, parseCourseQuestion } from "../../api/schemas/questions";
import { MESSENGER_LINK_DOMAINS } from "../../core/domains";

/*
 * A whole course, with its modules and lessons. What the server sends is taken as far as it can be
 * used: a lesson without a title is left out, the others stay. Screens replace a record, never
 * change it.
 */

export interface CourseDetail extends CourseSummary {
  locked: boolean;
  modules: CourseModule[];
  curator?: CourseCurator;
}

/** The same course with each of its lessons as `change` gives it. */
export const mapLessons = (
  course: CourseDetail,
  change: (lesson: CourseLesson) => CourseLesson,
): CourseDetail => ({
  ...course,
  modules: course.modules.map((module) => ({ ...module, lessons: module.lessons.map(change) })),
});

export interface CourseModule {
  id: string;
  ordinal: number;
  title: string;
  /** The modules that have to be passed first. */
  prerequisiteModuleIds?: string[];
  lockedReason?: ModuleLockedReason;
  release?: ModuleRelease;
  /** Closed for this person now. */
  locked?: true;
  description?: string;
  sections?: CourseSection[];
  lessons: CourseLesson[];
}

const LOCKED_CODES = [
  "previous_module",
  "days_after_access",
  "date",
  "assessment_required",
] as const;
interface ModuleLockedReason {
  code: (typeof LOCKED_CODES)[number];
  message: string;
}

/** When a module opens. */
type ModuleRelease =
  | { mode: "immediate" | "after_previous" }
  | { mode: "days_after_access"; daysAfterAccess: number }
  | { mode: "date"; opensAt: string };

/** Some lessons of one module, under a heading of their own. */
export interface CourseSection {
  id: string;
  title: string;
  description?: string;
}

export interface CourseLesson {
  id: string;
  title: string;
  ordinal: number;
  body: string;
  contentIds: string[];
  attachments?: CourseAttachment[];
  durationSec?: number;
  /** "not_started", "in_progress", "completed", or a word that only the server knows. */
  status: string;
  videoUrl?: string;
  posterUrl?: string;
  /** Asked at their second of the film, or below the text one after another. */
  checkpoints?: CourseQuestion[];
  sectionId?: string;
  /** Stands above the modules. */
  root?: true;
  /** Which questions the lesson had when it was answered. */
  definitionKey?: string;
  videoViewContext?: LessonViewContext;
}

/** A PDF of a lesson. */
export interface CourseAttachment {
  id: string;
  assetId: string;
  kind: "pdf";
  title: string;
}

export interface CourseCurator {
  name: string;
  role: "expert" | "teacher" | "curator";
  telegramUrl?: string;
  groupUrl?: string;
}

/** A lesson's film, at an address that has just begun to work. */
export interface LessonMedia {
  videoUrl: string;
  videoViewContext?: LessonViewContext;
}

export interface LessonProgressResult {
  lessonId: string;
  status: "in_progress" | "completed";
  /** How far the whole course is. */
  progress?: CourseProgress;
}

const DIPLOMA_STATUSES = ["open", "in_progress", "closed", "rejected"] as const;

/** What the diploma is printed with, and where it is sent. */
export interface DiplomaRequest {
  fullName: string;
  phone: string;
  email: string;
  /** Where the CDEK pickup point is. */
  cdekAddress: string;
}

export interface DiplomaApplication extends DiplomaRequest {
  status: (typeof DIPLOMA_STATUSES)[number];
  createdAt: string;
  updatedAt: string;
}

export interface DiplomaApplicationState {
  eligible: boolean;
  completed: boolean;
  application: DiplomaApplication | null;
  /** Suggested for an empty form. */
  prefill: Record<"fullName" | "phone" | "email", string | null>;
}

export interface DiplomaSubmitResult {
  ticketId: string;
  status: "created" | "updated";
  alreadySubmitted: boolean;
  application: DiplomaApplication | null;
}

export const byOrdinal = <Item extends { ordinal: number }>(items: readonly Item[]): Item[] =>
  [...items].sort((a, b) => a.ordinal - b.ordinal);

const ATTACHMENTS_MAX = 8;
const ATTACHMENT_TITLE_MAX = 160;

export function parseLessonAttachments(raw: unknown): CourseAttachment[] {
  if (!Array.isArray(raw)) return [];
  const seen = new Set<string>();
  return listOf(raw.slice(0, ATTACHMENTS_MAX), (value) => {
    const { id, assetId, kind, title: rawTitle } = asRecord(value);
    const title = trimmedValue(rawTitle);
    if (kind !== "pdf" || !title || title.length > ATTACHMENT_TITLE_MAX) return null;
    if (!v.is(uuid, id) || !v.is(uuid, assetId) || seen.has(id)) return null;
    seen.add(id);
    return { id, assetId, kind, title };
  });
}

/** Answers are kept by the question's id, so two questions of a lesson can't share one. */
function readCheckpoints(raw: unknown): CourseQuestion[] | undefined {
  const seen = new Set<string>();
  const questions = listOf(raw, (value, index) => {
    const question = parseCourseQuestion(value, index);
    if (!question) return null;
    const id = seen.has(question.id) ? `${question.id}-${index}` : question.id;
    seen.add(id);
    return { ...question, id };
  });
  return questions.length > 0 ? questions : undefined;
}

/** Throws when the film would be counted under a wrong name. */
export function parseCourseLesson(raw: unknown): CourseLesson | null {
  const lesson = asRecord(raw);
  const id = stringValue(lesson.id);
  const title = stringValue(lesson.title);
  if (!id || !title) return null;
  return withoutAbsent({
    id,
    title,
    ordinal: numberValue(lesson.ordinal) ?? 0,
    body: stringValue(lesson.body) ?? "",
    contentIds: listOf(lesson.contentIds, stringValue),
    attachments: "attachments" in lesson ? parseLessonAttachments(lesson.attachments) : undefined,
    durationSec: positiveValue(lesson.durationSec),
    status: stringValue(lesson.status) ?? "not_started",
    videoUrl: stringValue(lesson.videoUrl),
    posterUrl: stringValue(lesson.posterUrl),
    checkpoints: readCheckpoints(lesson.checkpoints),
    sectionId: stringValue(lesson.sectionId),
    root: lesson.root === true || undefined,
    definitionKey: typeof lesson.definitionKey === "string" ? lesson.definitionKey : undefined,
    videoViewContext: readLessonViewContext(lesson),
  });
}

/** Absent is fine; anything else must be exact. */
export const readLessonViewContext = (record: Record<string, unknown>) =>
  "videoViewContext" in record
    ? v.parse(lessonViewContextSchema, record.videoViewContext)
    : undefined;

function parseModuleRelease(raw: unknown): ModuleRelease | undefined {
  const { mode, daysAfterAccess, opensAt } = asRecord(raw);
  switch (mode) {
    case "immediate":
    case "after_previous":
      return { mode };
    case "days_after_access": {
      const days = numberValue(daysAfterAccess);
      return Number.isInteger(days) ? { mode, daysAfterAccess: Number(days) } : undefined;
    }
    case "date": {
      const date = stringValue(opensAt);
      return date && Number.isFinite(Date.parse(date)) ? { mode, opensAt: date } : undefined;
    }
  }
}

function readLockedReason(raw: unknown): ModuleLockedReason | undefined {
  const reason = asRecord(raw);
  const code = oneOf(reason.code, LOCKED_CODES);
  const message = stringValue(reason.message);
  return code && message ? { code, message } : undefined;
}

function readSection(raw: unknown): CourseSection | null {
  const section = asRecord(raw);
  const id = stringValue(section.id);
  const title = stringValue(section.title);
  if (!id || !title) return null;
  return withoutAbsent({ id, title, description: stringValue(section.description) });
}

export function parseCourseModule(raw: unknown): CourseModule | null {
  const module = asRecord(raw);
  const id = stringValue(module.id);
  const title = stringValue(module.title);
  if (!id || !title) return null;
  return withoutAbsent({
    id,
    title,
    ordinal: numberValue(module.ordinal) ?? 0,
    prerequisiteModuleIds: unlessEmpty(listOf(module.prerequisiteModuleIds, stringValue)),
    lockedReason: readLockedReason(module.lockedReason),
    release: parseModuleRelease(module.release),
    locked: module.locked === true || undefined,
    description: stringValue(module.description),
    sections: unlessEmpty(listOf(module.sections, readSection)),
    lessons: byOrdinal(listOf(module.lessons, parseCourseLesson)),
  });
}

/** Up to the slash: whatever follows a bare domain could make another one of it. */
const MESSENGER_LINK_STARTS = [`https://${MESSENGER_LINK_DOMAINS[0]}/`, "tg://"];

function messengerLink(value: unknown): string | undefined {
  const link = stringValue(value);
  const start = link?.toLowerCase() ?? "";
  return MESSENGER_LINK_STARTS.some((each) => start.startsWith(each)) ? link : undefined;
}

function readCurator(raw: unknown): CourseCurator | undefined {
  const curator = asRecord(raw);
  const name = stringValue(curator.name);
  if (!name) return undefined;
  return withoutAbsent({
    name,
    role: oneOf(curator.role, ["expert", "teacher"]) ?? "curator",
    telegramUrl: messengerLink(curator.telegramUrl),
    groupUrl: messengerLink(curator.groupUrl),
  });
}

/** Throws for what is no course, and where views would be counted under a wrong version. */
export function parseCourseDetail(raw: unknown): CourseDetail {
  const summary = normalizeCourseSummary(raw);
  if (!summary) throw new Error("Course payload is incomplete");
  const { locked, modules, curator } = asRecord(raw);
  return withoutAbsent({
    ...summary,
    locked: locked === true,
    modules: byOrdinal(listOf(modules, parseCourseModule)),
    curator: readCurator(curator),
  });
}

export function parseDiplomaApplication(raw: unknown): DiplomaApplication | null {
  const application = asRecord(raw);
  const status = oneOf(application.status, DIPLOMA_STATUSES);
  if (!status) return null;
  const text = (name: keyof DiplomaApplication) => stringValue(application[name]) ?? "";
  return {
    status,
    fullName: text("fullName"),
    phone: text("phone"),
    email: text("email"),
    cdekAddress: text("cdekAddress"),
    createdAt: text("createdAt"),
    updatedAt: text("updatedAt"),
  };
}
