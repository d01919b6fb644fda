/*
 * Walks the practice screen through one phrase step in a browser: briefing, phrase, choice,
 * feedback, finish. The screen gets its state from outside, so the test hands it the feedback by a
 * rerender.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { INITIAL_DAILY_PRACTICE } from "../../api/practice/initial-daily-practice";
import { normalizeTodayPractice } from "../../api/practice/practice";
import { PracticeScreen } from "./PracticeScreen";

const practice = normalizeTodayPractice({
  sessionId: "today",
  steps: [
    {
      id: "say",
      eyebrow: "Фраза дня",
      title: "Скажите",
      body: "Я не возьмусь.",
      prompt: "Как вышло?",
      options: [{ id: "calm", label: "Спокойно" }],
    },
  ],
});

test("a phrase is said before its answers show, and feedback locks them", async () => {
  const onNext = vi.fn();
  const screen = await render(
    <PracticeScreen practice={practice} state={INITIAL_DAILY_PRACTICE} onNext={onNext} />,
  );
  await screen.getByRole("button", { name: "Начать" }).click();
  await expect.element(screen.getByText("Фраза вслух · Фраза дня")).toBeVisible();
  // The press on "Дальше" below comes without waiting for the countdown, which does not hold the
  // button back.
  expect(screen.getByRole("radio").query()).toBeNull();

  await screen.getByRole("button", { name: "Дальше" }).click();
  await screen.getByText("Спокойно").click();
  expect(onNext).toHaveBeenLastCalledWith("calm");

  // No draft is added here, so it is the feedback alone that brings up the main button.
  const state = { ...INITIAL_DAILY_PRACTICE, feedback: { title: "Верно" } };
  await screen.rerender(<PracticeScreen practice={practice} state={state} onNext={onNext} />);
  await expect.element(screen.getByRole("radio")).toBeDisabled();
  await screen.getByRole("button", { name: "Завершить практику" }).click();
  // The main button passes no answer id.
  expect(onNext).toHaveBeenLastCalledWith();
});
