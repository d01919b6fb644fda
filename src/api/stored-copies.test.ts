/*
 * Holds five stored answers to one contract: what a loader fetched can be peeked at after the
 * cache is emptied, and a stored value of a foreign shape is refused and its key removed.
 */
import { expect, test } from "vitest";
import { invalidateCache } from "../core/api/cache";
import { getHomeLayout, peekPersistedHomeLayout } from "./home/home";
import { listCourses, peekCourses } from "./learn/courses";
import { getKnowledgeItems, peekKnowledgeItems } from "./learn/knowledge";
import { getVisitStreak, peekVisitStreak } from "./practice/visit-streak";
import { getBootstrap } from "./start/bootstrap";
import { peekBootstrapCopy } from "./start/bootstrap-stored";
import { signInToTestServer } from "./testing";

const OTHER_SHAPES = [
  "text",
  [null],
  { items: [] },
  { blocks: [{ name: "greeting" }] },
  { profile: {}, quotas: {}, features: {} },
];

test.each([
  ["sanvel.bootstrap.v2", getBootstrap, peekBootstrapCopy],
  ["sanvel.homeLayout.v1", getHomeLayout, peekPersistedHomeLayout],
  ["sanvel.courses.v1", listCourses, peekCourses],
  ["sanvel.knowledge.v1", getKnowledgeItems, peekKnowledgeItems],
  ["sanvel.visitStreak.v1", getVisitStreak, peekVisitStreak],
])("%s comes back as it was kept, and is dropped in any other shape", async (key, load, peek) => {
  const { token } = await signInToTestServer();
  const answer = await load(token);
  invalidateCache();
  expect(peek(token)).toEqual(answer);

  const copy = JSON.parse(localStorage.getItem(key) ?? "");
  for (const value of OTHER_SHAPES) {
    // Only `value` is swapped. The rest of the stored record stays as it was written, so the shape
    // alone causes the refusal.
    localStorage.setItem(key, JSON.stringify({ ...copy, value }));
    // Array elements are evaluated in order, so the key is read after the peek has had its chance
    // to remove it.
    expect([peek(token) ?? null, localStorage.getItem(key)]).toEqual([null, null]);
  }
});
