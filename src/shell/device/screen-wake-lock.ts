/*
 * Counts the parties that want the screen on and turns that count, together with the page's
 * visibility, into one browser lock and one shell switch. Acquiring, releasing and page events
 * lead to the same few functions, which compare what is wanted with what is held, so repeated
 * calls do no harm. All state lives at module level and is shared by every caller. A refused
 * request waits for a touch and tries again, a limited number of times. Each acquire needs one
 * release with the same `native` value, or the two counts drift apart.
 */
import { getHost } from "../../core/host/host";
import { getHostKind } from "../../core/host/kind";
import { getNativeShellPlugin } from "../../core/host/shell-plugin";
import { track } from "../../core/telemetry/queue";

/*
 * Keeps the screen on while somebody holds it and the page is in sight: by the browser's wake lock, and
 * in the phone shell by the shell's own switch too. Screens hold it through `useScreenWakeLock`.
 */

export type WakeLockStatus =
  "idle" | "requesting" | "active" | "suspended" | "refused" | "unsupported";

/** Some browsers give the lock only after a touch. */
const GESTURES = ["pointerup", "click", "keydown"];
const MAX_GESTURE_RETRIES = 3;
const ASK_AGAIN_MS = 1000;

let holders = 0;
/**
 * Counted apart from `holders`, so a caller that passes `native: false` gets the browser lock
 * without touching the shell's switch.
 */
let nativeHolders = 0;
let isKeptAwake = false;
let handle: WakeLockSentinel | null = null;
/** The request in flight. One that finds another here, or none, was overtaken. */
let pending: symbol | null = null;
let askAgainTimer: ReturnType<typeof setTimeout> | undefined;
let isPageHidden = false;
let status: WakeLockStatus = "idle";
let gestureRetries = 0;
let isReported = false;

export const screenWakeLockHolderCount = () => holders;
export const screenWakeLockStatus = () => status;

export function acquireScreenWakeLock({ native = true } = {}): void {
  holders += 1;
  if (native) nativeHolders += 1;
  watchPage("addEventListener");
  reconcile();
}

export function releaseScreenWakeLock({ native = true } = {}): void {
  holders = Math.max(0, holders - 1);
  if (native) nativeHolders = Math.max(0, nativeHolders - 1);
  void syncKeepAwake();
  // While somebody else still holds it, the lock, the listeners and the status stay as they are.
  if (holders > 0) return;
  releaseNow();
  watchGestures("removeEventListener");
  watchPage("removeEventListener");
}

export function resetScreenWakeLockForTests(): void {
  holders = nativeHolders = gestureRetries = 0;
  isPageHidden = isReported = false;
  // With the counts already at zero, this runs the whole teardown and ends in "idle"; `Math.max`
  // keeps the counts from going below zero.
  releaseScreenWakeLock();
}

const canHold = () => !isPageHidden && document.visibilityState === "visible";
const isWanted = () => holders > 0 && canHold();

function reconcile() {
  void syncKeepAwake();
  if (canHold()) void requestLock();
  else releaseNow();
}

async function syncKeepAwake() {
  const enabled = nativeHolders > 0 && canHold();
  if (enabled === isKeptAwake) return;
  // Set before the wait, so a second call in the same state sends nothing while the shell still
  // answers.
  isKeptAwake = enabled;
  try {
    await getNativeShellPlugin()?.setKeepAwake?.({ enabled });
  } catch {
    isKeptAwake = false;
  }
}

async function requestLock() {
  if (!isWanted() || pending || (handle && !handle.released)) return;
  if (!navigator.wakeLock) return setStatus("unsupported");

  const request = Symbol();
  pending = request;
  setStatus("requesting");
  try {
    // Old phones: they have left above, as "unsupported".
    const lock = await navigator.wakeLock.request("screen");
    // The page may have been hidden or the last holder gone during the wait. A lock that comes too
    // late is given back, or it would keep the screen on with nobody to release it.
    if (pending !== request || !isWanted()) void letGo(lock);
    else if (lock.released) noteRefusal();
    else keep(lock);
  } catch {
    if (pending === request) noteRefusal();
  } finally {
    // An overtaken request must leave the mark of the newer one alone.
    if (pending === request) pending = null;
  }
}

function keep(lock: WakeLockSentinel) {
  handle = lock;
  setStatus("active");
  gestureRetries = 0;
  watchGestures("removeEventListener");
  lock.addEventListener("release", () => {
    // `releaseNow` clears `handle` before it lets go, so this goes on only when the system took
    // the lock.
    if (handle !== lock) return;
    handle = null;
    setStatus("suspended");
    clearTimeout(askAgainTimer);
    if (isWanted()) askAgainTimer = setTimeout(requestLock, ASK_AGAIN_MS);
  });
}

function noteRefusal() {
  setStatus("refused");
  // Each touch adds one to the count: after refusals at 0, 1 and 2 the listeners return, after the
  // one at 3 they don't.
  if (holders > 0 && gestureRetries < MAX_GESTURE_RETRIES) watchGestures("addEventListener");
}

function releaseNow() {
  void syncKeepAwake();
  const lock = handle;
  handle = pending = null;
  clearTimeout(askAgainTimer);
  setStatus(holders > 0 ? "suspended" : "idle");
  if (lock) void letGo(lock);
}

async function letGo(lock: WakeLockSentinel) {
  try {
    await lock.release();
  } catch {
    // Then the system has it back already.
  }
}

/** A listener that is added twice is there once, so nobody has to remember whether it is. */
type Watching = "addEventListener" | "removeEventListener";

function watchPage(how: Watching) {
  document[how]("visibilitychange", onReturn);
  window[how]("pageshow", onPageShow);
  window[how]("pagehide", onPageHide);
}

function watchGestures(how: Watching) {
  for (const gesture of GESTURES) document[how](gesture, onGesture, true);
}

function onReturn() {
  // Coming back into sight gives a fresh set of touch retries.
  if (canHold()) gestureRetries = 0;
  reconcile();
}

function onPageShow() {
  isPageHidden = false;
  onReturn();
}

function onPageHide() {
  isPageHidden = true;
  releaseNow();
}

function onGesture({ isTrusted }: Event) {
  if (!isTrusted || !canHold() || pending) return;
  gestureRetries += 1;
  watchGestures("removeEventListener");
  void requestLock();
}

function setStatus(next: WakeLockStatus) {
  status = next;
  document.documentElement.dataset.screenWakeLock = next;

  // A refusal is reported only once the retries are used up, since an earlier one may still turn
  // into "active".
  const isGivenUp = next === "refused" && gestureRetries >= MAX_GESTURE_RETRIES;
  if (isReported || !(next === "active" || next === "unsupported" || isGivenUp)) return;
  isReported = true;
  track("screen_wake_lock", {
    status: next,
    via: gestureRetries > 0 ? "gesture" : "auto",
    platform: getHostKind(),
    device: getHost().deviceHint,
  });
}
