/*
 * Starts push handling for a signed-in, onboarded person in a phone shell and takes a tapped
 * notification to its screen. The push code is loaded lazily, so ending before it has arrived
 * needs care. The same conditions, with one more flag, allow a sheet that asks for permission; it
 * waits until a result was seen and a root tab lies uncovered.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { isAndroidShell } from "../../core/host/kind";
import { recordPushOpen } from "../../core/telemetry/app-open";
import type { PushRoute } from "../../shell/push/push";
import { isRootTab } from "../../ui/resume/resume-place";
import { requestSupportEntry } from "../../ui/state/support/support-entry";
import { subscribeResultSeen } from "../../ui/state/trainers/result-seen";
import { openSupportRoute } from "../navigation/navigation";
import { openScreen } from "../navigation/open-screen";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import { hasOpenSheet } from "../root/sheet-state";
import { loadPush } from "../screens/lazy-screens";
import { useIsUncovered } from "./quiet";

/** Notifications of the phone apps: where a tapped one leads, and when to ask for them. */
export function usePush(): void {
  const root = useRoot();
  const token = useField(root.boot, "session")?.accessToken;
  const isOnboarded = useField(root.person, "isOnboarded");
  const flags = useField(root.data, "flags");
  // Everything that isn't the Android shell falls to the iOS flag, even a browser; nativeReady
  // below keeps the browser out.
  const isOnPlatform = isAndroidShell() ? flags.android_push_v1 : flags.ios_push_v1;
  const mayPush = Boolean(root.nativeReady) && isOnPlatform && flags.notify_privacy_v1;
  // Undefined means off, both for following pushes and for the soft ask. A new token ends the old
  // following and starts another.
  const pushToken = mayPush && isOnboarded ? token : undefined;

  useEffect(() => (pushToken ? followPushes(root, pushToken) : undefined), [root, pushToken]);
  useSoftAsk(pushToken !== undefined && flags.push_soft_ask_v1);
}

function followPushes(root: Root, accessToken: string): () => void {
  let stop = () => {};
  let hasEnded = false;
  loadPush().then(
    ({ startIosPush }) => {
      // The cleanup may have run while the code was loading. Starting then would leave a listener
      // that nobody stops.
      if (!hasEnded) stop = startIosPush({ accessToken, open: (route) => followPush(root, route) });
    },
    () => {},
  );
  return () => {
    hasEnded = true;
    stop();
  };
}

/** Nobody is taken out of a practice. */
export function followPush(root: Root, route: PushRoute): void {
  // Recorded before the check below, so a tap counts even when the person stays where they are.
  recordPushOpen(route);
  if (!isRootTab(root.screen.get().screen)) return;
  if (route === "practice") openScreen(root, "practice_hub");
  else if (route === "courses") openScreen(root, "courses");
  else if (route === "support" && root.data.get().flags.support_chat) {
    openSupportRoute(root, { view: "home" });
  } else {
    openScreen(root, "home");
    // Home is also where "support" leads while its chat is switched off. Every route that ends
    // here, except "today", asks for the support entry as well.
    if (route !== "today") requestSupportEntry();
  }
}

/** After a result, as soon as the person is back on a tab: they know now what they would be reminded of. */
function useSoftAsk(isOn: boolean) {
  const root = useRoot();
  const isAtTab = isRootTab(useField(root.screen, "screen"));
  const isUncovered = useIsUncovered(root);
  // A ref, because noting a result needs no render. It remembers the result until the person is
  // back on a quiet tab.
  const hasSeenResult = useRef(false);
  const isQuiet = isAtTab && isUncovered;

  // Reads the latest isQuiet without being a dependency, so the subscription below isn't renewed
  // with each change of screen.
  const askWhenQuiet = useEffectEvent(() => {
    // The offer of reminders may have opened in this very moment.
    if (!hasSeenResult.current || !isQuiet || hasOpenSheet(root.sheets.get())) return;
    // Used up before the sheet opens, so one result leads to one question at most.
    hasSeenResult.current = false;
    root.sheets.set({ pushAsk: true });
  });
  useEffect(() => {
    if (!isOn) return undefined;
    return subscribeResultSeen(() => {
      hasSeenResult.current = true;
      askWhenQuiet();
    });
  }, [isOn]);
  // Covers the result that was seen while something else was in the way; the subscription covers
  // one seen when all is quiet already.
  useEffect(() => {
    if (isOn && isQuiet) askWhenQuiet();
  }, [isOn, isQuiet]);
}
