import { StrictMode } from "react";
import { createRoot, hydrateRoot } from "react-dom/client";
import { AppEntry } from "../app/AppEntry";
import { installMotionWatcher } from "../core/device/motion";
import { watchDeviceProfile } from "../core/device/profile";
import { startErrorMonitor } from "../core/error-monitor";
import { runsInNativeShell } from "../core/host/kind";
import { telemetryCalls } from "../core/telemetry/calls";
import { installIssueCapture } from "../core/telemetry/issue-capture";
import { ChunkErrorBoundary } from "../ui/lazy/ChunkErrorBoundary";
import { installChunkRecovery } from "../ui/lazy/chunk-recovery";
import { detectPageReload } from "../ui/state/page-reload";
import { journalBootGuard } from "./journal-boot-guard";
import { retryMessengerBridgeScript } from "./messenger-bridge";

/** Runs once for each page. What is to notice the failures of the rest comes first. */
export function startClient(): void {
  installIssueCapture();
  telemetryCalls.plugIn(() => import("../api/telemetry"));
  installChunkRecovery();
  journalBootGuard(import.meta.url);
  retryMessengerBridgeScript(document);
  startErrorMonitor();

  const root = document.getElementById("root");
  if (!root) throw new Error("Root element is missing");

  installMotionWatcher();
  watchDeviceProfile();
  void detectPageReload();

  const app = (
    <StrictMode>
      <ChunkErrorBoundary>
        <AppEntry />
      </ChunkErrorBoundary>
    </StrictMode>
  );
  if (isFirstFrameOfApp(root)) hydrateRoot(root, app);
  else createRoot(root).render(app);
}

/**
 * The page has painted the boot stage already, and the app goes on with it. It begins with its own where
 * the page has had to add a notice, and in the phone shell, which has a start of its own.
 */
const isFirstFrameOfApp = (root: Element) =>
  root.querySelector(".boot-stage") !== null &&
  !root.querySelector(".boot-stage__slow") &&
  !runsInNativeShell();
