/** Nobody looks at a list for longer than this without a return to it. */
const WINDOW_MS = 120_000;
const LOOK_MS = 4000;
const LONGEST_WAIT_MS = 30_000;
const MOST_STEPS = 3;
/** A return to the page comes as more than one event. */
const JUST_LOOKED_MS = 750;

/** "pending": something is still being made. "failed": it may be better the next time. */
export type Look = "pending" | "settled" | "failed";

interface Follower {
  look(): Promise<Look>;
  /** The looking has stopped for a while, or goes on. */
  onPause(isPaused: boolean): void;
}

/** Looks again and again while something is pending and the page is seen. Returns the way to stop. */
export function followWhilePending({ look, onPause }: Follower): () => void {
  const listeners = new AbortController();
  const { signal } = listeners;
  let windowEnd = Date.now() + WINDOW_MS;
  let lastLook = 0;
  let failures = 0;
  let isPending = false;
  let isLooking = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function lookNow() {
    clearTimeout(timer);
    if (document.hidden || isLooking) return;
    if (Date.now() >= windowEnd) {
      onPause(true);
      return;
    }
    isLooking = true;
    lastLook = Date.now();
    const outcome = await look();
    isLooking = false;
    if (signal.aborted) return;
    failures = outcome === "failed" ? Math.min(MOST_STEPS, failures + 1) : 0;
    isPending = outcome !== "settled";
    lookLater();
  }

  function lookLater() {
    clearTimeout(timer);
    if (!isPending || document.hidden) return;
    const leftMs = windowEnd - Date.now();
    if (leftMs <= 0) {
      onPause(true);
      return;
    }
    const waitMs = Math.min(LONGEST_WAIT_MS, LOOK_MS * 2 ** failures, leftMs);
    timer = setTimeout(() => void lookNow(), waitMs);
  }

  function comeBack() {
    if (document.hidden) {
      clearTimeout(timer);
      return;
    }
    if (isLooking) return;
    windowEnd = Date.now() + WINDOW_MS;
    onPause(false);
    if (Date.now() - lastLook < JUST_LOOKED_MS) lookLater();
    else void lookNow();
  }

  document.addEventListener("visibilitychange", comeBack, { signal });
  window.addEventListener("pageshow", comeBack, { signal });
  void lookNow();
  return () => {
    listeners.abort();
    clearTimeout(timer);
  };
}
