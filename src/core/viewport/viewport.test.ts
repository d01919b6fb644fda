/*
 * Checks the arithmetic behind the viewport with plain numbers and no layout: insets, keyboard
 * state, field scrolling and the brand band. The last test covers the wait for the messenger's
 * bridge, with fake timers and a stubbed window that are put back after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { fieldScrollDelta, needsFocusScrollReset, revealRange } from "./focused-field";
import { measureKeyboard, settleKeyboardState } from "./keyboard";
import { bottomNavInnerHeight, brandBandTop } from "./layout";
import { computeSafeInsets } from "./safe-insets";
import { waitForTelegramWebApp } from "./wait-for-telegram-web-app";

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const messenger = { hasTelegram: true, fullscreen: false, landscape: false };
const browser = { ...messenger, hasTelegram: false };

// Each row gives a name, what differs from a plain messenger, and the insets to expect. Only the
// keys listed in a row are compared. With both insets at the bottom, 34 + 6 = 40; a header of 56
// leaves a top of 36 and a contentTop of 56.
test.each<[string, Partial<Parameters<typeof computeSafeInsets>[0]>, object]>([
  [
    "full screen without a content inset",
    { fullscreen: true, safe: { top: 47 } },
    { top: 92, contentTop: 92 },
  ],
  [
    "full screen with one",
    { fullscreen: true, safe: { top: 47 }, content: { top: 46 } },
    { top: 93, contentTop: 93 },
  ],
  ["full screen on its side", { fullscreen: true, landscape: true }, { top: 8, bottom: 8 }],
  ["a messenger that tells nothing", {}, { top: 44, bottom: 12, systemBottom: 0 }],
  ["a messenger with a header", { content: { top: 56 } }, { top: 36, contentTop: 56 }],
  [
    "both insets at the bottom",
    { safe: { bottom: 34, left: 3 }, content: { bottom: 6 } },
    { bottom: 40, systemBottom: 40, left: 3 },
  ],
  ["a browser", { ...browser }, { top: 0, bottom: 12 }],
  ["a browser on its side", { ...browser, landscape: true }, { top: 8, bottom: 8 }],
])("content keeps clear of the edges: %s", (_, host, insets) => {
  // The order matters: the row comes last, so its safe and content replace the empty ones, and a
  // browser row overrides hasTelegram.
  const all = { safe: {}, content: {}, ...messenger, ...host };
  expect(computeSafeInsets(all)).toMatchObject(insets);
});

test("a keyboard is told from a page that got smaller", () => {
  const page = { stableHeight: 800, layoutHeight: 800, visualHeight: 800, visualOffsetTop: 0 };
  const settle = (change: Partial<typeof page>, fieldFocused: boolean, isForeseen = true) =>
    settleKeyboardState({
      measured: measureKeyboard({ ...page, ...change }),
      fieldFocused,
      isForeseen,
    });

  // The visual height falls from 800 to 500 while the layout stays at 800, so 300 are covered.
  // That counts as a keyboard even without a focused field.
  const over = { open: true, mode: "overlay", keyboardInset: 300, overlay: 300, liveHeight: 500 };
  expect(settle({ visualHeight: 500 }, false)).toEqual(over);

  // Here the layout shrinks as well, which a smaller window would also do. Only the focused field
  // makes it a keyboard.
  const smaller = { layoutHeight: 500, visualHeight: 500 };
  expect(settle(smaller, true)).toMatchObject({ open: true, mode: "resize", keyboardInset: 300 });
  expect(settle(smaller, false)).toMatchObject({ open: false, mode: "closed", keyboardInset: 0 });

  // A field has the focus, so the keyboard is on its way.
  expect(settle({}, true)).toMatchObject({ open: true, mode: "overlay" });
  // Nothing has shrunk and no keyboard is foreseen, so focus alone doesn't open it. In the next
  // case 60 are covered, which is reported as the inset but is too little to count as open.
  expect(settle({}, true, false)).toMatchObject({ open: false, mode: "closed" });
  expect(settle({ visualHeight: 740 }, false)).toMatchObject({ open: false, keyboardInset: 60 });
});

test("a field is scrolled as far as needed, with its button if both fit", () => {
  // A scrolled field ends up 12 clear of the edge: 105 + 7 = 112 at the top of 100, and 420 - 32 =
  // 388 at the bottom of 400.
  expect(fieldScrollDelta(105, 145, 100, 400)).toBe(-7);
  expect(fieldScrollDelta(380, 420, 100, 400)).toBe(32);
  expect(fieldScrollDelta(200, 240, 100, 400)).toBe(0);

  const visible = { top: 100, bottom: 400 };
  const field = { top: 200, bottom: 240 };
  // From the field's top at 200 to the button's bottom at 480 is 280, which fits into the visible
  // 300. With a bottom of 520 it would be 320, so the button is left out.
  expect(revealRange(field, { top: 150, bottom: 480 }, visible)).toEqual({ top: 200, bottom: 480 });
  expect(revealRange(field, { top: 150, bottom: 520 }, visible)).toEqual(field);
  expect(revealRange(field, null, visible)).toEqual(field);
});

test("only the phone shell's own push is taken back", () => {
  const pushed = { shell: true, fieldFocused: true, sizedLayer: true, offsetTop: 0, scrollY: 120 };
  expect(needsFocusScrollReset(pushed)).toBe(true);
  expect(needsFocusScrollReset({ ...pushed, scrollY: 0.5 })).toBe(false);
  expect(needsFocusScrollReset({ ...pushed, shell: false })).toBe(false);
  expect(needsFocusScrollReset({ ...pushed, sizedLayer: false })).toBe(false);
});

test("the brand stands in the middle of a band that is high enough", () => {
  expect(brandBandTop({ fullscreen: true, safeTop: 47, bandHeight: 46 })).toBe(48);
  expect(brandBandTop({ fullscreen: true, safeTop: 20, bandHeight: 40 })).toBeUndefined();
  expect(brandBandTop({ fullscreen: false, safeTop: 20, bandHeight: 64 })).toBeUndefined();
  // A height of 0 still gives a usable 82 instead of 0.
  expect(bottomNavInnerHeight(0, { bottom: 12, systemBottom: 0 })).toBe(82);
});

test("the start waits for the messenger's data, and less where somebody is signed in already", async () => {
  vi.useFakeTimers();
  const page: Record<string, unknown> = { location: { search: "", hash: "" } };
  vi.stubGlobal("window", page);
  const found = vi.fn();

  void waitForTelegramWebApp(undefined, { storedSessionFastPath: true }).then(found);
  // The fast path cuts the limit to 2500 ms: nothing is found at 2400, and the wait has ended with
  // undefined by 2700.
  await vi.advanceTimersByTimeAsync(2400);
  expect(found).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(300);
  expect(found).toHaveBeenCalledExactlyOnceWith(undefined);

  const webApp = { initData: "", ready: vi.fn(), expand: vi.fn() };
  void waitForTelegramWebApp().then(found);
  await vi.advanceTimersByTimeAsync(3000);
  // A bridge without signed data doesn't end the wait, so the count still stands at one from the
  // first wait. Once initData is there, the next look, at most 100 ms later, finds it.
  page.Telegram = { WebApp: webApp };
  await vi.advanceTimersByTimeAsync(3000);
  expect(found).toHaveBeenCalledOnce();
  webApp.initData = "user=1";
  await vi.advanceTimersByTimeAsync(300);
  expect(found).toHaveBeenLastCalledWith(webApp);
  expect(webApp.expand).toHaveBeenCalledOnce();
});
