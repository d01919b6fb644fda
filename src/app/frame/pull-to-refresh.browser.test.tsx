/*
 * Drives the pull gesture with a simulated finger and fake timers, so its limits can be checked to
 * the pixel and the millisecond. A small Screen component shows the hook's state as text, which
 * the tests read back.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fingerOn } from "../../ui/gestures/testing";
import { usePullToRefresh } from "./pull-to-refresh";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * The name serves as resetKey, so rendering with another name acts as a change of screen on the
 * same surface.
 */
function Screen({ name = "home", onRefresh }: { name?: string; onRefresh: () => unknown }) {
  const find = () => document.querySelector("main");
  const pull = usePullToRefresh(find, { enabled: true, onRefresh, resetKey: name });
  return (
    <main style={{ height: 300, overflow: "auto" }}>
      <output>{pull.refreshing ? "обновляем" : pull.distance}</output>
      <p data-ptr-ignore="true">Лента</p>
      <div style={{ height: 900 }} />
    </main>
  );
}

async function renderScreen(onRefresh: () => unknown = vi.fn()) {
  const screen = await render(<Screen onRefresh={onRefresh} />);
  // Touches in the first 400 ms after attaching are ignored. Without this wait no pull would
  // begin.
  await vi.advanceTimersByTimeAsync(400);
  const shown = screen.getByRole("status");
  const surface = screen.getByRole("main").element();
  const expectShown = (text: string) =>
    vi.waitFor(() => expect(shown.element()).toHaveTextContent(text));
  function pull(px: number, from: Element = surface) {
    const finger = fingerOn(from);
    finger.down(100, 100);
    // The move event is returned so that a test can see whether the hook kept the browser from
    // scrolling.
    const event = finger.move(0, px, 1);
    finger.up();
    return event;
  }
  return { screen, surface, shown, expectShown, pull };
}

test("a pull of 56 px refreshes, and its mark stays long enough to be seen", async () => {
  const onRefresh = vi.fn();
  const { pull, expectShown } = await renderScreen(onRefresh);
  // 55 px is past the 10 px where a pull begins, so the scroll is prevented, but one short of the
  // 56 that refresh.
  expect(pull(55)?.defaultPrevented).toBe(true);
  expect(onRefresh).not.toHaveBeenCalled();
  await expectShown("0");

  pull(56);
  await expectShown("обновляем");
  // A touch during a refresh is ignored, which is why onRefresh has been called only once at the
  // end.
  pull(80);
  // The mock returns at once, so the shortest showing time of 450 ms decides: 449 still shows the
  // mark, one more ends it.
  await vi.advanceTimersByTimeAsync(449);
  await expectShown("обновляем");
  await vi.advanceTimersByTimeAsync(1);
  await expectShown("0");
  expect(onRefresh).toHaveBeenCalledOnce();
});

test("a refresh that never ends lets go after eight seconds, or when the screen changes", async () => {
  // This promise never settles, so only the 8000 ms limit or a new resetKey can end the refresh.
  const onRefresh = vi.fn(() => new Promise(() => {}));
  const { screen, pull, expectShown } = await renderScreen(onRefresh);
  pull(80);
  await vi.advanceTimersByTimeAsync(7999);
  await expectShown("обновляем");
  await vi.advanceTimersByTimeAsync(1);
  await expectShown("0");

  pull(80);
  await expectShown("обновляем");
  await screen.rerender(<Screen name="courses" onRefresh={onRefresh} />);
  await expectShown("0");
  // The new name attached the gesture afresh, and 200 ms is still within its quiet time. The pull
  // below does nothing, and the count stays at two.
  await vi.advanceTimersByTimeAsync(200);
  pull(80);
  expect(onRefresh).toHaveBeenCalledTimes(2);
});

test("scrolling, swiping and lists of their own are left alone", async () => {
  const onRefresh = vi.fn();
  const { screen, surface, pull } = await renderScreen(onRefresh);
  pull(80, screen.getByText("Лента").element());
  const finger = fingerOn(surface);
  finger.down(10, 10);
  // 80 px down but 90 sideways: a pull must go further down than across.
  expect(finger.move(90, 80, 1)?.defaultPrevented).toBe(false);
  finger.up();
  // Even 5 px from the top is no longer the top, so the touch doesn't start a pull.
  surface.scrollTop = 5;
  expect(pull(80)?.defaultPrevented).toBe(false);
  expect(onRefresh).not.toHaveBeenCalled();
});
