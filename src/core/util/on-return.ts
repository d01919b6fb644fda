/** Calls whenever the page comes back into sight. What is out of sight asks the server for nothing. */
export function onReturn(listener: () => void): () => void {
  const look = () => {
    if (!document.hidden) listener();
  };
  document.addEventListener("visibilitychange", look);
  return () => document.removeEventListener("visibilitychange", look);
}

/** Resolves when the page is in sight: at once, or when it comes back. */
export const untilInSight = () =>
  new Promise<void>((resolve) => {
    if (!document.hidden) return resolve();
    const stop = onReturn(() => {
      stop();
      resolve();
    });
  });
