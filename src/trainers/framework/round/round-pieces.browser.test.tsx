import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { acquireMicStream, releaseMicSession } from "../../../voice/mic/mic-session";
import { IMPROMPTU_STEPS } from "../../../voice/speaking/round-steps";
import { RoundRecordingLabel } from "./RoundRecordingLabel";
import { RoundRing } from "./RoundRing";
import { RoundStepsList } from "./RoundStepsList";

test("the bars follow the microphone that is open, from the middle to both sides", async () => {
  const screen = await render(<RoundRecordingLabel recording />);
  const shape = () =>
    [...screen.container.querySelectorAll(".sv-mic-bars i")].map((bar) =>
      (bar as HTMLElement).style.transform.replace("scaleY", ""),
    );
  expect(new Set(shape())).toEqual(new Set([""]));

  await screen.rerender(<RoundRecordingLabel recording={false} />);
  await acquireMicStream();
  await screen.rerender(<RoundRecordingLabel recording />);
  await vi.waitFor(() => expect(new Set(shape()).size).toBeGreaterThan(2));
  const bars = shape();
  expect([...bars].reverse()).toEqual(bars);
  releaseMicSession();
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
