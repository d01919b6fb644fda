/*
 * Runs the start of a page in a real browser and checks what it reports. Reports pass through the
 * plugged-in telemetry port to one mock, and `messages` reads their texts from its second
 * argument. The port loads by a promise, so the reports are waited for, while return values and
 * storage are checked at once.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { telemetryCalls } from "../core/telemetry/calls";
import { setIssueToken } from "../core/telemetry/issues";
import { journalBootGuard } from "./journal-boot-guard";
import { runEntryOnce } from "./run-entry-once";
import { startClient } from "./start";

const recordClientIssue = vi.fn();
const messages = () => recordClientIssue.mock.calls.map(([, issue]) => issue.message);

beforeEach(() => {
  recordClientIssue.mockReset();
  // Plugged in again for each test, because the port is shared by the module and a start plugs in
  // a loader of its own.
  telemetryCalls.plugIn(async () => ({ recordClientIssue, recordUserBehaviors: vi.fn() }));
  setIssueToken("token");
});

test("a page has one app, and a second copy of its entry is turned away and reported", async () => {
  const main = vi.fn();
  runEntryOnce(`${window.location.origin}/assets/index-a.js`, main);
  journalBootGuard(window.location.href);
  runEntryOnce("https://elsewhere.example/assets/index-a.js", main);
  runEntryOnce("https://elsewhere.example/assets/index-a.js", main);

  expect(main).toHaveBeenCalledOnce();
  // The whole list is compared, so two late copies have to end in a single report.
  await vi.waitFor(() =>
    expect(messages()).toEqual(["Boot guard turned away a late copy of the entry: static"]),
  );
});

test("a page that had to reload itself, or took its entry from elsewhere, says so", async () => {
  sessionStorage.setItem("sanvel.bootGuard.reason", "entry_404");
  expect(journalBootGuard("https://elsewhere.example/assets/index-a.js")).toBe(
    "https://elsewhere.example",
  );
  await vi.waitFor(() =>
    expect(messages()).toEqual([
      "Boot guard reloaded a stale page: entry_404",
      "Boot guard loaded the entry from elsewhere.example",
    ]),
  );
  // The reason is used up by the reading; left in place, it would be reported again at the next
  // call.
  expect(sessionStorage.getItem("sanvel.bootGuard.reason")).toBeNull();
  expect(journalBootGuard(window.location.href)).toBeNull();
});

test("a page without a place for the app fails, and the failure can be reported", () => {
  // The spy has to be there before the start, which registers its listeners before it looks for
  // the root and throws.
  const listen = vi.spyOn(window, "addEventListener");
  expect(startClient).toThrow("Root element is missing");
  expect(listen.mock.calls.map(([event]) => event)).toEqual(
    expect.arrayContaining(["error", "unhandledrejection", "vite:preloadError"]),
  );
});
