/*
 * Remembers which card was open last, which entry mode was chosen, and which cards were opened
 * today. The first two are kept for the device, the opened ids for one token subject and one day.
 */
import { asRecord, listOf, stringValue } from "../../../api/readers";
import {
  readStoredJson,
  readStoredText,
  writeStoredJson,
  writeStoredText,
} from "../../../core/storage";
import { type EntryMode, isEntryMode } from "../diction-modes";

const CURSOR_KEY = "sanvel.tongueCursor.v1";
const ENTRY_MODE_KEY = "sanvel.dictionEntryMode.v1";
const openedKey = (subject: string | null) => subject && `sanvel.tongueOpened.v2:${subject}`;

export const readOpenedToday = (subject: string | null, dayKey: string): string[] =>
  readStoredJson(openedKey(subject), (stored) => {
    const record = asRecord(stored);
    // A record of another day counts as empty: ids stored for 2026-03-09 give [] when 2026-03-10
    // is asked for, and the next write replaces them.
    return record.dayKey === dayKey ? listOf(record.ids, stringValue) : [];
  });

export const writeOpenedToday = (
  subject: string | null,
  ids: ReadonlySet<string>,
  dayKey: string,
) => void writeStoredJson(openedKey(subject), { dayKey, ids: [...ids] });

/** The card that was open last on this device. */
export const readDeckCursor = () =>
  readStoredJson(CURSOR_KEY, (stored) => stringValue(asRecord(stored).cardId) ?? null);

export const writeDeckCursor = (cardId: string) => void writeStoredJson(CURSOR_KEY, { cardId });

export function readEntryMode(): EntryMode | null {
  const stored = readStoredText(ENTRY_MODE_KEY);
  return isEntryMode(stored) ? stored : null;
}

export const writeEntryMode = (mode: EntryMode) => void writeStoredText(ENTRY_MODE_KEY, mode);
