/*
 * Checks who gets a press of back: the page's own stack of handlers, an overlay's hook in the
 * messenger, or the phone shell's event. The host is imitated by globals on window, which have to
 * be set before an overlay is rendered or the interception begins. Handlers live outside the
 * components, so the tests also check that the stack is empty at the end.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import {
  hasBackHandlers,
  pushBackHandler,
  runTopBackHandler,
  setNativeBackInterception,
  useBackButtonHandler,
  useHasBackHandlers,
} from "./back-handlers";

// A host left on window would make the next test run in the wrong surroundings.
afterEach(() => {
  delete window.Telegram;
  delete window.phoneShell;
});

function openMessenger(version: number) {
  window.Telegram = {
    WebApp: {
      initData: "user=1",
      BackButton: { onClick() {} },
      // Versions are compared as plain numbers, which is enough here: 6.1 passes for a wanted
      // "6.1", 6 does not.
      isVersionAtLeast: (wanted) => version >= Number(wanted),
    },
  };
}

test("back goes to the newest handler of the highest priority", () => {
  const pressed: string[] = [];
  const push = (name: string, priority?: number) =>
    pushBackHandler(() => pressed.push(name), priority);
  expect(runTopBackHandler()).toBe(false);

  const removeSheet = push("sheet");
  const removeDialog = push("dialog");
  const removeGuard = push("guard", 1000);
  const removeLaterGuard = push("later guard", 1000);
  // Handlers are removed from the top down, and twice over: a second removal must not take away
  // the handler below. The guards go first by their priority of 1000, though they were pushed
  // last; within a priority the newer one wins.
  for (const remove of [removeLaterGuard, removeGuard, removeDialog, removeSheet]) {
    expect(runTopBackHandler()).toBe(true);
    remove();
    remove();
  }

  expect(pressed).toEqual(["later guard", "guard", "dialog", "sheet"]);
  expect(hasBackHandlers()).toBe(false);
});

function Overlay({ isOpen, onBack }: { isOpen: boolean; onBack: () => void }) {
  const isRegistered = useBackButtonHandler(isOpen, onBack);
  // The button stands in for back where the hook registered no handler.
  return isRegistered ? null : <button type="button">Закрыть</button>;
}

function RootBack() {
  return <output>{useHasBackHandlers() ? "назад" : "нет"}</output>;
}

test("an overlay in the messenger closes by its back button, with the handler it has now", async () => {
  openMessenger(6.1);
  const [first, second, other] = [vi.fn(), vi.fn(), vi.fn()];
  const page = (isOpen: boolean, onBack: () => void) => (
    <>
      <RootBack />
      <Overlay isOpen={isOpen} onBack={onBack} />
      <Overlay isOpen onBack={other} />
    </>
  );
  const screen = await render(page(false, first));
  runTopBackHandler();
  expect(other).toHaveBeenCalledOnce();

  // Opened later, so on top, though it stands first in the page.
  await screen.rerender(page(true, first));
  // A new function for an open overlay must replace the old one without losing its place on top.
  // So the press calls second, first stays at zero, and other keeps the one call from before.
  await screen.rerender(page(true, second));
  runTopBackHandler();
  expect([first, second, other].map((handler) => handler.mock.calls.length)).toEqual([0, 1, 1]);
  await expect.element(screen.getByRole("status")).toHaveTextContent("назад");

  await screen.unmount();
  expect(hasBackHandlers()).toBe(false);
});

test.each([
  ["a browser", () => {}],
  ["an old messenger", () => openMessenger(6)],
  ["the phone shell", () => (window.phoneShell = { isNativePlatform: () => true })],
])("in %s an overlay keeps a close button of its own", async (_, openHost) => {
  openHost();
  const screen = await render(<Overlay isOpen onBack={vi.fn()} />);

  await expect.element(screen.getByRole("button", { name: "Закрыть" })).toBeVisible();
  // The hook must leave the stack alone here, or a handler would wait for a press that the host
  // does not deliver to it.
  expect(hasBackHandlers()).toBe(false);
});

test("the phone's own back reaches the page while it is intercepted", () => {
  const onBack = vi.fn();
  const pressBack = () => window.dispatchEvent(new Event("sanvelBack"));
  // Without a shell there is nothing to intercept: no stop function comes back, and the event goes
  // unheard.
  expect(setNativeBackInterception(true, onBack)).toBeUndefined();
  pressBack();
  expect(onBack).not.toHaveBeenCalled();

  // The shell refuses the request, yet the page must go on listening and the rejection must not
  // surface.
  const setBackInterception = vi.fn().mockRejectedValue(new Error("busy"));
  window.phoneShell = {
    isNativePlatform: () => true,
    Plugins: { SanvelNativeShell: { setBackInterception } },
  };
  const stop = setNativeBackInterception(true, onBack);
  pressBack();
  stop?.();
  // This press comes after the stop, so the count stays at one.
  pressBack();
  expect(onBack).toHaveBeenCalledOnce();

  expect(setNativeBackInterception(false, onBack)).toBeUndefined();
  // The shell hears exactly two requests, on and then off, though both the stop and a call with
  // false followed.
  expect(setBackInterception.mock.calls).toEqual([[{ enabled: true }], [{ enabled: false }]]);
});
