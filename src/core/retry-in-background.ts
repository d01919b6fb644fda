import { isSignInRefused } from "./session/sign-in-refused";

const DELAYS_MS = [2000, 4000, 8000, 16_000, 30_000, 60_000];
const LONGEST_DELAY_MS = 60_000;

/**
 * For what the app can do without for a while: tries now, and ever more rarely after failures. The
 * last delay repeats. Gives the function that ends it.
 */
export function retryInBackground(
  task: () => Promise<unknown>,
  {
    delays = DELAYS_MS,
    maxAttempts = 9,
  }: { delays?: readonly number[]; maxAttempts?: number } = {},
): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isCancelled = false;

  async function attempt(failures: number) {
    try {
      await task();
    } catch (error) {
      const count = failures + 1;
      if (isCancelled || isSignInRefused(error) || count >= maxAttempts) return;
      const delay = delays[failures] ?? delays.at(-1) ?? LONGEST_DELAY_MS;
      timer = setTimeout(attempt, delay, count);
    }
  }

  void attempt(0);
  return () => {
    isCancelled = true;
    clearTimeout(timer);
  };
}
