/** Why an analysis didn't help, in the order in which reasons are shown and sent. */
export const ANALYSIS_RATING_REASONS = {
  generic_advice: "Совет общий",
  wrong_quote: "Цитата не моя",
  off_topic: "Не про то",
  too_long: "Слишком длинно",
  unclear_action: "Непонятно, что делать",
} as const;
export type AnalysisRatingReason = keyof typeof ANALYSIS_RATING_REASONS;

export interface RatingWords {
  question: string;
  yes: string;
  no: string;
  /** Thanks for the reasons, which it is given by their labels. */
  heard?: (labels: readonly string[]) => string;
}

export const ANALYSIS_RATING_WORDS: RatingWords = {
  question: "Разбор помог?",
  yes: "Да",
  no: "Не очень",
  heard: (labels) =>
    labels.length === 0
      ? "Поняли. Этот разбор увидит команда."
      : `Поняли: «${labels.join("; ").toLowerCase()}». Этот разбор увидит команда.`,
};

export const RATING_COPY = {
  group: "Оценка разбора",
  yes: "Полезно",
  no: "Не полезно",
  thanks: "Спасибо, учтём",
  failed: "Ответ не отправился. Попробуйте ещё раз.",
  form: "Что не так с разбором",
  formQuestion: "Что не так?",
  comment: "Или напишите своими словами",
  send: "Отправить",
};
