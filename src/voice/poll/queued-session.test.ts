import { beforeEach, expect, test, vi } from "vitest";
import { accountScopedKey } from "../../core/session/scope";
import { memoryStorage, signIn } from "../../core/util/testing";
import {
  clearQueuedCoachSession,
  readQueuedCoachSession,
  readQueuedSessionId,
  readQueuedStartedAt,
  writeClientQueuedSession,
  writeQueuedCoachSession,
} from "./queued-session";

const ID = "3F2B8C1E-5D4A-4C6B-9E7F-0A1B2C3D4E5F";
const OTHER = "00000000-0000-0000-0000-000000000000";

let storage: Storage;
let key: string;
let accounts = 0;
beforeEach(() => {
  storage = memoryStorage();
  vi.stubGlobal("localStorage", storage);
  accounts += 1;
  signIn(`account-${accounts}`);
  key = accountScopedKey("sanvel.coach.queued.interview");
});

const refuse = (...operations: ("getItem" | "setItem" | "removeItem")[]) => {
  for (const operation of operations) {
    vi.spyOn(storage, operation).mockImplementation(() => {
      throw new Error("storage");
    });
  }
};

test("a take that is sent again keeps the time when it was first sent", () => {
  writeQueuedCoachSession("interview", { kind: "server", id: ID }, 2000);
  expect(writeQueuedCoachSession("interview", { kind: "server", id: ID }, 3000).startedAt).toBe(
    2000,
  );
  // The id is the same but the kind isn't, so this counts as another take and the earlier 2000 is
  // not kept.
  expect(writeClientQueuedSession("interview", ID, 4000)).toEqual({
    kind: "client",
    id: ID,
    startedAt: 4000,
  });
  expect(readQueuedCoachSession("interview")).toEqual({ kind: "client", id: ID, startedAt: 4000 });
  expect(readQueuedCoachSession("other")).toBeNull();
  expect(() => writeClientQueuedSession("interview", "7")).toThrow(TypeError);
  expect(() => writeClientQueuedSession("interview", ID, 0)).toThrow(TypeError);
});

test("what an earlier version stored is understood, and replaced as a whole", () => {
  storage.setItem(key, ID);
  // Without a time beside the id the start is 0 inside the reference, which `readQueuedStartedAt`
  // turns into null.
  expect([readQueuedSessionId("interview"), readQueuedStartedAt("interview")]).toEqual([ID, null]);
  storage.setItem(`${key}.startedAt`, "1500");
  expect(readQueuedCoachSession("interview")).toEqual({ kind: "server", id: ID, startedAt: 1500 });

  writeQueuedCoachSession("interview", { kind: "server", id: ID }, 3000);
  // The older time is the smaller one, min(1500, 3000), and moves into the new entry before its
  // own key is removed.
  expect(readQueuedStartedAt("interview")).toBe(1500);
  expect(storage.getItem(`${key}.startedAt`)).toBeNull();
});

// The objects break one rule each: an extra field, a wrong version, an id that is no UUID, a start
// that isn't above 0.
test.each([
  { version: 1, kind: "server", id: ID, startedAt: 1, more: 1 },
  { version: 2, kind: "server", id: ID, startedAt: 1 },
  { version: 1, kind: "server", id: "7", startedAt: 1 },
  { version: 1, kind: "server", id: ID, startedAt: 0 },
  [],
  "{",
])("%j is no reference", (stored) => {
  storage.setItem(key, typeof stored === "string" ? stored : JSON.stringify(stored));
  expect(readQueuedCoachSession("interview")).toBeNull();
});

test("storage that refuses is made up for as long as the page and the account stay", () => {
  const reference = writeClientQueuedSession("interview", ID, 1000);
  // The write above also filled `lastRead`, which answers once reading throws.
  refuse("getItem");
  expect(readQueuedCoachSession("interview")).toEqual(reference);

  refuse("setItem", "removeItem");
  writeClientQueuedSession("interview", OTHER, 2000);
  expect(readQueuedSessionId("interview")).toBe(OTHER);
  // The refused removal is remembered as null, which hides the entry that storage still holds.
  clearQueuedCoachSession("interview");
  expect(readQueuedCoachSession("interview")).toBeNull();

  writeClientQueuedSession("interview", OTHER, 2000);
  signIn("somebody else");
  expect(readQueuedCoachSession("interview")).toBeNull();
  vi.restoreAllMocks();
  signIn(`account-${accounts}`);
  // Storage still has the first write, since the later ones were refused. Getting it back shows
  // that the change of account dropped OTHER, which would otherwise come first.
  expect(readQueuedCoachSession("interview")).toEqual(reference);
});
