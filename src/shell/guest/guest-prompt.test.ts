/*
 * Checks when a refusal may open the sign-in prompt, with times passed in by hand instead of the
 * clock's. Taps and holds live in the module and carry over from one ask to the next, so the order
 * of the lines matters.
 */
import { afterEach, expect, test, vi } from "vitest";
import {
  holdGuestSignInPrompt,
  noteTap,
  promptIfGuestRequired,
  registerGuestPromptOpener,
  spendLastTap,
} from "./guest-prompt";

let remove = () => {};
afterEach(() => remove());

const ask = (prepare: () => void, { isGuest = true, at = 10_000 } = {}) => {
  const open = vi.fn();
  remove = registerGuestPromptOpener(open);
  prepare();
  return [promptIfGuestRequired(isGuest, at), open.mock.calls.length];
};

test("a refusal asks a guest to sign in only when it answers a press", () => {
  // The window is 1500 ms: a press at 8600 is 1400 old at 10000 and counts, one at 8400 is 1600
  // old and doesn't.
  expect(ask(() => noteTap(8600))).toEqual([true, 1]);
  expect(ask(() => noteTap(8400))).toEqual([false, 0]);
  // Recent enough, but a press on the navigation is spent at once.
  expect(ask(() => noteTap(9900, true))).toEqual([false, 0]);
  expect(ask(() => noteTap(9950), { isGuest: false })).toEqual([false, 0]);
});

test("the sign-in prompt stays away during the first run and for the press that ends it", () => {
  const release = holdGuestSignInPrompt();
  expect(ask(() => noteTap(20_000), { at: 20_100 })).toEqual([false, 0]);
  release();
  // The press at 20000 is just 200 ms old, but the release has spent it.
  expect(ask(() => {}, { at: 20_200 })).toEqual([false, 0]);
  expect(ask(() => noteTap(20_300), { at: 20_400 })).toEqual([true, 1]);
  spendLastTap();
  release();
  expect(promptIfGuestRequired(true, 20_500)).toBe(false);
});
