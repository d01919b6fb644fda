/*
 * Says goodbye once an account is deleted, with one button that calls `onClose`. In the native
 * shell it also holds the light system bars, shows the mascot and words the button differently;
 * elsewhere it passes the splash screen no art.
 */
import { useEffect } from "react";
import { runsInNativeShell } from "../../core/host/kind";
import { resolveArtFallback } from "../../ui/art-fallback";
import { LaunchMark } from "../../ui/boot/LaunchMark";
import { SplashScreen } from "../../ui/boot/SplashScreen";
import { Button } from "../../ui/kit/Button";
import { holdLightSystemBars } from "../../ui/state/system-bars";
import { ACCOUNT_DELETION_COPY as COPY } from "./deletion-copy";
import "./AccountDeletedScreen.css";

/** The goodbye. Its styles come with its code, so nothing shows before its look is there. */
export function AccountDeletedScreen({ onClose }: { onClose: () => void }) {
  const inShell = runsInNativeShell();
  useEffect(() => {
    // The result is returned so that React runs it as the effect's cleanup when the screen goes
    // away.
    if (inShell) return holdLightSystemBars();
  }, [inShell]);

  return (
    <SplashScreen
      role="status"
      title={COPY.doneTitle}
      lead={COPY.doneBody}
      art={inShell ? <MascotInHerLight /> : undefined}
    >
      <Button full size="lg" variant="gold" onClick={onClose}>
        {inShell ? COPY.doneCloseShell : COPY.doneClose}
      </Button>
    </SplashScreen>
  );
}

const MascotInHerLight = () => (
  <div className="sv-deleted-hero">
    <LaunchMark />
    <img
      src={resolveArtFallback("/trainers/mascot-v1/speech-analysis.webp")}
      alt=""
      width={132}
      height={132}
    />
  </div>
);
