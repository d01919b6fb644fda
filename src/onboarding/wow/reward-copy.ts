/**
 * The first award's Russian wording, readonly to TypeScript by `as const`.
 */
export const REWARD_COPY = {
  eyebrow: "Первая награда",
  line: "День 1 из 7 засчитан",
  action: "Смотреть разбор",
  next: "Дальше",
} as const;
