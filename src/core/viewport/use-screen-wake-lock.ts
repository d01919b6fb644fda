import { useEffect } from "react";
import { loadedWakeLockModule, loadWakeLockModule, type WakeLockModule } from "./wake-lock-port";

/** Keeps the screen on while active. A new key takes the lock anew. */
export function useScreenWakeLock(
  active: boolean,
  key?: unknown,
  { native }: { native?: boolean } = {},
): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key only says when to start over
  useEffect(() => {
    if (!active) return;
    let release: (() => void) | undefined;
    let hasEnded = false;

    function hold({ acquireScreenWakeLock, releaseScreenWakeLock }: WakeLockModule) {
      if (hasEnded) return;
      acquireScreenWakeLock({ native });
      release = () => releaseScreenWakeLock({ native });
    }

    const module = loadedWakeLockModule();
    if (module) hold(module);
    // Without it the screen goes dark when the phone says so.
    else loadWakeLockModule().then(hold, () => {});

    return () => {
      hasEnded = true;
      release?.();
    };
  }, [active, key, native]);
}
