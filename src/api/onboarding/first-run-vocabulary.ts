import { WEEK_GOAL_OPTIONS } from "../trainers/trainer-constants";

/** The answers that the onboarding quiz starts with. */
export const DEFAULT_ONBOARDING_ANSWERS = {
  goal: "work",
  friction: "structure",
  format: "voice",
  pace: "5",
} as const;

/** The ways to rephrase a first take, as `SpeechVariants` names them. */
export const T10_VARIANT_IDS = ["direct", "strengthFirst", "withExample"] as const;
export type T10VariantId = (typeof T10_VARIANT_IDS)[number];

/** How the second take compares with the first, and what the speaker guesses. */
export const T10_GUESS_KEYS = ["better", "same", "worse"] as const;
export type T10GuessKey = (typeof T10_GUESS_KEYS)[number];

/** Days a week to practise. */
export const T10_WEEK_DAY_VALUES = WEEK_GOAL_OPTIONS.map((days) => `${days}` as const);
export type T10WeekDayValue = (typeof T10_WEEK_DAY_VALUES)[number];

/** What people want to speak better for. */
export const T10_SITUATION_KEYS = ["job", "talk", "deal", "boss", "new", "self"] as const;
export type T10SituationKey = (typeof T10_SITUATION_KEYS)[number];

export const T10_SITUATION_TITLES: Record<T10SituationKey, string> = {
  job: "Собеседование",
  talk: "Выступление",
  deal: "Переговоры и продажи",
  boss: "Разговор с руководителем",
  new: "Новые знакомства",
  self: "Для себя",
};
