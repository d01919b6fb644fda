import { createLateModule } from "../late-module";

/** Counts who wants the screen to stay on. `native` false leaves the phone's own setting alone. */
export interface WakeLockModule {
  acquireScreenWakeLock(options: { native?: boolean }): void;
  releaseScreenWakeLock(options: { native?: boolean }): void;
}

const wakeLock = createLateModule<WakeLockModule>();

/** The start says where the code lies. It runs before React has come, so the hook stands apart. */
export const plugInWakeLock = wakeLock.plugIn;
export const loadWakeLockModule = wakeLock.load;
export const loadedWakeLockModule = wakeLock.loaded;
