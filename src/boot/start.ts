import { fetchFirstScreens } from "../app/boot/first-screens";
import { runPageRoots } from "../app/boot/page-roots";
import { aiConsentGate } from "../core/api/ai-consent-gate";
import { installMotionWatcher } from "../core/device/motion";
import { watchDeviceProfile } from "../core/device/profile";
import { startErrorMonitor } from "../core/error-monitor";
import { runsInNativeShell } from "../core/host/kind";
import { telemetryCalls } from "../core/telemetry/calls";
import { installIssueCapture } from "../core/telemetry/issue-capture";
import { plugInWakeLock } from "../core/viewport/wake-lock-port";
import { plugInLaunchHaptic } from "../ui/boot/launch-haptic";
import { installChunkRecovery } from "../ui/lazy/chunk-recovery";
import { detectPageReload } from "../ui/resume/page-reload";
import { journalBootGuard } from "./journal-boot-guard";
import { retryMessengerBridgeScript } from "./messenger-bridge";

/** Runs once for each page. What is to notice the failures of the rest comes first. */
export function startClient(): void {
  installIssueCapture();
  telemetryCalls.plugIn(() => import("../api/telemetry"));
  plugInWakeLock(() => import("../shell/device/screen-wake-lock"));
  plugInLaunchHaptic(() => import("../shell/device/launch-haptic"));
  aiConsentGate.plugIn(() => import("../shell/consent/consent-gate"));
  installChunkRecovery();
  journalBootGuard(import.meta.url);
  retryMessengerBridgeScript(document);
  startErrorMonitor();

  const root = document.getElementById("root");
  if (!root) throw new Error("Root element is missing");

  installMotionWatcher();
  watchDeviceProfile();
  void detectPageReload();

  // The phone shell signs in on screens of its own.
  const roots = runsInNativeShell() ? null : runPageRoots();
  // Its style sheet has to stand before those of the screens.
  const drawing = import("./draw-app");
  fetchFirstScreens();
  drawing.then(
    async ({ drawApp }) => {
      tellPage("sanvel:drawing");
      await drawApp(root, roots);
    },
    () => tellPage("sanvel:not-drawn"),
  );
}

/** Until the app is drawn, it's the page that says when a start is slow or has failed. */
const tellPage = (news: string) => window.dispatchEvent(new Event(news));
