/*
 * Pins down how client versions are ordered, and which single combination of flag, platform, store
 * and versions leads to an update offer.
 */
import { expect, test } from "vitest";
import { compareClientVersions, siteUpdateOffer } from "./client-update";

test("versions compare by number", () => {
  expect(compareClientVersions("1.10.0", "1.9.9")).toBeGreaterThan(0);
  expect(compareClientVersions("2.0.1", "2.0.1")).toBe(0);
  expect(() => compareClientVersions("1.02.3", "1.2.3")).toThrow("INVALID_CLIENT_VERSION");
});

test("the site offers its own Android app a newer version, and nobody else", () => {
  // The one case that passes: " 2.4 " is trimmed and padded to 2.4.0, which is above 2.3.9. Each
  // difference below spoils one condition.
  const phone = {
    flagOn: true,
    platform: "android",
    store: "site",
    appVersion: "2.3.9",
    config: { latestVersion: " 2.4 " },
  };
  expect(siteUpdateOffer(phone)).toBe("2.4.0");
  for (const difference of [
    { flagOn: false },
    { platform: "ios" },
    { store: "play" },
    { appVersion: "2.4" },
    { appVersion: "unknown" },
    { config: { latestVersion: "2.4.0-beta" } },
    { config: {} },
  ]) {
    expect(siteUpdateOffer({ ...phone, ...difference })).toBeNull();
  }
});
