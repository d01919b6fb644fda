import * as v from "valibot";
import { normalizeStringChoices } from "../../core/util/quiz-answers";
import { type BootstrapProfile, THEME_PREFERENCES } from "../member";
import { count, timestamp, uuid } from "../schemas/atoms";
import { courseViewContextSchema } from "../schemas/course-views";

/*
 * What the phone shell's own operations answer. They are read strictly, since an old app lives on
 * for years; messenger and browser never load this module.
 */

const nullableText = v.nullable(v.string());
const number = v.pipe(v.number(), v.finite());

const usageCounter = v.object({
  allowed: v.boolean(),
  reason: v.picklist(["ok", "free_limit", "hard_cap"]),
  remaining: v.nullable(number),
  used: number,
  limit: v.nullable(number),
  period: v.optional(v.picklist(["lifetime", "day"])),
});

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
    launch: v.optional(v.object({ daily: v.pipe(v.number(), v.integer(), v.minValue(1)) })),
  }),
  features: v.object({
    flags: v.record(v.string(), v.boolean()),
    config: v.record(v.string(), v.unknown()),
  }),
  todayPractice: v.nullable(
    v.object({
      session: v.object({
        id: uuid,
        currentStep: number,
        completedAt: nullableText,
        exerciseId: v.optional(v.string()),
      }),
      practice: v.object({ title: v.string(), focus: v.string(), durationMinutes: number }),
      steps: v.array(practiceStep),
      progress: v.object({
        completed: number,
        total: number,
        streak: number,
        freeMissRemaining: number,
      }),
    }),
  ),
});
export type NativeBootstrap = v.InferOutput<typeof nativeBootstrapSchema>;

/** What the root needs of a person who signed in through the shell. */
export interface NativeProfile extends BootstrapProfile {
  identityProfile: { id: string; status: "onboarding" | "active"; locale: "ru" | "en" };
}

export function memberProfileFromNativeBootstrap({ me }: NativeBootstrap): NativeProfile {
  const { profile, onboarding } = me;
  const { id, status, locale, displayName, photoUrl, themePreference, createdAt } = profile;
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

export const nativeVisitSnapshotSchema = v.object({
  streak: number,
  phaseStart: number,
  phaseTarget: number,
  daysToReward: number,
  windowDays: number,
  longestStreak: number,
  rewardAlreadyEarned: v.boolean(),
  completedLadder: v.boolean(),
  isNewDay: v.boolean(),
  segments: v.array(
    v.object({ fromOffset: number, toOffset: number, days: number, filled: v.boolean() }),
  ),
  today: v.string(),
  pendingRitualAchievementCode: nullableText,
  pendingRitual: v.nullable(
    v.object({
      code: v.string(),
      title: v.string(),
      headline: v.string(),
      xpGained: number,
      totalXp: number,
      rankKey: v.string(),
      previousRankKey: v.string(),
      rankTitle: v.optional(v.string()),
      achievementsUnlocked: v.array(
        v.object({ code: v.string(), title: v.string(), xpAwarded: number }),
      ),
    }),
  ),
});

const courseProgress = v.strictObject({
  completedCount: number,
  totalCount: number,
  completedLessonIds: v.array(v.string()),
  resumeLessonId: nullableText,
  percent: number,
});

const seconds = v.nullable(v.pipe(v.number(), v.integer(), v.minValue(1)));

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
  durationSec: seconds,
  remainingSec: seconds,
  durationEstimated: v.boolean(),
  outcomes: v.array(v.string()),
  rating: v.nullable(
    v.strictObject({ average: number, count: v.pipe(v.number(), v.integer(), v.minValue(1)) }),
  ),
  viewContext: v.optional(courseViewContextSchema),
  lessonsPending: v.optional(v.boolean()),
  galleryUrls: v.pipe(v.array(v.pipe(v.string(), v.url())), v.maxLength(8)),
  courseType: v.picklist(["evergreen", "cohort"]),
  cohort: v.nullable(
    v.strictObject({
      number,
      startsAt: nullableText,
      endsAt: nullableText,
      prelearnModuleId: nullableText,
    }),
  ),
});
