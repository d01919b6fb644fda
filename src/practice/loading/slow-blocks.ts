import { useEffect, useState } from "react";

/* What keeps one block of a screen from holding up the others. */

export class BlockDeadlineError extends Error {
  override name = "BlockDeadlineError";
  readonly code = "BLOCK_DEADLINE";
  constructor() {
    super("BLOCK_DEADLINE");
  }
}

export const BLOCK_DEADLINE_MS = 5000;

/** Fails at the deadline. The work goes on, and what it brings after that goes to `onLate`. */
export function withBlockDeadline<T>(
  work: Promise<T>,
  deadlineMs = BLOCK_DEADLINE_MS,
  onLate?: (value: T) => void,
): Promise<T> {
  return new Promise((resolve, reject) => {
    let isLate = false;
    const timer = setTimeout(() => {
      isLate = true;
      reject(new BlockDeadlineError());
    }, deadlineMs);
    work
      .finally(() => clearTimeout(timer))
      .then((value) => (isLate ? onLate?.(value) : resolve(value)), reject);
  });
}

/** Gives the function that calls it off. Safari has no idle callbacks, and waits `fallbackMs`. */
export function whenIdle(act: () => void, fallbackMs: number, timeout?: number): () => void {
  if (typeof requestIdleCallback === "function") {
    const request = requestIdleCallback(act, { timeout });
    return () => cancelIdleCallback(request);
  }
  const timer = setTimeout(act, fallbackMs);
  return () => clearTimeout(timer);
}

/** True from the page's first quiet moment on: for what lies below the fold. */
export function useIdleMount(timeoutMs = 700): boolean {
  const [isMounted, setMounted] = useState(false);
  useEffect(() => whenIdle(() => setMounted(true), 120, timeoutMs), [timeoutMs]);
  return isMounted;
}
