/** The user's own switches for this device, kept on it and not with the account. */
export type DeviceSettings = { sounds: boolean; haptics: boolean; reduceMotion: boolean };

type Listener = (settings: DeviceSettings) => void;

const STORAGE_KEY = "sanvel.device.settings";

const listeners = new Set<Listener>();
let current: DeviceSettings | null = null;

export function readDeviceSettings(): DeviceSettings {
  current ??= normalise(readStored());
  return current;
}

export function updateDeviceSettings(change: Partial<DeviceSettings>): DeviceSettings {
  const settings = normalise({ ...readDeviceSettings(), ...change });
  current = settings;
  try {
    localStorage.setItem(STORAGE_KEY, JSON.stringify(settings));
  } catch {
    // Full or forbidden storage: the choice holds until the page closes.
  }
  for (const listener of [...listeners]) {
    try {
      listener(settings);
    } catch (error) {
      console.error("device settings listener", error);
    }
  }
  return settings;
}

export function subscribeDeviceSettings(listener: Listener): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export const soundsSetting = () => readDeviceSettings().sounds;
export const hapticsSetting = () => readDeviceSettings().haptics;
export const reduceMotionSetting = () => readDeviceSettings().reduceMotion;

function readStored(): unknown {
  try {
    return JSON.parse(localStorage.getItem(STORAGE_KEY) ?? "null");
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
