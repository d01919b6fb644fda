import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { AppEntry } from "../app/AppEntry";
import { installMotionWatcher } from "../core/device/motion";
import { watchDeviceProfile } from "../core/device/profile";
import { startErrorMonitor } from "../core/error-monitor";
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

  createRoot(root).render(
    <StrictMode>
      <ChunkErrorBoundary>
        <AppEntry />
      </ChunkErrorBoundary>
    </StrictMode>,
  );
}
