/*
 * Plays three shells against the reload detection: one that answers, one that answers too late and
 * one that cannot be asked. Fake timers let the limit pass without real waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ShellOperation } from "../../core/host/platform";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Each page asks its shell once, so each case is a page of its own. */
async function openPage(takePageResume?: ShellOperation) {
  // The detection is kept in module variables; without a fresh module the later pages would get
  // the first one's answer.
  vi.resetModules();
  const phoneShell = {
    isNativePlatform: () => true,
    Plugins: { SanvelNativeShell: { takePageResume } },
  };
  vi.stubGlobal("window", { phoneShell });
  return import("./page-reload");
}

test("the shell is asked once whether the page was reloaded, and not waited for", async () => {
  const ask = vi.fn(async () => ({ reloaded: true }));
  const page = await openPage(ask);
  expect(page.pageWasReloaded()).toBeNull();
  expect(await Promise.all([page.detectPageReload(), page.detectPageReload()])).toEqual([
    true,
    true,
  ]);
  expect(ask).toHaveBeenCalledOnce();

  const late = await openPage(
    () => new Promise((resolve) => setTimeout(resolve, 1600, { reloaded: true })),
  );
  const answer = late.detectPageReload();
  // The limit of 1500 ms comes before the answer at 1600, and counts as not reloaded.
  await vi.advanceTimersByTimeAsync(1700);
  expect([await answer, late.pageWasReloaded()]).toEqual([false, false]);

  const old = await openPage();
  // With nothing to ask, false is handed out but not stored, so the second value stays null.
  expect([await old.detectPageReload(), old.pageWasReloaded()]).toEqual([false, null]);
});
