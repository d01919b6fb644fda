/*
 * Steps through the two waits of `AfterPaint` with a faked clock: first the frame, then the timer
 * set within it.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { AfterPaint } from "./AfterPaint";

afterEach(() => void vi.useRealTimers());

test("what has time comes after a frame without it", async () => {
  vi.useFakeTimers({
    toFake: ["requestAnimationFrame", "cancelAnimationFrame", "setTimeout", "clearTimeout"],
  });
  const { container } = await render(
    <article>
      Сейчас<AfterPaint>, потом</AfterPaint>
    </article>,
  );
  vi.advanceTimersToNextFrame();
  expect(container.textContent).toBe("Сейчас");
  // The frame replaced the 200 ms timer with one without delay, so 1 ms is enough.
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  await vi.waitFor(() => expect(container.textContent).toBe("Сейчас, потом"));
});
