/*
 * Renders three parts of the result pages in a browser and finds them by role and name: the advice
 * block with its fallback, the score card and the sample sheet.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { AiSampleLink } from "./AiSample";
import { ScoreRevealCard } from "./ScoreRevealCard";
import { AdviceOrStructureBlock } from "./SecondAttempt";

test("empty praise is replaced by the trainer's structure, or left out", async () => {
  // Praise with nothing to act on, which the block treats like missing advice.
  const useless = "Всё отлично, продолжайте в том же духе!";
  const screen = await render(<AdviceOrStructureBlock advice={useless} />);
  await expect
    .element(screen.getByRole("region", { name: "Сильная структура" }))
    .toHaveTextContent("Кто я — Имя и роль одной фразой");
  // Rerendering the same tree also proves that the structure shown before goes away.
  await screen.rerender(<AdviceOrStructureBlock advice={useless} fallback="none" />);
  expect(screen.container.textContent).toBe("");
  await screen.rerender(
    <AdviceOrStructureBlock advice="Добавьте один пример из работы." label="Сделайте так" />,
  );
  await expect
    .element(screen.getByRole("region", { name: "Сделайте так" }))
    .toHaveTextContent("Добавьте один пример из работы.");
});

test("a card tells the score as people read it, and the first of the weakest criteria", async () => {
  // goalFit and structure tie at 50, so the weak mark read below tells which of them is met first.
  const scores = { goalFit: 50, clarity: 70, structure: 50, specificity: 90, vocabulary: 90 };
  const screen = await render(
    <ScoreRevealCard score={69.6} headline="Почти" strength="AI помог" scores={scores} />,
  );
  const card = screen.getByRole("region", { name: "Результат разбора" });
  // 69.6 reads as 70, and the card calls it on target.
  await expect.element(card).toHaveTextContent("Общий балл 70 из 100");
  await expect.element(card).toHaveTextContent("В цели");
  await expect.element(card).toHaveTextContent("Получилось: AI помог");
  // textContent joins the label and the value without a gap.
  expect(screen.container.querySelector(".is-weak")?.textContent).toBe("Цель50");
});

test("the sample opens on request and closes with its own button", async () => {
  const screen = await render(<AiSampleLink />);
  await screen.getByRole("button", { name: "Посмотреть пример разбора" }).click();
  const sheet = screen.getByRole("dialog", { name: "Пример разбора" });
  await expect.element(sheet).toHaveTextContent("Это пример. После записи здесь будут ваш балл");
  await sheet.getByRole("button", { name: "Понятно, записать свою" }).click();
  // The dialog has to leave the document; being hidden wouldn't be enough.
  await expect.element(sheet).not.toBeInTheDocument();
});
