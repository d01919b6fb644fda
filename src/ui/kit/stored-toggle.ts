import { readStoredText, writeStoredText } from "../../core/storage";

/** Choices that stay with the phone, whoever uses it. */
export type StoredToggleKey =
  /** Whether the impromptu trainer analyses takes. */
  | "sanvel.impromptu.ai"
  /** Whether takes are kept in the history; several trainers ask. */
  | "sanvel.impromptu.history";

export function readStoredToggle(key: StoredToggleKey, isOnByDefault: boolean): boolean {
  const stored = readStoredText(key);
  return stored === null ? isOnByDefault : stored === "1";
}

export function writeStoredToggle(key: StoredToggleKey, isOn: boolean): void {
  writeStoredText(key, isOn ? "1" : "0");
}
