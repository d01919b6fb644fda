import type { CSSProperties } from "react";
import type { CriterionKey } from "../../api/schemas/criteria";
import { NEAR_SCORE, TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { clamp } from "../../core/util/clamp";

export interface TargetCriterion {
  key: CriterionKey;
  label: string;
  definition: string;
}

/** In the order in which scores are shown everywhere. */
export const TARGET_CRITERIA: readonly [TargetCriterion, ...TargetCriterion[]] = [
  {
    key: "goalFit",
    label: "Цель",
    definition: "Насколько ответ ведёт к заявленной цели ситуации.",
  },
  {
    key: "clarity",
    label: "Ясность",
    definition: "Насколько мысль звучит понятно с первого раза.",
  },
  {
    key: "structure",
    label: "Структура",
    definition: "Есть ли начало, середина и вывод без скачков.",
  },
  {
    key: "specificity",
    label: "Конкретика",
    definition: "Есть ли факты, примеры и конкретный следующий шаг.",
  },
  {
    key: "vocabulary",
    label: "Словарь",
    definition: "Точность и уместность формулировок под ситуацию.",
  },
];

export type TargetBand = "in" | "near" | "low";

const BAND_LABELS: Readonly<Record<TargetBand, string>> = {
  in: "В цели",
  near: "Близко к цели",
  low: "Нужно усилить",
};

export function targetBand(score: number): TargetBand {
  if (score >= TARGET_SCORE) return "in";
  return score >= NEAR_SCORE ? "near" : "low";
}

export const targetBandLabel = (score: number) => BAND_LABELS[targetBand(score)];

/** A score as it is shown: whole, and from 0 to 100 whatever was stored. */
export const shownScore = (score: number) => clamp(Math.round(score), 0, 100);

/** For the style of a score's bar: its length, and the mark where "good" begins. */
export const scoreBarStyle = (score: number) =>
  ({ "--v": `${shownScore(score)}%`, "--good": `${TARGET_SCORE}%` }) as CSSProperties;
