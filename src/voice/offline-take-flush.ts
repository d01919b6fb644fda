import { createLateModule } from "../core/late-module";
import { localStorageOrNull } from "../core/storage";
import { tokenSubject } from "../core/token-subject";
import { hasListedTakes } from "./offline-take-list";
import type { OfflineFlushReport } from "./offline-takes";

const queue = createLateModule(() => import("./offline-takes"));

/** Sends the recordings that wait on this device. Cheap to call when there are none. */
export async function flushQueuedTakesIfListed(
  accessToken: string,
  force = false,
): Promise<OfflineFlushReport | null> {
  if (!tokenSubject(accessToken)) return null;
  // Those of other accounts count too: the store removes what is too old of anybody's when it opens.
  if (!force && localStorageOrNull() && !hasListedTakes()) return null;
  const code = await queue.load().catch(() => null);
  return code ? code.flushQueuedTakes(accessToken) : null;
}
