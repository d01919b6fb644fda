import { motionReduced } from "../../core/device/motion";
import { tellNativeShell } from "../../core/host/shell-plugin";
import { localStorageOrNull, writeStoredText } from "../../core/storage";

/* How the first screen comes out of the phone's launch picture. */

/** In full the mark flies to its place, once on each phone. */
export type LaunchRevealMode = "full" | "short" | "static";

const LAUNCH_REVEALED_KEY = "sanvel.native.launch-revealed.v1";
const REVEAL_DELAY_MS = 1000;
const REVEAL_MS = 520;
/** As wide as in the launch picture, and as high above the middle. */
const LAUNCH_MARK_WIDTH = 132;
const LAUNCH_MARK_RISE = 47;

export function launchRevealMode(storage = localStorageOrNull()): LaunchRevealMode {
  if (isMotionReduced()) return "static";
  try {
    return storage?.getItem(LAUNCH_REVEALED_KEY) === null ? "full" : "short";
  } catch {
    return "short";
  }
}

export const markLaunchRevealed = () => void writeStoredText(LAUNCH_REVEALED_KEY, "1");

function isMotionReduced(): boolean {
  try {
    return motionReduced();
  } catch {
    return false;
  }
}

let isSignalled = false;

/** Tells the shell, once for each page, that its launch picture may go: there is something painted. */
export function signalLaunchReady(): void {
  if (isSignalled) return;
  isSignalled = true;
  const tell = () => void tellNativeShell("launchReady");
  if (typeof requestAnimationFrame !== "function") tell();
  else requestAnimationFrame(() => requestAnimationFrame(tell));
}

/** Moves the mark from where the launch picture had it. Ends by the returned function. */
export function flyMarkIn(mark: HTMLElement): () => void {
  const box = mark.getBoundingClientRect();
  if (box.width === 0 || typeof mark.animate !== "function") return () => {};
  const x = window.innerWidth / 2 - (box.left + box.width / 2);
  const y = window.innerHeight / 2 - LAUNCH_MARK_RISE - (box.top + box.height / 2);
  const scale = LAUNCH_MARK_WIDTH / box.width;
  const easing = getComputedStyle(mark).getPropertyValue("--sv-ease-spring").trim() || "ease-out";
  const flight = mark.animate(
    [{ transform: `translate(${x}px, ${y}px) scale(${scale})` }, { transform: "none" }],
    { duration: REVEAL_MS, delay: REVEAL_DELAY_MS, easing, fill: "backwards" },
  );
  return () => flight.cancel();
}
