/**
 * Gives the shape of a quiz question and the four questions built into the app. The option ids are
 * what answers carry on into `onboarding.ts`: the goal picks the focus, the friction picks the
 * first step, and the pace goes straight into the text as a number of minutes. An id changed here
 * therefore has to change there too, or the trajectory falls back to its defaults; labels and
 * hints play no part in that.
 */
interface QuizOption {
  id: string;
  label: string;
  hint: string;
}

export interface QuizQuestion {
  /**
   * The key under which the answer is stored in `QuizAnswers`, so it has to be unique within a
   * quiz.
   */
  id: string;
  /**
   * Empty, like `subtitle`, when the server's question has none.
   */
  eyebrow: string;
  title: string;
  subtitle: string;
  /**
   * Decides which of the fields below apply.
   */
  kind: "single" | "multi" | "text";
  /** For "multi" alone. */
  minSelected?: number;
  maxSelected?: number;
  /** For "text" alone. */
  placeholder?: string;
  /**
   * Empty for "text". A choice question from the server that has no usable option is left out of
   * the quiz.
   */
  options: QuizOption[];
}

/** The quiz of the first run, when the server offers none of its own. */
export const DEFAULT_QUIZ_QUESTIONS: QuizQuestion[] = [
  {
    id: "goal",
    eyebrow: "Фокус",
    title: "Где уверенность нужна сильнее всего?",
    subtitle: "Выберем одну точку приложения усилий — без лишней теории.",
    kind: "single",
    options: [
      { id: "work", label: "Рабочие разговоры", hint: "Встречи, обратная связь, переговоры" },
      { id: "public", label: "Выступления", hint: "Презентации, защита идей, камера" },
      { id: "personal", label: "Личное общение", hint: "Границы, просьбы, сложные темы" },
      { id: "blog", label: "Ведение блога", hint: "Камера, эфиры, сторис" },
    ],
  },
  {
    id: "friction",
    eyebrow: "Препятствие",
    title: "Что чаще всего мешает сказать главное?",
    subtitle: "Это определит тип упражнений в вашей траектории.",
    kind: "single",
    options: [
      { id: "structure", label: "Теряю структуру", hint: "Мысль есть, но звучит запутанно" },
      { id: "tension", label: "Волнуюсь и зажимаюсь", hint: "Голос и темп меняются под давлением" },
      { id: "words", label: "Не нахожу точных слов", hint: "Хочу говорить короче и убедительнее" },
    ],
  },
  {
    id: "format",
    eyebrow: "Ритм",
    title: "Как вам удобнее тренироваться?",
    subtitle: "Практика будет короткой — выберите комфортный способ.",
    kind: "single",
    options: [
      { id: "voice", label: "Голосом", hint: "Произносить ответы и слышать прогресс" },
      { id: "mixed", label: "Голосом и текстом", hint: "Чередовать форматы по ситуации" },
      { id: "text", label: "Пока текстом", hint: "Начать мягко и подключить голос позже" },
    ],
  },
  {
    id: "pace",
    eyebrow: "Темп",
    title: "Сколько времени реально найдётся в день?",
    subtitle: "Лучше стабильные пять минут, чем редкий идеальный час.",
    kind: "single",
    options: [
      { id: "5", label: "5 минут", hint: "Одна точечная практика" },
      { id: "10", label: "10 минут", hint: "Практика и короткий разбор" },
      { id: "15", label: "15 минут", hint: "Расширенная тренировка" },
    ],
  },
];
