/*
 * Checks how the library and the diction deck are read, cached and kept. Lists from a test server
 * are compared with the raw answer, then looked for again after memory is emptied and after a
 * refresh. The last test replaces the answer with incomplete items to settle where each field is
 * looked for and which ones are dropped.
 */
import { expect, test } from "vitest";
import { invalidateCache } from "../../core/api/cache";
import { signInToTestServer } from "../testing";
import { getKnowledgeItems, peekKnowledgeItems, refreshKnowledgeItems } from "./knowledge";

/**
 * Choosing a type gives a list with a cache key of its own, apart from the whole library.
 */
const DICTION = { type: "tongue_twister" };

test("materials and diction cards arrive as the server has them", async () => {
  const { token, sent } = await signInToTestServer();
  const { items } = await sent("GET /v1/knowledge/items");
  // Builds what the client should give: defaults first, the server's fields over them, and
  // `favorited` taken out because the list doesn't carry it.
  const asRead = ({ favorited, ...item }: { favorited: boolean }) => ({
    ...{ summary: "", body: "", kind: null, hasPdf: false, pdfUrl: null, coverUrl: null },
    ...item,
  });

  const library = await getKnowledgeItems(token);
  expect(library).toEqual(items.map(asRead));
  expect(library.map(({ type }) => type)).toEqual(
    expect.arrayContaining(["card", "audio", "video", "image", "phrase"]),
  );

  const deck = await getKnowledgeItems(token, DICTION);
  const cards = (await sent("GET /v1/knowledge/items?type=tongue_twister")).items;
  // A diction card shows its phrase as its text, so `body` is expected to equal it.
  expect(deck).toEqual(
    cards.map((card: { favorited: boolean; phrase: string }) => ({
      ...asRead(card),
      body: card.phrase,
    })),
  );
  expect(deck[0]).toMatchObject({
    dictionOrder: 1,
    dictionParts: ["На дворе трава,", expect.any(String)],
  });
});

test("the whole library outlives a restart, and a refresh also drops the diction deck", async () => {
  const { token } = await signInToTestServer();
  const library = await getKnowledgeItems(token);
  await getKnowledgeItems(token, DICTION);
  invalidateCache();
  expect(peekKnowledgeItems(token)).toEqual(library);
  // Only the whole library has a copy on the device; the deck is gone with the memory.
  expect(peekKnowledgeItems(token, DICTION)).toBeUndefined();

  // Loaded again so that there is something to drop; otherwise the last check would pass without
  // proving anything.
  await getKnowledgeItems(token, DICTION);
  // The deck's key begins with the library's key, so dropping the library takes the deck along.
  await refreshKnowledgeItems(token);
  expect(peekKnowledgeItems(token, DICTION)).toBeUndefined();
});

test("fields are found in the item or in its payload, and broken ones left out", async () => {
  const { token, send } = await signInToTestServer();
  // The first item has its title only in the payload and is left out. The second has no id, so its
  // title serves as one. Its broken `tags` are dropped without turning to the payload's, while
  // `phrase`, `url` and `difficulty` are found there.
  const items = [
    { payload: { title: "Только внутри" } },
    {
      title: "Запись",
      durationSec: "90",
      estimatedReadingMinutes: 0,
      tags: "нет",
      progressStatus: null,
      dictionLevel: 9,
      gallery: [{ url: "/a.webp" }, { assetId: "a", url: "" }],
      payload: {
        tags: ["есть"],
        pdfAssetId: "7",
        phrase: "Раз",
        url: "/a.mp3",
        difficulty: "easy",
      },
    },
  ];
  await send("POST /local/faults", { path: "/v1/knowledge/items", body: { items } });
  // `toStrictEqual` also minds keys that are undefined, so dropped fields such as `dictionLevel`
  // must be truly absent. "90" is read as 90, a reading time of 0 goes, and `progressStatus` stays
  // null. A picture without an id is dropped, and one with an empty address keeps only its id.
  expect(await getKnowledgeItems(token)).toStrictEqual([
    {
      id: "Запись",
      title: "Запись",
      summary: "",
      body: "Раз",
      type: "card",
      kind: null,
      hasPdf: true,
      pdfUrl: null,
      coverUrl: null,
      durationSec: 90,
      difficulty: "easy",
      phrase: "Раз",
      progressStatus: null,
      mediaUrl: "/a.mp3",
      gallery: [{ assetId: "a" }],
    },
  ]);
});
