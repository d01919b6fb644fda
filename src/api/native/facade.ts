/*
 * Gives the schemas for what the shell's operations answer and for what it sends about a lesson,
 * and turns the start answer into the profile that the root uses. There are two grades of
 * strictness: start and visit answers drop unknown keys, while the course schemas refuse them. A
 * finished lesson may carry answers only together with the key of the questions they were given
 * to. The card, the lesson id and that key are also parts of the whole-course schema, so a change
 * to them is felt there too.
 */
import * as v from "valibot";
import { isExactLessonId } from "../../core/api/native-operations";
import { normalizeStringChoices } from "../../core/util/quiz-answers";
import { count, finite, listOf, positive, text, timestamp, url, uuid } from "../schemas/atoms";
import { courseViewContextSchema, lessonViewContextSchema } from "../schemas/course-views";
import { type BootstrapProfile, THEME_PREFERENCES } from "../start/member";

/*
 * What the phone shell's own operations answer. They are read strictly, since an old app lives on
 * for years; messenger and browser never load this module.
 */

const nullableText = v.nullable(v.string());

/**
 * Used for the named counters and for erudition. The fields remaining and limit must be present
 * but may be null, so don't calculate with them unchecked; period may be missing altogether.
 */
const usageCounter = v.object({
  allowed: v.boolean(),
  reason: v.picklist(["ok", "free_limit", "hard_cap"]),
  remaining: v.nullable(finite),
  used: finite,
  limit: v.nullable(finite),
  period: v.optional(v.picklist(["lifetime", "day"])),
});

/**
 * The list of options has to be there, even if it is empty. Nothing ties correctOptionId to one of
 * them, so a search for it may find nothing.
 */
const practiceStep = v.object({
  id: v.string(),
  eyebrow: v.string(),
  title: v.string(),
  body: v.string(),
  prompt: v.string(),
  correctOptionId: v.optional(v.string()),
  options: v.array(v.object({ id: v.string(), label: v.string() })),
  kind: v.optional(v.picklist(["prompt", "choice", "phrase", "checklist"])),
});

/**
 * A status other than onboarding or active fails the whole parse, which is how a deleted person
 * ends up without a profile. Values in answers and in config stay unknown and have to be read
 * before use. The field todayPractice must be present, with null when there is none.
 */
export const nativeBootstrapSchema = v.object({
  me: v.object({
    profile: v.object({
      id: uuid,
      status: v.picklist(["onboarding", "active"]),
      locale: v.picklist(["ru", "en"]),
      createdAt: timestamp,
      themePreference: v.nullable(v.picklist(THEME_PREFERENCES)),
      displayName: nullableText,
      photoUrl: nullableText,
    }),
    onboarding: v.nullable(
      v.object({
        quizVersion: v.string(),
        answers: v.record(v.string(), v.unknown()),
        completedAt: v.nullable(timestamp),
      }),
    ),
    isAdmin: v.boolean(),
  }),
  quotas: v.object({
    today: v.string(),
    openedTongueIds: v.array(v.string()),
    counters: v.record(v.string(), usageCounter),
    erudition: v.optional(usageCounter),
    launch: v.optional(v.object({ daily: positive })),
  }),
  features: v.object({
    flags: v.record(v.string(), v.boolean()),
    config: v.record(v.string(), v.unknown()),
  }),
  todayPractice: v.nullable(
    v.object({
      session: v.object({
        id: uuid,
        currentStep: finite,
        completedAt: nullableText,
        exerciseId: v.optional(v.string()),
      }),
      practice: v.object({ title: v.string(), focus: v.string(), durationMinutes: finite }),
      steps: v.array(practiceStep),
      progress: v.object({
        completed: finite,
        total: finite,
        streak: finite,
        freeMissRemaining: finite,
      }),
    }),
  ),
});
export type NativeBootstrap = v.InferOutput<typeof nativeBootstrapSchema>;

/** What the root needs of a person who signed in through the shell. */
export interface NativeProfile extends BootstrapProfile {
  /**
   * The same words stand in the picklists of the start schema. A status or locale added only there
   * makes the function below fail to compile, since it would hand over a value that this type
   * doesn't know.
   */
  identityProfile: { id: string; status: "onboarding" | "active"; locale: "ru" | "en" };
}

/**
 * Expects an answer that has already been parsed. A name or photo that is null is left out, not
 * passed on: spreading false adds no key, so a person without a name has no firstName at all.
 */
export function memberProfileFromNativeBootstrap({ me }: NativeBootstrap): NativeProfile {
  const { profile, onboarding } = me;
  const { id, status, locale, displayName, photoUrl, themePreference, createdAt } = profile;
  // Either sign is enough for onboardingCompleted: an active status, or a quiz with a completedAt
  // while the status still says onboarding. A quiz that was begun, with completedAt null, doesn't
  // count.
  return {
    identityProfile: { id, status, locale },
    ...(displayName !== null && { firstName: displayName }),
    ...(photoUrl !== null && { photoUrl }),
    onboardingCompleted: status === "active" || Boolean(onboarding?.completedAt),
    onboardingAnswers: normalizeStringChoices(onboarding?.answers),
    themePreference,
    createdAt,
  };
}

/**
 * The field pendingRitual and its separate code can each be null by themselves, so don't conclude
 * from one that the other is set. In a ritual only rankTitle may be missing. Unknown keys are
 * dropped here.
 */
export const nativeVisitSnapshotSchema = v.object({
  streak: finite,
  phaseStart: finite,
  phaseTarget: finite,
  daysToReward: finite,
  windowDays: finite,
  longestStreak: finite,
  rewardAlreadyEarned: v.boolean(),
  completedLadder: v.boolean(),
  isNewDay: v.boolean(),
  segments: v.array(
    v.object({ fromOffset: finite, toOffset: finite, days: finite, filled: v.boolean() }),
  ),
  today: v.string(),
  pendingRitualAchievementCode: nullableText,
  pendingRitual: v.nullable(
    v.object({
      code: v.string(),
      title: v.string(),
      headline: v.string(),
      xpGained: finite,
      totalXp: finite,
      rankKey: v.string(),
      previousRankKey: v.string(),
      rankTitle: v.optional(v.string()),
      achievementsUnlocked: v.array(
        v.object({ code: v.string(), title: v.string(), xpAwarded: finite }),
      ),
    }),
  ),
});

/**
 * Shared by the card and by the answer to a progress call, so a screen can put the new progress in
 * place of the old as it is. The numbers are not compared with each other: completedCount may
 * differ from the length of completedLessonIds.
 */
const courseProgress = v.strictObject({
  completedCount: finite,
  totalCount: finite,
  completedLessonIds: v.array(v.string()),
  resumeLessonId: nullableText,
  percent: finite,
});

/** One course of the list. */
export const nativeSharedCourseCardSchema = v.strictObject({
  id: uuid,
  slug: v.string(),
  title: v.string(),
  description: nullableText,
  coverUrl: nullableText,
  resumeLessonTitle: nullableText,
  progress: courseProgress,
  lessonCount: count,
  durationSec: v.nullable(positive),
  remainingSec: v.nullable(positive),
  durationEstimated: v.boolean(),
  outcomes: v.array(v.string()),
  rating: v.nullable(v.strictObject({ average: finite, count: positive })),
  viewContext: v.optional(courseViewContextSchema),
  lessonsPending: v.optional(v.boolean()),
  galleryUrls: v.pipe(v.array(url), v.maxLength(8)),
  courseType: v.picklist(["evergreen", "cohort"]),
  cohort: v.nullable(
    v.strictObject({
      number: finite,
      startsAt: nullableText,
      endsAt: nullableText,
      prelearnModuleId: nullableText,
    }),
  ),
});

/**
 * Used wherever a lesson's id is read, in a whole course and in the answer about progress. The
 * text comes first and the check on it second, so isExactLessonId sees only strings. The message
 * surfaces as it stands when a course is refused.
 */
export const nativeSharedCourseLessonIdSchema = v.pipe(
  v.string(),
  v.check(isExactLessonId, "Invalid exact identity"),
);

/**
 * 6 × 60 × 60 = 21 600. It serves as a literal, not as an upper limit: an answer with 3600 is
 * refused, and a server that changes the lifetime has to change this number too.
 */
const SIX_HOURS_SEC = 21_600;

/** A lesson's film, at an address that has just begun to work. */
export const nativeSharedCourseMediaSchema = v.strictObject({
  videoUrl: v.nullable(url),
  expiresIn: v.literal(SIX_HOURS_SEC),
  videoViewContext: v.optional(lessonViewContextSchema),
});

/** Which questions a lesson had when it was answered. */
export const courseDefinitionKey = v.pipe(
  v.string(),
  v.regex(/^course-completion-v1:[\da-f]{64}$/),
);

/** What is sent when a lesson is opened or done. */
export const nativeSharedCourseProgressInputSchema = v.variant("status", [
  v.strictObject({ status: v.literal("in_progress") }),
  v.pipe(
    v.strictObject({
      status: v.literal("completed"),
      definitionKey: v.optional(courseDefinitionKey),
      answers: v.optional(
        listOf(v.strictObject({ questionId: text(1, 256), answer: v.unknown() }), 0, 256),
      ),
    }),
    v.check(
      ({ answers, definitionKey }) => !answers || definitionKey !== undefined,
      "answers require definitionKey",
    ),
  ),
]);

/**
 * Answers a call that opened or finished a lesson, so the "not_started" that a lesson in a course
 * may have is refused here. It brings the progress of the course as well as the lesson's own
 * status.
 */
export const nativeSharedCourseProgressSchema = v.strictObject({
  lessonId: nativeSharedCourseLessonIdSchema,
  status: v.picklist(["in_progress", "completed"]),
  progress: courseProgress,
});
