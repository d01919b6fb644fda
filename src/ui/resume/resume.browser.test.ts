/*
 * Checks the stored place and the watcher against the browser's own localStorage, with a fake
 * clock, so that half an hour or two animation frames pass at once. Storage is emptied before each
 * test, because the records lie under fixed keys.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { acquireMicBusy } from "../../core/bridge/mic-busy";
import { track } from "../../core/telemetry/queue";
import { clearResumePlace, readResumePlace, resumeBackTab, saveResumePlace } from "./resume-place";
import { startWarmResumeWatcher } from "./warm-resume";

// The real functions still run; the spy only records their calls.
vi.mock("../../core/telemetry/queue", { spy: true });

const MINUTE = 60_000;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date("2026-03-02T10:00:00") });
  localStorage.clear();
});
afterEach(() => {
  vi.useRealTimers();
});

test("a place is found again by its own account, within half an hour", () => {
  saveResumePlace("anna", "speech", "profile");
  // This save returns early, so the record with "speech" and "profile" stays.
  saveResumePlace("anna", "program", "home"); // can't be gone on with
  expect([readResumePlace("anna"), resumeBackTab("anna")]).toEqual(["speech", "profile"]);
  expect([readResumePlace("boris"), resumeBackTab("boris")]).toEqual([null, "home"]);
  expect(readResumePlace(null)).toBeNull();

  vi.advanceTimersByTime(30 * MINUTE);
  expect(readResumePlace("anna")).toBe("speech");
  vi.advanceTimersByTime(1);
  expect(readResumePlace("anna")).toBeNull();
  vi.setSystemTime(new Date("2026-03-02T09:59:00"));
  expect(readResumePlace("anna")).toBeNull();
});

// The rows fail at different steps: text that doesn't parse, JSON that is no record, a missing
// time, and a name that a lookup in a plain object would find but a Set doesn't.
test.each([
  ["no text", "{"],
  ["no place", "7"],
  ["no time", JSON.stringify({ account: "anna", tab: "speech" })],
  ["no such screen", JSON.stringify({ account: "anna", tab: "__proto__", at: Date.now() })],
])("a stored place with %s leads home", (_, text) => {
  localStorage.setItem("sanvel.native.resume-place.v1", text);
  expect([readResumePlace("anna"), resumeBackTab("anna")]).toEqual([null, "home"]);
});

test("a tab has no way back, and a way back is a tab", () => {
  saveResumePlace("anna", "profile", "courses");
  expect(localStorage.getItem("sanvel.native.resume-place.v1")).not.toContain("courses");
  // Written by hand, since the types let only a tab be saved as the way back.
  const place = { account: "anna", tab: "speech", at: Date.now(), back: "support" };
  localStorage.setItem("sanvel.native.resume-place.v1", JSON.stringify(place));
  expect(resumeBackTab("anna")).toBe("home");
  clearResumePlace();
  expect(readResumePlace("anna")).toBeNull();
});

test("a recording is marked as cut while the app is away, and only then", () => {
  const stop = startWarmResumeWatcher(() => "native");
  const hidden = vi.spyOn(document, "hidden", "get");
  const turn = (isHidden: boolean) => {
    hidden.mockReturnValue(isHidden);
    document.dispatchEvent(new Event("visibilitychange", { bubbles: true }));
  };
  const mark = () => localStorage.getItem("sanvel.resume.recording-cut.v1");

  turn(true);
  expect(mark()).toBeNull();
  const release = acquireMicBusy();
  // Hidden for the second time without a return: the first moment of hiding is kept, and only now
  // is the microphone busy.
  turn(true);
  expect(mark()).toBe(String(Date.now()));
  vi.advanceTimersByTime(12_400);
  turn(false);
  expect(mark()).toBeNull();
  release();

  // The report waits for two frames, which fit into 40 ms. The 12,400 ms away are rounded to 12 s.
  vi.advanceTimersByTime(40);
  expect(track).toHaveBeenCalledExactlyOnceWith(
    "app_resume",
    expect.objectContaining({ reason: "warm", platform: "native", away_s: 12 }),
  );
  stop();
  turn(true);
  turn(false);
  vi.advanceTimersByTime(40);
  expect(track).toHaveBeenCalledOnce();
});
