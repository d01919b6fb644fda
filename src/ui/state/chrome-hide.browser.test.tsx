/*
 * Covers two pieces of page-wide state: the counted holds that hide the header or tab bar, and the
 * stack of overlays that going back closes. Holds are taken directly as well as through a
 * component that releases them when it leaves. This state lives in modules, so what one test
 * leaves behind would reach the next.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import {
  readChromeHide,
  subscribeChromeHide,
  takeChromeHold,
  useChromeHideState,
  useHideChrome,
  useTabsOnTeleprompter,
} from "./chrome-hide";
import {
  overlayStackOpen,
  popOverlay,
  pushOverlayCloser,
  setOverlayFallbackCloser,
} from "./overlay-stack";

afterEach(() => {
  // Closes what is left until `popOverlay` answers false.
  while (popOverlay());
});

test("the tab bar comes back with the last screen that hid it", () => {
  const listener = vi.fn();
  const stop = subscribeChromeHide(listener);
  const nothing = readChromeHide();
  const [round, library] = [takeChromeHold(true), takeChromeHold(false)];
  expect(readChromeHide()).toEqual({ tabs: true, header: true });

  round();
  // A repeated release must not count: the tabs would drop from 1 to 0 while `library` still holds
  // them.
  round();
  expect(readChromeHide()).toEqual({ tabs: true, header: false });
  library();
  expect(readChromeHide()).toBe(nothing);
  // The second hold and the repeated release changed nothing visible, so only three changes were
  // told.
  expect(listener).toHaveBeenCalledTimes(3);
  stop();
});

function Round({ hideTabs = false }) {
  useHideChrome("round", true, hideTabs, true);
  return null;
}

function Chrome() {
  const { tabs, header } = useChromeHideState();
  const onTeleprompter = useTabsOnTeleprompter();
  const shown = [tabs && "tabs", header && "header", onTeleprompter && "kept"];
  return <output>{shown.filter(Boolean).join(" ")}</output>;
}

test("a round that leaves the tabs alone keeps them on the teleprompter", async () => {
  const screen = await render(
    <>
      <Chrome />
      <Round />
    </>,
  );
  const chrome = screen.getByRole("status");
  await expect.element(chrome).toHaveTextContent(/^header kept$/);

  // The key stays "round"; the changed `hideTabs` alone replaces the hold.
  await screen.rerender(
    <>
      <Chrome />
      <Round hideTabs />
    </>,
  );
  await expect.element(chrome).toHaveTextContent(/^tabs header$/);
  await screen.rerender(<Chrome />);
  await expect.element(chrome).toHaveTextContent(/^$/);
});

test("back closes the newest overlay first, and the panel under them last", () => {
  const closed: string[] = [];
  setOverlayFallbackCloser(() => closed.push("panel"));
  pushOverlayCloser(() => closed.push("sheet"));
  const removePicker = pushOverlayCloser(() => closed.push("picker"));
  pushOverlayCloser(() => closed.push("hint"));
  // Takes the picker out of the middle without calling its closer.
  removePicker();

  expect([popOverlay(), popOverlay(), popOverlay(), overlayStackOpen(), popOverlay()]).toEqual([
    true,
    true,
    true,
    false,
    false,
  ]);
  expect(closed).toEqual(["hint", "sheet", "panel"]);
});
