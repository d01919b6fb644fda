/* How a streak works, wherever it is explained. */

export const STREAK_RULES_TEXT =
  "Серия — дни практики подряд. За 3, 7, 30, 90 и 180 дней в профиле появляются награды.";
export const STREAK_FREE_MISS_TEXT = "Один раз можно пропустить день — серия сохранится";
