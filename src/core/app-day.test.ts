import { expect, test, vi } from "vitest";
import { isOnDay, moscowDayKey } from "./app-day";

test.each([
  { at: "2026-03-02T01:59:59Z", day: "2026-03-01" },
  { at: "2026-03-02T02:00:00Z", day: "2026-03-02" },
  { at: "2025-12-31T19:00:00Z", day: "2025-12-31" },
])("at $at the app day is $day, also on a phone in Vladivostok", ({ at, day }) => {
  vi.stubEnv("TZ", "Asia/Vladivostok");
  expect(moscowDayKey(new Date(at))).toBe(day);
  expect(isOnDay(at, day)).toBe(true);
  expect(isOnDay("yesterday", day)).toBe(false);
});
