import { invalidateCache } from "../api/cache";
import type { HostStorage } from "../host/host-adapter";
import { dropAllOfDeletedAccount } from "./data-owner";
import { currentSession } from "./scope";
import { endSessionAfterAccountDeletion } from "./sign-in";

const HOST_KEYS = [
  "sanvel_section_help_intro",
  "sanvel_welcome_intro",
  "sanvel_welcome_news_channel_invite",
];

/**
 * Leaves nothing of a deleted account in the storages of this device, and nothing that could be had
 * again. What others would lose waits for them.
 */
export function wipeLocalDataAfterDeletion(hostStorage: HostStorage): void {
  const deleted = currentSession();
  endSessionAfterAccountDeletion();
  invalidateCache();
  dropAllOfDeletedAccount(deleted);
  for (const key of HOST_KEYS) hostStorage.remove(key).catch(() => {});
}
