/*
 * Browser tests of the snap on a 400 px scroller holding a 100 px greeting, a 20 px gap and a tall
 * block for the day.
 */
import { useRef } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { useHomeTopSnap } from "./use-home-top-snap";

function Home() {
  const root = useRef<HTMLDivElement>(null);
  useHomeTopSnap(root, true);
  return (
    <main className="app-surface" style={{ height: 400, overflow: "auto" }}>
      <div ref={root}>
        <div className="home-v3-top" style={{ height: 100 }} />
        <div data-home-block="today" style={{ height: 1500, marginTop: 20 }} />
      </div>
    </main>
  );
}

// Each row gives the starting scrollTop and where it ends. At 10, the move is -(10 + 6), which the
// browser stops at 0. At 70, the day's block is 50 px below the top, less the gap of 8 makes 42,
// and 70 + 42 = 112.
test.each([
  ["a little hidden, the greeting comes back", 10, 0],
  ["mostly hidden, it goes, and the day's card takes the top", 70, 112],
  ["gone already, the page stays where it was left", 300, 300],
])("%s", async (_name, top, expected) => {
  const screen = await render(<Home />);
  const surface = screen.getByRole("main").element();
  // Marks the scroll as made by hand; the hook ignores a scroll event without this.
  surface.dispatchEvent(new WheelEvent("wheel"));
  surface.scrollTop = top;
  await new Promise((done) => setTimeout(done, 300)); // it begins once the scroll has settled
  await vi.waitFor(() => expect(surface.scrollTop).toBe(expected));
});

test("a scroll without a touch doesn't snap", async () => {
  const screen = await render(<Home />);
  const surface = screen.getByRole("main").element();
  surface.scrollTop = 70;
  await new Promise((done) => setTimeout(done, 400));
  expect(surface.scrollTop).toBe(70);
});
