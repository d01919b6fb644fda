const RUSSIAN = new Intl.NumberFormat("ru-RU", { maximumFractionDigits: 1 });

export const roundToTenth = (value: number) => Math.round(value * 10) / 10;

/** "4,3", and "5" without its zero. */
export const formatTenthsRu = (value: number) => RUSSIAN.format(roundToTenth(value) + 0);

/** "4,3 с", and "5,0 с" with its zero: times stand below each other. */
export const formatSecondsRu = (seconds: number) =>
  `${seconds.toFixed(1).replace(".", ",")}\u00a0с`;
