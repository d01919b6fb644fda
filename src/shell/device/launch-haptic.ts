/*
 * Plays the opening pulse at most once per page load and not again within ten minutes of the last
 * noted one. A shared check looks at the switch, the stored time and the present conditions, then
 * control goes to the native signature or to timed steps in the messenger. Both paths check the
 * conditions again just before they play, since these can change in the meantime.
 */
import { onLaunchHapticOff, readLaunchHapticSwitch } from "../../api/start/launch-switches";
import { hapticsAllowed, messengerHapticFeedback } from "../../core/bridge/haptics";
import { isMicBusy } from "../../core/bridge/mic-busy";
import { motionReduced } from "../../core/device/motion";
import { isIosShell, runsInNativeShell } from "../../core/host/kind";
import {
  type HapticImpactStyle,
  messengerVersionAtLeast,
  messengerWebApp,
} from "../../core/host/platform";
import { loadNativeShellInfo } from "../../core/host/shell-info";
import { getNativeShellPlugin } from "../../core/host/shell-plugin";
import { readStoredText, writeStoredText } from "../../core/storage";

/* The short pulse with which the app opens: the shell's own signature, or six steps in the messenger. */

export const LAUNCH_HAPTIC_AT_KEY = "sanvel.launchHaptic.at";
export const LAUNCH_HAPTIC_GAP_MS = 10 * 60 * 1000;
export const LAUNCH_HAPTIC_MIN_TELEGRAM = "6.1";
/**
 * The delays count from the start of the pulse, not from the step before: the third comes 380 ms
 * after the second.
 */
export const LAUNCH_HAPTIC_STEPS: readonly [afterMs: number, style: HapticImpactStyle][] = [
  [0, "light"],
  [180, "medium"],
  [560, "soft"],
  [680, "soft"],
  [800, "soft"],
  [920, "soft"],
];

let isPlayed = false;
let steps: ReturnType<typeof setTimeout>[] = [];

export function playLaunchHaptic(): void {
  if (!shouldPlayLaunchHaptic()) return;
  if (runsInNativeShell()) void playSignature();
  else playSteps();
}

export function stopLaunchHaptic(): void {
  for (const step of steps) clearTimeout(step);
  steps = [];
}

// Registered when the module loads, so switching the pulse off also cancels steps that are already
// scheduled.
onLaunchHapticOff(stopLaunchHaptic);

export function resetLaunchHapticForTests(): void {
  stopLaunchHaptic();
  isPlayed = false;
}

export function shouldPlayLaunchHaptic(now = Date.now()): boolean {
  // Before any server has said, only an iPhone's shell is known to do it well.
  const isOn = readLaunchHapticSwitch() ?? isIosShell();
  if (isPlayed || !isOn) return false;
  // Nothing stored gives 0 and unreadable text gives NaN; neither counts as recent. Nor does a
  // time in the future, so a clock that was set back doesn't block the pulse. With a last time of
  // 1,000,000 the pulse is held back at 1,599,999 and free at 1,600,000.
  const last = Number(readStoredText(LAUNCH_HAPTIC_AT_KEY));
  const isRecent = last > 0 && now >= last && now - last < LAUNCH_HAPTIC_GAP_MS;
  return !isRecent && launchHapticCanPlay();
}

const launchHapticCanPlay = () =>
  !document.hidden && hapticsAllowed() && !isMicBusy() && !motionReduced();

const notePlayed = () => writeStoredText(LAUNCH_HAPTIC_AT_KEY, String(Date.now()));

async function playSignature() {
  // Set before the first wait, so a second call can't start while the shell info loads. It stays
  // set even when the signature turns out not to be available.
  isPlayed = true;
  const info = await loadNativeShellInfo();
  const play = getNativeShellPlugin()?.playSignature;
  if (!play || info?.capabilities.launchSignature !== true || !launchHapticCanPlay()) return;
  // Noted before playing, so a signature that fails still starts the ten-minute gap.
  notePlayed();
  try {
    await play();
  } catch {
    // The app opens without it.
  }
}

function playSteps() {
  const haptics = messengerHapticFeedback();
  // These checks come before anything is marked as played, so a messenger that isn't ready leaves
  // a later call free to try.
  if (typeof haptics?.impactOccurred !== "function") return;
  if (!messengerVersionAtLeast(messengerWebApp(), LAUNCH_HAPTIC_MIN_TELEGRAM)) return;
  isPlayed = true;
  notePlayed();
  steps = LAUNCH_HAPTIC_STEPS.map(([afterMs, style]) =>
    setTimeout(() => {
      try {
        // Checked at every step: once the page is hidden or the microphone is busy, the rest is
        // cancelled and doesn't resume. An error from the messenger ends it in the same way.
        if (launchHapticCanPlay()) haptics.impactOccurred?.(style);
        else stopLaunchHaptic();
      } catch {
        stopLaunchHaptic();
      }
    }, afterMs),
  );
}
