import { asRecord } from "../../../api/readers";
import { OWN_TEXT_MAX_CHARS } from "../../../core/own-text";
import { accountScopedKey } from "../../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../../core/storage";
import { randomUuid } from "../../../core/util/random-uuid";
import { textLines } from "../texts/reading-text";

/** A text that was saved after its reading. */
export interface SpeechLibraryItem {
  id: string;
  title: string;
  /** The role's title for a scene. */
  situation: string;
  mode: "structure" | "freeform";
  text: string;
  savedAt: string;
}

const KEY = "sanvel.speech.library.v1";
const UNTITLED = "Выступление";

const textOf = (value: unknown) => (typeof value === "string" ? value : "");

const librarySourceMode = (value: unknown) => (value === "freeform" ? "freeform" : "structure");

function speechTextTitle(text: string): string {
  const [line = UNTITLED] = textLines(text);
  return line.length <= 48 ? line : `${line.slice(0, 45).trimEnd()}…`;
}

function readItem(stored: unknown): SpeechLibraryItem[] {
  const item = asRecord(stored);
  const id = textOf(item.id);
  const text = textOf(item.text).trim().slice(0, OWN_TEXT_MAX_CHARS);
  if (!id || !text) return [];
  return [
    {
      id,
      title: textOf(item.title).trim() || UNTITLED,
      situation: textOf(item.situation),
      mode: librarySourceMode(item.mode),
      text,
      savedAt: textOf(item.savedAt) || new Date().toISOString(),
    },
  ];
}

/** The newest first. */
export const readSpeechLibrary = (): SpeechLibraryItem[] =>
  readStoredJson(accountScopedKey(KEY), (list) =>
    Array.isArray(list) ? list.flatMap(readItem) : [],
  );

/**
 * With an id, takes the place of what has the same; without a text, only removes that. A text that is
 * there already isn't kept twice: nobody can delete one. False when the device didn't keep it.
 */
export function saveToSpeechLibrary({
  id = randomUuid(),
  ...entry
}: Omit<SpeechLibraryItem, "id" | "savedAt"> & { id?: string }): boolean {
  const list = readSpeechLibrary();
  const others = list.filter((item) => item.id !== id);
  const title = entry.title.trim() || speechTextTitle(entry.text);
  const added = readItem({ ...entry, id, title }).filter(
    ({ text }) => !others.some((other) => other.text === text),
  );
  if (added.length === 0 && others.length === list.length) return true;
  return writeStoredJson(accountScopedKey(KEY), [...added, ...others]);
}
