import { useEffect, useState, useSyncExternalStore } from "react";
import { buildVersionString } from "../../core/app-version";
import { getSignOutHandler, subscribeSignOutHandler } from "../../core/bridge/sign-out";
import { runsInNativeShell } from "../../core/host/kind";
import { loadNativeShellInfo, nativeVersionLabel } from "../../core/host/shell-info";

/** The phone app's way to sign out; there is one only in its own session. */
export const useSignOutHandler = () =>
  useSyncExternalStore(subscribeSignOutHandler, getSignOutHandler);

/** The phone app's version once it has told it, else the page's. */
export function useVersionLabel(): string {
  const [label, setLabel] = useState(buildVersionString);
  useEffect(() => {
    if (!runsInNativeShell()) return;
    void loadNativeShellInfo().then((info) => setLabel((page) => nativeVersionLabel(info) ?? page));
  }, []);
  return label;
}
