/*
 * Checks the hash against fixed values, then the shares drawn from it over 2000 made-up account
 * ids. The ids and the hash are fixed, so the shares come out the same on each run.
 */
import { expect, test } from "vitest";
import { firstRunV9Variant, fnv1aHash, isInRollout } from "./fnv1a";

test.each([
  ["", 2166136261],
  ["a", 0xe40c292c],
  ["foobar", 0xbf9cf968],
  // One step with the whole code unit 0x44F; its two UTF-8 bytes would give another number.
  ["я", Number(((2166136261n ^ 0x44fn) * 16777619n) % 2n ** 32n)],
])("hashes %j", (text, hash) => {
  expect(fnv1aHash(text)).toBe(hash);
});

const accounts = Array.from({ length: 2000 }, (_, index) => `account-${index}`);
/**
 * Exact at the ends: a hash % 100 lies in 0 to 99, so it is below 100 for everybody and below 0
 * for nobody.
 */
const shareOfB = (config: unknown) =>
  accounts.filter((account) => firstRunV9Variant(account, config) === "b").length / accounts.length;

test.each([
  [{ variantBPercent: "100" }, 1],
  [{ variantBPercent: 250 }, 1],
  [{ variantBPercent: 0 }, 0],
  [{ variantBPercent: -5 }, 0],
  [{ variantBPercent: "" }, 0],
  [{ variantBPercent: "half" }, 0],
  [{ variantBPercent: Number.POSITIVE_INFINITY }, 0],
  [{}, 0],
  [[100], 0],
  [undefined, 0],
])("%j takes nobody or everybody out of the first run", (config, share) => {
  expect(shareOfB(config)).toBe(share);
});

test("a share is rounded, holds for an account, and is drawn anew for each feature", () => {
  expect(shareOfB({ variantBPercent: 50.4 })).toBe(shareOfB({ variantBPercent: 50 }));
  // One digit of closeness means less than 0.05 away: between 900 and 1100 of the 2000 accounts.
  expect(shareOfB({ variantBPercent: 50 })).toBeCloseTo(0.5, 1);

  const takenBy = (feature: string) =>
    accounts.filter((account) => isInRollout(feature, account, 50)).join();
  expect(takenBy("first_run_v9")).not.toBe(takenBy("firstrun_quiz_v1"));
});
