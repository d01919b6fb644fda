import { type DBSchema, type IDBPDatabase, openDB } from "idb";
import { readKeptAt } from "../../core/session/kept-time";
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
  /** See `keptAtNow`. */
  savedAt: number;
  request: AnalyzeRequest;
  /** What follows the take once it is sent. */
  recovery: CoachAttempt;
}

export interface OfflineTakeStore {
  list(account: string): Promise<OfflineTake[]>;
  put(take: OfflineTake): Promise<void>;
  remove(key: string): Promise<void>;
  /** The take is another account's from now on, in one step. Nothing happens where it is gone. */
  give(key: string, account: string): Promise<void>;
}

export const offlineTakeKey = (account: string, clientSessionId: string) =>
  `${account}:${clientSessionId}`;

const takeOf = (account: string, take: OfflineTake): OfflineTake => ({
  ...take,
  account,
  key: offlineTakeKey(account, take.clientSessionId),
});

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
    async give(key, account) {
      const { store, done } = (await database()).transaction("takes", "readwrite");
      const take = await store.get(key);
      if (take && take.account !== account) {
        await store.put(takeOf(account, take));
        await store.delete(key);
      }
      await done;
    },
  };
}

/** Looks at the takes of every account: the voice of somebody who doesn't come back must not stay for good. */
async function removeExpired(database: IDBPDatabase<TakeDatabase>): Promise<void> {
  const { store, done } = database.transaction("takes", "readwrite");
  for await (const cursor of store) {
    const take = cursor.value;
    const savedAt = readKeptAt(take.savedAt);
    if (savedAt !== null) {
      if (savedAt !== take.savedAt) await cursor.update({ ...take, savedAt });
      continue;
    }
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
    async give(key, account) {
      const take = takes.get(key);
      if (!take) return;
      takes.delete(key);
      takes.set(offlineTakeKey(account, take.clientSessionId), takeOf(account, take));
    },
  };
}
