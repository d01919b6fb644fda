/** For what the first paint can do without: runs once, when the page is idle or a second later. */
export function runDeferred(action: () => void): void {
  // Safari has no idle callbacks.
  if (typeof requestIdleCallback === "function") {
    requestIdleCallback(() => action(), { timeout: 1000 });
  } else {
    setTimeout(action, 200);
  }
}
