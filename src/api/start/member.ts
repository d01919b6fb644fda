/*
 * Checks the server's account of a person against a valibot schema, then flattens it into the
 * smaller profile that the app works with. The converter takes the schema's output type, so it
 * relies on values that have already been parsed.
 */
import * as v from "valibot";
import { telegramUserSchema } from "../../core/session/sign-in-answer";
import { normalizeStringChoices } from "../../core/util/quiz-answers";
import { timestamp, uuid } from "../schemas/atoms";

export const THEME_PREFERENCES = ["light", "dark", "system"] as const;
export type ThemePreference = (typeof THEME_PREFERENCES)[number];

/** A person as the server knows them. */
export const memberProfileSchema = v.object({
  profile: v.object({
    id: uuid,
    status: v.picklist(["onboarding", "active", "deleted"]),
    locale: v.picklist(["ru", "en"]),
    createdAt: timestamp,
    themePreference: v.nullish(v.picklist(THEME_PREFERENCES)),
  }),
  telegram: telegramUserSchema,
  onboarding: v.nullable(
    v.object({
      quizVersion: v.string(),
      answers: v.record(v.string(), v.unknown()),
      completedAt: v.nullable(timestamp),
    }),
  ),
});
export type MemberProfile = v.InferOutput<typeof memberProfileSchema>;

/** A person as the app knows them. */
export interface BootstrapProfile {
  /** The phone shell's sign-in may not tell a name. */
  firstName?: string;
  photoUrl?: string;
  /**
   * True for an active status or a filled `completedAt`, so a person still marked "onboarding"
   * counts as done once that time is set.
   */
  onboardingCompleted: boolean;
  onboardingAnswers: Record<string, string | string[]>;
  themePreference: ThemePreference | null;
  createdAt: string | null;
}

export function bootstrapProfileFromMember(member: MemberProfile): BootstrapProfile {
  const { profile, telegram, onboarding } = member;
  // A missing or empty photo leaves its key out altogether, while a missing theme becomes null.
  return {
    firstName: telegram.first_name,
    ...(telegram.photo_url && { photoUrl: telegram.photo_url }),
    onboardingCompleted: profile.status === "active" || Boolean(onboarding?.completedAt),
    onboardingAnswers: normalizeStringChoices(onboarding?.answers),
    themePreference: profile.themePreference ?? null,
    createdAt: profile.createdAt,
  };
}
