/*
 * Checks where shared links lead and how short links are asked for, kept and replaced. The first
 * tests only build addresses; the later ones sign somebody in and answer the request with a
 * stubbed fetch or the test server. Short links are remembered in a map that outlives a single
 * test, so the tests that ask for one use different cards, and the session is cleared after each
 * test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { clearCurrentSession } from "../../core/session/scope";
import { parseUrl } from "../../core/util/parse-url";
import { memoryStorage, signIn } from "../../core/util/testing";
import { type ShareItem, startParamOf } from "./share-item";
import { createShareLink, fallbackShareUrl, referralShareUrl, shareCardUrls } from "./share-links";

/**
 * Later fields win, so take({ topic: "books" }) is the same result with another topic.
 */
const take = (changes = {}): ShareItem => ({
  kind: "result",
  id: "trainer",
  topic: "cinema",
  title: "Кино",
  ...changes,
});

afterEach(() => clearCurrentSession());

test.each<[Omit<ShareItem, "title">, string]>([
  [{ kind: "material", id: "course_first" }, "course__first"],
  [{ kind: "material", id: "speech" }, "item__speech"],
  [{ kind: "achievement", id: "streak_7" }, "profile"],
  [{ kind: "practice", id: "speech" }, "speech"],
  [{ kind: "practice", id: "ai-mentor" }, "ai_mentor"],
  [{ kind: "practice", id: "text" }, "situation"],
  [{ kind: "practice", id: "situation_new-contact" }, "situation__new-contact"],
  [{ kind: "practice", id: "cinema" }, "trainer__cinema"],
  [take(), "trainer__cinema"],
  [{ kind: "result", id: "course", course: "first" } as ShareItem, "course__first"],
  [{ kind: "result", id: "anything" }, "trainer"],
])("%j leads a friend to %s", (item, startParam) => {
  expect(startParamOf({ title: "", ...item } as ShareItem)).toBe(startParam);
  // Nobody is signed in here, so the fallback is the messenger link and carries the start
  // parameter in "startapp".
  const link = fallbackShareUrl({ item: { title: "", ...item } as ShareItem });
  expect(parseUrl(link)?.searchParams.get("startapp")).toBe(startParam);
});

test("a card says how long the practice took only when that is a real time", () => {
  expect(shareCardUrls(take({ duration: 58 }), { from: "app", format: "story" })).toEqual({
    url: "/share/result/trainer?topic=cinema&duration=58&from=app",
    imageUrl: "/share/result/trainer/image.png?topic=cinema&duration=58&from=app&format=story",
  });
  // One below the range of 1 to 3600, one above it and one that isn't whole: the card is still
  // made, only without its duration.
  for (const duration of [0, 3601, 12.5]) {
    expect(shareCardUrls(take({ duration })).url).toBe("/share/result/trainer?topic=cinema");
  }
  // The slash is encoded so that the id stays a single part of the path. The format "card" adds
  // nothing to the query, as only "story" is written there.
  const award: ShareItem = { kind: "achievement", id: "a/b", title: "" };
  expect(shareCardUrls(award, { format: "card" }).imageUrl).toBe(
    "/share/achievement/a%2Fb/image.png",
  );
});

function answerWith(...urls: unknown[]) {
  vi.stubGlobal("localStorage", memoryStorage());
  // Answers are used up in order until one is left, and that one is repeated for all later calls.
  const fetch = vi.fn(async (_url: string, _init?: RequestInit) =>
    Response.json({ url: urls.length > 1 ? urls.shift() : urls[0] }),
  );
  vi.stubGlobal("fetch", fetch);
  return fetch;
}

test("a short link is made once for each card", async () => {
  signIn("anna");
  const fetch = answerWith("https://sanvel.example/s/1", "https://sanvel.example/s/2");
  const item = take({ duration: 58 });
  // Both calls start before an answer has come. The second finds the first one's promise in the
  // map, so a single request serves both.
  const links = [createShareLink({ item }), createShareLink({ item })];
  expect(await Promise.all(links)).toEqual(Array(2).fill("https://sanvel.example/s/1"));
  expect(JSON.parse(String(fetch.mock.calls[0]?.[1]?.body))).toEqual({
    type: "card",
    kind: "result",
    id: "trainer",
    topic: "cinema",
    duration: 58,
  });

  // The "from" field is part of the key, so the same result shared from the app is another card
  // and gets its own link.
  expect(await createShareLink({ item, from: "app" })).toBe("https://sanvel.example/s/2");
  expect(fetch).toHaveBeenCalledTimes(2);
});

test.each([
  "http://sanvel.example/s/1",
  "https://build-7.preview.example/s/1",
  "javascript:alert(1)",
  "",
  7,
])("the link %j is replaced by the long one, and asked for again next time", async (url) => {
  signIn("anna");
  // The address in the topic gives each row its own key in the map of short links.
  const item = take({ topic: `unsafe ${url}` });
  const fetch = answerWith(url);
  expect(await createShareLink({ item })).toBe(fallbackShareUrl({ item }));
  await createShareLink({ item });
  // A refused link is dropped from the map, so the second call asks again instead of repeating the
  // failure.
  expect(fetch).toHaveBeenCalledTimes(2);
});

test("people of the phone apps share the product's site, and no call is made", async () => {
  const fetch = answerWith("https://sanvel.example/s/1");
  signIn("vera", { provider: "native" });
  expect(await createShareLink({ item: take({ topic: "native" }) })).toBe(
    "https://sanvel.example/",
  );
  expect(fetch).not.toHaveBeenCalled();
});

test("a short link from the server is used as it is", async () => {
  const { sent } = await signInToTestServer();
  const link = await createShareLink({ item: take({ topic: "books" }) });
  const card = { type: "card", kind: "result", id: "trainer", topic: "books" };
  expect(link).toBe((await sent("POST /v1/share-links", card)).url);
});

test("an invitation carries its code", () => {
  expect(referralShareUrl("ANNA7")).toMatch(/\/app\?startapp=ref__ANNA7$/);
});
