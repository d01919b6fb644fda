/*
 * Runs the small parts of a round in a real browser: the microphone bars, the step timer, the list
 * of steps and the ring. The tests read what ends up in the DOM or what a hook returns, and the
 * timer's test replaces the clock and the page's visibility.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { render, renderHook } from "vitest-browser-react";
import { acquireMicStream, releaseMicSession } from "../../../voice/mic/mic-session";
import { IMPROMPTU_STEPS } from "../../../voice/speaking/round-steps";
import { RoundRecordingLabel } from "./RoundRecordingLabel";
import { RoundRing } from "./RoundRing";
import { RoundStepsList } from "./RoundStepsList";
import { useStepTimer } from "./use-step-timer";

// The label is first drawn without an open microphone, then with one, so both states of the bars
// are seen.
test("the bars follow the microphone that is open, from the middle to both sides", async () => {
  const screen = await render(<RoundRecordingLabel recording />);
  const shape = () =>
    [...screen.container.querySelectorAll(".sv-mic-bars i")].map((bar) =>
      (bar as HTMLElement).style.transform.replace("scaleY", ""),
    );
  // No bar has a transform yet. The set would be empty if there were no bars, so this also proves
  // that they exist.
  expect(new Set(shape())).toEqual(new Set([""]));

  await screen.rerender(<RoundRecordingLabel recording={false} />);
  await acquireMicStream();
  await screen.rerender(<RoundRecordingLabel recording />);
  await vi.waitFor(() => expect(new Set(shape()).size).toBeGreaterThan(2));
  const bars = shape();
  // Equal to its own reverse means that the heights mirror around the middle.
  expect([...bars].reverse()).toEqual(bars);
  releaseMicSession();
});

test("a step stands still while its page is hidden", async () => {
  // The clock now moves only when the test advances it.
  vi.useFakeTimers({ shouldAdvanceTime: false });
  onTestFinished(() => void vi.useRealTimers());
  const hidden = vi.spyOn(document, "hidden", "get");
  const turn = (isHidden: boolean) => {
    // The new value has to be in place before the event, because the timer reads `document.hidden`
    // while handling it.
    hidden.mockReturnValue(isHidden);
    document.dispatchEvent(new Event("visibilitychange"));
  };
  const onDone = vi.fn();
  const { result, act } = await renderHook(() => useStepTimer(true, 20, onDone));
  await act(() => void vi.advanceTimersByTime(5000));
  await act(() => turn(true));
  await act(() => void vi.advanceTimersByTime(120_000));
  await act(() => turn(false));
  // Two hidden minutes add nothing to the 5 seconds seen before; the 15 that follow complete the
  // 20.
  expect(result.current).toBe(5);
  expect(onDone).not.toHaveBeenCalled();
  await act(() => void vi.advanceTimersByTime(15_000));
  expect(onDone).toHaveBeenCalledOnce();
});

test("the steps move on with the time, and the last one stays", async () => {
  const steps = (elapsedSec: number) => (
    <RoundStepsList steps={IMPROMPTU_STEPS} elapsedSec={elapsedSec} spanSec={60} />
  );
  const screen = await render(steps(31));
  const current = () => screen.container.querySelector("[aria-current]")?.textContent;
  expect(current()).toBe("3\u00a0Пример");
  await expect.element(screen.getByText("Пример: случай")).toHaveTextContent("0:30–0:45");
  await screen.rerender(steps(90));
  expect(current()).toBe("4\u00a0Вывод");
});

// The circle is 2π × 44 ≈ 276.46 long, so a quarter leaves an offset of 207.35. A share of 7 is
// cut to 1 and leaves none.
test.each([
  [0.25, "207.35"],
  [7, "0.00"],
  [Number.NaN, undefined],
])("a ring at %d draws its share", async (progress, offset) => {
  const ring = await render(
    <RoundRing value="0:15" progress={progress} caption="" label="Время" />,
  );
  const arc = ring.container.querySelector("circle + circle");
  expect(arc?.getAttribute("stroke-dashoffset") ?? undefined).toBe(offset);
});
