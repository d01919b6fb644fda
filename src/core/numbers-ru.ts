/* Numbers as people write them. */

/** Made with its first use, like the formats of dates. */
let tenths: Intl.NumberFormat | undefined;

export const roundToTenth = (value: number) => Math.round(value * 10) / 10;

/** "4,3", and "5" without its zero. */
export function formatTenthsRu(value: number): string {
  tenths ??= new Intl.NumberFormat("ru-RU", { maximumFractionDigits: 1 });
  return tenths.format(roundToTenth(value) + 0);
}

/** "4,3 с", and "5,0 с" with its zero: times stand below each other. */
export const formatSecondsRu = (seconds: number) =>
  `${seconds.toFixed(1).replace(".", ",")}\u00a0с`;

/** "+4", "−7", "0"; empty where there is nothing to compare with. */
export function signedDeltaText(delta: number | null | undefined): string {
  if (delta == null) return "";
  if (delta === 0) return "0";
  return delta > 0 ? `+${delta}` : `−${-delta}`;
}

/** "1 мин 15 с" */
export function formatElapsed(seconds = 0): string {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.round(seconds)) : 0;
  const [minutes, rest] = [Math.floor(whole / 60), whole % 60];
  if (minutes === 0) return `${rest} с`;
  return rest === 0 ? `${minutes} мин` : `${minutes} мин ${rest} с`;
}
