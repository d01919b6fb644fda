const LABELS = ["Совсем не понравилось", "Скорее не понравилось", "Нормально", "Хорошо", "Отлично"];

/** What a number of stars says in words. */
export const courseRatingScoreLabel = (score: number | null | undefined): string =>
  LABELS[(score ?? 0) - 1] ?? "Выберите оценку";
