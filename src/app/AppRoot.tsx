import { useEffect, useState } from "react";
import { subscribeAccessToken } from "../core/session/access-token";
import { isAccountJustDeleted } from "../core/session/account-deleted";
import { isSessionName } from "../core/session/last-session";
import { lastLoginRefused } from "../core/session/sign-in";
import { useScreenWakeLock } from "../core/viewport/use-screen-wake-lock";
import { useViewportSync } from "../core/viewport/use-viewport-sync";
import { loadFonts } from "../ui/load-fonts";
import { syncSkeletonSheen } from "../ui/skeleton/skeleton-sheen";
import { AccountDeletedNotice } from "./AccountDeletedNotice";
import { BootErrorPage } from "./BootErrorPage";
import { BootStageScreen } from "./BootStageScreen";
import { plugInMemberApp } from "./boot/arrival-code";
import { colorFrameForScreens } from "./boot/messenger-frame";
import { runBoot } from "./boot/run-boot";
import { WebSiteSignIn } from "./entrance-screens";
import { lateScreen } from "./late-screen";
import { useField } from "./root/fields";
import { createRoot, type NativeReady, type Root, RootProvider, useRoot } from "./root/root";
import { watchRotation } from "./watch-rotation";

const MemberApp = lateScreen(() => import("./MemberApp"), "MemberApp");
plugInMemberApp(MemberApp.preload);

/** One person's app from the first sign of life to the last. The README beside it draws the plan. */
export function AppRoot({ nativeReady = null }: { nativeReady?: NativeReady | null }) {
  const [root] = useState(() => createRoot(nativeReady));
  const isAccountGone = useSession(root);

  useEffect(() => watchRotation(), []);
  useEffect(() => syncSkeletonSheen(document), []);

  if (isAccountGone) return <AccountDeletedNotice />;
  return (
    <RootProvider value={root}>
      <HostEffects />
      <CurrentPhase />
      <MemberPhase />
    </RootProvider>
  );
}

/**
 * Starts the root, and follows the person's token until they are gone. True when they have deleted their
 * account: this root then stays silent, since a new sign-in would make a new account.
 */
function useSession(root: Root): boolean {
  const [isAccountGone, setIsAccountGone] = useState(isAccountJustDeleted);

  useEffect(() => {
    if (isAccountGone) return;
    root.page.isGone = false;
    let hasLeft = false;
    // In development React mounts twice at once; one start is enough.
    queueMicrotask(() => hasLeft || void runBoot(root));
    const unsubscribe = subscribeAccessToken((accessToken) => {
      const { session } = root.boot.get();
      if (!session) return;
      if (accessToken) {
        // All that the resumed session's screens have asked for waits for this token already.
        if (isSessionName(session.accessToken)) return;
        root.boot.set({ session: { ...session, accessToken } });
      } else if (isAccountJustDeleted()) setIsAccountGone(true);
      else root.boot.set({ session: null, phase: "error", loginExpired: lastLoginRefused() });
    });
    return () => {
      unsubscribe();
      hasLeft = true;
      root.page.isGone = true;
    };
  }, [root, isAccountGone]);

  return isAccountGone;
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

function CurrentPhase() {
  const root = useRoot();
  const phase = useField(root.boot, "phase");
  const hasStage = useField(root.boot, "stage") !== "gone" && !root.nativeReady;
  const emailLinkToken = useField(root.boot, "emailLinkToken");

  useEffect(() => {
    if (phase !== "loading") loadFonts();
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
