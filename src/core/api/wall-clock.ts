/**
 * Tells how many milliseconds have gone by. The page's own clock may stand still in the background, and
 * the phone's may be set back: whichever is ahead counts.
 */
export function stopwatch(): () => number {
  const wallStartMs = Date.now();
  const pageStartMs = performance.now();
  return () => Math.max(Date.now() - wallStartMs, performance.now() - pageStartMs);
}

/** Tells whether so much time has gone by. */
export function timeLimit(limitMs: number): () => boolean {
  const passedMs = stopwatch();
  return () => passedMs() >= limitMs;
}

/**
 * Waits until a moment has come by the wall clock. Phones stop the timers of a page in the
 * background, so a plain time-out fires minutes late or never; this one looks at the clock again as
 * soon as the page is back.
 */
export function waitUntil(deadlineMs: number, periodMs = 120, signal?: AbortSignal): Promise<void> {
  const isOver = timeLimit(deadlineMs - Date.now());
  return new Promise((resolve, reject) => {
    const look = () => {
      if (signal?.aborted) reject(new DOMException("Aborted", "AbortError"));
      else if (isOver()) resolve();
      else return;
      stop();
      clearTimeout(timer);
      signal?.removeEventListener("abort", look);
    };
    const stop = onEveryMoment(periodMs, look);
    const timer = setTimeout(look, deadlineMs - Date.now());
    signal?.addEventListener("abort", look);
    look();
  });
}

/** What the promise gives, unless the deadline passes first. */
export async function withDeadline<T>(
  promise: Promise<T>,
  deadlineMs: number,
  periodMs = 120,
): Promise<{ timedOut: false; value: T } | { timedOut: true }> {
  const wait = new AbortController();
  const inTime = promise.then((value) => ({ timedOut: false, value }) as const);
  const late = waitUntil(deadlineMs, periodMs, wait.signal).then(
    () => ({ timedOut: true }) as const,
  );
  try {
    return await Promise.race([inTime, late]);
  } finally {
    wait.abort();
  }
}

/** Calls again and again, and at once when the page comes to the front, until told to stop. */
function onEveryMoment(periodMs: number, call: () => void): () => void {
  const interval = setInterval(call, periodMs);
  if (typeof document === "undefined") return () => clearInterval(interval);

  // Some phones let timers sleep on for a while when the page is back; its frames are there at once.
  let frame = requestAnimationFrame(function next() {
    frame = requestAnimationFrame(next);
    call();
  });
  const comebacks = [
    [window, "focus"],
    [window, "pageshow"],
    [document, "visibilitychange"],
  ] as const;
  for (const [target, event] of comebacks) target.addEventListener(event, call);
  return () => {
    clearInterval(interval);
    cancelAnimationFrame(frame);
    for (const [target, event] of comebacks) target.removeEventListener(event, call);
  };
}
