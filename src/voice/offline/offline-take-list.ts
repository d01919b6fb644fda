import {
  localStorageOrNull,
  readStoredJson,
  storedKeys,
  writeStoredJson,
} from "../../core/storage";
import { createListeners } from "../../core/util/listeners";

/*
 * Which recordings wait on this device to be sent. The recordings lie in a database; this list is
 * there at once, and tells whether opening it is worth while.
 */

const PREFIX = "sanvel.offlineTakes.index.v1:";

export function readQueuedTakeIds(account: string): string[] {
  return readStoredJson(PREFIX + account, (stored) =>
    Array.isArray(stored) ? stored.filter((id) => typeof id === "string") : [],
  );
}

export function writeQueuedTakeIds(account: string, ids: readonly string[]): void {
  writeStoredJson(PREFIX + account, ids.length > 0 ? ids : null);
}

export const isTakeQueued = (account: string | null | undefined, clientSessionId: string) =>
  Boolean(account) && readQueuedTakeIds(account ?? "").includes(clientSessionId);

/** Those that this page is sending right now; they stay in the list until they have arrived. */
export const takesOnTheirWay = new Set<string>();

/** It lies on the device, and nobody is sending it at present. */
export const isTakeWaiting = (account: string | null, clientSessionId: string) =>
  isTakeQueued(account, clientSessionId) && !takesOnTheirWay.has(clientSessionId);

/** Whether anybody's recordings wait on this device. */
export const hasListedTakes = () =>
  storedKeys(localStorageOrNull()).some((key) => key.startsWith(PREFIX));

const queued = createListeners();
/** Called when another recording has to wait. */
export const onTakeQueued = queued.add;
export const tellTakeQueued = queued.tell;
