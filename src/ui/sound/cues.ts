import { micGuardHoldsHaptics } from "../../core/bridge/mic-busy";
import { bodyHasUiLite, motionReduced } from "../../core/device/motion";
import { CUES, type SoundCue } from "./synth";
import { sharedAudioContext, uiSoundsEnabled, unlockUiAudio } from "./ui-audio";

/*
 * Short sounds at the moments of a practice. Whoever plays one says whether their own sounds are on.
 * None is heard while somebody speaks: it would be in their recording.
 */

export const playStepSound = (isOn: boolean) => play("step", isOn);
export const playGoodSound = (isOn: boolean) => play("good", isOn);
export const playLandSound = (isOn: boolean) => play("land", isOn);
export const playRewardSound = (isOn: boolean) => play("reward", isOn);

/** From a start to its stop, all other cues keep silent. */
let isMarkedRecording = false;

export function playRecordStartSound(isOn: boolean) {
  play("recordStart", isOn);
  isMarkedRecording = true;
}
export function playRecordStopSound(isOn: boolean) {
  clearRecordingMark();
  play("recordStop", isOn);
}
/** For a recording that ends without a sound. */
export function clearRecordingMark() {
  isMarkedRecording = false;
}

let hasLiveMicrophone = () => false;
/** The microphone's owner tells whether it is open: a recording may have ended without saying so. */
export function setMicrophoneProbe(isLive: () => boolean) {
  hasLiveMicrophone = isLive;
}

function play(cue: SoundCue, isOn: boolean) {
  if (!isOn || !uiSoundsEnabled() || document.hidden || isSomebodySpeaking()) return;
  try {
    const audio = runningContext();
    if (audio) CUES[cue](audio, audio.currentTime);
  } catch {
    // A practice goes on without its sounds.
  }
}

function isSomebodySpeaking() {
  if (!hasLiveMicrophone()) clearRecordingMark();
  return isMarkedRecording || micGuardHoldsHaptics();
}

function runningContext() {
  if (sharedAudioContext()?.state !== "running") unlockUiAudio();
  const audio = sharedAudioContext();
  return audio?.state === "running" ? audio : null;
}

/** The long spin of the reels, which the sounds go with. */
export function motionDurationMs() {
  if (motionReduced()) return 0;
  return bodyHasUiLite() ? 900 : 4000;
}
export const motionEasing = () => "cubic-bezier(0.12, 0.82, 0.08, 1)";
export const prefersReducedMotion = () => motionReduced();
