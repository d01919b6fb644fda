/**
 * The page's two storages, on a best-effort basis: private windows, full disks and strict settings
 * make any access throw. What can't be read counts as absent; writing says whether it worked.
 */

export function localStorageOrNull(): Storage | null {
  try {
    return localStorage ?? null;
  } catch {
    return null;
  }
}

export function sessionStorageOrNull(): Storage | null {
  try {
    return sessionStorage ?? null;
  } catch {
    return null;
  }
}

export function readStoredText(key: string, storage = localStorageOrNull()): string | null {
  try {
    return storage?.getItem(key) ?? null;
  } catch {
    return null;
  }
}

/** Null removes the key. False means that the text was not kept: say so if a person wrote it. */
export function writeStoredText(
  key: string,
  text: string | null,
  storage = localStorageOrNull(),
): boolean {
  if (!storage) return false;
  try {
    if (text === null) storage.removeItem(key);
    else storage.setItem(key, text);
    return true;
  } catch {
    return false;
  }
}

/**
 * An earlier version may have written it, so it is read like a server's answer. What `read` makes
 * nothing of, or throws at, is dropped. For what is absent or dropped, `read` is given null.
 */
export function readStoredJson<Value>(
  key: string | null,
  read: (stored: unknown) => Value,
  storage = localStorageOrNull(),
): Value {
  const text = key && readStoredText(key, storage);
  if (!key || !text) return read(null);
  try {
    const value = read(JSON.parse(text));
    if (value != null) return value;
  } catch {
    // Torn, or of a shape that its reader refuses.
  }
  writeStoredText(key, null, storage);
  return read(null);
}

/** Like `writeStoredText`; null and undefined remove the key. */
export function writeStoredJson(
  key: string | null,
  value: unknown,
  storage = localStorageOrNull(),
): boolean {
  if (!key) return false;
  return writeStoredText(key, value == null ? null : JSON.stringify(value), storage);
}

/** The keys as they stand now, so that removing some on the way skips none. */
export function storedKeys(storage: Storage | null): string[] {
  const keys: string[] = [];
  try {
    for (let index = 0; index < (storage?.length ?? 0); index += 1) {
      const key = storage?.key(index);
      if (key != null) keys.push(key);
    }
  } catch {
    // What could be read of them is still worth having.
  }
  return keys;
}

export function removeStoredKeys(storage: Storage | null, isMeant: (key: string) => boolean): void {
  for (const key of storedKeys(storage)) {
    if (isMeant(key)) writeStoredText(key, null, storage);
  }
}
