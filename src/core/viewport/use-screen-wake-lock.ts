import { useEffect } from "react";
import { createLateModule } from "../late-module";

/** Counts who wants the screen to stay on. `native` false leaves the phone's own setting alone. */
export interface WakeLockModule {
  acquireScreenWakeLock(options: { native?: boolean }): void;
  releaseScreenWakeLock(options: { native?: boolean }): void;
}

const wakeLock = createLateModule<WakeLockModule>();

/** The app says where the code lies. */
export const plugInWakeLock = wakeLock.plugIn;
export const loadWakeLockModule = wakeLock.load;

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

    const module = wakeLock.loaded();
    if (module) hold(module);
    // Without it the screen goes dark when the phone says so.
    else wakeLock.load().then(hold, () => {});

    return () => {
      hasEnded = true;
      release?.();
    };
  }, [active, key, native]);
}
