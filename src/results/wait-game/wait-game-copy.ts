/**
 * Gathers the Russian interface texts of the wait game as read-only literals.
 */
export const WAIT_GAME_COPY = {
  title: "Поймай слово-паразит",
  rules: "Лопайте облачка со словами-паразитами.",
  cleanRule: "Золотые слова не трогайте.",
  cleanWord: "Это чистое слово — его оставляем",
  hide: "Скрыть игру",
  ready: "Разбор готов",
  open: "Смотреть",
  openPaused: "Смотреть разбор",
} as const;
