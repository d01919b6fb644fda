/** Late enough to leave the first paint alone, early enough that no screen has to wait for it. */
const LATEST_MS = 500;

/** Runs something that the start can do without, once, as soon as the page has a quiet moment. */
export function runDeferred(action: () => void, latestMs = LATEST_MS): void {
  // Safari has no idle callbacks.
  if (typeof requestIdleCallback === "function") {
    requestIdleCallback(() => action(), { timeout: latestMs });
  } else {
    setTimeout(action, latestMs / 2);
  }
}
