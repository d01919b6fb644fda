/*
 * Gives each visit its own root and draws `AppRoot` with it. On a page the root comes from the
 * `roots` store; in the phone shell it is created once `NativeEntry` has a session ready.
 */
import { useEffect, useState } from "react";
import { useStore } from "../core/store";
import type { NativeReady } from "../shell/native/gate-state";
import { AppRoot } from "./AppRoot";
import { NativeEntry } from "./boot/entrance-screens";
import type { PageRoots } from "./boot/page-roots";
import { runRoot } from "./boot/run-root";
import { createRoot } from "./root/root";

/** The app, made anew for everybody who signs in. The phone shell has no `roots`: it signs in first. */
export function AppEntry({ roots }: { roots: PageRoots | null }) {
  if (roots) return <PageRoot roots={roots} />;
  return (
    <NativeEntry>{(ready) => <NativeRoot key={ready.identity.epoch} ready={ready} />}</NativeEntry>
  );
}

function PageRoot({ roots }: { roots: PageRoots }) {
  // A new `turn` unmounts the whole app, so no component state passes to the next account.
  const { root, turn } = useStore(roots.current);
  return <AppRoot key={turn} root={root} />;
}

function NativeRoot({ ready }: { ready: NativeReady }) {
  // Only the first `ready` counts: another one with the same epoch keeps this root.
  const [root] = useState(() => createRoot(ready));
  useEffect(() => runRoot(root), [root]);
  return <AppRoot root={root} />;
}
