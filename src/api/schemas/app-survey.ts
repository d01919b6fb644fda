/*
 * Describes the server's answers around the app survey and the choices that it offers. The
 * eligibility answer says whether to ask; the stars pick a set through surveyChoiceSet, 3 leading
 * to blockers and 4 to favorite, and the choices in it get their texts from SURVEY_CHOICE_LABELS.
 * The answer objects are strict, so one with a field not listed here is refused whole.
 */
import * as v from "valibot";
import { count, timestamp, uuid } from "./atoms";

export const appSurveyEligibilitySchema = v.strictObject({
  surveyKey: v.literal("app_v1"),
  launchNumber: count,
  eligible: v.boolean(),
  reason: v.picklist([
    "feature_disabled",
    "not_counted",
    "completed",
    "opted_out",
    "max_impressions",
    "snoozed",
    "shown_this_launch",
    "too_few_launches",
    "eligible",
  ]),
  /** How long the app must have been in front before it asks. */
  minForegroundSeconds: count,
});
export type AppSurveyEligibility = v.InferOutput<typeof appSurveyEligibilitySchema>;

/**
 * The moment may be null, but its key has to be there.
 */
export const appSurveyDismissResponseSchema = v.strictObject({
  ok: v.literal(true),
  eligibleAgainAt: v.nullable(timestamp),
});
export type AppSurveyDismissResponse = v.InferOutput<typeof appSurveyDismissResponseSchema>;

export const appSurveySubmitResponseSchema = v.strictObject({
  status: v.picklist(["created", "already_submitted"]),
  responseId: uuid,
});
export type AppSurveySubmitResponse = v.InferOutput<typeof appSurveySubmitResponseSchema>;

/** What gets in the way, and what people like. */
export const SURVEY_CHOICES = {
  blockers: ["confusing", "no_time", "not_for_me", "bugs", "other"],
  favorite: ["practice", "trainers", "courses", "ai_review", "materials", "other"],
} as const;
export type SurveyChoiceSet = keyof typeof SURVEY_CHOICES;
/**
 * The union of both sets; "other" is in both and counts once.
 */
export type SurveyChoice = (typeof SURVEY_CHOICES)[SurveyChoiceSet][number];

/**
 * The Record type makes a choice without a label a type error.
 */
export const SURVEY_CHOICE_LABELS: Record<SurveyChoice, string> = {
  confusing: "Сложно разобраться",
  no_time: "Не хватает времени",
  not_for_me: "Нет того, что мне нужно",
  bugs: "Что-то работает с ошибками",
  practice: "Ежедневная практика",
  trainers: "Тренажёры",
  courses: "Курсы",
  ai_review: "Разбор речи",
  materials: "Материалы",
  other: "Другое",
};

/** What to ask after so many stars. */
export const surveyChoiceSet = (score: number): SurveyChoiceSet =>
  score <= 3 ? "blockers" : "favorite";
