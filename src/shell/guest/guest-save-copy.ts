/**
 * Holds the Russian words that the sign-in sheets, buttons and form share. leadIphone leaves out
 * Telegram and is chosen where appleStoreRulesApply() is true. The 30 days in laterNote are plain
 * text and set no limit by themselves.
 */
export const GUEST_SAVE_COPY = {
  title: "Сохраните первый день",
  lead: "Войдите, чтобы серия и разборы были на всех устройствах и в Telegram.",
  leadIphone: "Войдите, чтобы серия и разборы были на всех ваших устройствах.",
  apple: "Войти с Apple",
  busy: "Входим…",
  google: "Войти с Google",
  telegram: "Войти через Telegram",
  telegramWaiting: "Подтвердите вход в Telegram",
  later: "Позже",
  cancel: "Отменить",
  laterNote: "Можно позже: разбор и первый день подождут вас 30 дней.",
  review: "Вход для проверки",
  failed: "Не получилось войти. Попробуйте ещё раз.",
  timedOut: "Вход не завершился. Проверьте связь и попробуйте ещё раз — первый день ждёт вас.",
} as const;

export const APPLE_SLOW_COPY = {
  text: "Не открывается окно Apple?",
  retry: "Попробовать ещё раз",
} as const;
