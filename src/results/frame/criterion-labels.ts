import type { CriterionKey } from "../../api/schemas/criteria";

/** Plainer than the criteria's own names: here they name the one thing to work on. */
export const RESULT_CRITERION_LABELS: Readonly<Record<CriterionKey, string>> = {
  goalFit: "По делу",
  clarity: "Ясность",
  structure: "Структура",
  specificity: "Примеры",
  vocabulary: "Точные слова",
};
