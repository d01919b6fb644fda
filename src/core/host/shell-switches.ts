import { useStore } from "../store";
import { createSwitch } from "../switch-store";
import { runsInNativeShell } from "./kind";
import { isAndroidSiteBuild, nativeShellInfo } from "./shell-info";

/** What the server has switched on for the phone apps. All off until the flags arrive. */
const notifyPrivacy = createSwitch();
const iosPush = createSwitch();
const androidPush = createSwitch();
const androidSiteParity = createSwitch();

export const setNotifyPrivacy = notifyPrivacy.set;
export const notifyPrivacyEnabled = notifyPrivacy.get;
export const useNotifyPrivacy = () => useStore<boolean>(notifyPrivacy);

export const setIosPush = iosPush.set;
export const iosPushEnabled = iosPush.get;
export const useIosPush = () => useStore(iosPush);

export const setAndroidPush = androidPush.set;
export const androidPushEnabled = androidPush.get;
export const useAndroidPush = () => useStore(androidPush);

export const setAndroidSiteParity = androidSiteParity.set;

/** The root sets this one while it renders, when its listeners must not set state of their own yet. */
export function subscribeAndroidSiteParity(listener: () => void): () => void {
  let isSubscribed = true;
  const unsubscribe = androidSiteParity.subscribe(() => {
    queueMicrotask(() => {
      if (isSubscribed) listener();
    });
  });
  return () => {
    isSubscribed = false;
    unsubscribe();
  };
}

/** The Android app from the product's site offers what the browser does. */
export const androidSiteParityEnabled = () =>
  androidSiteParity.get() && runsInNativeShell() && isAndroidSiteBuild();

export const androidSitePushAvailable = () =>
  androidSiteParityEnabled() &&
  androidPush.get() &&
  notifyPrivacy.get() &&
  nativeShellInfo()?.capabilities.push === true;
