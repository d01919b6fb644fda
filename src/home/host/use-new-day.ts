import { useEffect, useEffectEvent, useReducer, useRef, useState } from "react";
import { maybeInvalidateOnDayChange } from "../../core/api/cache";
import { moscowDayKey } from "../../core/app-day";
import { useAction } from "../../core/session/use-action";
import { onReturn } from "../../core/util/on-return";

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

/** Somebody comes back after a night: what home shows is yesterday's. */
export function useNewDay({
  token,
  isPaused,
  onRefreshPractice,
}: NewDayOptions): PracticeRefresh & { newDays: number } {
  const day = useRef(moscowDayKey());
  const [newDays, countNewDay] = useReducer((count: number) => count + 1, 0);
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
    day.current = today;
    maybeInvalidateOnDayChange(); // unless the root was first
    countNewDay();
    void run();
  });
  useEffect(() => {
    if (isPaused) return undefined;
    look();
    return onReturn(() => look());
  }, [isPaused]);

  return {
    /** Grows with every day that begins: a reason to load everything anew. */
    newDays,
    hasFailed,
    isRunning: refreshing.stage === "running",
    again: () => void (isPaused || run()),
  };
}
