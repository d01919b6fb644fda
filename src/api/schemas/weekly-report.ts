/*
 * Describes the summary of one week of practice. The best criterion, the best quote and the next
 * focus can be null independently of each other, so a reader has to cope with any mix of them.
 */
import * as v from "valibot";
import { NEXT_FOCUS_TRAINER_IDS } from "../trainers/trainer-constants";
import { count, dayKey, positive, text, whole } from "./atoms";
import { CRITERION_KEYS } from "./criteria";
import { goalDays } from "./progress";

/**
 * `bestCriterion` and `nextFocus` are null as a whole or complete: a key never comes without its
 * delta, nor a criterion without its trainer.
 */
export const weeklyReportSchema = v.object({
  weekStart: dayKey,
  minutes: count,
  practicedDays: whole(0, 7),
  goalDays,
  bestCriterion: v.nullable(
    v.object({
      key: v.picklist(CRITERION_KEYS),
      delta: positive,
    }),
  ),
  bestQuote: v.nullable(text(1, 140)),
  nextFocus: v.nullable(
    v.object({
      criterion: v.picklist(CRITERION_KEYS),
      trainerId: v.picklist(NEXT_FOCUS_TRAINER_IDS),
    }),
  ),
});
export type WeeklyReport = v.InferOutput<typeof weeklyReportSchema>;
