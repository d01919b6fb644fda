/*
 * Checks in a real browser that a focused button doesn't stay hidden behind the pinned one. A
 * spacer puts the button 60 pixels above the bottom of the screen, and the tall block after it
 * leaves room to scroll.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { scrollFocusedIntoView } from "../../ui/scroll/scroll-focused-into-view";
import { HomePin } from "./HomePin";
import "../../ui/tokens.css";
import "../../ui/base.css";

test("a button that gets the focus comes out from under the pinned one", async () => {
  const screen = await render(
    <main style={{ position: "fixed", inset: 0, overflow: "auto" }}>
      <div style={{ height: "calc(100vh - 60px)" }} />
      <button type="button">Ближайшее</button>
      <div style={{ height: 900 }} />
      <HomePin name="first_week">
        <button type="button">Начать день 3</button>
      </HomePin>
    </main>,
  );
  const button = screen.getByRole("button", { name: "Ближайшее" }).element() as HTMLElement;
  // preventScroll keeps the browser from scrolling by itself, so the next call has to do the work.
  button.focus({ preventScroll: true });
  scrollFocusedIntoView(screen.getByRole("main").element() as HTMLElement, button);

  const pin = document.querySelector('[data-home-cta="first_week"]') as HTMLElement;
  // Polled, because the scroll may still be under way.
  await expect
    .poll(() => button.getBoundingClientRect().bottom)
    .toBeLessThanOrEqual(pin.getBoundingClientRect().top);
});
