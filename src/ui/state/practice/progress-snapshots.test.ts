/*
 * A published progress object goes to the subscribers and can be read back by token, until an
 * answer stands in the cache.
 */
import { expect, test, vi } from "vitest";
import { practiceProgressCacheKey } from "../../../api/keys";
import type { PracticeProgress } from "../../../api/schemas/progress";
import { putCached } from "../../../core/api/cache";
import { signIn } from "../../../core/util/testing";
import {
  publishProgressSnapshot,
  readProgressSnapshot,
  subscribeProgressSnapshot,
} from "./progress-snapshots";

test("what one screen has heard is there for the next, until the server's answer is", () => {
  const token = signIn("anna");
  // Two separate empty objects, since `toBe` tells them apart by identity alone.
  const published = {} as PracticeProgress;
  const answered = {} as PracticeProgress;
  const listener = vi.fn();
  const stop = subscribeProgressSnapshot(listener);

  expect(readProgressSnapshot(token)).toBeUndefined();
  publishProgressSnapshot(token, published);
  stop();
  expect(listener).toHaveBeenCalledExactlyOnceWith(token, published);
  expect(readProgressSnapshot(token)).toBe(published);

  // The snapshot stays in its map, but reading looks into the cache first, so the answer wins.
  putCached(practiceProgressCacheKey(token), answered, 60_000);
  expect(readProgressSnapshot(token)).toBe(answered);
});
