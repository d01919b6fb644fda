/*
 * Renders the retry screen and the choice sheet in a browser and checks what a speaker can see,
 * press and reach by keyboard. One fixture builds the screen from a first take, so that a test
 * gives just the retry texts that matter to it. The sheet is tested by itself, with spies in place
 * of its owner.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { analysisWith } from "../../../voice/testing";
import { ImpromptuRetryScreen } from "./ImpromptuRetryScreen";
import { retryParamsLine } from "./kept";
import { RetryChoiceSheet } from "./RetryChoiceSheet";

/**
 * Long enough for the card to fold it, which the first test relies on when it presses the button
 * that shows the text in full.
 */
const LONG = "Ну я за город, потому что там театр, музей и работа рядом с домом. ".repeat(8);

/**
 * `more` is spread last, so a prop given there replaces the fixture's own.
 */
const screenWith = (retry: { ownImproved?: string; secondExample?: string }, more = {}) => (
  <ImpromptuRetryScreen
    topic="Город или деревня"
    firstTake={{
      transcript: LONG,
      analysis: analysisWith({
        improvedAnswer: "Город даёт выбор.",
        highlights: [{ kind: "filler", phrase: "Ну", note: "" }],
        retry,
      } as never),
    }}
    marks={{}}
    params={retryParamsLine({
      mode: "Без подготовки",
      sphere: "🌐 Общее",
      isRecorded: true,
      isAnalysed: false,
    })}
    settings={<p>Время речи</p>}
    start={{ label: "Начать ответ", onClick: () => {} }}
    {...more}
  />
);

test("the first attempt and better ones stand side by side, a few lines of each", async () => {
  const screen = await render(
    screenWith({ ownImproved: "Я выбираю город.", secondExample: "Деревня даёт тишину." }),
  );
  const panel = screen.getByRole("tabpanel", { name: "Как вы сказали" });
  await expect.element(panel).toHaveTextContent("Ну (слово-паразит) я за город");
  // A locator looks the button up anew on each use, so the same `more` can be checked again after
  // the tabs have swapped the text.
  const more = screen.getByRole("button", { name: "Показать целиком: Как вы сказали" });
  await more.click();
  await expect.element(screen.getByRole("button", { name: /^Свернуть/ })).toBeVisible();

  await screen.getByRole("tab", { name: "Улучшенная" }).click();
  await expect.element(screen.getByText("Я выбираю город.")).toBeVisible();
  // The opened state belonged to the other text; a newly chosen tab starts folded.
  await expect.element(screen.getByRole("button", { name: /^Свернуть/ })).not.toBeInTheDocument();
  // The click left the focus on the tab, so the arrow reaches its key handler, which has to move
  // both the choice and the focus.
  await userEvent.keyboard("{ArrowRight}");
  await expect.element(screen.getByRole("tab", { name: "Как вы сказали" })).toHaveFocus();
  await expect.element(more).toBeVisible();

  await screen.getByRole("tab", { name: "Пример 2" }).click();
  await expect.element(screen.getByText("Деревня даёт тишину.")).toBeVisible();
});

test("a retry with one text to show has no tabs", async () => {
  const screen = await render(screenWith({}));
  await expect.element(screen.getByText("Город даёт выбор.")).toBeVisible();
  // `elements()` reads the page at once, without retrying. The awaited text above proves that the
  // card is there, so an empty list means no tabs and not an empty page.
  expect(screen.getByRole("tab").elements()).toEqual([]);

  const settings = screen.getByRole("button", { name: /^Настройки попытки/ });
  await expect
    .element(settings)
    .toHaveTextContent("Без подготовки · 🌐 Общее · с записью · без разбора");
  await expect.element(screen.getByText("Время речи")).not.toBeVisible();
  await settings.click();
  await expect.element(screen.getByText("Время речи")).toBeVisible();
});

test('the sheet hands over the chosen text, and "Отмена" closes it', async () => {
  const said = { kind: "said", text: "Я за город." } as const;
  const example = { kind: "example", text: "Город даёт выбор." } as const;
  const [onPick, onClose] = [vi.fn(), vi.fn()];
  const screen = await render(
    <RetryChoiceSheet texts={{ said, example }} onPick={onPick} onClose={onClose} />,
  );
  await expect.element(screen.getByRole("dialog")).toHaveTextContent("Что оставить на экране?");
  await screen.getByRole("button", { name: "Хороший пример" }).click();
  expect(onPick).toHaveBeenCalledExactlyOnceWith(example);
  // The spy leaves `texts` as they were, so the sheet is still open after the pick and can be
  // cancelled.
  await screen.getByRole("button", { name: "Отмена" }).click();
  expect(onClose).toHaveBeenCalledOnce();
});
