/*
 * Backs the device switches: a row's key names the setting, the hook redraws a screen when the
 * store reports a change, and a toggle writes back to that store.
 */
import { useSyncExternalStore } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import {
  type DeviceSettings,
  readDeviceSettings,
  subscribeDeviceSettings,
  updateDeviceSettings,
} from "../../core/device/settings";

export const DEVICE_SETTING_ROWS = [
  { key: "sounds", title: "Звуки", hint: "Звучат только запись и результат" },
  { key: "haptics", title: "Вибрация", hint: "Лёгкий отклик на нажатия, запись и результат" },
  {
    key: "reduceMotion",
    title: "Меньше движения",
    hint: "Экраны сменяются без сдвигов и\u00a0полётов",
  },
] as const;

export const useDeviceSettings = () =>
  useSyncExternalStore(subscribeDeviceSettings, readDeviceSettings);

export function toggleDeviceSetting(key: keyof DeviceSettings): void {
  // Reads the store at the press, not a drawn value, so two quick presses flip twice.
  updateDeviceSettings({ [key]: !readDeviceSettings()[key] });
  // After the change: switching the vibration off must not vibrate.
  hapticSelection();
}
