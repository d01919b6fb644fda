/**
 * Words a measured analysis time as one short line.
 */
const TENTHS = new Intl.NumberFormat("ru-RU", {
  minimumFractionDigits: 1,
  maximumFractionDigits: 1,
});

/** "Разбор за 4,2 с"; null when nobody measured it. */
export function analysisTimeLine(analysisMs: number | null | undefined): string | null {
  if (!Number.isFinite(analysisMs) || !analysisMs || analysisMs <= 0) return null;
  const seconds = analysisMs / 1000;
  // The unrounded seconds choose the form: 9960 ms is 9.96 and reads "10,0", while 12 600 ms reads
  // "13".
  const shown = seconds < 10 ? TENTHS.format(seconds) : Math.round(seconds);
  return `Разбор за ${shown} с`;
}
