/*
 * Checks which face the waiting panel shows for a given state. The wait screen's module is
 * replaced by one that draws the real screen or throws, depending on a flag, so that a failed load
 * can be played through.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { setTrainerLooks } from "../ui/switches/trainer-looks";
import { VoiceAnalyzingPanel, type VoiceAnalyzingPanelProps } from "./VoiceAnalyzingPanel";
import type { WaitV11Props } from "./wait/props";

/**
 * vi.mock is moved above the imports, so the flag its factory uses has to be hoisted as well.
 */
const network = vi.hoisted(() => ({ isOn: true }));
vi.mock("./late-wait-screen", async () => {
  const { WaitV11 } = await import("./wait/WaitV11");
  function LateWaitV11(props: WaitV11Props) {
    if (!network.isOn) throw new Error("offline");
    return <WaitV11 {...props} />;
  }
  return { LateWaitV11 };
});
// The looks are shared by all tests here, so a switch turned on in one must not stay on for the
// next.
afterEach(() => setTrainerLooks({}));

const show = (props: Partial<VoiceAnalyzingPanelProps>) =>
  render(<VoiceAnalyzingPanel kind="voice" {...props} />);

test("a queued take is in the queue whatever its stage says, and no step is under way", async () => {
  const { container, ...screen } = await show({
    queued: true,
    stage: "analyzing",
    elapsedMs: 12_900,
  });
  await expect.element(screen.getByText("Запись в очереди")).toBeVisible();
  // Elapsed time is cut to whole seconds and not rounded: 12.9 seconds reads as 12.
  await expect.element(screen.getByText("Прошло 12 с")).toBeVisible();
  expect(container.querySelector("[aria-current]")).toBeNull();
});

test("of a screen's own steps, all before the last one under way are done", async () => {
  const screen = await show({
    stage: "analyzing",
    steps: [
      { label: "Отправляем", stages: ["uploading"] },
      { label: "Оцениваем", stages: ["analyzing"] },
      { label: "Выбираем", stages: ["analyzing"] },
      { label: "Готово", stages: [] },
    ],
  });
  // Two steps share the stage "analyzing", so both are under way and neither has a tick; only the
  // step before them is done.
  const steps = screen.getByRole("listitem").elements();
  expect(steps.map(({ textContent }) => textContent)).toEqual([
    "✓Отправляем",
    "Оцениваем",
    "Выбираем",
    "Готово",
  ]);
});

test("the wait screen takes over while the take is under way, and only if it comes", async () => {
  setTrainerLooks({ trainer_wait_v11: true });
  const wait = { trainer: "persuasion", durationSec: 50 } as const;
  const screen = await show({ stage: "analyzing", wait });
  // This heading belongs to the wait screen alone. The classic face would say "Готовим разбор" at
  // this stage, which is what the offline part below looks for.
  await expect.element(screen.getByRole("heading", { name: "Разбираем запись" })).toBeVisible();

  const onCheck = vi.fn();
  const onLeave = vi.fn();
  // `wait` is still passed here, yet a deferred wait goes to the classic face, the one with these
  // two buttons.
  await screen.rerender(
    <VoiceAnalyzingPanel kind="voice" wait={wait} deferred="network" {...{ onCheck, onLeave }} />,
  );
  await expect.element(screen.getByText("Проверить разбор позже")).toBeVisible();
  await screen.getByRole("button", { name: "Проверить результат" }).click();
  await screen.getByRole("button", { name: "Выйти из тренировки" }).click();
  expect([onCheck.mock.calls.length, onLeave.mock.calls.length]).toEqual([1, 1]);
  await screen.unmount();

  // React logs an error that a boundary catches; the one thrown here on purpose would only fill
  // the output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  network.isOn = false;
  const next = await show({ stage: "analyzing", wait });
  await expect.element(next.getByText("Готовим разбор")).toBeVisible();
});
