/*
 * Tells which platform's push row to show, if any. The shell is asked about itself only when a
 * switch is on and the app runs inside it; its answer must then report push and a platform whose
 * own switch is on.
 */
import { useEffect, useState } from "react";
import { runsInNativeShell } from "../../../core/host/kind";
import { loadNativeShellInfo, type NativeShellInfo } from "../../../core/host/shell-info";
import { useAndroidPush, useIosPush } from "../../../core/host/shell-switches";

export type PushRowPlatform = NativeShellInfo["platform"];

/** Null unless this phone can get notifications, and they are switched on for its kind. */
export function usePushRowPlatform(): PushRowPlatform | null {
  const isOn = { ios: useIosPush(), android: useAndroidPush() };
  const isPossible = (isOn.ios || isOn.android) && runsInNativeShell();
  const [info, setInfo] = useState<NativeShellInfo | null>(null);

  useEffect(() => {
    if (isPossible) void loadNativeShellInfo().then(setInfo);
  }, [isPossible]);

  // With only the iOS switch on, an Android shell is still asked, but ends as null here because
  // isOn.android is false.
  return info?.capabilities.push === true && isOn[info.platform] ? info.platform : null;
}
