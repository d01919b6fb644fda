import { useEffect, useState } from "react";
import { runsInNativeShell } from "../core/host/kind";
import { runDeferred } from "../core/run-deferred";
import { currentSession, onSessionChange } from "../core/session/scope";
import { AppRoot } from "./AppRoot";
import { CoursesScreen, HomePremium, NativeEntry, TongueDeckScreen } from "./lazy-screens";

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
  void HomePremium.preload();
  runDeferred(() => {
    void CoursesScreen.preload();
    void TongueDeckScreen.preload();
  });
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
