/** The app's own question, before the system asks. */
export const PUSH_SOFT_ASK_COPY = {
  title: "Напомнить завтра?",
  text: "Одна минута в день держит серию. Пришлём короткое напоминание.",
  yes: "Напомнить",
  no: "Не сейчас",
} as const;
