import { asRecord, listOf, stringValue } from "../../api/readers";
import type { MessengerWebApp } from "../../core/host/platform";
import { isOnlyCopyForMove } from "../../core/session/data-owner";
import { currentSession } from "../../core/session/scope";
import {
  localStorageOrNull,
  readStoredJson,
  readStoredText,
  storedKeys,
  writeStoredJson,
  writeStoredText,
} from "../../core/storage";
import { readTelegramCloudItem, writeTelegramCloudItem } from "../../core/util/telegram-cloud";
import { fnv1aHash } from "../../ui/fnv1a";

/*
 * The device keeps some things for the app's address alone. When the app moves to another address,
 * the messenger's cloud carries them over: the old one leaves them there, the new one fetches them.
 */

/** They move with all that only this device has of the account. */
const SETTINGS = ["sanvel.impromptu.history", "sanvel.impromptu.ai"];

const INDEX_KEY = "sanvel_move_index";
const BACKED_UP_KEY = "sanvel.originMove.backedUp";
const RESTORED_KEY = "sanvel.originMove.restored";

/** The cloud takes no longer ones. */
const PART_LENGTH = 3500;
const MAX_PARTS = 24;
const READ_MS = 1500;

type Bridge = MessengerWebApp | null | undefined;

type IsMoving = (key: string) => boolean;

/**
 * Gives how many things were backed up or restored. The cloud is that of the person who has signed in,
 * so nobody else's texts may get there.
 */
export async function runOriginMove(
  bridge: Bridge,
  host = window.location.host,
  storage = localStorageOrNull(),
): Promise<number> {
  const session = currentSession();
  if (!session) return 0;
  const isOnlyHere = isOnlyCopyForMove(session);
  const isMoving = (key: string) => SETTINGS.includes(key) || isOnlyHere(key);
  const isListed = (hosts?: string) => hosts?.split(/\s+/).includes(host);
  if (!storage) return 0;
  if (isListed(import.meta.env.VITE_ORIGIN_MOVE_OLD_HOSTS))
    return backupForOriginMove(bridge, storage, isMoving);
  if (isListed(import.meta.env.VITE_ORIGIN_MOVE_NEW_HOSTS))
    return restoreAfterOriginMove(bridge, storage, isMoving);
  return 0;
}

const hashOf = (text: string) => fnv1aHash(text).toString(36);
const partKey = (entry: number, part: number) => `sanvel_move_${entry}_${part}`;

async function backupForOriginMove(
  bridge: Bridge,
  storage: Storage,
  isMoving: IsMoving,
): Promise<number> {
  const entries = storedKeys(storage)
    .filter(isMoving)
    .sort()
    .flatMap((key) => {
      const value = readStoredText(key, storage);
      const parts = value === null ? [] : cut(value);
      return value !== null && parts.length <= MAX_PARTS ? { key, value, parts } : [];
    });
  const backedUp = readStoredText(BACKED_UP_KEY, storage);
  // What was thrown away since the last backup must not come back at the new address.
  if (entries.length === 0 && backedUp === null) return 0;

  const all = JSON.stringify(entries.map(({ key, value }) => [key, value]));
  const fingerprint = `${all.length}${hashOf(all)}`;
  if (backedUp === fingerprint) return 0;

  const parts = entries.flatMap((entry, number) =>
    entry.parts.map((text, part) => writeTelegramCloudItem(bridge, partKey(number, part), text)),
  );
  const index = entries.map((entry) => ({
    k: entry.key,
    n: entry.parts.length,
    h: hashOf(entry.value),
  }));
  // The mark would keep the next start from trying again.
  if (!(await Promise.all(parts)).every(Boolean)) return 0;
  if (!(await writeTelegramCloudItem(bridge, INDEX_KEY, JSON.stringify(index)))) return 0;
  writeStoredText(BACKED_UP_KEY, fingerprint, storage);
  return entries.length;
}

function cut(text: string): string[] {
  const parts: string[] = [];
  let start = 0;
  do {
    let end = start + PART_LENGTH;
    // Half an emoji comes back from the cloud as something else.
    if (/[\ud800-\udbff]/.test(text.charAt(end - 1))) end -= 1;
    parts.push(text.slice(start, end));
    start = end;
  } while (start < text.length);
  return parts;
}

async function restoreAfterOriginMove(
  bridge: Bridge,
  storage: Storage,
  isMoving: IsMoving,
): Promise<number> {
  const index = await readTelegramCloudItem(bridge, INDEX_KEY, READ_MS);
  const entries = readIndex(index, isMoving);
  if (entries.length === 0) return 0;
  const done = new Set(readStoredJson(RESTORED_KEY, (keys) => listOf(keys, stringValue), storage));
  let count = 0;

  for (const { key, number, partCount, hash } of entries) {
    if (done.has(key)) continue;
    // What this device has by now is newer.
    if (readStoredText(key, storage) === null) {
      const parts = await Promise.all(
        Array.from({ length: partCount }, (_, part) =>
          readTelegramCloudItem(bridge, partKey(number, part), READ_MS),
        ),
      );
      const value = parts.join("");
      const isWhole = parts.every(Boolean) && hashOf(value) === hash;
      if (!isWhole || !writeStoredText(key, value, storage)) continue;
      count += 1;
    }
    done.add(key);
  }
  writeStoredJson(RESTORED_KEY, [...done], storage);
  return count;
}

function readIndex(text: string | null, isMoving: IsMoving) {
  try {
    return listOf(JSON.parse(text ?? "null"), (item, number) => {
      const { k: key, n, h: hash } = asRecord(item);
      const partCount = Number.isInteger(n) ? (n as number) : 0;
      const isValid =
        typeof key === "string" &&
        isMoving(key) &&
        typeof hash === "string" &&
        partCount >= 1 &&
        partCount <= MAX_PARTS;
      return isValid ? { key, number, partCount, hash } : null;
    });
  } catch {
    return [];
  }
}
