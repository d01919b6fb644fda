/*
 * Renders the coach's three views with the unified look on and checks what a person would find:
 * which rows there are and in which order, which buttons show, what the hero says and where the
 * focus lands. The analysis is a shared sample; the props decide which layout or hero comes out.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { NEAR, recording, TRANSCRIPT } from "../../../dev/results/analyses";
import { setTrainerLooks } from "../../../ui/switches/trainer-looks";
import "../../../ui/tokens.css";
import "../../../ui/base.css";
import { CoachCompareV2 } from "./CoachCompareV2";
import { CoachMissResultV2 } from "./CoachMissResultV2";
import { CoachResultV2 } from "./CoachResultV2";

/**
 * The third look isn't switched on here, so a result without the trainer's rows falls back to the
 * classic layout. The quote's button depends on the round look.
 */
const UNIFIED = { trainer_result_v2: true, trainer_round_v11: true, results_unified_v1: true };
beforeEach(() => setTrainerLooks(UNIFIED));

/**
 * Gives the titles in document order and leaves out rows marked hidden. It reads the page once,
 * without waiting.
 */
const rowsOf = (container: Element) =>
  [...container.querySelectorAll("[data-result-row]:not([hidden]) .sv-row-text b")].map(
    (title) => title.textContent,
  );

test("a coach result takes the trainer's rows and offers to hear the quote", async () => {
  const screen = await render(
    <CoachResultV2
      hue="speech-analysis"
      analysis={NEAR}
      recording={recording()}
      transcript={TRANSCRIPT}
      unified={{
        rows: [{ slot: "numbers", title: "Цифры речи", body: "128" }],
        details: "Вариант коуча",
        primary: { label: "Ещё раз", onClick: vi.fn() },
      }}
    />,
  );
  // The trainer's rows come first, then the details, then the examples, which are there because
  // the sample analysis has semantics.
  expect(rowsOf(screen.container)).toEqual([
    "Цифры речи",
    "Подробный разбор",
    "Как сказать сильнее",
  ]);
  await expect.element(screen.getByRole("button", { name: /Послушать этот момент/ })).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Ещё раз" })).toBeVisible();
});

test("without the trainer's rows it keeps the classic layout, also when the unified one is on", async () => {
  // No `unified` is passed, so the layout is null although its switch is on, and the strength
  // stands openly on the page instead of inside a row.
  const screen = await render(<CoachResultV2 hue="persuasion" analysis={NEAR} />);
  expect(rowsOf(screen.container)).toEqual([]);
  await expect.element(screen.getByText("Получилось:")).toBeVisible();
  await expect.element(screen.getByRole("region", { name: "Главное сейчас" })).toBeVisible();
});

test("two takes are compared; without anything to compare, the score stands alone", async () => {
  const compare = { before: 58, after: 64, headline: "Совет сработал", rows: [] };
  const props = { hue: "persuasion", analysis: NEAR, onFinish: vi.fn(), onShare: vi.fn() } as const;
  const screen = await render(<CoachCompareV2 {...props} compare={compare} bridge="Дальше" />);
  await expect.element(screen.getByRole("heading", { name: "Совет сработал" })).toBeVisible();
  await expect.element(screen.getByText("Дальше")).toBeVisible();
  // The other rows depend on the analysis, so the test asks only for the one that the comparison
  // itself adds.
  expect(rowsOf(screen.container)).toContain("Поделиться ситуацией");

  // Same props but for `compare`. The bridge is still passed, yet it lives inside the compare card
  // and goes away with it.
  await screen.rerender(<CoachCompareV2 {...props} compare={null} bridge="Дальше" />);
  await expect.element(screen.getByText("Почти у цели")).toBeVisible();
  expect(screen.container.textContent).not.toContain("Дальше");
});

test.each([
  ["iPhone", /^Держите телефон .* говорите в полный голос/],
  ["Windows NT 10.0", /^Говорите в 20–30 см от микрофона/],
])("a take that wasn't heard says why, and what to do on %s", async (device, advice) => {
  // Set before rendering, because the advice is chosen while the view renders: a phone is to be
  // held, a computer has a microphone to speak into.
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(device);
  const screen = await render(
    <CoachMissResultV2 hue="persuasion" kind="not-heard" reason="Слишком тихо." rows={[]} />,
  );
  // The title stands in the hero, so this also shows that the frame's focus reaches a heading it
  // didn't draw itself.
  await expect.element(screen.getByRole("heading", { name: "Не расслышали" })).toHaveFocus();
  await expect.element(screen.getByText("Слишком тихо.")).toBeVisible();
  await expect.element(screen.getByText(advice)).toBeVisible();
});
