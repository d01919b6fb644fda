/*
 * Signs the person in through the phone's bridge and draws the app only once both a session and
 * its bootstrap data are there. Each try has a number, and raising it reruns the effect that calls
 * enterNative. A retry press and the loss of the session both go that way. Until a try succeeds, a
 * splash screen shows either progress or the failure.
 */
import { type ReactNode, useEffect, useState } from "react";
import { getBootstrap } from "../../api/start/bootstrap";
import { isAccountJustDeleted } from "../../core/session/account-deleted";
import { nativeSessionBridge, validateNativeSessionReply } from "../../core/session/native-bridge";
import { currentSession, onSessionChange, setCurrentSession } from "../../core/session/scope";
import { accountSignInResumed } from "../../core/session/sign-in";
import { SplashScreen } from "../../ui/boot/SplashScreen";
import { Button } from "../../ui/kit/Button";
import type { NativeReady } from "../root/root";

/* The ways in and out of the app, until the real screens take their place. */

/** Goes on as whoever the phone knows, or as a guest. */
export function NativeEntry({ children }: { children: (ready: NativeReady) => ReactNode }) {
  const [ready, setReady] = useState<NativeReady | null>(null);
  const [attempt, setAttempt] = useState(1);
  // Equal to attempt only when the current try has failed. After try 1 fails both are 1, and a
  // retry makes attempt 2, so the progress screen returns without a reset.
  const [failedAttempt, setFailedAttempt] = useState(0);

  useEffect(() => {
    let hasLeft = false;
    enterNative().then(
      (entered) => hasLeft || setReady(entered),
      () => hasLeft || setFailedAttempt(attempt),
    );
    // A result that arrives after unmounting or after a newer try has begun is dropped.
    return () => {
      hasLeft = true;
    };
  }, [attempt]);

  // A session that has ended can only be begun anew. A deleted account says goodbye first.
  useEffect(
    () =>
      onSessionChange(() => {
        if (currentSession() || isAccountJustDeleted()) return;
        setReady(null);
        // The listener is registered once and would keep seeing the first attempt number, so it
        // counts from the current state instead.
        setAttempt((count) => count + 1);
      }),
    [],
  );

  if (ready) return children(ready);
  if (failedAttempt !== attempt)
    return <SplashScreen role="status" title="Открываем Sanvel" lead="Входим…" />;
  return (
    <SplashScreen role="alert" title="Не получилось войти" lead="Проверьте интернет.">
      <Button variant="gold" onClick={() => setAttempt(attempt + 1)}>
        Повторить
      </Button>
    </SplashScreen>
  );
}

/**
 * The session is set before the bootstrap is requested. If that request fails the whole try is
 * rejected, and the next one asks the bridge again.
 */
async function enterNative(): Promise<NativeReady> {
  const bridge = nativeSessionBridge();
  const { session: kept } = (await bridge.restoreSession()) as { session?: unknown };
  // A guest session is started only when the phone has none to restore, and both replies pass the
  // same validation.
  const grant = validateNativeSessionReply(kept ?? (await bridge.startGuest()));
  const { userId: accountId, accessToken, expiresIn, guest } = grant;
  const { epoch } = setCurrentSession({
    provider: "native",
    accountId,
    accessToken,
    expiresIn,
    guest,
  });
  accountSignInResumed();
  const bundle = await getBootstrap(accessToken);
  return { identity: { accessToken, expiresIn, accountId, guest, epoch }, bundle };
}
