const RUSSIAN = new Intl.NumberFormat("ru-RU", { maximumFractionDigits: 1 });

export const roundToTenth = (value: number) => Math.round(value * 10) / 10;

/** "4,3", and "5" without its zero. */
export const formatTenthsRu = (value: number) => RUSSIAN.format(roundToTenth(value) + 0);
