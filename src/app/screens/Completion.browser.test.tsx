/*
 * Renders the finish page in a real browser and checks what a person reads and can press. The
 * table of cases varies streak, step count and name to cover the heading and the Russian plurals;
 * the second test follows the buttons before and during loading.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { Completion } from "./Completion";

const practice = (streak: number, stepCount: number) => ({
  title: "Спокойный тон",
  focus: "ровный темп",
  durationMinutes: 1,
  steps: Array.from({ length: stepCount }, (_, index) => ({
    id: String(index),
    eyebrow: "",
    title: "",
    body: "",
    prompt: "",
    options: [],
  })),
  progress: { completed: 1, total: 1, streak },
});

// The rows sit on the edges: 6 and 7 days fall on either side of the change of heading, 11 takes
// "шагов" although it ends in 1, and 21 takes "шаг" and "день". The name of one space must leave
// no comma behind.
test.each([
  [0, 1, " ", "Хорошее начало", "1минута1шаг0дней серии"],
  [6, 3, "Анна", "Хорошее начало, Анна", "1минута3шага6дней серии"],
  [7, 11, "", "Практика завершена", "1минута11шагов7дней серии"],
  [21, 21, "", "Практика завершена", "1минута21шаг21день серии"],
])("%i days in a row, %i steps", async (streak, stepCount, firstName, title, figures) => {
  const screen = await render(
    <Completion firstName={firstName} practice={practice(streak, stepCount)} onHome={vi.fn()} />,
  );
  await expect.element(screen.getByRole("heading")).toHaveTextContent(title);
  // textContent joins number and word without a space, hence "6дней серии".
  expect(screen.container.querySelector(".sv-stats")?.textContent).toBe(figures);
});

test("another practice comes first, and nothing else can be pressed while it loads", async () => {
  const ways = { onHome: vi.fn(), onContinueLearning: vi.fn() };
  const props = { firstName: "Анна", practice: practice(1, 2), ...ways };
  const screen = await render(<Completion {...props} />);
  await screen.getByRole("button", { name: "Ещё одна практика" }).click();
  await screen.getByRole("button", { name: "На главную" }).click();
  expect(ways.onContinueLearning).toHaveBeenCalledOnce();
  expect(ways.onHome).toHaveBeenCalledOnce();

  // Same props but for the loading flag, so only that can disable the two buttons.
  await screen.rerender(<Completion {...props} continueLoading />);
  for (const name of ["Ещё одна практика", "На главную"]) {
    await expect.element(screen.getByRole("button", { name })).toBeDisabled();
  }
});
