import { createStore, type Store, useStore } from "../store";
import { runsInNativeShell } from "./kind";
import { isAndroidSiteBuild, nativeShellInfo } from "./shell-info";

/** What the server has switched on for the phone apps. All off until the flags arrive. */
const notifyPrivacy = createStore(false);
const iosPush = createStore(false);
const androidPush = createStore(false);
const androidSiteParity = createStore(false);

/** Flags come from outside: only a real `true` switches something on. */
const switchOf = (store: Store<boolean>) => (value: unknown) => store.set(value === true);

export const setNotifyPrivacy = switchOf(notifyPrivacy);
export const notifyPrivacyEnabled = notifyPrivacy.get;
export const useNotifyPrivacy = () => useStore(notifyPrivacy);

export const setIosPush = switchOf(iosPush);
export const iosPushEnabled = iosPush.get;
export const useIosPush = () => useStore(iosPush);

export const setAndroidPush = switchOf(androidPush);
export const androidPushEnabled = androidPush.get;
export const useAndroidPush = () => useStore(androidPush);

export const setAndroidSiteParity = (isOn: boolean) => androidSiteParity.set(isOn);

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
