import { type DBSchema, type IDBPDatabase, openDB } from "idb";
import { DAY_MS } from "../../core/app-day";
import { serverNow } from "../../core/server-time";
import type { CoachAttempt } from "../poll/coach-attempt";
import type { AnalyzeRequest } from "../send/analyze-request";
import { readQueuedTakeIds, writeQueuedTakeIds } from "./offline-take-list";

/** A recording that could not be sent yet. */
export interface OfflineTake {
  key: string;
  account: string;
  clientSessionId: string;
  scenarioId: string;
  firstMinute: boolean;
  /** Wall clock, in milliseconds. */
  savedAt: number;
  request: AnalyzeRequest;
  /** What follows the take once it is sent. */
  recovery: CoachAttempt;
}

export interface OfflineTakeStore {
  list(account: string): Promise<OfflineTake[]>;
  put(take: OfflineTake): Promise<void>;
  remove(key: string): Promise<void>;
}

export const offlineTakeKey = (account: string, clientSessionId: string) =>
  `${account}:${clientSessionId}`;

export const OFFLINE_TAKE_TTL_MS = DAY_MS;
export const isExpiredTake = ({ savedAt }: OfflineTake, now: number) =>
  now - savedAt > OFFLINE_TAKE_TTL_MS;

/** Clocks of phones are set right now and then. */
const CLOCK_SLACK_MS = 60_000;

/** Kept while the clock was ahead: its day begins anew, or its voice might stay for years. */
export const isTakeOfFuture = ({ savedAt }: OfflineTake, now: number) =>
  savedAt > now + CLOCK_SLACK_MS;

interface TakeDatabase extends DBSchema {
  takes: { key: string; value: OfflineTake; indexes: { account: string } };
}

export function createIndexedDbTakeStore(): OfflineTakeStore {
  let opening: Promise<IDBPDatabase<TakeDatabase>> | undefined;

  function forget(): void {
    opening = undefined;
  }

  async function open(): Promise<IDBPDatabase<TakeDatabase>> {
    const database = await openDB<TakeDatabase>("sanvel-offline-takes", 1, {
      upgrade(created) {
        if (created.objectStoreNames.contains("takes")) return;
        created.createObjectStore("takes", { keyPath: "key" }).createIndex("account", "account");
      },
      // Somebody deletes the database, with their account: an open one would hold that up.
      blocking(_current, _blocked, event) {
        (event.target as IDBDatabase).close();
        forget();
      },
      terminated: forget,
    });
    // A failed clean-up must not keep the next take from being stored.
    await removeExpired(database).catch(() => {});
    return database;
  }

  function database(): Promise<IDBPDatabase<TakeDatabase>> {
    opening ??= open().catch((error) => {
      forget();
      throw error;
    });
    return opening;
  }

  return {
    list: async (account) => (await database()).getAllFromIndex("takes", "account", account),
    async put(take) {
      await (await database()).put("takes", take);
    },
    async remove(key) {
      await (await database()).delete("takes", key);
    },
  };
}

/** Looks at the takes of every account: the voice of somebody who doesn't come back must not stay for good. */
async function removeExpired(database: IDBPDatabase<TakeDatabase>): Promise<void> {
  const { store, done } = database.transaction("takes", "readwrite");
  for await (const cursor of store) {
    const take = cursor.value;
    const now = serverNow();
    if (isTakeOfFuture(take, now)) await cursor.update({ ...take, savedAt: now });
    if (!isExpiredTake(take, now)) continue;
    await cursor.delete();
    const ids = readQueuedTakeIds(take.account);
    writeQueuedTakeIds(
      take.account,
      ids.filter((id) => id !== take.clientSessionId),
    );
  }
  await done;
}

/** For pages without a database, and for tests. */
export function createMemoryTakeStore(): OfflineTakeStore {
  const takes = new Map<string, OfflineTake>();
  return {
    list: async (account) =>
      [...takes.values()]
        .filter((take) => take.account === account)
        .map((take) => structuredClone(take)),
    async put(take) {
      takes.set(take.key, structuredClone(take));
    },
    async remove(key) {
      takes.delete(key);
    },
  };
}
