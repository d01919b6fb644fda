/*
 * Checks two kinds of marks that are kept for each account: trainer hints already shown, and
 * whether somebody has seen an analysis of their own. The tests go through the public functions
 * and look into storage itself only where the saved form matters.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { memoryStorage, signIn } from "../../core/util/testing";
import { hasSeenAiResult, markAiResultSeen } from "./ai-result-seen";
import { markTrainerHintSeen, readTrainerHintsSeen } from "./first-hints";

const KEY = "sanvel.trainer.hintsSeen.v1:anna";

// Fresh storage for each test, or the marks of one would decide the next.
beforeEach(() => vi.stubGlobal("localStorage", memoryStorage()));

test("a hint comes once for each account", () => {
  const anna = signIn("anna");
  // True means that the mark is new and the hint may be shown now.
  expect(markTrainerHintSeen(anna, "tongue")).toBe(true);
  expect(markTrainerHintSeen(anna, "tongue")).toBe(false);
  expect(markTrainerHintSeen(anna, "speech")).toBe(true);
  expect(markTrainerHintSeen(signIn("boris"), "tongue")).toBe(true);
  expect(JSON.parse(localStorage.getItem(KEY) ?? "")).toEqual(["tongue", "speech"]);
});

test("a hint that can't be noted isn't shown, or it would come every time", () => {
  expect(markTrainerHintSeen(null, "tongue")).toBe(false);
  vi.spyOn(localStorage, "setItem").mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });
  expect(markTrainerHintSeen(signIn("anna"), "tongue")).toBe(false);
});

test("broken or unknown entries among the seen hints are ignored", () => {
  const anna = signIn("anna");
  // Valid JSON with one known hint, one unknown name and a number: only the first survives.
  localStorage.setItem(KEY, '["tongue", "juggling", 7]');
  expect([...readTrainerHintsSeen(anna)]).toEqual(["tongue"]);
  // Here the JSON itself can't be parsed, and the result is an empty set, not an exception.
  localStorage.setItem(KEY, "{");
  expect(readTrainerHintsSeen(anna).size).toBe(0);
});

test("who has seen an analysis of their own is known by account", () => {
  const anna = signIn("anna");
  expect(hasSeenAiResult(anna)).toBe(false);
  markAiResultSeen(anna);
  expect([hasSeenAiResult(anna), hasSeenAiResult(signIn("boris"))]).toEqual([true, false]);
});
