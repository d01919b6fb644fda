/*
 * Tests the way back in a browser, first by calling handleBack on a bare root, then by rendering
 * HostBack with a sheet to see what the messenger, the phone and the header offer. Each test makes
 * its own root through openApp. The rotation guard, the overlay stack and the host objects on
 * window are shared between tests, so they have to be cleaned up.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { rootShowsBackButton } from "../../core/bridge/back-handlers";
import type { ScreenKey } from "../../core/screen-key";
import { Sheet } from "../../ui/sheet/Sheet";
import { pushOverlayCloser } from "../../ui/state/overlay-stack";
import { startRotationGuard } from "../../ui/state/rotation-guard";
import { createRoot, RootProvider } from "../root/root";
import { handleBack, useHeaderShowsBack, useShowsInlineBack } from "./back";
import { HostBack } from "./HostBack";
import { openSituation, openSupportRoute, openTrainer } from "./navigation";
import { openScreen } from "./open-screen";

afterEach(() => {
  // Zero ends a guard that is still running; handleBack in the next test would otherwise return at
  // once.
  startRotationGuard(0);
  delete window.Telegram;
  delete window.phoneShell;
});

function openApp() {
  // Screens change at once, not a frame later.
  document.documentElement.dataset.motion = "off";
  const root = createRoot();
  const { flags } = root.data.get();
  root.data.set({ flags: { ...flags, support_chat: true } });
  root.person.set({ isOnboarded: true });
  // Until the phase is ready, handleBack goes no further than back handlers and modals, and no
  // screen could be left.
  root.boot.set({ phase: "ready" });
  return root;
}

function openMessenger() {
  const pressed = new Set<() => void>();
  const button = {
    isVisible: false,
    onClick: (listener: () => void) => void pressed.add(listener),
    offClick: (listener: () => void) => void pressed.delete(listener),
    show() {
      button.isVisible = true;
    },
    hide() {
      button.isVisible = false;
    },
  };
  const WebApp = { initData: "user=1", BackButton: button, isVersionAtLeast: () => true };
  window.Telegram = { WebApp };
  // Copied before the calls, since a listener may be taken off while they run. The count tells how
  // many were attached: 1 while the button works, 0 once it is gone.
  return { WebApp, button, press: () => [...pressed].map((listener) => listener()).length };
}

test("back takes away what was opened last, then asks the screen, then leaves it", () => {
  const root = openApp();
  const screen = () => root.screen.get().screen;
  openScreen(root, "profile");
  openTrainer(root, "profile");
  const steps = ["step"];
  // The trainer has one step of its own. The first call takes it and answers true, so the screen
  // stays; the next finds the list empty and answers false, so the screen is left.
  root.backHandlers.set("trainer", () => steps.pop() !== undefined);
  const closeSheet = vi.fn();
  pushOverlayCloser(closeSheet);

  startRotationGuard();
  handleBack(root);
  expect(closeSheet).not.toHaveBeenCalled();
  startRotationGuard(0);

  // The first press that counts reaches only the overlay; the trainer's step and the screen are as
  // before.
  handleBack(root);
  expect([closeSheet.mock.calls.length, steps, screen()]).toEqual([1, ["step"], "trainer"]);
  handleBack(root);
  expect([steps, screen()]).toEqual([[], "trainer"]);
  handleBack(root);
  expect(screen()).toBe("profile");
  handleBack(root);
  expect(screen()).toBe("profile");
});

test("a thread leads back to the tickets, and those to where support was opened", () => {
  const root = openApp();
  // Three places deep: practice_hub, situation, support. Each way back has its own field, so
  // opening support doesn't overwrite the one of the situation.
  openSituation(root, "practice_hub");
  openSupportRoute(root, { view: "thread", ticketId: "7" });
  // A thread is a view within support, not a screen: this press changes only supportRoute.
  handleBack(root);
  expect(root.opening.get().supportRoute).toEqual({ view: "home" });
  handleBack(root);
  expect(root.screen.get().screen).toBe("situation");
  handleBack(root);
  expect(root.screen.get().screen).toBe("practice_hub");
});

test("before onboarding, the library leads on to the app", () => {
  const root = openApp();
  root.person.set({ isOnboarded: false });
  openScreen(root, "knowledge");
  handleBack(root);
  expect(root.person.get().isOnboarded).toBe(true);
  expect(root.screen.get().screen).toBe("home");
});

test("the second of two quick presses does nothing while the first is being drawn", () => {
  const root = openApp();
  openTrainer(root, "profile");
  // Set by hand, as if a change of screen were still being drawn. handleBack must return before it
  // touches the overlays.
  root.page.nextScreen = "profile";
  const close = vi.fn();
  const remove = pushOverlayCloser(close);
  handleBack(root);
  expect(close).not.toHaveBeenCalled();
  // The closer was never called, so it has to be taken off the shared stack here.
  remove();
});

function WaysBack() {
  // Both hooks run on each render, and two ways shown at once would read "header inline" and fail
  // the test.
  const ways = [useHeaderShowsBack() && "header", useShowsInlineBack() && "inline"];
  return <output>{ways.filter(Boolean).join(" ")}</output>;
}

function renderBack(root: ReturnType<typeof createRoot>, isSheetOpen = false) {
  const onClose = vi.fn();
  const page = (isOpen: boolean) => (
    <RootProvider value={root}>
      <HostBack />
      <WaysBack />
      <Sheet open={isOpen} title="Настройки" onClose={onClose} />
    </RootProvider>
  );
  const screen = render(page(isSheetOpen));
  return { screen, onClose, page };
}

test("the messenger shows its button exactly while there is a way back", async () => {
  const { WebApp, button, press } = openMessenger();
  const root = openApp();
  root.boot.set({ webApp: WebApp });
  const { screen } = renderBack(root);
  const { getByRole, unmount } = await screen;
  const shownOn = async (key: ScreenKey) => {
    openScreen(root, key);
    await vi.waitFor(() => expect(rootShowsBackButton()).toBe(button.isVisible));
    // The app's flag and the button are set in different effects, and both may still agree on the
    // old screen's value. One more frame lets the new screen settle.
    await new Promise(requestAnimationFrame);
    return button.isVisible;
  };

  expect(await shownOn("profile")).toBe(false);
  expect(await shownOn("program")).toBe(false);
  expect(await shownOn("trainer")).toBe(true);
  // Inside the messenger neither the header nor the screen may add a second way back, so the
  // output is empty.
  await expect.element(getByRole("status")).toHaveTextContent(/^$/);
  expect(press()).toBe(1);
  expect(root.screen.get().screen).toBe("home");
  await vi.waitFor(() => expect([button.isVisible, press()]).toEqual([false, 0]));

  await shownOn("trainer");
  // The trainer is open and its button visible, so unmounting alone has to hide the button, drop
  // the listener and reset the flag.
  await unmount();
  expect([button.isVisible, rootShowsBackButton(), press()]).toEqual([false, false, 0]);
});

test("the phone's back closes an open sheet, also over a tab", async () => {
  const setBackInterception = vi.fn(async () => ({}));
  const Plugins = { SanvelNativeShell: { setBackInterception } };
  window.phoneShell = { isNativePlatform: () => true, Plugins };
  const { screen, onClose, page } = renderBack(openApp());
  const { rerender, unmount } = await screen;
  const isIntercepted = () => setBackInterception.mock.lastCall;
  expect(isIntercepted()).toEqual([{ enabled: false }]);

  await rerender(page(true));
  await vi.waitFor(() => expect(isIntercepted()).toEqual([{ enabled: true }]));
  window.dispatchEvent(new Event("sanvelBack"));
  expect(onClose).toHaveBeenCalledOnce();
  // onClose is a mock, so the sheet is still open here. Interception has to end through the
  // unmount, not through the closing.
  await unmount();
  expect(isIntercepted()).toEqual([{ enabled: false }]);
});

// "inline" says only that neither the host nor the header offers a way. That holds for home too,
// though there is nowhere to go back to.
test.each([
  ["trainer", "header"],
  ["first_minute", "inline"],
  ["home", "inline"],
  ["speech", "header"],
  ["speech, while its text is read", "inline"],
] as const)("in a browser the way back from %s: %s", async (place, way) => {
  const root = openApp();
  // A name without a comma leaves isReading undefined, so speechStage is false; the last row has a
  // second part, which makes it true.
  const [key, isReading] = place.split(", ");
  openScreen(root, key as ScreenKey);
  root.screen.set({ speechStage: isReading !== undefined });
  const { getByRole } = await renderBack(root).screen;
  await expect.element(getByRole("status")).toHaveTextContent(way);
});
