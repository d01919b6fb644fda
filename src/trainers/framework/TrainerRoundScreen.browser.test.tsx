/*
 * Checks the frame around a round in a real browser: what it hides of the app, which way out it
 * shows, when it scrolls and how much room it keeps for the pinned action. Several of these
 * effects land outside the component, in the shared chrome state and in a property of the root
 * element, so the tests read them there.
 */
import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { setRootShowsBackButton } from "../../core/bridge/back-handlers";
import { readChromeHide } from "../../ui/state/chrome-hide";
import { TrainerRoundScreen, type TrainerRoundScreenProps } from "./TrainerRoundScreen";

const Round = (props: Partial<TrainerRoundScreenProps>) => (
  <TrainerRoundScreen trainer="trainer" hue="impromptu" title="Экспромт" {...props} />
);

// The root element's style, the back button flag and `window.Telegram` outlive a test, so they are
// cleared before the next one.
beforeEach(() => {
  document.documentElement.style.removeProperty("--sv-sticky-action-h");
  setRootShowsBackButton(false);
  delete window.Telegram;
});

test("a round takes the place of header and tabs, and gives them back", async () => {
  const screen = await render(<Round />);
  expect(readChromeHide()).toEqual({ tabs: true, header: true });
  await screen.rerender(<Round bar={false} tabs={false} />);
  expect(readChromeHide()).toEqual({ tabs: false, header: false });
  await expect.element(screen.getByRole("heading")).not.toBeInTheDocument();
  // Hidden once more before unmounting, otherwise the last check would pass on what the previous
  // render had left.
  await screen.rerender(<Round />);
  await screen.unmount();
  expect(readChromeHide()).toEqual({ tabs: false, header: false });
});

test("there is one way out: the messenger's, or the round's own", async () => {
  const close = { name: "Выйти" };
  const screen = await render(<Round />);
  await expect.element(screen.getByRole("button", close)).toBeVisible();

  window.Telegram = {
    WebApp: { initData: "user=1", BackButton: { onClick() {} }, isVersionAtLeast: () => true },
  };
  // The screen is already mounted, so its own button has to go without a new render from the test.
  setRootShowsBackButton(true);
  await expect.element(screen.getByRole("button", close)).not.toBeInTheDocument();
  const { left, width } = screen.getByRole("heading").element().getBoundingClientRect();
  // With 0 digits the two centres may differ by less than half a pixel.
  expect(left + width / 2).toBeCloseTo(document.documentElement.clientWidth / 2, 0);

  await screen.rerender(<Round showClose />);
  await expect.element(screen.getByRole("button", close)).toBeVisible();
});

test("another `resetScrollKey` scrolls to the top, the same one or none doesn't", async () => {
  // The box that scrolls is a parent of the round, which is where the round begins its search for
  // something to scroll.
  const page = (resetScrollKey: string | null) => (
    <div data-testid="page" style={{ height: 300, overflow: "auto" }}>
      <Round resetScrollKey={resetScrollKey}>
        <div style={{ height: 2000 }} />
      </Round>
    </div>
  );
  const screen = await render(page("brief"));
  const scroller = screen.getByTestId("page").element();
  const scrolledAfter = async (key: string | null) => {
    // Scrolled down before each render, so 0 afterwards can only mean a reset.
    scroller.scrollTop = 500;
    await screen.rerender(page(key));
    return scroller.scrollTop;
  };
  expect(await scrolledAfter("brief")).toBe(500);
  expect(await scrolledAfter("round")).toBe(0);
  // The key does change here, from "round" to null, so the effect runs but leaves the position
  // alone.
  expect(await scrolledAfter(null)).toBe(500);
});

test("the page keeps as much room free as the pinned action takes, also once it grows", async () => {
  const room = () => document.documentElement.style.getPropertyValue("--sv-sticky-action-h");
  const action = (height: number) => <div style={{ height }}>Дальше</div>;

  const screen = await render(<Round action={false} />);
  expect(screen.container.querySelector("[data-round-action]")).toBeNull();
  await screen.rerender(<Round action={action(50)} actionPlacement="flow" />);
  // An action in the flow takes its own room, so nothing is reserved for it.
  expect(room()).toBe("");

  await screen.rerender(<Round action={action(50)} />);
  const first = Number.parseInt(room(), 10);
  // Only a lower bound, as the pinned frame may add to the 50 pixels of its content.
  expect(first).toBeGreaterThanOrEqual(50);
  await screen.rerender(<Round action={action(90)} />);
  // Growing from 50 to 90 adds exactly 40, whatever the frame adds. Polled, because the new height
  // may be written after the render.
  await expect.poll(() => Number.parseInt(room(), 10)).toBe(first + 40);
});
