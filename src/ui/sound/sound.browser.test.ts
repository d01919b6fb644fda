/*
 * Checks when the cues may sound, using the page's real audio context, and then measures the
 * samples of each cue in an offline one. Whether something played is told by a spy that counts new
 * oscillators and still creates them. The shared context lives in a module and outlasts a test, so
 * the test that expects none has to run before the first touch. Switches and the recording mark
 * are put back after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { acquireMicBusy, setHapticsMicGuard } from "../../core/bridge/mic-busy";
import { updateDeviceSettings } from "../../core/device/settings";
import {
  clearRecordingMark,
  motionDurationMs,
  playGoodSound,
  playRecordStartSound,
  playRecordStopSound,
  playStepSound,
  setMicrophoneProbe,
} from "./cues";
import { CUES, type SoundCue } from "./synth";
import { setUiSounds, sharedAudioContext, unlockUiAudio } from "./ui-audio";

beforeEach(() => {
  vi.spyOn(AudioContext.prototype, "createOscillator");
});
afterEach(() => {
  clearRecordingMark();
  setMicrophoneProbe(() => false);
  setHapticsMicGuard(false);
  setUiSounds(true);
  updateDeviceSettings({ sounds: true, reduceMotion: false });
  localStorage.removeItem("sanvel.trainer.prefs");
  document.body.classList.remove("ui-lite");
});

/** Every cue is made of oscillators: without a new one there was no sound. */
function isHeard(play: (isOn: boolean) => void, isOn = true) {
  const { calls } = vi.mocked(AudioContext.prototype.createOscillator).mock;
  // Compares counts, so oscillators from earlier cues don't matter.
  const before = calls.length;
  play(isOn);
  return calls.length > before;
}

async function touchPage() {
  await userEvent.click(document.body);
  unlockUiAudio();
  // Resuming is asynchronous, and a cue is dropped while the context isn't running.
  await vi.waitFor(() => expect(sharedAudioContext()?.state).toBe("running"));
}

test("until somebody touches the page there is no sound and no fault", async () => {
  // The browser may already count the page as touched; this keeps the context from being created.
  vi.spyOn(navigator, "userActivation", "get").mockReturnValue({
    hasBeenActive: false,
    isActive: false,
  });
  expect(unlockUiAudio()).toBe(false);
  expect(sharedAudioContext()).toBeNull();
  expect(isHeard(playStepSound)).toBe(false);
});

test("each switch keeps the sounds off, and so does a hidden page", async () => {
  await touchPage();
  expect(isHeard(playStepSound)).toBe(true);
  expect(isHeard(playStepSound, false)).toBe(false);

  setUiSounds(false);
  expect(isHeard(playStepSound)).toBe(false);
  setUiSounds(true);
  updateDeviceSettings({ sounds: false });
  expect(isHeard(playStepSound)).toBe(false);
  updateDeviceSettings({ sounds: true });
  localStorage.setItem("sanvel.trainer.prefs", '{"soundEnabled":false}');
  // The stored preference is read when unlocking, not by a cue on a running context, so it is
  // checked directly.
  expect(unlockUiAudio()).toBe(false);

  vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  expect(isHeard(playRecordStopSound)).toBe(false);
});

test("nothing sounds into a recording, from its start to its stop", async () => {
  await touchPage();
  // With a closed microphone the next cue would drop the recording mark, and nothing would be
  // silenced.
  setMicrophoneProbe(() => true);
  // The start cue plays before it sets the mark, so only the second one is silenced. The stop cue
  // clears the mark first and is heard.
  expect(isHeard(playRecordStartSound)).toBe(true);
  expect(isHeard(playRecordStartSound)).toBe(false);
  expect(isHeard(playStepSound)).toBe(false);
  expect(isHeard(playRecordStopSound)).toBe(true);
  expect(isHeard(playGoodSound)).toBe(true);

  // No recording is marked any more; the busy microphone alone silences the cue until it is
  // released.
  setHapticsMicGuard(true);
  const release = acquireMicBusy();
  expect(isHeard(playStepSound)).toBe(false);
  release();
  expect(isHeard(playStepSound)).toBe(true);
});

// The probe reports a closed microphone, so each cue first clears the mark that the start left
// behind.
test("a recording that ended without a word doesn't silence what follows", async () => {
  await touchPage();
  playRecordStartSound(true);
  expect(isHeard(playGoodSound)).toBe(true);
  playRecordStartSound(true);
  expect(isHeard(playRecordStartSound)).toBe(true);
});

// The number is how many seconds after its start a cue must be over. The second note of "good"
// starts at 0.09 and stops 0.004 + 0.5 + 0.02 later, at 0.614, within its 0.65.
test.each<[SoundCue, number]>([
  ["recordStart", 0.1],
  ["recordStop", 0.15],
  ["step", 0.35],
  ["good", 0.65],
  ["land", 0.4],
  ["reward", 1.6],
])("%s can be heard, distorts nothing and ends by itself", async (cue, endsAtSec) => {
  const audio = new OfflineAudioContext(1, 44_100 * 2.5, 44_100);
  CUES[cue](audio, 0.5);
  const samples = (await audio.startRendering()).getChannelData(0);
  // The largest absolute sample between two moments, given in seconds and turned into sample
  // positions.
  const loudest = (from: number, to: number) =>
    samples.slice(from * 44_100, to * 44_100).reduce((top, x) => Math.max(top, Math.abs(x)), 0);

  expect(loudest(0.5, 0.5 + endsAtSec)).toBeGreaterThan(0.08);
  expect(loudest(0.5, 0.5 + endsAtSec)).toBeLessThan(0.8);
  expect(loudest(0.5 + endsAtSec, 2.5)).toBeLessThan(0.002);
});

test("the reels spin shortly on weak phones and not at all without motion", () => {
  expect(motionDurationMs()).toBe(4000);
  document.body.classList.add("ui-lite");
  expect(motionDurationMs()).toBe(900);
  // The class is still set, so this also shows that reduced motion wins over the short spin.
  updateDeviceSettings({ reduceMotion: true });
  expect(motionDurationMs()).toBe(0);
});
