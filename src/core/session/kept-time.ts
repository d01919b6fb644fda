import { DAY_MS } from "../app-day";
import { serverNow } from "../server-time";

/*
 * How long something waits on the device that lies nowhere else (see `data-owner.ts`). The page's steady
 * clock stands still while a phone sleeps, so until the next answer `serverNow` may lie a day behind;
 * the phone's own clock may be wrong either way.
 */

/** So long at most: the voice of somebody who doesn't come back must not stay for good. */
export const KEPT_FOR_MS = 7 * DAY_MS;

/** With the later of both clocks, so that nothing ends before its time. */
export const keptAtNow = () => Math.max(serverNow(), Date.now());

/**
 * What a stamp counts for now: null once its time is over. One that lies ahead was made while the
 * clock was wrong, and its time begins anew: store what this gives.
 */
export function readKeptAt(keptAt: number): number | null {
  const latest = keptAtNow();
  if (keptAt > latest) return latest;
  const ageMs = Math.min(serverNow(), Date.now()) - keptAt;
  return ageMs > KEPT_FOR_MS ? null : keptAt;
}
