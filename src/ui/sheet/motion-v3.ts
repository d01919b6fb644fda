import { createLateModule } from "../../core/late-module";
import { runDeferred } from "../../core/run-deferred";
import { createSwitch } from "../../core/switch-store";

const motionV3 = createSwitch();
const gestures = createLateModule(() => import("../gestures/gestures"));

/** Sheets and screens that follow the finger. */
export const motionV3Enabled = motionV3.get;

export function setMotionV3(flag: unknown): void {
  motionV3.set(flag);
  // Ahead of the first sheet, but after the first screen. Should it fail, that sheet asks again.
  if (motionV3.get()) runDeferred(() => void loadGestures().catch(() => {}));
}

/** Shared by everybody who asks; a failed load is forgotten. */
export const loadGestures = gestures.load;
