/*
 * Checks how long a kept draft lasts, by the clock and by the way a session ends. Only `Date` is
 * faked, and before the first save, so that the draft's time comes from the clock that the cases
 * move.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { stringValue } from "../../api/readers";
import { memoryStorage, signIn } from "../util/testing";
import { createKeptDraft } from "./kept-draft";
import { clearCurrentSession, SIGNED_OUT_REASON } from "./scope";

const HOUR_MS = 3_600_000;
const draft = createKeptDraft("letter", stringValue);

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date"] });
  vi.stubGlobal("localStorage", memoryStorage());
  signIn("anna");
  draft.save("Дорогая редакция");
});
afterEach(() => void vi.useRealTimers());

test("a draft lasts for a week, whatever happens to the phone's clock", () => {
  vi.setSystemTime(Date.now() - 48 * HOUR_MS);
  expect(draft.load()).toBe("Дорогая редакция");
  vi.setSystemTime(Date.now() + 167 * HOUR_MS);
  expect(draft.load()).toBe("Дорогая редакция");
  // Loading at minus 48 hours stamped the draft anew with that earlier time. Its age was then 167
  // hours, and is now 169, past the week's 168.
  vi.setSystemTime(Date.now() + 2 * HOUR_MS);
  expect(draft.load()).toBeNull();
});

test("it outlasts a sign-in that ran out, and leaves with whoever signs out", () => {
  clearCurrentSession(false, "api401");
  signIn("anna");
  expect(draft.load()).toBe("Дорогая редакция");
  clearCurrentSession(false, SIGNED_OUT_REASON);
  signIn("anna");
  expect(draft.load()).toBeNull();
});
