import { reduceMotionSetting, subscribeDeviceSettings } from "./settings";

export interface MotionPrefs {
  /** The system or the user asks for less motion. */
  reducedMotion: boolean;
  /** The page is switched to its still form, whoever asked for it. */
  motionOff: boolean;
  /** A weak style engine, which gets the plain look. */
  uiLite: boolean;
}

const REDUCED_MOTION = "(prefers-reduced-motion: reduce)";

let root: HTMLElement | null = null;
let stopWatching = () => {};
/** The server's switch; unset until the features are known. */
let motionSwitch: boolean | undefined;

// At module level, so that later listeners to the settings find the attributes already right.
subscribeDeviceSettings(applyMotionAttributes);

export function setMotionSwitch(on: boolean | undefined): void {
  motionSwitch = on;
  applyMotionAttributes();
}

/** Tells the style sheets, once `installMotionWatcher` has found the document. */
function applyMotionAttributes(): void {
  if (!root) return;
  const isReduced = reduceMotionSetting() || systemReducesMotion();
  setAttribute(root, "data-motion-user", isReduced ? "reduce" : null);
  if (isReduced || motionSwitch === false) setAttribute(root, "data-motion", "off");
  else setAttribute(root, "data-motion", motionSwitch ? "on" : null);
}

export function installMotionWatcher(page: Document = document, view: Window = window): void {
  root = page.documentElement;
  stopWatching();
  stopWatching = () => {};
  try {
    const query = view.matchMedia(REDUCED_MOTION);
    query.addEventListener("change", applyMotionAttributes);
    stopWatching = () => query.removeEventListener("change", applyMotionAttributes);
  } catch {
    // Old web views can't listen to queries; the setting is still read at every application.
  }
  applyMotionAttributes();
}

export function readMotionPrefs(): MotionPrefs {
  return {
    reducedMotion: reduceMotionSetting() || systemReducesMotion(),
    motionOff: globalThis.document?.documentElement.getAttribute("data-motion") === "off",
    uiLite: bodyHasUiLite(),
  };
}

export const motionAllowed = (prefs = readMotionPrefs()) =>
  !prefs.reducedMotion && !prefs.motionOff && !prefs.uiLite;

export const motionReduced = (prefs = readMotionPrefs()) => prefs.reducedMotion || prefs.motionOff;

export const bodyHasUiLite = () =>
  globalThis.document?.body?.classList.contains("ui-lite") ?? false;

function systemReducesMotion(): boolean {
  try {
    return window.matchMedia(REDUCED_MOTION).matches;
  } catch {
    return false;
  }
}

function setAttribute(element: HTMLElement, name: string, value: string | null) {
  if (value === null) element.removeAttribute(name);
  else element.setAttribute(name, value);
}
