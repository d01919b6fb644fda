/** While someone speaks, a phone that buzzes would be heard in the recording. */

type MicSource = EventTarget | object;

/** Where the owner of a recorder keeps its hold between renders, usually a React ref. */
export interface MicHolder {
  current: (() => void) | null;
}

let busyCount = 0;
let isGuardOn = false;

export const isMicBusy = () => busyCount > 0;
export const micGuardHoldsHaptics = () => isGuardOn && isMicBusy();

export const hapticsMicGuardEnabled = () => isGuardOn;
export function setHapticsMicGuard(isOn: boolean) {
  isGuardOn = isOn;
}

export function acquireMicBusy(): () => void {
  let isHeld = true;
  busyCount += 1;
  return () => {
    if (!isHeld) return;
    isHeld = false;
    busyCount -= 1;
  };
}

/** A stream never says that it stopped: its owner has to release it. */
export function holdMicBusyUntilStopped(source: MicSource): () => void {
  const release = acquireMicBusy();
  if (source instanceof EventTarget) {
    source.addEventListener("stop", release, { once: true });
    source.addEventListener("error", release, { once: true });
  }
  return release;
}

export function holdMicBusy(holder: MicHolder, source: MicSource) {
  releaseMicBusy(holder);
  holder.current = holdMicBusyUntilStopped(source);
}

export function releaseMicBusy(holder: MicHolder) {
  holder.current?.();
  holder.current = null;
}
