/*
 * Names the band that a score falls into and words its distance from the target, both resting on
 * `targetBand`.
 */
import { TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { pluralRu } from "../../core/plural-ru";
import { type TargetBand, targetBand } from "../../voice/feedback/criteria";

const LABELS: Readonly<Record<TargetBand, string>> = {
  in: "Хорошо",
  near: "Почти у цели",
  low: "Есть куда расти",
};

export const resultBandKey: (score: number) => TargetBand = targetBand;
export const resultBandLabel = (score: number) => LABELS[targetBand(score)];

/** How far it is to the next band. */
export function resultScaleLine(score: number): string {
  // Printed for the near band only: with a target of 70, a score of 59 leaves 11, and `pluralRu`
  // picks "баллов".
  const left = TARGET_SCORE - score;
  switch (targetBand(score)) {
    case "in":
      return `из 100 · хорошо от ${TARGET_SCORE}`;
    case "near":
      return `из 100 · до «хорошо» ${left} ${pluralRu(left, "балл", "балла", "баллов")}`;
    case "low":
      return "из 100 · начните с главного ниже";
  }
}
