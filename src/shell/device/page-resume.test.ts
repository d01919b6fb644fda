/*
 * Checks what a page start reports: which reason goes to telemetry, and whether the person is told
 * of a cut recording. Each start imports the module anew, because its once-only flag lives in
 * module scope, while the mark in the stubbed localStorage outlives the import.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { memoryStorage } from "../../core/util/testing";
import { markRecordingCut } from "../../ui/resume/recording-cut";

const { track } = vi.hoisted(() => ({ track: vi.fn() }));
vi.mock("../../core/telemetry/queue", () => ({ track }));
const MINUTE = 60_000;

/** As a page that has just begun has it. */
async function startPage() {
  vi.resetModules();
  return (await import("./page-resume")).notePageInteractive;
}

beforeEach(() => {
  // With only Date faked the clock stands still between calls, so the row of exactly 30 minutes
  // stays on the limit.
  vi.useFakeTimers({ toFake: ["Date"] });
  vi.stubGlobal("localStorage", memoryStorage());
  track.mockClear();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each([
  ["five minutes ago", 5 * MINUTE, true],
  ["half an hour ago", 30 * MINUTE, true],
  ["too long ago to matter", 31 * MINUTE, false],
  ["by a clock that was set back since", -MINUTE, false],
])("a recording that was cut %s", async (_, age, isTold) => {
  markRecordingCut();
  vi.setSystemTime(Date.now() + age);
  const notePageInteractive = await startPage();
  expect(notePageInteractive(false, () => "telegram")).toBe(
    isTold ? "Запись прервалась, пока приложение было свёрнуто. Запишите ещё раз." : null,
  );
  expect(notePageInteractive(false, () => "telegram")).toBeNull();
  // A fresh module has a fresh flag, so null here shows that the stored mark was used up too.
  expect((await startPage())(false, () => "telegram")).toBeNull();
});

test("only a page that was loaded again reports why", async () => {
  const navigateAs = (type: string) =>
    vi.spyOn(performance, "getEntriesByType").mockReturnValue([{ type } as never]);
  navigateAs("navigate");
  (await startPage())(false, () => "telegram");
  expect(track).not.toHaveBeenCalled();

  navigateAs("reload");
  (await startPage())(false, () => "telegram");
  // The navigation entry still says "reload", yet the flag that is passed in wins.
  (await startPage())(true, () => "native");
  const ms = expect.any(Number);
  expect(track.mock.calls).toEqual([
    ["app_resume", { reason: "reload_explicit", ms, platform: "telegram" }],
    ["app_resume", { reason: "reload_process_killed", ms, platform: "native" }],
  ]);
});
