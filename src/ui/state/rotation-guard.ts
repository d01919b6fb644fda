let guardedUntil = 0;

/** Turning the phone jolts it: a "back" in that moment was not meant. */
export function startRotationGuard(lengthMs = 700): void {
  guardedUntil = Date.now() + lengthMs;
}

export const rotationGuardActive = () => Date.now() < guardedUntil;
