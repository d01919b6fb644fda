/*
 * Walks through sign-in and bootstrap, then shows a bare page with the name of the host. The step
 * state drives both that page and the boot stage above it, which stays until it reports its exit.
 * A retry raises attempt, and that runs the effect again.
 */
import { useEffect, useState } from "react";
import { getBootstrap } from "../api/bootstrap";
import { getHostKind, type HostKind, readTelegramInitData } from "../core/host/kind";
import { getStoredAccessToken } from "../core/session/access-token";
import { authenticateWithTelegram, restoreSession } from "../core/session/sign-in";
import { BootStage } from "../ui/boot/BootStage";
import type { BootStep } from "../ui/boot/boot-copy";

const HOST_NAMES: Record<HostKind, string> = {
  native: "Телефон",
  telegram: "Telegram",
  web: "Браузер",
};

/** Signs in where that needs no question, and says where the page runs, until the first room stands. */
export function AppEntry() {
  const [step, setStep] = useState<BootStep>("signin");
  const [attempt, setAttempt] = useState(0);
  const [hasStage, setHasStage] = useState(true);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt begins anew
  useEffect(() => {
    let isCurrent = true;
    // Once the effect is cleaned up this does nothing, so an earlier attempt that answers late
    // can't move the step.
    const go = (next: BootStep) => isCurrent && setStep(next);
    signIn()
      .then(async (token) => {
        go("bootstrap");
        // The answer itself is dropped. Without a token the request is skipped, and a failure is
        // swallowed below, so "ready" follows either way.
        if (token) await getBootstrap(token);
      })
      .catch(() => {})
      .then(() => go("ready"));
    return () => {
      isCurrent = false;
    };
  }, [attempt]);

  return (
    <>
      {step === "ready" && (
        <main style={{ padding: 20 }}>
          <h1>Sanvel</h1>
          <p>{HOST_NAMES[getHostKind()]}</p>
        </main>
      )}
      {hasStage && (
        <BootStage
          step={step}
          phase={step === "ready" ? "ready" : "loading"}
          attempt={attempt}
          onRetry={() => setAttempt(attempt + 1)}
          onExited={() => setHasStage(false)}
        />
      )}
    </>
  );
}

async function signIn(): Promise<string | undefined> {
  const initData = readTelegramInitData();
  // Init data takes precedence; without it a session is restored only if a token is stored.
  const answer = initData
    ? await authenticateWithTelegram(initData)
    : getStoredAccessToken() && (await restoreSession());
  return answer ? answer.accessToken : undefined;
}
