import { createContext, useContext, useEffect, useEffectEvent, useRef, useState } from "react";
import { invalidateCache, onPracticeSaved } from "./api/cache";
import { unanswered } from "./api/server-busy";
import { timeLimit } from "./api/wall-clock";
import { moscowDayKey } from "./app-day";
import { onServerTimeCorrected } from "./server-time";
import { createStore, type Store, useStore } from "./store";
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

/** The same for what is out of sight, which must not hold up what is in sight. */
const lateNews = createStore(0);

/** On a good line, what is in sight has its answers by then. */
const TURN_MS = 4000;

function passOnLate(): () => void {
  let timer: ReturnType<typeof setInterval> | undefined;
  const stop = () => clearInterval(timer);
  const forget = news.subscribe(() => {
    stop();
    timer = setInterval(() => {
      if (document.hidden || unanswered.awaited > 0) return;
      stop();
      lateNews.set(news.get());
    }, TURN_MS);
  });
  return () => {
    forget();
    stop();
  };
}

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
  const stops = [
    onPracticeSaved(tell),
    onNewDay(tell),
    onReturn(() => isOwed && tell()),
    passOnLate(),
  ];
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
export const useNews = (): number => useStore(useContext(NewsSource));

/** Where `useNews` hears of them: within what stays mounted when it is left, from `useNewsInTurn`. */
export const NewsSource = createContext<Omit<Store<number>, "set">>({ get: news.get, subscribe });

/**
 * For what stays mounted when it is left. Out of sight it hears the news after everybody else has got their
 * answers, and several at once; when it is opened before that, immediately.
 */
export function useNewsInTurn(isInSight: boolean) {
  const told = useNews();
  const isItsTurn = useStore(lateNews) === told;
  const [heard] = useState(() => createStore(told));
  useEffect(() => {
    if (isInSight || isItsTurn) heard.set(told);
  }, [heard, told, isInSight, isItsTurn]);
  return heard;
}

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
