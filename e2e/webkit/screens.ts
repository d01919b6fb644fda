interface MainScreen {
  /** What a member presses from home on, each by the beginning of its name. */
  presses: string[];
  /** Words that only this screen has. */
  shows: string;
  /** Those of the classic preset, where they differ; null where it lacks the screen. */
  classic?: string | null;
  /** For somebody who has just come. */
  isNew?: true;
  /** The phone shell has no such screen. */
  notInShell?: true;
  /** The newest preset has another screen on the way back. */
  comesFrom?: string;
}

/** The main screen of every feature. */
export const MAIN_SCREENS: MainScreen[] = [
  { presses: ["Начать", "Дальше"], shows: "Подберём ситуации из вашей жизни.", isNew: true },
  { presses: ["Выступление"], shows: "Выпало: ", classic: "Как хотите заниматься?" },
  { presses: ["Дикция"], shows: "Выпало: ", classic: "Как хотите заниматься?" },
  { presses: ["Экспромт"], shows: "Выпало: ", classic: "Как хотите заниматься?" },
  { presses: ["Практика"], shows: "Короткие тренажёры" },
  { presses: ["Практика", "Моя практика"], shows: "Что хочется попробовать?", notInShell: true },
  { presses: ["Курсы", "Слово на совещании"], shows: "Содержание" },
  { presses: ["Практика", "Влияние и Отношения"], shows: "На работе: руководитель", classic: null },
  { presses: ["Материалы", "Сорок связок для речи"], shows: "3 из 3 стр." },
  { presses: ["Профиль"], shows: "Уровень оратора", classic: "Ваша неделя" },
  {
    presses: ["Профиль", "Написать в поддержку"],
    shows: "Новое обращение",
    classic: "Поддержка рядом",
    comesFrom: "Частые вопросы",
  },
  { presses: ["Пересказ"], shows: "Выпало: ", classic: null },
  { presses: ["Словарный запас"], shows: "считаем по списку", classic: null },
  { presses: ["Голос и дыхание"], shows: "на 2 и 3 шаге", classic: "Как хотите заниматься?" },
  { presses: ["Самопрезентация"], shows: "Как отвечать", classic: "Как хотите заниматься?" },
  { presses: ["Убеждение"], shows: "Как отвечать", classic: "Как хотите заниматься?" },
  { presses: ["Практика", "AI-наставник"], shows: "Голосовой наставник", classic: null },
  { presses: ["Практика", "Живая речь"], shows: "Перед первой записью", classic: null },
  { presses: ["Практика", "Лига недели"], shows: "Правила лиги и дуэлей", classic: null },
  { presses: ["Практика", "Найти соперника"], shows: "Принимаю правила дуэлей", classic: null },
  { presses: ["Уведомления"], shows: "Отметить все прочитанными", classic: "Вы с нами" },
];
