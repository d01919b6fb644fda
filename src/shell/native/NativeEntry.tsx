/*
 * Creates one gate and draws whichever screen gateScreen picks from its state. The screens get the
 * gate itself and call its methods; these change the state, and the change brings the next screen.
 * Once a session is ready the children are drawn with it, while the boot stage may still lie over
 * them until it has left.
 */
import { type ReactNode, useEffect, useState } from "react";
import { clearAccountJustDeleted } from "../../core/session/account-deleted";
import { useStore } from "../../core/store";
import { useViewportSync } from "../../core/viewport/use-viewport-sync";
import { LaunchVeil } from "../../ui/boot/LaunchVeil";
import { watchInputWay } from "../../ui/focus/input-way";
import { keepFocus } from "../../ui/focus/keep-focus";
import { lateScreen } from "../../ui/lazy/late-screen";
import { loadFonts } from "../../ui/load-fonts";
import { holdLightSystemBars } from "../../ui/state/system-bars";
import { GuestWelcome, SignInWays } from "./DoorScreens";
import { GuestAskSheet } from "./GuestAskSheet";
import { createGate, type Gate } from "./gate";
import { type GateState, gateScreen, type NativeReady } from "./gate-state";
import { NativeBootStage } from "./NativeBootStage";
import { UpgradeRequiredScreen } from "./UpgradeRequiredScreen";

const AccountDeletedScreen = lateScreen(
  () => import("../../support/account/AccountDeletedScreen"),
  "AccountDeletedScreen",
  { Placeholder: NativeBootStage },
);

/** From the phone's launch picture to the app of whoever is signed in. */
export function NativeEntry({ children }: { children: (ready: NativeReady) => ReactNode }) {
  // Passed as an initializer, so later renders keep the first gate.
  const [gate] = useState(createGate);
  const state = useStore(gate.state);
  useEffect(() => gate.mount(), [gate]);

  const screen = gateScreen(state);
  const { ready } = state;
  // gateScreen gives "app" only when ready is set; the null check is there so that the type
  // narrows for children(ready).
  const isInApp = screen === "app" && ready !== null;
  // Both cases share one place in the tree below, so the stage stays mounted while the screen
  // turns from "stage" to "app" and can play its exit.
  const hasStage = screen === "stage" || (isInApp && state.stageOverApp);
  useEffect(() => (isInApp ? undefined : holdLightSystemBars()), [isInApp]);
  useEffect(() => {
    if (!state.accountDeleted) return;
    // querySelectorAll gives a fixed list, so removing elements during the loop skips none.
    for (const leaving of document.querySelectorAll(".sv-exit")) leaving.remove();
  }, [state.accountDeleted]);

  return (
    <>
      {isInApp && children(ready)}
      {!isInApp && <DoorUpkeep />}
      {screen === "upgrade" && state.upgrade && <UpgradeRequiredScreen upgrade={state.upgrade} />}
      {screen === "deleted" && <AccountDeletedScreen onClose={clearAccountJustDeleted} />}
      {screen === "plain" && <NativeBootStage />}
      {screen === "welcome" && <GuestWelcome gate={gate} state={state} />}
      {screen === "ways" && <SignInWays gate={gate} state={state} />}
      {isInApp && state.askOpen && ready.identity.guest && (
        <GuestAskSheet gate={gate} state={state} />
      )}
      {isInApp && (
        <Handoff key={`handoff-${ready.identity.epoch}`} isVeiled={!state.stageOverApp} />
      )}
      {hasStage && <Stage gate={gate} state={state} />}
    </>
  );
}

/** Stays one and the same from the launch until it has left the app's first screen. */
function Stage({ gate, state }: { gate: Gate; state: GateState }) {
  // As soon as ready is set the phase turns to "exit". Without a saved bundle there is no handler
  // for opening one.
  const { savedBundle, ready } = state;
  return (
    <NativeBootStage
      step={state.bootStep}
      saved={state.openedSaved}
      quiet={state.quiet}
      attempt={state.attempt}
      phase={ready ? "exit" : "loading"}
      onRetry={gate.retryRestore}
      onOpenSaved={savedBundle ? gate.openSaved : undefined}
      onSignIn={gate.signInAgain}
      onExited={gate.stageLeft}
    />
  );
}

/** What the app looks after by itself, once there is one. */
function DoorUpkeep() {
  // All of this lasts while DoorUpkeep is mounted, that is, until the app is in.
  useViewportSync();
  useEffect(() => keepFocus(), []);
  useEffect(() => watchInputWay(), []);
  useEffect(loadFonts, []);
  return null;
}

const VEIL_MS = 320;
const HANDOFF_MS = 520;

/** The app comes out from behind a veil. */
function Handoff({ isVeiled }: { isVeiled: boolean }) {
  // Read at mount only: when the stage leaves later and isVeiled turns true, no veil comes up over
  // the running app. A new session epoch changes the key, and the handoff starts afresh.
  const [hasVeil, setVeil] = useState(isVeiled);
  useEffect(() => {
    const { dataset } = document.documentElement;
    dataset.nativeHandoff = "in";
    const veil = setTimeout(() => setVeil(false), VEIL_MS);
    const end = () => void delete dataset.nativeHandoff;
    const handoff = setTimeout(end, HANDOFF_MS);
    return () => {
      clearTimeout(veil);
      clearTimeout(handoff);
      // Also on unmount, so that an early end doesn't leave the attribute on the root element.
      end();
    };
  }, []);
  return hasVeil && <LaunchVeil />;
}
