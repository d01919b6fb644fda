import { readStoredText, writeStoredText } from "../storage";
import { createListeners } from "../util/listeners";

/** The user's own switches for this device, kept on it and not with the account. */
export type DeviceSettings = { sounds: boolean; haptics: boolean; reduceMotion: boolean };

const STORAGE_KEY = "sanvel.device.settings";

const changes = createListeners<[DeviceSettings]>();
let current: DeviceSettings | null = null;

export function readDeviceSettings(): DeviceSettings {
  current ??= normalise(readStored());
  return current;
}

export function updateDeviceSettings(change: Partial<DeviceSettings>): DeviceSettings {
  const settings = normalise({ ...readDeviceSettings(), ...change });
  current = settings;
  // In a full or forbidden storage the choice holds until the page closes.
  writeStoredText(STORAGE_KEY, JSON.stringify(settings));
  changes.tell(settings);
  return settings;
}

export const subscribeDeviceSettings = changes.add;

export const soundsSetting = () => readDeviceSettings().sounds;
export const hapticsSetting = () => readDeviceSettings().haptics;
export const reduceMotionSetting = () => readDeviceSettings().reduceMotion;

function readStored(): unknown {
  try {
    return JSON.parse(readStoredText(STORAGE_KEY) ?? "null");
  } catch {
    return null;
  }
}

function normalise(value: unknown): DeviceSettings {
  const fields = typeof value === "object" && value !== null ? value : {};
  const flag = (name: keyof DeviceSettings, fallback: boolean) => {
    const stored = (fields as Record<string, unknown>)[name];
    return typeof stored === "boolean" ? stored : fallback;
  };
  return {
    sounds: flag("sounds", true),
    haptics: flag("haptics", true),
    reduceMotion: flag("reduceMotion", false),
  };
}
