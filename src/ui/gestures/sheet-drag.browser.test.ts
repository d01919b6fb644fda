/*
 * Drags a sheet in a real browser with a finger that has its own clock, so that speed is exact and
 * doesn't depend on the machine. Every test starts from fresh markup with the sheet's top at 300
 * px, and the gesture is attached anew and detached afterwards. The tests read the inline
 * transform during a pull, and wait for it to vanish once the sheet has come back.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { attachSheetDrag } from "./sheet-drag";
import { fingerOn } from "./testing";

let detach = () => {};
const onClose = vi.fn();

beforeEach(() => {
  onClose.mockReset();
  // The backdrop has to be a direct child of the sheet's parent, or the gesture won't find it.
  document.body.innerHTML = `
    <div class="sv-sheet-layer">
      <button class="sv-sheet-backdrop"></button>
      <div class="sv-sheet" style="position:fixed;inset:300px 0 0">
        <header class="sv-sheet-head" style="height:68px">Выбор</header>
        <div class="list" style="height:200px;overflow:auto"><p style="height:900px">Список</p></div>
      </div>
    </div>`;
  detach = attachSheetDrag(part(".sv-sheet"), onClose);
});
afterEach(() => {
  detach();
  document.body.innerHTML = "";
});

const part = (selector: string) => document.querySelector(selector) as HTMLElement;
/**
 * The transform is cleared only after the way back has ended, so its absence means the sheet is at
 * rest.
 */
const settled = () =>
  vi.waitFor(() => expect(part(".sv-sheet").getAttribute("style")).not.toContain("transform"));

test("a sheet pulled far enough goes down, fades the shade and asks to be closed", async () => {
  const finger = fingerOn(part("header"));
  finger.down(100, 320);
  expect(finger.move(0, 100)?.defaultPrevented).toBe(true);
  expect(part(".sv-sheet").style.transform).toBe("translateY(100px)");
  expect(Number(part(".sv-sheet-backdrop").style.opacity)).toBeLessThan(0.9);
  // Measures the sheet at the moment of the call: its top must already be at the bottom of the
  // window.
  onClose.mockImplementation(() => part(".sv-sheet").getBoundingClientRect().top);
  finger.up();

  await vi.waitFor(() => expect(onClose).toHaveReturnedWith(innerHeight));
  // Its owner has left it open: it comes back.
  await settled();
});

test("a flick closes, a short slow pull springs back", async () => {
  const finger = fingerOn(part("header"));
  finger.down(100, 320);
  // 60 px is short of 80, and 0.1 px/ms is too slow for a flick.
  finger.move(0, 60);
  finger.up();
  await settled();
  expect(onClose).not.toHaveBeenCalled();

  finger.down(100, 320);
  // The same 60 px at 0.8 px/ms is a flick: over 20 px and faster than 0.5.
  finger.move(0, 60, 0.8);
  finger.up();
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce());
});

test.each(["cancel", "addSecond"] as const)(
  "a long pull that ends with %s never closes",
  async (end) => {
    const finger = fingerOn(part("header"));
    finger.down(100, 320);
    finger.move(0, 200);
    finger[end]();
    finger.up();
    await settled();
    expect(onClose).not.toHaveBeenCalled();
  },
);

test("a scrolled list scrolls, one at its top takes the sheet along", () => {
  const finger = fingerOn(part("p"));
  part(".list").scrollTop = 40;
  // 400 is 100 px below the sheet's top, outside the head zone, so the list's scroll position
  // decides.
  finger.down(100, 400);
  expect(finger.move(0, 100)?.defaultPrevented).toBe(false);
  finger.up();
  expect(part(".sv-sheet").style.transform).toBe("");

  part(".list").scrollTop = 0;
  finger.down(100, 400);
  finger.move(0, 60);
  expect(part(".sv-sheet").style.transform).toBe("translateY(60px)");
  finger.cancel();
});

test("upwards the head resists and the content stays", () => {
  const head = fingerOn(part("header"));
  head.down(100, 320);
  head.move(0, -60);
  // Upwards a sixth of the way is followed: -60 / 6 = -10.
  expect(part(".sv-sheet").style.transform).toBe("translateY(-10px)");
  head.cancel();
});
