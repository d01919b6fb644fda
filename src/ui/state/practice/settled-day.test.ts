/*
 * Writes a settled day and reads it back for the signed-in account, first with working storage,
 * then with one that refuses to write.
 */
import { expect, test, vi } from "vitest";
import { memoryStorage, signIn } from "../../../core/util/testing";
import { readSettledDay, writeSettledDay } from "./settled-day";

test("each account has its own settled day, and keeps it over a reload", () => {
  const storage = memoryStorage();
  vi.stubGlobal("localStorage", storage);
  signIn("anna");
  writeSettledDay("2031-05-04");
  expect(storage.getItem("sanvel.dayScreen.settledDay:account:telegram:anna")).toBe("2031-05-04");
  expect(readSettledDay()).toBe("2031-05-04");

  signIn("boris");
  expect(readSettledDay()).toBeNull();
});

test("without storage the day still holds as long as the page", () => {
  const full = memoryStorage();
  full.setItem = () => {
    throw new Error("quota");
  };
  vi.stubGlobal("localStorage", full);
  // The map in memory outlives the first test, so this needs an account that has no day in it yet.
  signIn("vera");
  writeSettledDay("2031-05-05");
  expect(readSettledDay()).toBe("2031-05-05");
});
