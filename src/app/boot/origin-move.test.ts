/*
 * Plays the move from both sides, with a map as the messenger's cloud and memory as the device's
 * storage. A run at the old host fills the cloud, a run at the new one reads it back, and the
 * number returned tells how many things were moved. The account "anna" and both host lists are set
 * before each test, since without a session nothing moves.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { MessengerWebApp } from "../../core/host/platform";
import { memoryStorage, signIn } from "../../core/util/testing";
import { runOriginMove } from "./origin-move";

const OLD = "app-old.example";
const NEW = "app.example";
const LIBRARY = "sanvel.speech.library.v1";
const FAVORITES = "sanvel.speech.favorites.v1";

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  signIn("anna");
  // Two old hosts in one value, parted by a space, as runOriginMove splits the list.
  vi.stubEnv("VITE_ORIGIN_MOVE_OLD_HOSTS", `${OLD} app-older.example`);
  vi.stubEnv("VITE_ORIGIN_MOVE_NEW_HOSTS", NEW);
});

/** The person's cloud; `refuses` says which keys it doesn't take. */
function openMessenger({ refuses = (_key: string): boolean => false } = {}) {
  const cloud = new Map<string, string>();
  const written: string[] = [];
  const webApp = {
    initData: "signed",
    CloudStorage: {
      getItem: (key, done) => done(null, cloud.get(key) ?? ""),
      setItem(key, value, done) {
        // Noted before the refusal, so `written` counts attempts and not successes.
        written.push(key);
        if (refuses(key)) return done?.("QUOTA_EXCEEDED");
        cloud.set(key, value);
        done?.(null, true);
      },
    },
  } as MessengerWebApp;
  return { webApp, cloud, written };
}

test("what only the device had is there at the new address, in whatever length", async () => {
  const { webApp, written } = openMessenger();
  // The first text fills one part exactly. The second has 10001 UTF-16 units, and its parts are
  // 3499, 3500 and 3002 long: the first cut steps back by one to keep a bird whole.
  const texts = {
    [LIBRARY]: "ы".repeat(3500),
    // The cut would fall into the middle of one.
    [`${FAVORITES}:anna`]: `a${"🐦".repeat(5000)}`,
    "sanvel.prompter.draft.v1:account:telegram:anna": "{}",
    "sanvel.impromptu.history": JSON.stringify([1, 2]),
  };
  const notMoving = {
    "sanvel.accessToken": "secret",
    "sanvel.offlineTakes.index.v1:anna": '["1"]',
    [`${FAVORITES}:boris`]: "of somebody else on this device",
  };
  const old = memoryStorage({ ...texts, ...notMoving });
  expect(await runOriginMove(webApp, OLD, old)).toBe(4);
  const count = written.length;
  // The fingerprint is the same as last time, so nothing is written again.
  expect(await runOriginMove(webApp, OLD, old)).toBe(0);
  expect(written).toHaveLength(count);

  const fresh = memoryStorage({ "sanvel.impromptu.history": "[3]" });
  // Three of four: the history that the new device already has is kept, and is not counted.
  expect(await runOriginMove(webApp, NEW, fresh)).toBe(3);
  expect(fresh.getItem(LIBRARY)).toBe(texts[LIBRARY]);
  expect(fresh.getItem(`${FAVORITES}:anna`)).toBe(texts[`${FAVORITES}:anna`]);
  expect(fresh.getItem("sanvel.impromptu.history")).toBe("[3]");
  for (const key of Object.keys(notMoving)) expect(fresh.getItem(key)).toBeNull();

  // Deleted by the person meanwhile: it doesn't come back.
  fresh.removeItem(LIBRARY);
  // The key stays in the list of restored ones, so its absence isn't taken for a first visit.
  expect(await runOriginMove(webApp, NEW, fresh)).toBe(0);
});

test("what was thrown away before the move doesn't come back after it", async () => {
  const { webApp } = openMessenger();
  const old = memoryStorage({ [LIBRARY]: "a" });
  expect(await runOriginMove(webApp, OLD, old)).toBe(1);
  old.removeItem(LIBRARY);
  // Nothing is left to back up, but the earlier mark makes this run write an empty index over the
  // old one.
  await runOriginMove(webApp, OLD, old);
  expect(await runOriginMove(webApp, NEW, memoryStorage())).toBe(0);
});

test("a backup that the cloud didn't take is made again", async () => {
  let isFull = true;
  // The second part of the first entry: 3501 characters make one of 3500 and one of 1. Without it
  // neither the index nor the mark is written, so the next run starts over.
  const { webApp } = openMessenger({ refuses: (key) => isFull && key === "sanvel_move_0_1" });
  const old = memoryStorage({ [LIBRARY]: "a".repeat(3501) });
  expect(await runOriginMove(webApp, OLD, old)).toBe(0);
  isFull = false;
  expect(await runOriginMove(webApp, OLD, old)).toBe(1);
});

test("texts that are too long stay, and other pages move nothing", async () => {
  const { webApp, written } = openMessenger();
  const most = 24 * 3500;
  const old = memoryStorage({
    [LIBRARY]: "a".repeat(most),
    [`${FAVORITES}:anna`]: "a".repeat(most + 1),
  });
  expect(await runOriginMove(webApp, OLD, old)).toBe(1);
  // 24 parts and the index. The longer text would need a 25th part, so it is left out whole.
  expect(written).toHaveLength(25);
  expect(await runOriginMove(webApp, "localhost:4100", old)).toBe(0);
  expect(await runOriginMove(null, OLD, memoryStorage({ [LIBRARY]: "a" }))).toBe(0);
});

test("a piece that is missing in the cloud is asked for again at the next start", async () => {
  const { webApp, cloud } = openMessenger();
  await runOriginMove(webApp, OLD, memoryStorage({ [LIBRARY]: "a".repeat(4000) }));
  const piece = cloud.get("sanvel_move_0_1") ?? "";
  cloud.delete("sanvel_move_0_1");
  const fresh = memoryStorage();
  // The entry isn't marked as restored while a part is missing, which lets the next run fetch it.
  expect(await runOriginMove(webApp, NEW, fresh)).toBe(0);
  cloud.set("sanvel_move_0_1", piece);
  expect(await runOriginMove(webApp, NEW, fresh)).toBe(1);
});
