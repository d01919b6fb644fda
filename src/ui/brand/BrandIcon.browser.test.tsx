/*
 * Checks in a real browser when a brand icon starts to move, where its cut-out parts lie and which
 * pictures it loads. The classes tell the state: "is-pre" while it waits, "is-play" once it moves,
 * and neither when it rests. Motion and redrawn art are switched for the whole page, so both are
 * put back after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { setBrandArt } from "../switches/switches";
import { BrandIcon, replayBrandIcon } from "./BrandIcon";

const page = document.documentElement;
const iconIn = (container: Element) => {
  const icon = container.querySelector<HTMLElement>("[data-brand-icon]");
  if (!icon) throw new Error("no icon");
  return icon;
};

afterEach(() => {
  vi.useRealTimers();
  page.removeAttribute("data-motion");
  setBrandArt(false, false);
});

test("an icon waits unseen for its turn, then plays once", async () => {
  // Only timeouts are held; the pictures are decoded in real time.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const { container } = await render(<BrandIcon id="row-speech" delay={300} />);
  const icon = iconIn(container);
  // The 250 ms limit for the pictures has passed by now, so the delay alone still holds the icon
  // back.
  await vi.advanceTimersByTimeAsync(299);
  expect(icon).toHaveClass("is-pre");
  await vi.advanceTimersByTimeAsync(1);
  await expect.element(icon).toHaveClass("is-play");
  expect(icon).not.toHaveClass("is-pre");
  expect(icon.style.getPropertyValue("--bi-s")).toBe("32px");
});

test("an icon further down waits until it is seen", async () => {
  const { container } = await render(
    <>
      <div style={{ height: 3000 }} />
      <BrandIcon id="row-facts" play="view" />
    </>,
  );
  const icon = iconIn(container);
  // Longer than the limit for the pictures, so an icon that didn't wait to be seen would be
  // playing by now.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(icon).toHaveClass("is-pre");
  icon.scrollIntoView();
  await expect.element(icon).toHaveClass("is-play");
});

test("where nothing moves, an icon stands complete and is not played again", async () => {
  page.setAttribute("data-motion", "off");
  const { container } = await render(<BrandIcon id="row-facts" />);
  const icon = iconIn(container);
  replayBrandIcon(icon);
  // The whole class name is compared, which rules out both the waiting and the playing class.
  expect(icon.className).toBe("bi bi--row-facts");

  page.removeAttribute("data-motion");
  // Motion is asked about at each replay, so an icon that was drawn at rest can still play later.
  replayBrandIcon(icon);
  expect(icon).toHaveClass("is-play");
});

test("parts of a picture are cut out where they belong", async () => {
  // Without play nothing is moving while the parts are measured.
  const { container } = await render(<BrandIcon id="row-speech" play="none" />);
  const wipe = container.querySelector<HTMLElement>(".bi-wp");
  // If the part is missing, the empty rectangle makes the comparisons below fail.
  const { left, top, width, height } = wipe?.getBoundingClientRect() ?? new DOMRect();
  const icon = iconIn(container).getBoundingClientRect();
  // The window is given in fractions of the icon: 0.305 of 32 px is 9.76 px from its left edge.
  expect(left - icon.left).toBeCloseTo(0.305 * 32, 1);
  expect(top - icon.top).toBeCloseTo(0.378 * 32, 1);
  expect([width, height]).toEqual([expect.closeTo(0.345 * 32, 1), expect.closeTo(0.072 * 32, 1)]);
  // The picture behind the window lies exactly over the icon.
  const picture = wipe?.querySelector("img")?.getBoundingClientRect();
  expect(picture?.left).toBeCloseTo(icon.left, 0);
  expect(picture?.width).toBeCloseTo(32, 0);
});

test("a redrawn icon takes its own pictures and says so", async () => {
  setBrandArt(true, true);
  const { container } = await render(<BrandIcon id="stage-proof" size={56} play="none" />);
  expect(iconIn(container)).toHaveClass("bi--v2");
  const bar = container.querySelector<HTMLImageElement>("img.p1");
  // The plain address is the double-size picture, and the triple one is offered through srcset.
  expect(bar?.getAttribute("src")).toBe("/trainers/stages/stage-proof-v2-bar-1@2x.webp");
  expect(bar?.srcset).toContain("stage-proof-v2-bar-1@3x.webp 3x");
  expect(bar?.width).toBe(56);
});
