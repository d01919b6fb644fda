/*
 * Remembers a Moscow day, at first that of the first render, and has today's practice loaded anew
 * when the day has changed and the page is visible. A failed load is kept as a flag, so that it
 * can be repeated when the connection is back or through `again`.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { moscowDayKey } from "../../core/app-day";
import { onNewDay } from "../../core/news";
import { useAction } from "../../core/session/use-action";
import { useWhenOnline } from "../../core/util/use-when-online";

/** How the loading of today's practice goes. */
export interface PracticeRefresh {
  hasFailed: boolean;
  isRunning: boolean;
  again: () => void;
}

interface NewDayOptions {
  token: string;
  isPaused: boolean;
  onRefreshPractice: () => Promise<void>;
}

/** Somebody comes back after a night: the practice that home offers is yesterday's. */
export function useNewDay({ token, isPaused, onRefreshPractice }: NewDayOptions): PracticeRefresh {
  const day = useRef(moscowDayKey());
  const [hasFailed, setFailed] = useState(false);
  const [refreshing, run] = useAction(token, async () => {
    const isFresh = await onRefreshPractice().then(
      () => true,
      () => false,
    );
    setFailed(!isFresh);
  });

  const look = useEffectEvent(() => {
    const today = moscowDayKey();
    if (document.hidden || today === day.current) return;
    // Noted before the load, so a second look on the same day doesn't start another.
    day.current = today;
    void run();
  });
  useEffect(() => {
    if (isPaused) return undefined;
    // Catches a day that changed during the pause, when nothing was listening.
    look();
    return onNewDay(() => look());
  }, [isPaused]);

  useWhenOnline(hasFailed && !isPaused, () => void run());

  return {
    hasFailed,
    isRunning: refreshing.stage === "running",
    again: () => void (isPaused || run()),
  };
}
