/* What an analysis looks like, for those who have had none. */

export const AI_SAMPLE_ANALYSIS = {
  score: 64,
  headline: "Мысль понятна, не хватает примера",
  strength: "Ясный тезис в первой фразе.",
  advice: "Добавьте один пример: что вы сделали и что изменилось после этого.",
  scores: { goalFit: 70, clarity: 68, structure: 58, specificity: 52, vocabulary: 72 },
  transcript:
    "Я считаю, что умение спокойно говорить «нет» — это навык. Когда я отказываю и объясняю причину, меня лучше понимают. Этому можно научиться.",
} as const;

export const AI_SAMPLE_COPY = {
  link: "Посмотреть пример разбора",
  badge: "Пример",
  title: "Пример разбора",
  note: "Это пример. После записи здесь будут ваш балл и совет.",
  close: "Понятно, записать свою",
  transcript: "Что сказал человек",
} as const;
