/*
 * Renders the bar in a real browser and checks what presses, a failed picture and scrolling do to
 * it, and how the place of a tab reaches the style sheets. The last press waits in a variable of
 * tab-origin and is then written to the root element or to a style in the head. All tests share
 * that state, so the setup uses up a waiting press and empties the root style before each of them.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { ScreenKey } from "../../core/screen-key";
import "../tokens.css";
import "../base.css";
import { BottomNav } from "./BottomNav";
import { applyTabOrigin, recordTabOrigin, tabOriginOf } from "./tab-origin";

const selectionChanged = vi.fn();

beforeEach(() => {
  selectionChanged.mockReset();
  window.Telegram = { WebApp: { HapticFeedback: { selectionChanged } } };
  // Nobody has switched the screen since the last test.
  applyTabOrigin();
  document.documentElement.removeAttribute("style");
});
afterEach(() => {
  delete window.Telegram;
});

const origin = () =>
  ["x", "y", "from-x", "from-y"].map((part) =>
    document.documentElement.style.getPropertyValue(`--sv-tab-origin-${part}`),
  );

async function renderNav(active: ScreenKey) {
  const [onSelect, onPrefetch] = [vi.fn(), vi.fn()];
  const screen = await render(
    <BottomNav active={active} onSelect={onSelect} onPrefetch={onPrefetch} profileDot />,
  );
  const press = (name: string) => screen.getByRole("button", { name, exact: true }).click();
  return { screen, press, onSelect, onPrefetch };
}

test("a press on another tab is felt, loads ahead and says where the screen grows from", async () => {
  const { press, onSelect, onPrefetch } = await renderNav("home");
  await press("Курсы");

  // Loading hangs on the pointer going down and the choice on the click, so it has to come first.
  expect(onPrefetch).toHaveBeenCalledBefore(onSelect);
  expect(onSelect).toHaveBeenCalledExactlyOnceWith("courses");
  expect(selectionChanged).toHaveBeenCalledOnce();
  // The press has only recorded the two places; nothing is on the root element before this call.
  applyTabOrigin();
  const [x, , fromX] = origin().map(Number.parseFloat);
  // Shares of the window's width in percent. With 0 digits, a difference of less than half a point
  // is let through.
  expect(x).toBeCloseTo(30.8, 0);
  expect(fromX).toBeCloseTo(11.6, 0);
});

test("a press on the tab that is open only says so", async () => {
  const { press, onSelect, onPrefetch } = await renderNav("home");
  await press("Главная");

  expect(onSelect).toHaveBeenCalledExactlyOnceWith("home");
  expect(onPrefetch).not.toHaveBeenCalled();
  expect(selectionChanged).not.toHaveBeenCalled();
  applyTabOrigin();
  // Nothing was recorded for the open tab, so applyTabOrigin returned without writing.
  expect(origin()).toEqual(["", "", "", ""]);
});

test("a screen that is no tab lights none, and the profile tells of an answer", async () => {
  const { screen } = await renderNav("trainer");
  await expect
    .element(screen.getByRole("button", { name: "Профиль, есть ответ поддержки" }))
    .toBeVisible();
  expect(screen.container.querySelector(".active, [aria-current]")).toBeNull();
});

test("pictures that didn't come without a line are back with it", async () => {
  const { container } = (await renderNav("home")).screen;
  const pictures = () => container.querySelectorAll("img").length;
  // Each tab has two pictures, an idle and a lit one, and each keeps its own state: one error
  // takes away one picture.
  const all = pictures();
  container.querySelector("img")?.dispatchEvent(new Event("error"));
  await expect.poll(pictures).toBe(all - 1);
  window.dispatchEvent(new Event("online"));
  await expect.poll(pictures).toBe(all);
});

test("the bar casts a shadow once something has gone under it", async () => {
  const surface = document.createElement("main");
  surface.className = "app-surface";
  surface.style.cssText = "height: 100px; overflow: auto";
  // Taller than the surface, or there would be nothing to scroll and scrollTop would stay 0.
  surface.innerHTML = '<div style="height: 900px"></div>';
  document.body.prepend(surface);
  const { screen } = await renderNav("home");
  const bar = screen.getByRole("navigation");

  // The bar asks for more than 2 pixels, so 3 is just enough and 2 is not.
  surface.scrollTop = 3;
  await expect.element(bar).toHaveClass("is-over-content");
  surface.scrollTop = 2;
  await expect.element(bar).not.toHaveClass("is-over-content");
  surface.remove();
});

test("the middle of a tab is measured in shares of the window, if it can be measured", () => {
  const tab = document.createElement("button");
  tab.style.cssText = "position: fixed; left: 10px; top: 790px; width: 40px; height: 60px";
  // Outside the document its box has no size.
  expect(tabOriginOf(tab, { width: 400, height: 800 })).toBeNull();
  document.body.append(tab);
  // Across, (10 + 20) / 400 is 7.5%. Down, (790 + 30) / 800 would be 102.5% and is cut to 100%.
  expect(tabOriginOf(tab, { width: 400, height: 800 })).toEqual({ x: "7.5%", y: "100%" });
  expect(tabOriginOf(tab, { width: 0, height: 800 })).toBeNull();

  // Pictures of screens read it from a rule of their own, and the page keeps nothing.
  recordTabOrigin(tab);
  // Puts the places on the root element first, so that the next change can show that it takes them
  // away.
  applyTabOrigin();
  recordTabOrigin(tab);
  applyTabOrigin("view-transition");
  expect(origin()).toEqual(["", "", "", ""]);
  const rule = document.querySelector("[data-sv-tab-origin]")?.textContent;
  // Only the new picture has a rule: no bar is rendered here, so there is no active tab to start
  // from.
  expect(rule).toMatch(/^::view-transition-new\(root\)\{--sv-tab-origin-x:7\.7%;[^}]+\}$/);
  // The press was used up by the call before, so this one returns early and leaves the rule as it
  // was.
  applyTabOrigin("view-transition");
  expect(document.querySelector("[data-sv-tab-origin]")?.textContent).toBe(rule);
  tab.remove();
});
