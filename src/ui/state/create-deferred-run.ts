/** An action that may have to wait until something else is off the screen. */
export function createDeferredRun(action: () => void) {
  let isDue = false;
  return {
    submit(defer: boolean) {
      if (defer) isDue = true;
      else action();
    },
    /** Runs what is still due, once. */
    flush() {
      if (!isDue) return;
      isDue = false;
      action();
    },
  };
}
