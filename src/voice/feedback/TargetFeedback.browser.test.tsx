/*
 * Renders `TargetFeedback` in a browser and reads it by role and text, as a user of the tabs
 * would. The tests cover scores outside the range, blank and quoted reasons, moving by keyboard,
 * and a caller that holds the choice itself.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { scoresOf } from "../testing";
import { TargetFeedback } from "./TargetFeedback";

const reason = (quote: string, insight: string) => ({ quote, insight });

test("each criterion says how it went and why", async () => {
  // The numbers try the rounding and the limits: 69.6 becomes 70, while 104 and -3 are shown in
  // the panel as 100 and 0. The tabs carry the rounded but unlimited number, so they are found
  // below as 104 and -3.
  const screen = await render(
    <TargetFeedback
      scores={scoresOf(55, { goalFit: 69.6, clarity: 104, structure: -3 })}
      scoreReasons={{
        goalFit: reason("", "Цель не названа."),
        clarity: reason("Я за короткие встречи", "Сразу ясно."),
        structure: reason("«Короче, с***, всё»", "Слово «с***» вместо вывода."),
        specificity: reason("—", ""),
        vocabulary: reason("", ""),
      }}
    />,
  );
  const panel = screen.getByRole("tabpanel");
  await expect.element(panel).toHaveTextContent("по «Цель»: 70/100 — В цели.");
  // The empty quote gives way to the fixed sentence. The insight follows without a space because
  // the text of neighbouring elements is simply joined.
  await expect.element(panel).toHaveTextContent("Нужного элемента в ответе нет.Цель не названа.");

  await screen.getByRole("tab", { name: "Ясность 104" }).click();
  await expect.element(panel).toHaveTextContent("по «Ясность»: 100/100 — В цели.");
  await expect.element(panel).toHaveTextContent("«Я за короткие встречи»Сразу ясно.");

  await screen.getByRole("tab", { name: "Структура -3" }).click();
  await expect.element(panel).toHaveTextContent("по «Структура»: 0/100 — Нужно усилить.");
  // This quote arrives with its own guillemets; a second closing mark would break the match.
  await expect.element(panel).toHaveTextContent("«Короче, с***, всё»Слово «с***» вместо вывода.");

  await screen.getByRole("tab", { name: "Конкретика" }).click();
  // A quote that is just a dash counts as missing, like an empty one.
  await expect.element(panel).toHaveTextContent("Нужного элемента в ответе нет.");
});

test("the arrow keys go round the criteria", async () => {
  const screen = await render(<TargetFeedback scores={scoresOf(39)} />);
  const first = screen.getByRole("tab", { name: "Цель" });
  await first.click();
  // The event has to bubble, since React listens at the root and not on the button. Going left
  // from the first tab wraps to the last.
  first.element().dispatchEvent(new KeyboardEvent("keydown", { key: "ArrowLeft", bubbles: true }));
  await expect.element(screen.getByRole("tab", { name: "Словарь" })).toHaveFocus();
  // No `scoreReasons` were passed, so the panel falls back to the text about a missing
  // explanation.
  await expect.element(screen.getByRole("tabpanel")).toHaveTextContent("нужен новый AI-разбор");
});

test("a caller that holds the choice is asked first", async () => {
  const select = vi.fn();
  const screen = await render(
    <TargetFeedback scores={scoresOf(40)} selectedMetric="clarity" onSelectMetric={select} />,
  );
  await screen.getByRole("tab", { name: "Структура" }).click();
  expect(select).toHaveBeenCalledExactlyOnceWith("structure");
  // The mock doesn't change `selectedMetric`, so the panel must stay on the old criterion.
  await expect.element(screen.getByRole("tabpanel")).toHaveTextContent("по «Ясность»");
});
