/*
 * Plays changing sign-ins over one in-memory storage to check when a kept talk counts as left
 * behind.
 */
import { expect, test, vi } from "vitest";
import { memoryStorage, signIn } from "../../core/util/testing";
import { createEndedTalks } from "./ended-talks";

test("the end of a talk is its own page's business until its speaker has to sign in anew", async () => {
  vi.stubGlobal("localStorage", memoryStorage());
  const leftTalksOf = (name: string) => {
    signIn(name);
    return createEndedTalks().listLeft();
  };
  signIn("anna");
  createEndedTalks().begin("1");
  createEndedTalks().keep("1", { durationSec: 90, chunkCount: 2, marks: [5] });
  expect(await leftTalksOf("anna")).toEqual([]);
  // Boris has a list of his own, so he sees nothing. His sign-in also ends Anna's, which is why
  // her talk is listed next.
  expect(await leftTalksOf("boris")).toEqual([]);
  expect(await leftTalksOf("anna")).toMatchObject([{ id: "1", durationSec: 90, marks: [5] }]);
  createEndedTalks().drop("1");
  expect(await leftTalksOf("anna")).toEqual([]);
});
