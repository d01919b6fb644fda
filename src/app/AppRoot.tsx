import { useEffect, useState, useSyncExternalStore } from "react";
import { useScreenWakeLock } from "../core/viewport/use-screen-wake-lock";
import { useViewportSync } from "../core/viewport/use-viewport-sync";
import { watchInputWay } from "../ui/focus/input-way";
import { keepFocus } from "../ui/focus/keep-focus";
import { chunkRecoveryState, subscribeChunkRecovery } from "../ui/lazy/chunk-recovery";
import { loadFonts } from "../ui/load-fonts";
import { syncSkeletonSheen } from "../ui/skeleton/skeleton-sheen";
import { AccountDeletedNotice } from "./boot/AccountDeletedNotice";
import { BootErrorPage } from "./boot/BootErrorPage";
import { BootStageScreen } from "./boot/BootStageScreen";
import { WebSiteSignIn } from "./boot/entrance-screens";
import { MemberApp } from "./boot/first-screens";
import { colorFrameForScreens } from "./boot/messenger-frame";
import { runBoot } from "./boot/run-boot";
import { watchRotation } from "./frame/watch-rotation";
import { useField } from "./root/fields";
import { type Root, RootProvider, useRoot } from "./root/root";

/** On a new device, what a member's first screen asks the server has the network first. */
const FONTS_AFTER_MS = 1000;

/** One person's app from the first sign of life to the last. The README beside it draws the plan. */
export function AppRoot({ root }: { root: Root }) {
  const isAccountGone = useField(root.boot, "isAccountGone");

  useEffect(() => watchRotation(), []);
  useEffect(() => keepFocus(), []);
  useEffect(() => watchInputWay(), []);
  useEffect(() => syncSkeletonSheen(document), []);

  if (isAccountGone) return <AccountDeletedNotice />;
  return (
    <RootProvider value={root}>
      <HostEffects />
      <CodeFailure />
      <CurrentPhase />
      <MemberPhase />
    </RootProvider>
  );
}

/** Keeps the host in step with the page: its measures, its colours, its screen awake. */
function HostEffects() {
  const root = useRoot();
  const webApp = useField(root.boot, "webApp");
  const token = useField(root.boot, "session")?.accessToken;
  const phase = useField(root.boot, "phase");
  const stage = useField(root.boot, "stage");
  const isDaylight = phase === "error" || (phase === "ready" && stage !== "shown");
  useViewportSync(webApp);
  useScreenWakeLock(true, token, { native: false });

  useEffect(() => {
    if (isDaylight && !root.nativeReady) colorFrameForScreens(webApp);
  }, [root, isDaylight, webApp]);
  return null;
}

/**
 * Hands code that the start could not load to the app's `ChunkErrorBoundary`, which tries again. The boot
 * stage stays while the recovery still looks for a newer build.
 */
function CodeFailure() {
  const failure = useField(useRoot().boot, "codeFailure");
  const recovery = useSyncExternalStore(subscribeChunkRecovery, chunkRecoveryState, () => "idle");
  if (failure && recovery === "failed") throw failure;
  return null;
}

function CurrentPhase() {
  const root = useRoot();
  const phase = useField(root.boot, "phase");
  const hasStage = useField(root.boot, "stage") !== "gone" && !root.nativeReady;
  const emailLinkToken = useField(root.boot, "emailLinkToken");

  useEffect(() => {
    if (phase === "loading") return undefined;
    const timer = setTimeout(loadFonts, phase === "ready" ? FONTS_AFTER_MS : 0);
    return () => clearTimeout(timer);
  }, [phase]);

  if (phase === "error") {
    return root.nativeReady ? <p role="alert">Нужно войти снова.</p> : <BootErrorPage />;
  }
  if (phase === "web-sign-in") {
    return (
      <WebSiteSignIn
        emailLinkToken={emailLinkToken}
        onDone={() => {
          root.boot.set({ emailLinkToken: null });
          void runBoot(root);
        }}
      />
    );
  }
  return hasStage && <BootStageScreen />;
}

/** Begins with the first session, and stays when that ends. */
function MemberPhase() {
  const root = useRoot();
  const hasSession = useField(root.boot, "session") !== null;
  const [wasSignedIn, setSignedIn] = useState(hasSession);
  if (hasSession && !wasSignedIn) setSignedIn(true);
  return wasSignedIn && <MemberApp />;
}
