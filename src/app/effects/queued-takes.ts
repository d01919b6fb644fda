import { useEffect } from "react";
import { keepSendingQueuedTakes } from "../../voice/offline/offline-take-flush";

/** Recordings that wait for a network are sent from any screen. */
export function useQueuedTakes(): void {
  useEffect(keepSendingQueuedTakes, []);
}
