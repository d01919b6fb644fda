/*
 * Keeps the browsing place, a mode and a card id per mode, in stored JSON under a key for each
 * subject, and checks what it reads back.
 */
import { asRecord, stringValue } from "../../../api/readers";
import type { DictionMode } from "../../../api/schemas/diction";
import { readStoredJson, writeStoredJson } from "../../../core/storage";
import { DICTION_MODES, normalizeDictionMode } from "../diction-modes";

export interface DictionBrowseMemory {
  mode: DictionMode;
  /** The card that each mode showed last. */
  cards: Partial<Record<DictionMode, string>>;
}

/**
 * A null subject gives a null key, so it never turns into a shared "null" entry.
 */
const keyOf = (subject: string | null) => subject && `sanvel.dictionBrowse.v1:${subject}`;

export const readDictionBrowse = (subject: string | null): DictionBrowseMemory =>
  readStoredJson(keyOf(subject), (stored) => {
    const { mode, cards } = asRecord(stored);
    // Walks the known modes and not the stored keys, so entries for other modes are dropped, as
    // are empty ids.
    const known = DICTION_MODES.map(({ id }) => [id, stringValue(asRecord(cards)[id])]);
    return {
      mode: normalizeDictionMode(mode),
      cards: Object.fromEntries(known.filter(([, cardId]) => cardId)),
    };
  });

export const writeDictionBrowse = (subject: string | null, memory: DictionBrowseMemory) =>
  void writeStoredJson(keyOf(subject), memory);
