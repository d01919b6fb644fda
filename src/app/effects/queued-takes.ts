import { useEffect } from "react";
import { registerSignOutTask } from "../../core/bridge/sign-out";
import { dropTakesOfLeaver, keepSendingQueuedTakes } from "../../voice/offline/offline-take-flush";

/** Recordings that wait for a network are sent from any screen, and go with their speaker. */
export function useQueuedTakes(): void {
  useEffect(keepSendingQueuedTakes, []);
  useEffect(() => registerSignOutTask(dropTakesOfLeaver), []);
}
