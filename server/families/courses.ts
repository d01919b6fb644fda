/*
 * Serves courses as cards, as details and lesson by lesson, and keeps how far an account has got
 * in them. Requests resolve a course from the current content, combine it with the stored statuses
 * of the account, and have lockOf decide which modules are open. Progress, resume place, card and
 * counts are derived on each request rather than stored, so they follow replaced content. The
 * state is keyed by course id and lesson id, and noteLesson is where lesson statuses and the last
 * opened lesson are written. Other families use the exported helpers for ratings, profile counts
 * and the home screen.
 */
import { createHash } from "node:crypto";
import type { CourseRating, RatingSummary } from "../../src/api/schemas/course-rating";
import { DAY_MS } from "../../src/core/app-day";
import { type Call, readBody, refuse, withOrigin } from "../answers";
import content from "../content/courses.json" with { type: "json" };
import { defineFamily } from "../family";
import { withTimes } from "../moments";
import type { Service } from "../service";
import type { Account } from "../state";
import { reward } from "./rewards";

interface Question {
  id: string;
  type: string;
  points?: number;
  minWords?: number;
}

interface Lesson {
  id: string;
  title: string;
  ordinal: number;
  body?: string;
  durationSec?: number;
  videoUrl?: string;
  posterUrl?: string;
  attachments?: { id: string; assetId: string; title: string }[];
  checkpoints?: Question[];
  sectionId?: string;
  root?: boolean;
}

interface Module {
  id: string;
  title: string;
  ordinal: number;
  /**
   * The mode decides which other field counts: "date" reads opensAt, "days_after_access" reads
   * daysAfterAccess, and "after_previous" looks at completed lessons. With another mode, or no
   * release at all, the module is open.
   */
  release?: { mode: string; opensAt?: string; daysAfterAccess?: number };
  /**
   * When left out, the module just before this one is what has to be completed.
   */
  prerequisiteModuleIds?: string[];
  lessons?: Lesson[];
}

interface Course {
  id: string;
  title: string;
  slug?: string;
  description?: string;
  coverUrl?: string;
  galleryUrls?: string[];
  outcomes?: string[];
  courseType?: string;
  cohort?: object | null;
  durationEstimated?: boolean;
  diplomaEligible?: boolean;
  /** What those gave it who took it before. */
  rating?: RatingSummary;
  viewContext?: { courseVersionId: string };
  curator?: object;
  modules?: Module[];
}

type LessonStatus = "in_progress" | "completed";

export const courses = defineFamily({
  name: "courses",
  account: () => ({
    /** By course and lesson. */
    lessons: {} as Record<string, Record<string, LessonStatus>>,
    /** By course, the lesson that was opened last. */
    latest: {} as Record<string, string>,
    ratings: {} as Record<string, CourseRating>,
  }),
  content,
  routes(app, service) {
    app.get("/v1/courses", (c) => {
      const account = service.account(c);
      const items = allCourses(service).map((course) => {
        // Progress is split off so that it can be left out of the card altogether, not sent as
        // null.
        const { progress, ...card } = cardOf(service, account, course);
        // A course that nobody has begun is nothing to go on with.
        return isBegun(account, course) ? { ...card, progress } : card;
      });
      return c.json(withOrigin(c, { items }));
    });
    app.get("/v1/native/shared/courses", (c) => {
      const account = service.account(c);
      const items = allCourses(service).map((course) =>
        // Phone apps refuse a card without its progress.
        pick(cardOf(service, account, course), NATIVE_CARD),
      );
      return c.json(withOrigin(c, { items }));
    });

    app.get("/v1/courses/:course", (c) => c.json(detailOf(service, c)));
    app.get("/v1/native/shared/courses/:course", (c) => {
      // Picks named fields for course and module, but for lessons removes the two that must not be
      // sent. A new lesson field therefore reaches the phone apps unless it is taken out here as
      // well.
      const { modules, ...course } = detailOf(service, c);
      return c.json({
        ...pick(course, [...NATIVE_CARD, "locked", "curator", "diplomaEligible"]),
        modules: modules.map(({ lessons, ...module }) => ({
          ...pick(module, NATIVE_MODULE),
          lessons: lessons.map(({ sectionId, root, ...lesson }) => lesson),
        })),
      });
    });

    app.get("/v1/courses/:course/lessons/:lesson/media", (c) => {
      // The lock is checked before the video address is read, so a lesson in a closed module
      // answers 403 and gives nothing away.
      const { course, lesson } = openLesson(service, c);
      const { videoUrl, videoViewContext } = describeLesson(course, lesson);
      return c.json(withOrigin(c, { videoUrl, videoViewContext, expiresIn: 21600 }));
    });

    app.post("/v1/courses/:course/lessons/:lesson/progress", async (c) => {
      const { account, course, lesson } = openLesson(service, c);
      const { status } = await readBody(c);
      // Keeps the stored statuses to the two known values; "not_started" is only ever shown, when
      // nothing is stored.
      if (status !== "in_progress" && status !== "completed") refuse(400, "STATUS_UNKNOWN");
      // The fields are evaluated from top to bottom: noteLesson stores the status first, and
      // progressOf then already counts it. Swapping them would answer with the progress from
      // before.
      return c.json({
        lessonId: lesson.id,
        status: noteLesson(service, account, course, lesson, status),
        progress: progressOf(service, account, course),
      });
    });
  },
});

/**
 * Reads the content anew on each call, so a replacement shows at once. Don't compare courses or
 * modules from two calls by identity.
 */
const allCourses = (service: Service): Course[] =>
  withTimes(service, courses.content(service)).items;

const lessonsOf = ({ modules = [] }: Course): Lesson[] =>
  modules.flatMap(({ lessons = [] }) => lessons);

/**
 * Accepts the id or the slug. Callers should go on with the id of the result, because the stored
 * state is keyed by it.
 */
export function findCourse(service: Service, id = ""): Course {
  const isMeant = (course: Course) => course.id === id || course.slug === id;
  return allCourses(service).find(isMeant) ?? refuse(404, "COURSE_NOT_FOUND");
}

/** Who asks for which lesson. Ends the call when it isn't theirs to open yet. */
export function openLesson(service: Service, c: Call, lessonId = c.req.param("lesson")) {
  const account = service.account(c);
  const course = findCourse(service, c.req.param("course"));
  const isMeant = ({ id }: Lesson) => id === lessonId;
  // The search goes through the modules because the lock belongs to the module, not to the lesson.
  // An unknown lesson is refused with 404 before the lock is looked at.
  const module = course.modules?.find(({ lessons }) => lessons?.some(isMeant));
  const lesson = module?.lessons?.find(isMeant);
  if (!module || !lesson) refuse(404, "LESSON_NOT_FOUND");
  if (lockOf(service, account, course, module)) refuse(403, "LESSON_NOT_OPEN_YET");
  return { account, course, lesson };
}

/**
 * An entry in latest is written with the first status of a course and isn't removed here, so its
 * presence is enough, whatever the status was.
 */
const isBegun = (account: Account, { id }: Course) => id in courses.of(account).latest;

const isCompleted = (account: Account, course: Course, lesson: Lesson) =>
  courses.of(account).lessons[course.id]?.[lesson.id] === "completed";

/**
 * The length check matters: every() is true for an empty list, so a course without lessons would
 * otherwise count as completed and could be rated.
 */
export const isCourseCompleted = (account: Account, course: Course) =>
  lessonsOf(course).length > 0 &&
  lessonsOf(course).every((lesson) => isCompleted(account, course, lesson));

/** An average of fewer than five people says little. */
export function ratingOf(service: Service, { id, rating }: Course): RatingSummary | null {
  // The content brings an average and a count from earlier participants, and the scores of the
  // accounts here are added by weight. An average of 4.5 from 4 people and one new score of 5 give
  // (18 + 5) / 5 = 4.6.
  const { average, count } = rating ?? { average: 0, count: 0 };
  // Accounts without a rating contribute an empty list, which flatMap drops, so they don't lower
  // the average.
  const scores = service.accounts().flatMap((one) => courses.of(one).ratings[id]?.score ?? []);
  const people = count + scores.length;
  const sum = scores.reduce((total, score) => total + score, average * count);
  // The check for few people also covers nobody at all, so there is no division by zero.
  return people < 5 ? null : { average: sum / people, count: people };
}

/** Why a module is closed, if it is. */
function lockOf(service: Service, account: Account, course: Course, module: Module) {
  const { mode, opensAt = "", daysAfterAccess = 0 } = module.release ?? {};
  // A date that can't be parsed gives NaN, and the comparison is then false: the module counts as
  // open.
  if (mode === "date" && Date.parse(opensAt) > service.now()) {
    return { code: "date", message: "Откроется по расписанию курса" };
  }
  // The courses here are open to everybody from the first day on.
  const opensAtMs = Date.parse(account.createdAt) + daysAfterAccess * DAY_MS;
  if (mode === "days_after_access" && opensAtMs > service.now()) {
    return { code: "days_after_access", message: "Откроется через несколько дней" };
  }
  if (mode !== "after_previous") return undefined;
  const { modules = [] } = course;
  // The place is found by identity, so the module has to come from this same course object. The
  // first module has none before it, and the fallback is then no real id.
  const previous = modules[modules.indexOf(module) - 1]?.id ?? "";
  const needed = module.prerequisiteModuleIds ?? [previous];
  // Takes the first needed module, in course order, that has an uncompleted lesson; its title goes
  // into the message. A needed module without lessons holds nobody up, and neither does an id that
  // no module has.
  const open = modules.find(
    ({ id, lessons = [] }) =>
      needed.includes(id) && !lessons.every((lesson) => isCompleted(account, course, lesson)),
  );
  return open && { code: "previous_module", message: `Сначала пройдите «${open.title}»` };
}

function noteLesson(
  service: Service,
  account: Account,
  course: Course,
  { id }: Lesson,
  status: LessonStatus,
): LessonStatus {
  const { lessons, latest } = courses.of(account);
  // Set even when the lesson is completed already, so going back to an old lesson moves the place
  // to resume from.
  latest[course.id] = id;
  const own = lessons[course.id] ?? {};
  lessons[course.id] = own;
  // Whoever opens a lesson again has still completed it.
  if (own[id] === "completed") return "completed";
  own[id] = status;
  // Reached once per lesson, since a completed one has returned above; the 5 xp can't be collected
  // again by repeating the call.
  if (status === "completed") {
    // Counted after the status is stored, so the lesson that was just completed is included in
    // what has been reached.
    const { lessonsCompleted, coursesCompleted } = countCourses(service, account);
    const reached = { lesson_10: lessonsCompleted, course_complete: coursesCompleted };
    reward(service, account, { xp: 5, reached });
  }
  return status;
}

/** The lesson to go on with: the one that was left, else the next that can be opened. */
function resumeLesson(service: Service, account: Account, course: Course): Lesson | undefined {
  const latest = courses.of(account).latest[course.id];
  if (!latest) return undefined;
  const { modules = [] } = course;
  // Closed modules are left out first, so nobody is sent on to a lesson that openLesson would
  // refuse.
  const open = modules.filter((module) => !lockOf(service, account, course, module));
  const lessons = lessonsOf({ ...course, modules: open });
  const place = lessons.findIndex(({ id }) => id === latest);
  // Turns the list so that it starts at the last opened lesson and wraps round. With lessons a, b,
  // c, d and c opened last, the order is c, d, a, b; if c is completed, d is next, and a skipped
  // lesson a comes after that. Nothing is returned once all open lessons are completed.
  const fromThere = [...lessons.slice(place), ...lessons.slice(0, place)];
  return fromThere.find((lesson) => !isCompleted(account, course, lesson));
}

function progressOf(service: Service, account: Account, course: Course) {
  // Counts from the lessons of the current content, not from the stored statuses, so a lesson that
  // was removed can't push the count past the total. One of three gives 33 percent, and no lessons
  // give 0.
  const lessons = lessonsOf(course);
  const completed = lessons.filter((lesson) => isCompleted(account, course, lesson));
  return {
    completedCount: completed.length,
    totalCount: lessons.length,
    completedLessonIds: completed.map(({ id }) => id),
    resumeLessonId: resumeLesson(service, account, course)?.id ?? null,
    percent: lessons.length ? Math.round((100 * completed.length) / lessons.length) : 0,
  };
}

/**
 * A sum of zero becomes null, whether there are no lessons, no durations or nothing left to do.
 */
const secondsOf = (lessons: Lesson[]) =>
  lessons.reduce((sum, { durationSec = 0 }) => sum + durationSec, 0) || null;

function cardOf(service: Service, account: Account, course: Course) {
  // The modules stay out of the card, so a list never carries lesson texts. The defaults below
  // have to follow the spread, or the raw values would win.
  const { modules, ...card } = course;
  const lessons = lessonsOf(course);
  const left = lessons.filter((lesson) => !isCompleted(account, course, lesson));
  return {
    ...card,
    slug: course.slug ?? course.id,
    description: course.description ?? null,
    coverUrl: course.coverUrl ?? null,
    outcomes: course.outcomes ?? [],
    galleryUrls: course.galleryUrls ?? [],
    courseType: course.courseType ?? "evergreen",
    cohort: course.cohort ?? null,
    rating: ratingOf(service, course),
    durationEstimated: course.durationEstimated ?? false,
    diplomaEligible: course.diplomaEligible ?? false,
    // Whoever has begun a course with a group takes part in it; home then puts it first.
    hasAccess: course.courseType !== "cohort" || isBegun(account, course),
    progress: progressOf(service, account, course),
    resumeLessonTitle: resumeLesson(service, account, course)?.title ?? null,
    lessonCount: lessons.length,
    lessonsPending: lessons.length === 0,
    durationSec: secondsOf(lessons),
    remainingSec: secondsOf(left),
  };
}

/**
 * The hash depends on the order of fields too: the same questions with their keys written in
 * another order get a different key.
 */
const hashOf = (value: unknown) => createHash("sha256").update(JSON.stringify(value)).digest("hex");

/**
 * Fills in what a lesson leaves out, so that an outline of a closed lesson has the same shape as
 * an open one, with an empty body and no video. The video context is added only when there is both
 * a video and a version to tie it to.
 */
function describeLesson({ viewContext }: Course, lesson: Lesson) {
  const { videoUrl = null } = lesson;
  const mediaKey = `course-video-v1:${hashOf(videoUrl)}`;
  return {
    ...lesson,
    body: lesson.body ?? "",
    contentIds: [],
    videoUrl,
    ...(videoUrl && viewContext && { videoViewContext: { ...viewContext, mediaKey } }),
    /** Answers belong to the questions as they were. */
    definitionKey: `course-completion-v1:${hashOf(lesson.checkpoints ?? [])}`,
  };
}

function detailOf(service: Service, c: Call) {
  const account = service.account(c);
  const course = findCourse(service, c.req.param("course"));
  const { modules = [] } = course;
  const statuses = courses.of(account).lessons[course.id] ?? {};
  return withOrigin(c, {
    ...cardOf(service, account, course),
    locked: false,
    modules: modules.map((module) => {
      // One result decides three things: the locked flag, the reason that is shown, and whether
      // the lessons are cut down to an outline.
      const lockedReason = lockOf(service, account, course, module);
      const { lessons = [] } = module;
      return {
        ...module,
        locked: Boolean(lockedReason),
        ...(lockedReason && { lockedReason }),
        lessons: lessons.map((lesson) => {
          const { id, title, ordinal, durationSec, root, sectionId } = lesson;
          // An allow-list: a field added to Lesson stays hidden in closed modules until it is
          // named here.
          const outline = { id, title, ordinal, durationSec, root, sectionId };
          return {
            // What a closed lesson holds stays here.
            ...describeLesson(course, lockedReason ? outline : lesson),
            status: statuses[id] ?? "not_started",
          };
        }),
      };
    }),
  });
}

/** Phone apps refuse fields that they don't know. */
const NATIVE_CARD = [
  "id",
  "slug",
  "title",
  "description",
  "coverUrl",
  "resumeLessonTitle",
  "progress",
  "lessonCount",
  "durationSec",
  "remainingSec",
  "durationEstimated",
  "outcomes",
  "rating",
  "viewContext",
  "lessonsPending",
  "galleryUrls",
  "courseType",
  "cohort",
];
/**
 * Lessons aren't named because the route for phone apps adds them itself after picking.
 */
const NATIVE_MODULE = ["id", "ordinal", "title", "prerequisiteModuleIds", "locked", "lockedReason"];

/**
 * A name that the record doesn't have is simply absent from the result, not null.
 */
const pick = (record: object, names: string[]) =>
  Object.fromEntries(Object.entries(record).filter(([name]) => names.includes(name)));

/** For the counts in the profile, and for awards. */
export function countCourses(service: Service, account: Account) {
  // Goes through the current courses, so what was completed in a course that is gone no longer
  // counts.
  const all = allCourses(service);
  const completed = all.flatMap((course) =>
    lessonsOf(course).filter((lesson) => isCompleted(account, course, lesson)),
  );
  return {
    coursesTotal: all.length,
    coursesCompleted: all.filter((course) => isCourseCompleted(account, course)).length,
    lessonsTotal: all.flatMap(lessonsOf).length,
    lessonsCompleted: completed.length,
  };
}

/** What can be gone on with from the home screen. */
export function begunCourses(service: Service, account: Account) {
  // A course drops out when it hasn't been begun, and also when its open lessons are all completed
  // while a later module is still closed.
  return allCourses(service).flatMap((course) => {
    const lesson = resumeLesson(service, account, course);
    if (!lesson) return [];
    const { percent } = progressOf(service, account, course);
    const { id, title } = course;
    const href = `courses:${id}`;
    return [{ kind: "course", id, title, href, subtitle: lesson.title, progress: percent }];
  });
}
