/*
 * Derives the bar's title from the phase and the attempt.
 */
import type { ImpromptuSession } from "../session/session";

/** What the bar over a round says. */
export function roundTitle({ state, analysis, take, isSecondTake }: ImpromptuSession): string {
  // A finished round is numbered once its analysis is ready, by `firstSessionId` on the take; the
  // default phases go by `isSecondTake`.
  switch (state.phase) {
    case "prep":
      return "Экспромт · подготовка";
    case "research":
      return "Экспромт · изучение темы";
    case "done":
      if (!take || analysis.state.status !== "ready") return "Экспромт";
      return take.firstSessionId ? "Экспромт · попытка 2" : "Экспромт · попытка 1";
    default:
      return isSecondTake ? "Экспромт · попытка 2" : "Экспромт";
  }
}
