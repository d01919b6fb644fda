import { msUntilDayBoundary } from "../../core/app-day";
import { serverNow } from "../../core/server-time";
import { useClock } from "../../core/util/use-clock";
import { formatTimeLeft, HOME_STREAK_COPY } from "../copy";

const TICK_MS = 30_000;

interface StreakCountdownProps {
  /** It goes on counting. */
  live: boolean;
  /** The time alone, without its sentence. */
  short?: boolean;
}

/** How long the app day still lasts. */
export function StreakCountdown({ live, short = false }: StreakCountdownProps) {
  useClock(TICK_MS, live);
  const ms = msUntilDayBoundary(new Date(serverNow()));
  return short ? formatTimeLeft(ms) : HOME_STREAK_COPY.left(ms);
}
