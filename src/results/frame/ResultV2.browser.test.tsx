/*
 * Checks the result frame in a real browser, from the order of the rows and their opening to the
 * main point, the score, the heading and the review sheet. Most cases run with the newest looks,
 * set before each test. Passing `rows` or leaving it out chooses between the unified and the
 * classic layout, and one test turns the newer looks off instead.
 */
import type { ReactNode } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { subscribeResultSeen } from "../../ui/state/trainers/result-seen";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import "../../ui/tokens.css";
import "../../ui/base.css";
import type { ResultRowSpec } from "./props";
import { ResultV2 } from "./ResultV2";
import { ScoreHero } from "./ScoreHero";
import { StatHero } from "./StatHero";

const NEWEST = { trainer_result_v2: true, trainer_round_v11: true, results_unified_v1: true };
// Runs before every test, since one of them sets other looks and would otherwise leave them behind
// for the next.
beforeEach(() => setTrainerLooks(NEWEST));

/**
 * The cast lets a test use a slot name the types do not know, such as "newest". The body repeats
 * the title unless one is given.
 */
const row = (slot: string, title: string, body: ReactNode = title): ResultRowSpec => ({
  slot: slot as ResultRowSpec["slot"],
  title,
  body,
});
/**
 * The label "Конкретика" differs on purpose from the plain name the unified layout uses for the
 * same key, so a test can tell which of them was shown.
 */
const FOCUS = {
  metric: { key: "specificity", label: "Конкретика", value: 52 },
  title: null,
  quote: "меня лучше понимают",
  note: "Не хватает примера",
  doIt: "Добавьте пример.",
} as const;

/**
 * Reads the titles in document order, through the attribute that each row puts on its section.
 */
const headsOf = (container: Element) =>
  [...container.querySelectorAll("[data-result-row] b")].map((title) => title.textContent);

test("rows stand in the order of their slots, whatever order they come in", async () => {
  const screen = await render(
    <ResultV2
      hue="impromptu"
      rows={[
        { slot: "share", title: "Поделиться", onAction: vi.fn() },
        row("details", "Подробный разбор"),
        null,
        row("newest", "Новое"),
        row("numbers", "Цифры речи"),
      ]}
      details="Ещё"
      detailsLabel="Запись"
    />,
  );
  // "Новое" leads because its slot is unknown and gets index -1. The null entry is gone, and the
  // `details` prop has become a row named by `detailsLabel`, standing after the details row and
  // before sharing.
  expect(headsOf(screen.container)).toEqual([
    "Новое",
    "Цифры речи",
    "Подробный разбор",
    "Запись",
    "Поделиться",
  ]);
});

test("a row opens in place; pressed again while it closes, it stays open", async () => {
  const screen = await render(
    <ResultV2 hue="impromptu" animate rows={[row("numbers", "Цифры речи", <p>128 слов</p>)]} />,
  );
  const head = screen.getByRole("button", { name: "Цифры речи" });
  const body = screen.getByText("128 слов");

  await expect.element(body).not.toBeVisible();
  await head.click();
  await expect.element(body).toBeVisible();
  // Takes the bare element, whose `click()` acts at once; the locator's own click may wait for the
  // element first and miss the short closing time.
  const button = head.element() as HTMLElement;
  button.click();
  // Leaves the closing under way for 60 ms before the second press.
  await new Promise((resolve) => setTimeout(resolve, 60));
  button.click();
  // Long enough for a closing that was not stopped to finish and hide the body, which the next two
  // checks would notice.
  await new Promise((resolve) => setTimeout(resolve, 500));
  await expect.element(body).toBeVisible();
  await expect.element(head).toHaveAttribute("aria-expanded", "true");

  await head.click();
  await expect.element(body).not.toBeVisible();
  await expect.element(head).toHaveAttribute("aria-expanded", "false");
});

test("an action row says whether it is on, and acts", async () => {
  const save = vi.fn();
  const rows = [{ slot: "save", title: "Сохранить", pressed: true, onAction: save } as const];
  const screen = await render(<ResultV2 hue="impromptu" rows={rows} />);
  // The name and `pressed: true` must both match, so finding the button already proves that the
  // row announces its state.
  await screen.getByRole("button", { name: "Сохранить", pressed: true }).click();
  expect(save).toHaveBeenCalledOnce();
});

test("the main point names its criterion plainly, with the quote and what to do", async () => {
  const screen = await render(<ResultV2 hue="impromptu" rows={[]} focus={FOCUS} />);
  // The name comes from the criterion key "specificity", shown as "Примеры"; the label inside
  // `FOCUS` is not used here.
  const point = screen.getByRole("region", { name: "Главная точка роста · Примеры" });
  await expect.element(point).toHaveTextContent("Примеры 52 · хорошо от 70");
  // The coach's remark may be praise, which is no title for what to do better.
  expect(point.getByRole("heading").elements()).toEqual([]);
  // The `$` ties the note to the very end of the card, right after the last word of the advice.
  await expect.element(point).toHaveTextContent(/пример\.Не хватает примера$/);
  await expect.element(point).toHaveTextContent("«меня лучше понимают»");
  await expect.element(point).toHaveTextContent("Добавьте пример.");
});

test("without the unified layout the result is a column, and rows are left out", async () => {
  // The unified look is not asked for here, so the classic layout is expected even though `rows`
  // is given.
  setTrainerLooks({ trainer_result_v2: true });
  const screen = await render(
    <ResultV2
      hue="impromptu"
      hero={<ScoreHero score={64} got="ясный тезис" />}
      rows={[row("numbers", "Цифры речи")]}
      ask="Разбор помог?"
      focus={FOCUS}
      aside="Рядом"
      primary={{ label: "Ещё раз", onClick: vi.fn() }}
      links={[null, { label: "Новая тема", onClick: vi.fn() }]}
      details="Пять оценок"
      analysisMs={4240}
      quality
    />,
  );
  const { container } = screen;
  expect(headsOf(container)).toEqual([]);
  // The question, the link about reviews and the analysis time were all passed in, yet the column
  // shows none of them in this look.
  for (const text of ["Разбор помог?", "как мы проверяем разборы", "Разбор за 4,2 с"]) {
    expect(container.textContent).not.toContain(text);
  }
  // One pattern checks both wording and order: the hero, the main point with its own label
  // "Конкретика", the main action and then the aside, which follows the action in the older round.
  expect(container.textContent).toMatch(
    /Близко к цели.*в цели от 70.*Получилось: ясный тезис.*Конкретика.*Ещё раз.*Рядом/,
  );
  expect(container.querySelector(".sv-sticky-action")).toBeNull();

  const details = screen.getByText("Пять оценок");
  // The details are in the document from the start and merely hidden, so the text can be found
  // before the toggle is pressed.
  await expect.element(details).not.toBeVisible();
  await screen.getByRole("button", { name: "Подробный разбор" }).click();
  await expect.element(details).toBeVisible();
});

// The earlier score is shown rounded: 64.4 becomes 64, and 70 against it gives +6. Equal scores
// give ±0, and a drop from 58 to 50 uses a true minus sign, not a hyphen.
test.each([
  { score: 70, before: 64.4, chip: "было 64 · +6", heard: "лучше первой попытки на 6" },
  { score: 58, before: 58, chip: "было 58 · ±0", heard: "как в первой попытке" },
  { score: 50, before: 58, chip: "было 58 · −8", heard: "ниже первой попытки на 8" },
])("a score is set beside the first attempt: $chip", async ({ score, before, chip, heard }) => {
  const screen = await render(<ScoreHero score={score} before={before} />);
  await expect.element(screen.getByText(chip)).toBeVisible();
  // Looks for presence and not visibility, since this sentence is the spoken form of the score.
  await expect
    .element(screen.getByText(`Общий балл ${score} из 100, ${heard}`))
    .toBeInTheDocument();
});

test("a result comes with its heading in focus, which the hero may show itself", async () => {
  const seen = vi.fn();
  const stop = subscribeResultSeen(seen);
  // With `headingInHero` the frame draws no heading of its own, so the one found below must come
  // from the hero and have received the frame's ref to be focused.
  const screen = await render(
    <ResultV2
      hue="diction"
      heading="Разминка закончена"
      headingInHero
      autoFocus
      hero={<StatHero value={2} of="из 3" caption="чётко" verdict="Разминка закончена" />}
    />,
  );
  const heading = screen.getByRole("heading", { level: 2 });
  await expect.element(heading).toHaveTextContent("Разминка закончена");
  await expect.element(heading).toHaveFocus();
  expect(seen).toHaveBeenCalledOnce();
  // Unsubscribes, so results rendered by later tests do not reach this spy.
  stop();
});

test("how analyses are reviewed can be read", async () => {
  const screen = await render(<ResultV2 hue="impromptu" rows={[]} analysisMs={4240} quality />);
  // 4240 ms is told as 4,2 seconds, and the dot appears because both the time and the link are
  // there.
  await expect
    .element(screen.getByText("Разбор за 4,2 с · как мы проверяем разборы"))
    .toBeVisible();
  await screen.getByRole("button", { name: "как мы проверяем разборы" }).click();
  const sheet = screen.getByRole("dialog", { name: "Как мы проверяем разборы" });
  expect(sheet.getByRole("listitem").elements()).toHaveLength(3);
});

// With `rows: []` the unified layout is drawn and without `rows` the classic one; an empty list
// still counts as given. Both must read the same.
test.each([{ rows: [] }, {}])(
  "an advice without anything before it comes first, its note after it",
  async (layout) => {
    // The title in `FOCUS` is null already, so clearing the metric and the quote leaves just the
    // advice and its note.
    const focus = { ...FOCUS, metric: null, quote: null };
    const screen = await render(<ResultV2 hue="retell" {...layout} focus={focus} />);
    await expect
      .element(screen.getByRole("region", { name: "Главное сейчас" }))
      .toHaveTextContent("Главное сейчасСделайте такДобавьте пример.Не хватает примера");
  },
);
