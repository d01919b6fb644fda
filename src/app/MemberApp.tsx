import { useMemo } from "react";
import { runsInNativeShell } from "../core/host/kind";
import { runDeferred } from "../core/run-deferred";
import { AfterPaint } from "../ui/lazy/AfterPaint";
import { startWarmResumeWatcher } from "../ui/resume/warm-resume";
import { HrefOpenerContext } from "../ui/state/href-opener";
import { RootEffects } from "./effects/RootEffects";
import { useSwitches } from "./effects/switches";
import { AppFrame } from "./frame/AppFrame";
import { openHref } from "./navigation/navigation";
import { useField } from "./root/fields";
import { useRoot } from "./root/root";
import { plugInLateCode } from "./screens/late-code";
import { HomePremium } from "./screens/lazy-screens";
import { ScreenTable } from "./screens/ScreenTable";

// Once for each page, like the start of the client.
plugInLateCode();
runDeferred(() => void HomePremium.preload());
startWarmResumeWatcher(() => (runsInNativeShell() ? "native" : "telegram"));

/** All that only somebody who is signed in needs. */
export function MemberApp() {
  const root = useRoot();
  const isReady = useField(root.boot, "phase") === "ready";
  // Screens read them while they are drawn. The other effects have time until one stands.
  const hasSwitches = useSwitches();
  const openAnyHref = useMemo(() => (href: string) => openHref(root, href), [root]);
  return (
    <HrefOpenerContext value={openAnyHref}>
      {isReady && hasSwitches && (
        <AppFrame>
          <ScreenTable />
        </AppFrame>
      )}
      <AfterPaint>
        <RootEffects />
      </AfterPaint>
    </HrefOpenerContext>
  );
}
