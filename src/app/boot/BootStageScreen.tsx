import { useEffect, useState, useSyncExternalStore } from "react";
import { getHostKind } from "../../core/host/kind";
import { BootStage } from "../../ui/boot/BootStage";
import { networkHint } from "../../ui/boot/boot-copy";
import { isHomeMounted, subscribeHomeMounted } from "../../ui/state/home/home-mounted";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { runBoot } from "./run-boot";

const HOME_MS = 1500;

/** Lies over everything from the first moment on, and leaves when there is something to see. */
export function BootStageScreen() {
  const root = useRoot();
  const step = useField(root.boot, "step");
  const attempt = useField(root.boot, "attempt");
  const isReady = useField(root.boot, "phase") === "ready";
  const isHomeAwaited = useIsHomeAwaited(isReady);
  const isDataSettled = useField(root.boot, "isDataSettled");
  // The bird has no place to fly to there, and people come for the day's button.
  const isHome = useField(root.screen, "screen") === "home";

  return (
    <BootStage
      step={step}
      attempt={attempt}
      phase={isReady && !isHomeAwaited ? "exit" : "loading"}
      hint={networkHint(getHostKind())}
      edgeProgress
      swift={isReady && (isHome || !isDataSettled)}
      onRetry={() => void runBoot(root)}
      onFading={() => root.boot.set({ stage: "fading" })}
      onExited={() => root.boot.set({ stage: "gone" })}
    />
  );
}

/** Some phones stutter when the stage leaves while home is still being built. */
function useIsHomeAwaited(isReady: boolean): boolean {
  const root = useRoot();
  const isOn = useField(root.data, "flags").motion_ios_webview_v2;
  const isHome = useField(root.screen, "screen") === "home";
  const isMounted = useSyncExternalStore(subscribeHomeMounted, isHomeMounted, isHomeMounted);
  const [isOverdue, setIsOverdue] = useState(false);

  useEffect(() => {
    if (!isReady) return;
    const timer = setTimeout(() => setIsOverdue(true), HOME_MS);
    return () => clearTimeout(timer);
  }, [isReady]);

  return isOn && isHome && !isMounted && !isOverdue;
}
