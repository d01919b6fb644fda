/*
 * Runs the viewport and wake lock hooks in a real browser and reads what they leave on the root
 * element, in scroll positions and in calls to fakes. Page gives the measuring code a scrolling
 * surface with fixed heights, and Recorder turns the wake lock on and off through a prop.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { MessengerWebApp } from "../host/platform";
import { isEditableField } from "./focused-field";
import { useScreenWakeLock } from "./use-screen-wake-lock";
import { useViewportSync } from "./use-viewport-sync";
import { plugInWakeLock } from "./wake-lock-port";

const root = document.documentElement;
const length = (name: string) => root.style.getPropertyValue(name);

afterEach(() => {
  delete window.Telegram;
});

function Page({ webApp }: { webApp?: MessengerWebApp }) {
  useViewportSync(webApp);
  return (
    <div className="app-surface" style={{ height: 300, overflow: "auto" }}>
      <div style={{ height: 900 }} />
      <input aria-label="Имя" />
      <div style={{ height: 900 }} />
      <nav className="bottom-nav" style={{ height: 80 }} />
      <div className="sv-sticky-action" style={{ height: 70 }} />
    </div>
  );
}

test("the style sheets learn the measures of a messenger in full screen, and their changes", async () => {
  // Holds the latest listener by event name, so the test can fire an event by hand. Taking one off
  // writes undefined under its name, which the last check of the test relies on.
  let changeOf: Partial<Record<string, () => void>> = {};
  const webApp: MessengerWebApp = {
    initData: "user=1",
    isFullscreen: true,
    safeAreaInset: { top: 47, bottom: 34 },
    contentSafeAreaInset: { top: 46 },
    onEvent: (event, listener) => {
      changeOf[event] = listener;
    },
    offEvent: (event) => {
      changeOf = { ...changeOf, [event]: undefined };
    },
  };
  window.Telegram = { WebApp: webApp };
  const screen = await render(<Page webApp={webApp} />);
  expect(root).toHaveAttribute("data-tg-fullscreen", "");
  expect(length("--tg-brand-top")).toBe("48px");
  // The two top insets add up in full screen: 47 + 46 = 93. The 80px and 70px below are the inline
  // heights of the nav and the sticky action in Page.
  expect(length("--sv-safe-top")).toBe("93px");
  expect(length("--sv-safe-bottom")).toBe("34px");
  expect(length("--sv-bottom-nav-inner")).toBe("80px");
  expect(length("--sv-sticky-action-h")).toBe("70px");
  expect(root).toHaveAttribute("data-keyboard", "closed");

  webApp.isFullscreen = false;
  changeOf.fullscreenChanged?.();
  expect(root).not.toHaveAttribute("data-tg-fullscreen");
  expect(length("--tg-brand-top")).toBe("");
  // Outside full screen the top comes out 20 below the content inset: 46 - 20 = 26. The listener
  // measures synchronously, so no wait is needed.
  expect(length("--sv-safe-top")).toBe("26px");

  await screen.unmount();
  expect(Object.values(changeOf).some(Boolean)).toBe(false);
});

test("the field that someone types into comes into view, and the keyboard counts as open", async () => {
  const screen = await render(<Page />);
  const field = screen.getByLabelText("Имя").element() as HTMLInputElement;
  const surface = field.closest(".app-surface") as HTMLElement;

  // A laptop has none to bring up.
  field.focus({ preventScroll: true });
  expect(root).toHaveAttribute("data-keyboard", "closed");
  // The blur starts the 80 ms timer of the hook, but the field has the focus again before it
  // fires, so the flag stays set.
  field.blur();
  vi.spyOn(navigator, "maxTouchPoints", "get").mockReturnValue(5);
  field.focus({ preventScroll: true });
  expect(root).toHaveAttribute("data-keyboard", "open");
  expect(root).toHaveAttribute("data-keyboard-mode", "overlay");
  // preventScroll keeps the browser from scrolling by itself, so the movement has to come from the
  // hook. Its reveal runs 60 and 320 ms after the focus, hence the wait.
  await vi.waitFor(() => expect(surface.scrollTop).toBeGreaterThan(0));

  field.blur();
  await vi.waitFor(() => expect(root).toHaveAttribute("data-keyboard", "closed"));
});

test("what can't be typed into is no field", () => {
  const page = document.createElement("div");
  page.innerHTML =
    "<input><input type=email><textarea></textarea><input disabled><input type=checkbox><textarea readonly></textarea>";
  expect([...page.children].map(isEditableField)).toEqual([true, true, true, false, false, false]);
  expect(isEditableField(null)).toBe(false);
});

/**
 * The key stays the same in each render, so only isRecording makes the effect start over.
 */
function Recorder({ isRecording }: { isRecording: boolean }) {
  useScreenWakeLock(isRecording, "anna", { native: false });
  return null;
}

test("the screen stays on for as long as it is asked to", async () => {
  const lock = { acquireScreenWakeLock: vi.fn(), releaseScreenWakeLock: vi.fn() };
  plugInWakeLock(async () => lock);
  const screen = await render(<Recorder isRecording={true} />);
  // The module arrives through a promise the first time, so the lock is taken some time after the
  // render. The second acquire below is checked without a wait, because the module is loaded by
  // then.
  await vi.waitFor(() =>
    expect(lock.acquireScreenWakeLock).toHaveBeenCalledWith({ native: false }),
  );
  expect(lock.releaseScreenWakeLock).not.toHaveBeenCalled();

  await screen.rerender(<Recorder isRecording={false} />);
  expect(lock.releaseScreenWakeLock).toHaveBeenCalledExactlyOnceWith({ native: false });

  await screen.rerender(<Recorder isRecording={true} />);
  expect(lock.acquireScreenWakeLock).toHaveBeenCalledTimes(2);
});
