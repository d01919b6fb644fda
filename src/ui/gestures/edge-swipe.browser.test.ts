/*
 * Drives the edge swipe with a simulated finger on a small page: a shell with two hidden tabs, an
 * open screen and a bottom bar. Each test reads the inline transforms and the inert copy of the
 * tab underneath, then often waits until both are gone, since the end of a swipe is animated. The
 * page is built and the swipe attached anew for every test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { attachEdgeSwipe } from "./edge-swipe";
import { fingerOn } from "./testing";

let detach = () => {};
const onBack = vi.fn();

// The reset also drops the implementation that the first test gives `onBack`.
beforeEach(() => {
  onBack.mockReset();
  document.body.innerHTML = `
    <div class="shell">
      <main class="app-surface">
        <header class="app-header">Sanvel</header>
        <div class="sv-tab-pane" data-tab="home" hidden aria-hidden="true"><b id="today">Сегодня</b></div>
        <div class="sv-tab-pane" data-tab="profile" hidden>Профиль</div>
        <section>Тренажёр</section>
      </main>
      <nav class="bottom-nav"></nav>
    </div>`;
  detach = attachEdgeSwipe(part(".shell"), onBack, {
    underlay: () => ({ surface: part(".app-surface"), pane: "home", scrollTop: 300 }),
    still: () => part(".bottom-nav"),
  });
});
afterEach(() => {
  // Detached while the page still stands, because a swipe under way is reset on its elements.
  detach();
  document.body.innerHTML = "";
});

const part = (selector: string) => document.querySelector(selector) as HTMLElement;
const copy = () => document.querySelector<HTMLElement>("body > [inert]");
const settled = () =>
  vi.waitFor(() => {
    expect(copy()).toBeNull();
    expect(part(".shell").getAttribute("style") ?? "").toBe("");
  });

test("a swipe from the edge uncovers the tab underneath, and goes back", async () => {
  const finger = fingerOn(part("section"));
  finger.down(12, 400);
  finger.move(200, 4);

  expect(part(".shell").style.transform).toBe("translateX(200px)");
  expect(part(".bottom-nav").style.transform).toBe("translateX(-200px)");
  // Only the header and the home tab are copied, not the other tab or the open screen.
  expect(copy()?.textContent).toMatch(/^\s*Sanvel\s*Сегодня\s*$/);
  expect(copy()?.querySelector("[hidden], [aria-hidden], [id]")).toBeNull();
  // The underlay was given a `scrollTop` of 300, so its surface begins 300px above the window.
  expect(copy()?.querySelector(".app-surface")?.getBoundingClientRect().top).toBe(-300);
  const screen = part(".shell").getBoundingClientRect();
  expect(document.elementsFromPoint(screen.left + 5, 10)).toContain(part(".shell"));

  // Returns where the shell is at the moment of the call, which proves that it had left the window
  // before `onBack` ran.
  onBack.mockImplementation(() => part(".shell").getBoundingClientRect().left);
  finger.up();
  await vi.waitFor(() => expect(onBack).toHaveReturnedWith(innerWidth));
  await settled();
  expect(part(".bottom-nav").style.transform).toBe("");
});

test.each(["up", "cancel", "addSecond"] as const)(
  "a short swipe that ends with %s changes nothing",
  async (end) => {
    const finger = fingerOn(part("section"));
    finger.down(12, 400);
    // 100px is no more than 35% of any window from 286px up, so lifting the finger doesn't commit
    // by distance.
    finger.move(100, 0);
    finger[end]();
    await settled();
    expect(onBack).not.toHaveBeenCalled();
  },
);

test("what is no clear swipe from the edge is left to the page", () => {
  const finger = fingerOn(part("section"));
  // The edge zone ends at 20px, so a touch at 21 never starts a swipe.
  finger.down(21, 400);
  expect(finger.move(200, 0)?.defaultPrevented).toBe(false);
  finger.up();

  finger.down(10, 400);
  // 15 across is less than 1.2 × 14 down, so the swipe stays undecided. The next move adds up to
  // 30 across, and that is enough.
  finger.move(15, 14, 2);
  expect(part(".shell").style.transform).toBe("");
  finger.move(15, 0);
  expect(part(".shell").style.transform).toBe("translateX(30px)");
  finger.cancel();
});

test("a marked layer goes alone; a sheet keeps everything in its place", async () => {
  document.body.insertAdjacentHTML(
    "beforeend",
    `<div data-edge-swipe="layer" aria-modal="true"><div data-edge-swipe-part>История</div></div>`,
  );
  const finger = fingerOn(part("section"));
  finger.down(5, 400);
  finger.move(50, 0);
  expect(part("[data-edge-swipe-part]").style.transform).toBe("translateX(50px)");
  expect(part(".shell").style.transform).toBe("");
  expect(copy()).toBeNull();
  finger.cancel();
  // A new touch is ignored while the layer still springs back, so the sheet's part must wait for
  // the end.
  await vi.waitFor(() => expect(part("[data-edge-swipe-part]").style.transform).toBe(""));

  document.body.insertAdjacentHTML("beforeend", `<div class="sv-sheet-layer"></div>`);
  finger.down(5, 400);
  finger.move(50, 0);
  expect(part("[data-edge-swipe-part]").style.transform).toBe("");
});
