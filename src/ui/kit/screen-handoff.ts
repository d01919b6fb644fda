/** A picture that leaves one screen and flies to its place on the next. */
export interface ScreenHandoff {
  rect: DOMRect;
  src: string;
}

const MOUNT_AGAIN_MS = 1000;

let waiting: ScreenHandoff | null = null;
let taken: { handoff: ScreenHandoff; at: number } | null = null;

export function putScreenHandoff(handoff: ScreenHandoff): void {
  waiting = handoff;
}

/** For the next screen, and for nobody after it. */
export function takeScreenHandoff(): ScreenHandoff | null {
  const handoff = waiting;
  waiting = null;
  return handoff;
}

/** The same, for a screen that may mount twice in a row: for a second it gets the record again. */
export function takeScreenHandoffOnce(): ScreenHandoff | null {
  const handoff = takeScreenHandoff();
  if (handoff) taken = { handoff, at: performance.now() };
  return taken && performance.now() - taken.at < MOUNT_AGAIN_MS ? taken.handoff : null;
}
