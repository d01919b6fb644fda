/*
 * Follows single materials, hearts and practice marks through the late endpoints against a test
 * server. Calls made through the client are compared with raw requests, and replaced answers show
 * how an item's text joins what the list holds. The last test sets the two caches side by side,
 * since a change drops one of them and leaves the other.
 */
import { expect, test } from "vitest";
import {
  addKnowledgeFavorite,
  addKnowledgeRepeat,
  getKnowledgeItem,
  getKnowledgeItemMedia,
  listKnowledgeFavorites,
  listKnowledgeRepeat,
  markKnowledgeProgress,
  removeKnowledgeFavorite,
  removeKnowledgeRepeat,
  resolveLeadMagnet,
} from "../late";
import { signInToTestServer } from "../testing";
import { getKnowledgeItems, peekKnowledgeFavorites, peekKnowledgeRepeat } from "./knowledge";

test("a material opens, plays and is done as the server has it", async () => {
  const { token, sent } = await signInToTestServer();
  const { items } = await sent("GET /v1/knowledge/items");
  const film = items.find(({ type }: { type: string }) => type === "video");

  // The client hasn't loaded a list yet, so this item is built from its own answer.
  const alone = await getKnowledgeItem(token, film.id);
  expect(alone).toMatchObject({ id: film.id, title: film.title, summary: film.summary });
  const [listed] = await getKnowledgeItems(token);
  // Now the list is known, and its entry comes back with the text of the answer.
  expect(await getKnowledgeItem(token, listed?.id ?? "")).toEqual(listed);
  expect(await getKnowledgeItemMedia(token, film.id)).toEqual(
    await sent(`GET /v1/knowledge/items/${film.id}/media`),
  );

  const done = await markKnowledgeProgress(token, film.id, "completed");
  expect(done).toMatchObject({ contentUnitId: film.id, status: "completed" });
  expect(done.ritual?.xpGained).toBeGreaterThan(0);
  expect(await resolveLeadMagnet(token, film.id)).toEqual(
    await sent(`GET /v1/me/lead-magnets/${film.id}`),
  );
});

test("the answer adds its text to what the list knows", async () => {
  const { token, send } = await signInToTestServer();
  const [listed] = await getKnowledgeItems(token);
  const id = listed?.id ?? "";
  // Replaces the server's answer for an item before opening it, so each case decides exactly what
  // is read.
  const open = async (id: string, item: object) => {
    await send("POST /local/faults", { path: "/v1/knowledge/items/*", body: item });
    return getKnowledgeItem(token, id);
  };
  expect(await open(id, { item: { body: "Новый" } })).toEqual({ ...listed, body: "Новый" });
  // Here the answer has no `item` around it and the text lies in the payload; the result is the
  // same.
  expect(await open(id, { payload: { body: "Новый" } })).toEqual({ ...listed, body: "Новый" });
  // An empty text doesn't wipe out the one that the list has.
  expect(await open(id, { body: "" })).toEqual(listed);
  // Neither the list nor the answer gives a title, so there is nothing to show, whatever the text.
  expect(await open("unlisted", { item: { body: "Новый" } })).toBeNull();
});

test("hearts are counted anew after each change, marks for practice are not", async () => {
  const { token, sent } = await signInToTestServer();
  const [{ id }] = (await sent("GET /v1/knowledge/items")).items;
  expect(await listKnowledgeFavorites(token)).toEqual([]);
  await addKnowledgeFavorite(token, id);
  // The empty list from before was cached; seeing the new heart proves that adding it dropped that
  // list.
  const favorites = await listKnowledgeFavorites(token);
  expect(favorites).toEqual((await sent("GET /v1/knowledge/favorites")).items);
  expect(favorites).toMatchObject([{ contentUnitId: id }]);
  await removeKnowledgeFavorite(token, id);
  // Removing drops the cached list without loading another, so there is nothing to peek at until
  // the next read.
  expect(peekKnowledgeFavorites(token)).toBeUndefined();
  expect(await listKnowledgeFavorites(token)).toEqual([]);

  await addKnowledgeRepeat(token, id);
  expect(await listKnowledgeRepeat(token)).toEqual([id]);
  await removeKnowledgeRepeat(token, id);
  // The list loaded after the mark was set still stands in the cache, although the server, asked
  // below, has none left.
  expect(peekKnowledgeRepeat(token)).toEqual([id]);
  expect((await sent("GET /v1/knowledge/repeat")).items).toEqual([]);
});
