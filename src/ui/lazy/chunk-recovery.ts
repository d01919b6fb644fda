import { subscribeClientUpgradeRequired } from "../../core/api/client-header";
import { runsInNativeShell } from "../../core/host/kind";
import { setChunkFailureHandler } from "../../core/telemetry/issues";
import {
  createStaleBuildController,
  pageStaleBuildEnvironment,
  type StaleBuildController,
  type StaleBuildState,
} from "./stale-build";

/** The page's one controller. Every piece of code that fails to load ends up here. */
let controller: StaleBuildController | undefined;

export function installChunkRecovery(): void {
  if (controller || typeof window === "undefined") return;
  controller = createStaleBuildController(pageStaleBuildEnvironment());
  window.addEventListener("vite:preloadError", (event) => forwardChunkFailure(event.payload));
  setChunkFailureHandler(forwardChunkFailure);
  // The phone shell asks for an update of itself.
  subscribeClientUpgradeRequired(() => runsInNativeShell() || void controller?.onOutdated());
}

export const forwardChunkFailure = (error: unknown) => void controller?.onFailure(error);

/** "failed" when nobody looks after it: then there is nothing to wait for. */
export const chunkRecoveryState = (): StaleBuildState => controller?.getState() ?? "failed";

export const subscribeChunkRecovery = (listener: () => void): (() => void) =>
  controller?.subscribe(listener) ?? (() => {});
