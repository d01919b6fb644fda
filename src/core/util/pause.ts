export const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Between two tries of something that failed for want of a line: ends early when the line is back. */
export const pauseOrOnline = (ms: number) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer);
      globalThis.removeEventListener?.("online", end);
      resolve();
    };
    const timer = setTimeout(end, ms);
    globalThis.addEventListener?.("online", end);
  });
