/*
 * Keeps the text in preparation as stored JSON under an account-scoped key, and checks it field by
 * field on the way back. Reading gives null when the time, the mode or a required text doesn't
 * hold up, so a caller needs a source of its own to fall back on. Saving stamps the present time,
 * or writes null in place of a draft with nothing typed in it.
 */
import { asRecord } from "../../api/readers";
import { keptAtNow, readKeptAt } from "../../core/session/kept-time";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { SOURCE_MODES, type SpeechSourceState } from "./texts/source";

/* The text that is being prepared, under the name and in the shape that earlier versions gave it. */

const PROMPTER_DRAFT_KEY = "sanvel.prompter.draft.v1";

const isText = (value: unknown) => typeof value === "string";

/**
 * An empty object passes, since there is no value to fail the check.
 */
const isBlocks = (value: unknown): value is Record<string, string> =>
  typeof value === "object" &&
  value !== null &&
  !Array.isArray(value) &&
  Object.values(value).every(isText);

export function readPrompterDraft(): SpeechSourceState | null {
  const draft = readStoredJson(accountScopedKey(PROMPTER_DRAFT_KEY), asRecord);
  const { at, situation, freeform, blocks, roleId, roleTopicId } = draft;
  const mode = SOURCE_MODES.find((mode) => mode === draft.mode);
  const keptAt = typeof at === "number" ? readKeptAt(at) : null;
  if (keptAt === null) return null;
  // A malformed entry is dropped by itself here, while malformed `blocks` reject the whole draft
  // below.
  const otherBlocks = Object.entries(asRecord(draft.otherBlocks)).filter(
    (entry): entry is [string, Record<string, string>] => isBlocks(entry[1]),
  );
  if (!mode || !isText(situation) || !isText(freeform) || !isBlocks(blocks)) return null;
  const source = {
    situation,
    mode,
    roleId: isText(roleId) ? roleId : null,
    roleTopicId: isText(roleTopicId) ? roleTopicId : null,
    blocks,
    otherBlocks: Object.fromEntries(otherBlocks),
    freeform,
  };
  // A kept time that differs from the stored one means the draft is written again, with a new
  // stamp.
  if (keptAt !== at) savePrompterDraft(source);
  return source;
}

function isPrompterDraftEmpty({ freeform, blocks, otherBlocks }: SpeechSourceState): boolean {
  const schemes = [blocks, ...Object.values(otherBlocks)];
  const texts = [freeform, ...schemes.flatMap((scheme) => Object.values(scheme))];
  // Spaces alone count as nothing, and so do a picked role or situation.
  return texts.every((text) => text.trim() === "");
}

export function savePrompterDraft(source: SpeechSourceState): void {
  const draft = isPrompterDraftEmpty(source) ? null : { ...source, at: keptAtNow() };
  writeStoredJson(accountScopedKey(PROMPTER_DRAFT_KEY), draft);
}
