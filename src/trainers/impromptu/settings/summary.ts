/*
 * Puts the current settings into one line of text. A part whose condition fails leaves false in
 * the list, and the filter drops it before the join, so no stray separators appear.
 */
import { formatShortDuration } from "../modes";
import type { ImpromptuScreenModel } from "../screen/use-screen";

/** "Речь 1 мин · с записью · разбор" */
export function settingsSummary({
  session,
  speakSeconds,
  isRecorded,
}: ImpromptuScreenModel): string {
  const { modeChoice, isAnalysisOn, state } = session;
  const { prepSeconds, researchSeconds } = state.prefs;
  return [
    modeChoice === "prep" && `Подготовка ${formatShortDuration(prepSeconds)}`,
    modeChoice === "research" && `Изучение ${formatShortDuration(researchSeconds)}`,
    `Речь ${formatShortDuration(speakSeconds)}`,
    isRecorded && "с записью",
    isAnalysisOn && "разбор",
  ]
    .filter(Boolean)
    .join(" · ");
}
