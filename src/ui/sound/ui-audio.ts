import { soundsSetting } from "../../core/device/settings";
import { readTrainerPrefs } from "../state/trainers/trainer-prefs";
import { outputOf } from "./synth";

let isSwitchedOn = true;

/** The server's switch. The user has another one in the device settings. */
export function setUiSounds(isOn: boolean) {
  isSwitchedOn = isOn;
}
export const uiSoundsEnabled = () => isSwitchedOn && soundsSetting();

let context: AudioContext | null = null;

/** The page's one audio context. Before the first touch there is none: it would stay mute for good. */
export function sharedAudioContext(): AudioContext | null {
  if (context || !hasBeenTouched()) return context;
  try {
    const { AudioContext: Context = window.webkitAudioContext } = window;
    if (!Context) return null;
    context = new Context();
    outputOf(context);
  } catch {
    // Too many of them, or no sound device; the next call tries again.
  }
  return context;
}

/** Inside a touch: opens the way for the sounds that come later. True when sounds can play. */
export function unlockUiAudio(): boolean {
  if (!uiSoundsEnabled() || !readTrainerPrefs().soundEnabled) return false;
  try {
    const audio = sharedAudioContext();
    if (!audio || audio.state === "closed") return false;
    if (audio.state !== "running") audio.resume().catch(() => {});
    // Some web views only believe in a sound that was really played.
    const silence = audio.createBufferSource();
    silence.buffer = audio.createBuffer(1, 1, audio.sampleRate);
    silence.connect(audio.destination);
    silence.start();
    return true;
  } catch {
    return false;
  }
}

function hasBeenTouched() {
  try {
    return navigator.userActivation?.hasBeenActive ?? true;
  } catch {
    return true;
  }
}

declare global {
  interface Window {
    webkitAudioContext?: typeof AudioContext;
  }
}
