/*
 * Checks both day keys one second before the five o'clock boundary and exactly on it.
 */
import { expect, test, vi } from "vitest";
import { localDayKey, moscowDayKey } from "./app-day";

// Moscow's day turns at 02:00 UTC, as +3 h - 5 h gives midnight; Vladivostok, ten hours ahead,
// turns at 19:00.
test.each([
  { at: "2026-03-02T01:59:59Z", moscow: "2026-03-01", vladivostok: "2026-03-02" },
  { at: "2026-03-02T02:00:00Z", moscow: "2026-03-02", vladivostok: "2026-03-02" },
  { at: "2025-12-31T18:59:59Z", moscow: "2025-12-31", vladivostok: "2025-12-31" },
  { at: "2025-12-31T19:00:00Z", moscow: "2025-12-31", vladivostok: "2026-01-01" },
])("at $at it is $moscow in Moscow, $vladivostok in Vladivostok", (row) => {
  vi.stubEnv("TZ", "Asia/Vladivostok");
  const date = new Date(row.at);
  expect([moscowDayKey(date), localDayKey(date)]).toEqual([row.moscow, row.vladivostok]);
});
