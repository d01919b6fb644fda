import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from "react";
import { invalidateCache, onPracticeSaved } from "./api/cache";
import { unanswered } from "./api/server-busy";
import { timeLimit } from "./api/wall-clock";
import { moscowDayKey } from "./app-day";
import { onServerTimeCorrected } from "./server-time";
import { createStore } from "./store";
import { onReturn } from "./util/on-return";

/*
 * People leave a page open over a take, a gap in the line, or a night. What it shows is out of date then,
 * and whoever shows a figure loads it again.
 */

/** Pages look at the clock each at its own moment, so that they don't all ask in the day's first second. */
const LOOK_EVERY_MS = 60_000;

/** Calls when a new day of practice has begun, as soon as the page is in sight. */
export function onNewDay(listener: () => void): () => void {
  let day = moscowDayKey();
  function look() {
    const today = moscowDayKey();
    if (document.hidden || today === day) return;
    day = today;
    listener();
  }
  const timer = setInterval(look, LOOK_EVERY_MS);
  const stops = [onReturn(look), onServerTimeCorrected(look)];
  return () => {
    clearInterval(timer);
    for (const stop of stops) stop();
  };
}

/**
 * In a lift or a tunnel the line is gone for a moment: what was heard before is still fresh, and nobody
 * asks again unless an answer is missing.
 */
const GAP_MS = 10_000;

const news = createStore(0);

/** For what changes figures by itself. Whoever tells has dropped the answers that it changes. */
export const tellNews = () => news.set(news.get() + 1);

/** What happens while nobody looks is told once, when the page is back in sight. */
function watch(): () => void {
  let isOwed = false;
  function tell() {
    isOwed = document.hidden;
    if (!isOwed) tellNews();
  }
  // A page that was opened without a line hasn't seen it go.
  let wasLongGap = () => true;
  let knownLost = unanswered.lost;
  const goOffline = () => {
    wasLongGap = timeLimit(GAP_MS);
  };
  const goOnline = () => {
    const isLong = wasLongGap();
    const isMissing = unanswered.awaited > 0 || unanswered.lost > knownLost;
    knownLost = unanswered.lost;
    if (isLong) invalidateCache();
    if (isLong || isMissing) tell();
  };
  window.addEventListener("offline", goOffline);
  window.addEventListener("online", goOnline);
  const stops = [onPracticeSaved(tell), onNewDay(tell), onReturn(() => isOwed && tell())];
  return () => {
    window.removeEventListener("offline", goOffline);
    window.removeEventListener("online", goOnline);
    for (const stop of stops) stop();
  };
}

let readers = 0;
let stopWatching = () => {};

function subscribe(listener: () => void): () => void {
  const forget = news.subscribe(listener);
  if (readers === 0) stopWatching = watch();
  readers += 1;
  return () => {
    forget();
    readers -= 1;
    if (readers === 0) stopWatching();
  };
}

/**
 * Grows when practice was saved, when the line is back, and on a new day of practice. It belongs into the
 * reason of whatever loads a figure, and a load that fails leaves what was known:
 *
 *     useLoad(token, `${token} ${useNews()}`, () => getStats(token), (end) => {
 *       if (end.stage === "ready") setStats(end.data);
 *     });
 */
export const useNews = (): number => useSyncExternalStore(subscribe, news.get);

/**
 * For what a day uses up: loads it anew once the day has changed, also in a screen that stayed open. One
 * that fails is tried again with the next news.
 */
export function useNewDay(load: () => Promise<unknown>): void {
  const news = useNews();
  const day = useRef(moscowDayKey());
  const loadOnNewDay = useEffectEvent(async () => {
    const today = moscowDayKey();
    if (today === day.current) return;
    await load();
    day.current = today;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: news are the reason to look
  useEffect(() => void loadOnNewDay().catch(() => {}), [news]);
}
