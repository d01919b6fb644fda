/*
 * Takes the gate through a failed load, the way back and a second attempt, with fake time in place
 * of the eight seconds of waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { TrainerLoadGate } from "./TrainerLoadGate";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test("a trainer that doesn't come can be asked for again", async () => {
  const [onAsk, onBack] = [vi.fn(), vi.fn()];
  const screen = await render(
    <TrainerLoadGate loading={<p>Загружаем тренировку…</p>} onAsk={onAsk} onBack={onBack} />,
  );
  // Locators look the element up when they are used, so the alert may be named before it exists.
  const loading = screen.getByText("Загружаем тренировку…");
  const error = screen.getByRole("alert");

  await vi.advanceTimersByTimeAsync(7999);
  await expect.element(loading).toBeVisible();
  await vi.advanceTimersByTimeAsync(1);
  await expect.element(error).toHaveTextContent("Тренировка не открылась");
  await screen.getByRole("button", { name: "Назад" }).click();
  expect(onBack).toHaveBeenCalledOnce();

  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(loading).toBeVisible();
  // Once on mounting and once for the retry. The new attempt has its own full eight seconds before
  // it fails.
  expect(onAsk).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(8000);
  await expect.element(error).toBeVisible();
});
