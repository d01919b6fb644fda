/*
 * Measures real layout in the browser, with the app's style sheets loaded. The first tests focus
 * elements on a surface that is partly covered by a navigation bar and read where they end up; the
 * last one follows the fading edge of an overlay, whose switch is shared by the whole module.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { ScrollEdge } from "./ScrollEdge";
import { scrollFocusedIntoView } from "./scroll-focused-into-view";

/**
 * The scrolling happens in the frame after the focus, so by the second frame it is done.
 */
const twoFrames = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));

/**
 * The surface begins 20 px below the top of the window, and the bar covers its lowest 200 px.
 * Three chips of 140 px stand in a row 300 px wide, so the last one sticks out.
 */
async function renderSurface() {
  const { container } = await render(
    <>
      <main style={{ position: "fixed", inset: "20px 0 0", overflow: "auto" }}>
        <div style={{ height: 700 }} />
        <input />
        <div style={{ height: 1200 }} />
        <div className="row" style={{ display: "flex", overflow: "auto", width: 300 }}>
          {["Все", "Дикция", "Разбор"].map((name) => (
            <button key={name} type="button" style={{ flex: "none", width: 140 }}>
              {name}
            </button>
          ))}
        </div>
        <div style={{ height: 700 }} />
      </main>
      <nav className="bottom-nav" style={{ position: "fixed", inset: "auto 0 0", height: 200 }} />
    </>,
  );
  const find = (selector: string) => container.querySelector(selector) as HTMLElement;
  const surface = find("main");
  // Focus events don't bubble; the surface sees them only while capturing.
  surface.addEventListener(
    "focus",
    ({ target }) => scrollFocusedIntoView(surface, target as Element),
    true,
  );
  const focus = async (element: Element | null) => {
    // Otherwise the browser would scroll by itself and hide what the code under test does.
    (element as HTMLElement).focus({ preventScroll: true });
    await twoFrames();
  };
  return { find, surface, focus };
}

test("a field under the navigation ends 8 px above it, one above the top 8 px below", async () => {
  const { find, surface, focus } = await renderSurface();
  const field = find("input");
  await focus(field);
  expect(field.getBoundingClientRect().bottom).toBeCloseTo(innerHeight - 200 - 8, 0);

  field.blur();
  // The field begins 700 px down, so at 900 it lies above the visible part.
  surface.scrollTop = 900;
  await focus(field);
  expect(field.getBoundingClientRect().top).toBeCloseTo(20 + 8, 0);
});

test("a chip that is half outside scrolls its row, not the page", async () => {
  const { find, surface, focus } = await renderSurface();
  surface.scrollTop = 1500;
  await focus(find(".row").lastElementChild);
  // 420 px of chips less 300 px of row: 120 px bring the right edge of the last chip to that of
  // the row.
  expect(find(".row").scrollLeft).toBe(3 * 140 - 300);
  expect(surface.scrollTop).toBe(1500);
});

test("a focus that has moved on scrolls nothing", async () => {
  const { find, surface } = await renderSurface();
  find("input").focus({ preventScroll: true });
  // The blur comes before the frame, which then finds another active element and gives up.
  find("input").blur();
  await twoFrames();
  expect(surface.scrollTop).toBe(0);
});

const Layer = () => (
  <section style={{ height: 200, overflow: "auto" }}>
    <ScrollEdge layer />
    <div style={{ height: 600 }}>Длинный текст</div>
  </section>
);

test("an overlay shows its edge once it is scrolled, if the root has edges on", async () => {
  const screen = await render(<Layer />);
  const edge = () => screen.container.querySelector(".sv-scroll-edge--in");
  expect(edge()).toBeNull();

  // The root's edge stands first, so it has turned the switch on by the time the layer is
  // rendered.
  await screen.rerender(
    <>
      <ScrollEdge on />
      <Layer />
    </>,
  );
  const layer = screen.container.querySelector("section") as HTMLElement;
  const text = screen.getByText("Длинный текст").element();
  // The edge and its mark must take no room from the content.
  expect(text.getBoundingClientRect().top).toBe(layer.getBoundingClientRect().top);
  await twoFrames();
  expect(edge()?.hasAttribute("data-scrolled")).toBe(false);

  layer.scrollTop = 30;
  await vi.waitFor(() => expect(edge()?.hasAttribute("data-scrolled")).toBe(true));
  layer.scrollTop = 0;
  await vi.waitFor(() => expect(edge()?.hasAttribute("data-scrolled")).toBe(false));

  await screen.rerender(<ScrollEdge on={false} />);
  expect(screen.container.querySelector(".sv-scroll-edge")).toBeNull();
});
