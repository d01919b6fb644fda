import { invalidateCache } from "../api/cache";
import type { HostStorage } from "../host/host-adapter";
import { localStorageOrNull, removeStoredKeys, sessionStorageOrNull } from "../storage";
import { endSessionAfterAccountDeletion } from "./sign-in";

/** Recordings that could not be sent yet. Their list goes with the storages, so nobody else would. */
const RECORDINGS_DATABASE = "sanvel-offline-takes";

const HOST_KEYS = [
  "sanvel_section_help_intro",
  "sanvel_welcome_intro",
  "sanvel_welcome_news_channel_invite",
];

/** Leaves nothing of a deleted account on this device. */
export function wipeLocalDataAfterDeletion(hostStorage: HostStorage): void {
  endSessionAfterAccountDeletion();
  invalidateCache();
  for (const storage of [localStorageOrNull(), sessionStorageOrNull()]) {
    removeStoredKeys(storage, (key) => /^sanvel[._]/.test(key));
  }
  for (const key of HOST_KEYS) hostStorage.remove(key).catch(() => {});
  try {
    indexedDB.deleteDatabase(RECORDINGS_DATABASE);
  } catch {
    // A page without databases has no recordings either.
  }
}
