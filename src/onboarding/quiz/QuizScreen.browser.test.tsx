/*
 * Tries the quiz screen's limits on an answer: how many rows can be ticked, and what counts as
 * written text. The small Quiz component holds the selection in state as a parent would, so a
 * click or a key goes through onSelect and comes back as a prop.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { QuizQuestion } from "../../api/onboarding/quiz-questions";
import { QuizScreen } from "./QuizScreen";

/**
 * The label serves as the id too, so rows can be found by their visible name.
 */
const options = ["Темп", "Паузы", "Голос"].map((label) => ({ id: label, label, hint: "" }));

function Quiz({ kind, onNext = () => {} }: { kind: QuizQuestion["kind"]; onNext?: () => void }) {
  const [selected, onSelect] = useState<string | string[]>();
  const question = {
    id: "q",
    eyebrow: "",
    title: "Что?",
    subtitle: "",
    kind,
    maxSelected: 2,
    options,
  };
  return (
    <QuizScreen index={0} total={2} saving={false} {...{ question, selected, onSelect, onNext }} />
  );
}

test("at the limit the other rows wait, until one is given back", async () => {
  const screen = await render(<Quiz kind="multi" />);
  const row = (name: string) => screen.getByRole("checkbox", { name });
  await row("Темп").click();
  await row("Голос").click();
  await expect.element(row("Паузы")).toBeDisabled();
  await expect.element(screen.getByText("Больше 2 не нужно — начнём с этого")).toBeVisible();

  // Unticking brings the count from 2 to 1, below the maximum.
  await row("Темп").click();
  await expect.element(row("Паузы")).toBeEnabled();
});

test("spaces are no answer, for the button and the enter key alike", async () => {
  const onNext = vi.fn();
  const screen = await render(<Quiz kind="text" onNext={onNext} />);
  // Enter goes through the form, past the disabled button, so the form needs a check of its own.
  await userEvent.type(screen.getByLabelText("Имя"), "  {Enter}");
  await expect.element(screen.getByRole("button", { name: "Продолжить" })).toBeDisabled();
  // The field still has focus. The one call counted below is from this Enter, not from the one
  // after the spaces.
  await userEvent.keyboard("Ян{Enter}");
  expect(onNext).toHaveBeenCalledOnce();
});
