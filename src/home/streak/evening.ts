import type { PracticeProgress } from "../../api/schemas/progress";
import {
  DAY_BEGINS_HOUR,
  MOSCOW_AHEAD_HOURS,
  moscowDayKey,
  msUntilDayBoundary,
  msUntilMoscowHour,
} from "../../core/app-day";
import { onServerTimeCorrected, serverNow } from "../../core/server-time";

/* From eight in the evening until the app day ends at five, a streak without today's practice is at risk. */

const EVENING_HOUR = 20;

export interface EveningState {
  /** The app day. */
  dayKey: string;
  evening: boolean;
}

export const moscowHour = (instant: Date) => (instant.getUTCHours() + MOSCOW_AHEAD_HOURS) % 24;

function isStreakEvening(instant: Date): boolean {
  const hour = moscowHour(instant);
  return hour >= EVENING_HOUR || hour < DAY_BEGINS_HOUR;
}

const msUntilEveningBoundary = (instant: Date) =>
  Math.min(msUntilMoscowHour(instant, EVENING_HOUR), msUntilDayBoundary(instant));

export const eveningStateAt = (instant: Date): EveningState => ({
  dayKey: moscowDayKey(instant),
  evening: isStreakEvening(instant),
});

/** Tells at once, at every change, and whenever the page comes back from behind; out of sight nothing. */
export function watchEveningState(
  listener: (state: EveningState) => void,
  page: Document,
): () => void {
  let timer: ReturnType<typeof setTimeout>;

  function tell() {
    const now = new Date(serverNow());
    clearTimeout(timer);
    // A second late, so that no clock that runs ahead wakes it before the hour.
    timer = setTimeout(tellIfVisible, msUntilEveningBoundary(now) + 1000);
    listener(eveningStateAt(now));
  }
  function tellIfVisible() {
    if (page.visibilityState === "visible") tell();
  }

  tell();
  page.addEventListener("visibilitychange", tellIfVisible);
  // After a night's sleep the page takes it for yesterday until the next answer.
  const stop = onServerTimeCorrected(tellIfVisible);
  return () => {
    stop();
    clearTimeout(timer);
    page.removeEventListener("visibilitychange", tellIfVisible);
  };
}

/** A streak that ends tonight, unless somebody practises. */
export interface EveningThreat {
  streak: number;
  /** Until the app day ends. */
  msLeft: number;
  /** The streak would forgive it. */
  freeMiss: boolean;
}

interface EveningThreatOptions {
  progress: PracticeProgress | null;
  practicedToday: boolean;
  now: Date;
}

export function eveningThreat({
  progress,
  practicedToday,
  now,
}: EveningThreatOptions): EveningThreat | null {
  if (!progress || practicedToday || progress.streak.current <= 0 || !isStreakEvening(now)) {
    return null;
  }
  const { current, freeMissRemaining } = progress.streak;
  return { streak: current, msLeft: msUntilDayBoundary(now), freeMiss: freeMissRemaining > 0 };
}
