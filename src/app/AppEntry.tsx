import { useEffect, useState } from "react";
import { runsInNativeShell } from "../core/host/kind";
import { hasDataOwner } from "../core/session/data-owner";
import { currentSession, onSessionChange } from "../core/session/scope";
import { loadFonts } from "../ui/load-fonts";
import { AppRoot } from "./AppRoot";
import { loadArrival } from "./boot/arrival-code";
import { mayBeSignedIn } from "./boot/may-be-signed-in";
import { NativeEntry, WebSiteSignIn } from "./entrance-screens";

/** The app, made anew for everybody who signs in. */
export function AppEntry() {
  const [isNative] = useState(runsInNativeShell);
  useEffect(fetchFirstScreens, []);
  if (!isNative) return <SessionEpochRootHost />;
  return (
    <NativeEntry>
      {(ready) => <AppRoot key={ready.identity.epoch} nativeReady={ready} />}
    </NativeEntry>
  );
}

/** While the sign-in is under way, the network has time for what most people see next. */
function fetchFirstScreens() {
  if (!mayBeSignedIn()) {
    void WebSiteSignIn.preload();
    return;
  }
  if (hasDataOwner()) loadFonts();
  loadArrival().catch(() => {});
}

/**
 * A root signs its first person in by itself and keeps them through every renewed token. When they
 * leave, or somebody else comes, nothing of theirs may stay: a new root begins.
 */
function SessionEpochRootHost() {
  const [mounts, setMounts] = useState(0);

  useEffect(() => {
    let epoch = currentSession()?.epoch;
    return onSessionChange(() => {
      const next = currentSession()?.epoch;
      if (epoch !== undefined && next !== epoch) setMounts((count) => count + 1);
      epoch = next;
    });
  }, []);

  return <AppRoot key={mounts} />;
}
