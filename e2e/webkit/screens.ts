/**
 * The main screen of every feature, as WebKit has to show it: what a member presses from home on,
 * each by the beginning of its name, and words that only that screen has.
 */
export const MAIN_SCREENS: { presses: string[]; shows: string | RegExp; isNew?: true }[] = [
  { presses: ["Начать", "Дальше"], shows: "Подберём ситуации из вашей жизни.", isNew: true },
  { presses: ["Выступление"], shows: "Выпало: " },
  { presses: ["Дикция"], shows: "Выпало: " },
  { presses: ["Экспромт"], shows: "Выпало: " },
  { presses: ["Практика"], shows: "Короткие тренажёры" },
  { presses: ["Практика", "Моя практика"], shows: "Что хочется попробовать?" },
  { presses: ["Курсы", "Продолжить: "], shows: "Содержание" },
  { presses: ["Практика", "Влияние и Отношения"], shows: "На работе: руководитель" },
  { presses: ["Материалы", "Сорок связок для речи"], shows: "3 из 3 стр." },
  { presses: ["Профиль"], shows: "Уровень оратора" },
  { presses: ["Профиль", "Написать в поддержку"], shows: "Новое обращение" },
  { presses: ["Пересказ"], shows: "Выпало: " },
  { presses: ["Словарный запас"], shows: "считаем по списку" },
  { presses: ["Голос и дыхание"], shows: "на 2 и 3 шаге" },
  { presses: ["Самопрезентация"], shows: "Как отвечать" },
  { presses: ["Убеждение"], shows: "Как отвечать" },
  { presses: ["Практика", "AI-наставник"], shows: "секунд живого диалога" },
  { presses: ["Практика", "Живая речь"], shows: "Перед первой записью" },
  { presses: ["Практика", "Лига недели"], shows: "Баллы — за занятия" },
  { presses: ["Практика", "Найти соперника"], shows: "Принимаю правила дуэлей" },
  { presses: ["Уведомления"], shows: "Отметить все прочитанными" },
];
