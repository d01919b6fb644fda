import { localStorageOrNull, removeStoredKeys } from "../../core/storage";

/** Apart from the texts, so that whoever only clears the drafts needn't load those. */
export const PROMPTER_DRAFT_KEY = "sanvel.prompter.draft.v1";

/** Of every account on the device. */
export const clearAllPrompterDrafts = (storage = localStorageOrNull()): void =>
  removeStoredKeys(storage, (key) => key.startsWith(PROMPTER_DRAFT_KEY));
