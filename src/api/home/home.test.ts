/*
 * Checks the home screen's layout, stories, word of the day, begun items and feature switches
 * against a test server. Some tests compare with the raw answer, others plant content with gaps
 * and look at what is left. The layout is followed furthest: from the answer through the
 * short-lived cache to the copy that outlasts a restart.
 */
import { expect, test, vi } from "vitest";
import { invalidateCache } from "../../core/api/cache";
import { SAFE_FEATURE_DEFAULTS } from "../start/flags";
import { signInToTestServer } from "../testing";
import {
  getContinueItems,
  getFeatureFlags,
  getHomeLayout,
  getStories,
  getWordOfDayToday,
  homeLayoutHiddenKeys,
  peekStories,
} from "./home";

test("the home screen's content arrives as the server has it", async () => {
  const { token, sent } = await signInToTestServer();

  const layout = await getHomeLayout(token);
  const { items } = await sent("GET /v1/home/layout");
  expect(layout).toEqual(
    items.map((item: object) => expect.objectContaining({ config: {}, ...item })),
  );
  expect(layout.map(({ key }) => key)).toContain("start_now");
  expect(await getWordOfDayToday(token)).toEqual(await sent("GET /v1/word-of-day/today"));

  const rail = await getStories(token, { rail: true });
  expect(rail).toEqual((await sent("GET /v1/stories?rail=home")).stories);
  const help = await getStories(token, { section: "knowledge" });
  expect(help).toEqual((await sent("GET /v1/stories?section=knowledge")).stories);
  // Peeked after the section's stories were fetched too, so the two choices must not share a cache
  // key. The length check below makes sure that the lists differ at all.
  expect(peekStories(token, { rail: true })).toEqual(rail);
  expect(rail.length).toBeGreaterThan(help.length);

  const [material] = (await sent("GET /v1/knowledge/items")).items;
  // Progress has to be sent first: this material is the single entry expected in the list of begun
  // items.
  await sent(`POST /v1/knowledge/items/${material.id}/progress`, { status: "viewed" });
  const begun = await getContinueItems(token);
  expect(begun).toEqual((await sent("GET /v1/me/continue")).items);
  expect(begun).toMatchObject([{ kind: "material", title: material.title }]);
});

test("blocks are sorted, unknown ones dropped, and hidden ones known by name", async () => {
  const { token, send, accountId } = await signInToTestServer();
  const layout = (body: object) => send("POST /local/faults", { path: "/v1/home/layout", body });
  await layout({
    items: [
      { key: "greeting", position: 3, config: { subtitle: "Привет" } },
      { key: "lottery", position: 1 },
      { key: "practice", title: "" },
    ],
    hidden: ["calendar", 7],
  });
  // "practice" came without a position and gets 0, which puts it before "greeting" at 3. Its empty
  // title gives way to its key.
  const blocks = [
    { key: "practice", title: "practice", position: 0, config: {} },
    { key: "greeting", title: "greeting", position: 3, config: { subtitle: "Привет" } },
  ];
  expect(await getHomeLayout(token)).toEqual(blocks);
  // The 7 is gone, as only strings count as hidden keys.
  expect(homeLayoutHiddenKeys(token)).toEqual(["calendar"]);

  // After a restart, which brings a new token, the screen paints what was there.
  vi.resetModules();
  // The import now builds the module anew, with an empty `hiddenBlocks` map. The session's module
  // has to be imported again as well, since the new `home` reads the session from that fresh copy
  // and not from the one that signed in above.
  const restarted = await import("./home");
  const { setCurrentSession } = await import("../../core/session/scope");
  const account = { provider: "telegram", accountId, expiresIn: 3600 } as const;
  // The account stays the same while the token changes. The stored copy is kept by account, so it
  // is found again, though the cache in memory has nothing.
  setCurrentSession({ ...account, accessToken: "another-token" });
  expect(restarted.peekHomeLayout("another-token")).toBeUndefined();
  expect(restarted.peekPersistedHomeLayout("another-token")).toEqual(blocks);
  expect(restarted.homeLayoutHiddenKeys("another-token")).toEqual(["calendar"]);

  // Without this the layout from before, which is kept for 8 seconds, could come back and the new
  // answer would go unseen.
  invalidateCache();
  await layout({ items: [] });
  expect(await getHomeLayout(token)).toEqual([]);
  // The answer without `hidden` must replace the earlier "calendar". An empty list isn't null, so
  // `??` stops at it and doesn't go on to the stored copy.
  expect(homeLayoutHiddenKeys(token)).toEqual([]);
});

test("an incomplete word is no word, and a story without a title no story", async () => {
  const { token, send, sent } = await signInToTestServer();
  // The hint is the only gap. `readWordOfDay` lets that pass, and it is `getWordOfDayToday` that
  // turns the word down.
  const word = { ...(await sent("GET /v1/word-of-day/today")), usageHint: "" };
  await send("POST /local/faults", { path: "/v1/word-of-day/today", body: word });
  expect(await getWordOfDayToday(token)).toBeNull();

  const story = { id: "1", title: "Новость", imageUrl: "", body: "Всё готово. Пишите на t.me/x." };
  // The second story lacks a title. The third has a number for a picture, which becomes null,
  // while the empty string of the first must survive, because the two mean different things.
  const stories = [story, { id: "2" }, { ...story, id: "3", imageUrl: 5, href: "https://t.me/x" }];
  await send("PUT /local/content/stories", { stories });
  // App stores don't allow links that lead away.
  expect(await getStories(token)).toMatchObject([
    { id: "1", sectionKey: "default", imageUrl: "", body: "Всё готово." },
    { id: "3", imageUrl: null, href: null },
  ]);
});

test("the switches can be asked for alone", async () => {
  const { token, send } = await signInToTestServer();
  await send("POST /local/flags", { flags: { xp: true }, config: { xp: { factor: 2 } } });
  const { flags, config } = await getFeatureFlags(token);
  // One switch was set, yet the answer must have all the keys of the defaults, in their order.
  expect(Object.keys(flags)).toEqual(Object.keys(SAFE_FEATURE_DEFAULTS));
  expect(flags.xp).toBe(true);
  expect(config.xp).toEqual({ factor: 2 });
});

test("the phone shell takes its switches from its last start", async () => {
  const { token, send } = await signInToTestServer({ provider: "native" });
  const switches = await getFeatureFlags(token);
  // The second call has to find the copy that the first one left. The record below therefore holds
  // a single request, and none to the path for switches alone.
  expect(await getFeatureFlags(token)).toEqual(switches);
  expect((await send("GET /local/calls?path=/v1/*")).body).toMatchObject([
    { path: "/v1/native/bootstrap" },
  ]);
});
