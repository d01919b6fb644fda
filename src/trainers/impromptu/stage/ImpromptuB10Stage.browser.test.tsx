/*
 * Renders the stage in a browser and reads its clock, steps and texts at chosen moments. stage
 * builds each moment from SPEAKING and a few changes. The first test takes one round through
 * rerenders of the same component, because the stopped clock and the chosen step depend on what it
 * remembers between them.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { ImpromptuB10Stage } from "./ImpromptuB10Stage";
import { impromptuStageView, type StageMoment } from "./stage-view";
import "../../../ui/tokens.css";

afterEach(() => vi.useRealTimers());

const SPEAKING: StageMoment = {
  phase: "speak",
  micGate: false,
  isMicStarting: false,
  fault: null,
  micCheck: null,
  isRecording: true,
  isFinishing: false,
  hasRecording: false,
  isSending: false,
};

/**
 * The elapsed time is set through the timer's end: 14.9 puts it 45.1 seconds ahead of the present.
 * A moment that has no view throws, so a wrong set of flags can't pass unnoticed.
 */
function stage(moment: Partial<StageMoment>, elapsedSec = 0) {
  const view = impromptuStageView({ ...SPEAKING, ...moment });
  if (!view) throw new Error("nothing to show");
  return (
    <ImpromptuB10Stage
      view={view}
      topic="Мяч"
      timerTotal={60}
      timerEndsAt={Date.now() + (60 - elapsedSec) * 1000}
      speakElapsed={41}
      pressLabel="Закончить запись"
      timerLabel="Осталось"
    />
  );
}

test("the clock leads from step to step, and stops with the press that ends the speech", async () => {
  // Only Date is faked. It stands still between renders, so the figures are exact, while real
  // timers go on serving the waits.
  vi.useFakeTimers({ toFake: ["Date"] });
  const screen = await render(stage({ phase: "ready_gate", micGate: true, isRecording: false }));
  const { container } = screen;
  const clock = () => container.querySelector(".sv-record-status b")?.textContent;
  const step = () => container.querySelector('[aria-pressed="true"]')?.getAttribute("aria-label");
  expect([clock(), step()]).toEqual(["60 секунд", "Мысль, 0:00–0:15"]);

  await screen.rerender(stage({}, 14.9));
  expect([clock(), step()]).toEqual(["0:14", "Мысль, 0:00–0:15"]);
  // A step chosen by hand holds while the same step runs, as at 14.95 seconds; at 15 the next one
  // begins and takes the focus back.
  await screen.getByRole("button", { name: /^Вывод/ }).click();
  await screen.rerender(stage({}, 14.95));
  expect(step()).toBe("Вывод, 0:45–1:00");
  await screen.rerender(stage({}, 15));
  expect([clock(), step()]).toEqual(["0:15", "Почему, 0:15–0:30"]);

  // Nine seconds are left, which counts as the last stretch.
  await screen.rerender(stage({}, 51));
  expect(container.querySelector("[data-rec-last]")).not.toBeNull();
  // The timer says 53, but the clock keeps 51, the value of the last render before the press.
  await screen.rerender(stage({ isFinishing: true }, 53));
  expect(clock()).toBe("0:51");
  await expect.element(screen.getByText("Сохраняем запись")).toBeVisible();
  // Once the take is being sent, the clock shows speakElapsed, 41 seconds, and no longer the
  // timer.
  await screen.rerender(stage({ phase: "done", isRecording: false, isSending: true }));
  expect(clock()).toBe("0:41");
});

test("without a microphone there is no time to tell", async () => {
  const closed = { phase: "ready_gate", micGate: true, isRecording: false } as const;
  const screen = await render(stage({ ...closed, fault: "denied" }));
  await expect.element(screen.getByText("Разрешите доступ в настройках")).toBeVisible();
  expect(screen.container.querySelector(".sv-record-status b")?.textContent).toBe("—");
});
