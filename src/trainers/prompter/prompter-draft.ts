import { asRecord } from "../../api/readers";
import { DAY_MS } from "../../core/app-day";
import { accountScopedKey } from "../../core/session/scope";
import { localStorageOrNull, readStoredJson, writeStoredJson } from "../../core/storage";
import { SOURCE_MODES, type SpeechSourceState } from "./texts/source";

/* The text that is being prepared waits on the device for a day. */

const PROMPTER_DRAFT_KEY = "sanvel.prompter.draft.v1";
const LIFE_MS = DAY_MS;

const isText = (value: unknown) => typeof value === "string";

const isBlocks = (value: unknown): value is Record<string, string> =>
  typeof value === "object" &&
  value !== null &&
  !Array.isArray(value) &&
  Object.values(value).every(isText);

export function readPrompterDraft(
  storage = localStorageOrNull(),
  now = Date.now(),
): SpeechSourceState | null {
  const draft = readStoredJson(accountScopedKey(PROMPTER_DRAFT_KEY), asRecord, storage);
  const { at, situation, freeform, blocks, roleId, roleTopicId } = draft;
  const mode = SOURCE_MODES.find((mode) => mode === draft.mode);
  if (typeof at !== "number" || now - at > LIFE_MS) return null;
  if (!mode || !isText(situation) || !isText(freeform) || !isBlocks(blocks)) return null;
  const source = {
    situation,
    mode,
    roleId: isText(roleId) ? roleId : null,
    roleTopicId: isText(roleTopicId) ? roleTopicId : null,
    blocks,
    freeform,
  };
  // The phone's clock was set back: its day begins anew.
  if (at > now) savePrompterDraft(source, storage, now);
  return source;
}

const isPrompterDraftEmpty = ({ freeform, blocks }: SpeechSourceState) =>
  [freeform, ...Object.values(blocks)].every((text) => text.trim() === "");

export function savePrompterDraft(
  source: SpeechSourceState,
  storage = localStorageOrNull(),
  now = Date.now(),
): void {
  const draft = isPrompterDraftEmpty(source) ? null : { ...source, at: now };
  writeStoredJson(accountScopedKey(PROMPTER_DRAFT_KEY), draft, storage);
}
