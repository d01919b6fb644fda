import { readStoredText, writeStoredText } from "../../core/storage";
import { createStore, useStore } from "../../core/store";
import { createSwitch, useStoreAtMount } from "../../core/switch-store";
import { createListeners } from "../../core/util/listeners";

/* Switches that must hold before the first screen has read the flags: the flags push them here. */

interface FirstRunWowState {
  on: boolean;
  config?: unknown;
}

const firstRunWow = createStore<FirstRunWowState>({ on: false });
export const firstRunWowState = firstRunWow.get;
export const subscribeFirstRunWow = firstRunWow.subscribe;

export function setFirstRunWow(flag: unknown, config: unknown): void {
  const next: FirstRunWowState = flag === true ? { on: true, config } : { on: false };
  // Each answer of the server brings a new object, mostly with the same settings in it.
  if (JSON.stringify(next) !== JSON.stringify(firstRunWow.get())) firstRunWow.set(next);
}

const recordClarity = createSwitch();
export const setFirstRunRecordClarity = recordClarity.set;
export const useFirstRunRecordClarity = () => useStore<boolean>(recordClarity);

const TASK_HINT = "Раскройте тему: скажите, что думаете, и приведите пример";

const impromptuTaskHint = createSwitch();
export const setImpromptuTaskHint = impromptuTaskHint.set;
/** The hint below an impromptu topic, or null where there is none. */
export const useImpromptuTaskHint = () => (useStoreAtMount(impromptuTaskHint) ? TASK_HINT : null);

/** The phone's first pulse comes before any answer, so the switch is remembered on the device. */
const LAUNCH_HAPTIC_KEY = "sanvel.launchHaptic.on";
const launchHapticOff = createListeners();

export function setLaunchHapticSwitch(flag: unknown): void {
  const isOn = flag === true;
  writeStoredText(LAUNCH_HAPTIC_KEY, isOn ? "1" : "0");
  if (!isOn) launchHapticOff.tell();
}

/** Called with every answer that has the switch off. */
export function onLaunchHapticOff(listener: () => void): void {
  launchHapticOff.add(listener);
}

/** Null when no server has said yet. */
export function readLaunchHapticSwitch(): boolean | null {
  const stored = readStoredText(LAUNCH_HAPTIC_KEY);
  return stored === "1" ? true : stored === "0" ? false : null;
}
