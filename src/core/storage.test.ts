/*
 * Runs the storage helpers against storages that are missing, locked or hold torn text. The global
 * ones are stubbed where the default is tested; elsewhere a storage in memory is passed in.
 */
import { expect, test, vi } from "vitest";
import { readStoredJson, readStoredText, writeStoredJson, writeStoredText } from "./storage";
import { memoryStorage } from "./util/testing";

const asItIs = (stored: unknown) => stored;

test("without a usable storage everything is absent, and a write says that it failed", () => {
  // Fetching a method already throws here, so the failure comes before any call.
  const locked = new Proxy(memoryStorage(), {
    get() {
      throw new DOMException("denied", "SecurityError");
    },
  });
  for (const storage of [undefined, null, locked]) {
    vi.stubGlobal("localStorage", storage);
    vi.stubGlobal("sessionStorage", storage);
    expect(readStoredText("sanvel.goal.")).toBeNull();
    expect(writeStoredText("sanvel.goal.", "mine")).toBe(false);
  }
});

test("JSON comes back as it was, and what isn't JSON counts as absent", () => {
  const storage = memoryStorage({ torn: "1" });
  writeStoredJson("kept", { a: [1] }, storage);
  // Undefined removes the key, which leaves just "kept" to be counted.
  writeStoredJson("torn", undefined, storage);
  expect(readStoredJson("kept", asItIs, storage)).toEqual({ a: [1] });
  expect(storage.length).toBe(1);

  storage.setItem("torn", '{"a":');
  expect([readStoredJson("torn", asItIs, storage), readStoredJson(null, asItIs, storage)]).toEqual([
    null,
    null,
  ]);
});
