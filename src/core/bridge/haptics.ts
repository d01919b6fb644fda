/*
 * Plays a haptic in the messenger if it can, and otherwise hands it to the host. The three
 * exported players differ only in the pair of calls they give to `play`, which asks for permission
 * first and then picks the way.
 */
import { hapticsSetting } from "../device/settings";
import { getHost } from "../host/host";
import {
  type HapticImpactStyle,
  type HapticNotifyType,
  type MessengerHapticFeedback,
  messengerWebApp,
} from "../host/platform";
import { micGuardHoldsHaptics } from "./mic-busy";

let areHapticsOn = true;

export function setHapticsEnabled(isOn: boolean) {
  areHapticsOn = isOn;
}

/**
 * All three must agree, and they are read anew at every call, so a changed setting or a starting
 * recording counts from the next haptic on.
 */
export const hapticsAllowed = () => areHapticsOn && hapticsSetting() && !micGuardHoldsHaptics();

export function messengerHapticFeedback(): MessengerHapticFeedback | undefined {
  try {
    return messengerWebApp()?.HapticFeedback;
  } catch {
    return undefined;
  }
}

export function hapticImpact(style: HapticImpactStyle = "light") {
  play(
    "impactOccurred",
    (messenger) => messenger.impactOccurred?.(style),
    () => getHost().hapticImpact(style),
  );
}

export function hapticNotify(type: HapticNotifyType = "success") {
  play(
    "notificationOccurred",
    (messenger) => messenger.notificationOccurred?.(type),
    () => getHost().hapticNotify(type),
  );
}

export function hapticSelection() {
  play(
    "selectionChanged",
    (messenger) => messenger.selectionChanged?.(),
    () => getHost().hapticSelection(),
  );
}

function play(
  operation: keyof MessengerHapticFeedback,
  inMessenger: (messenger: MessengerHapticFeedback) => void,
  inHost: () => void,
) {
  if (!hapticsAllowed()) return;
  const messenger = messengerHapticFeedback();
  if (typeof messenger?.[operation] === "function") {
    try {
      inMessenger(messenger);
      // Reached only when the messenger didn't throw, so one haptic is never played twice.
      return;
    } catch {
      // An old messenger has the object but not the feature.
    }
  }
  inHost();
}
