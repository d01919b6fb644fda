/*
 * Renders the gate in a real browser for three kinds of limit and checks its words and which
 * buttons it offers. Both handlers are passed each time, so a missing button comes from the copy
 * for that kind and not from a missing handler.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { QuotaGatePanel } from "./QuotaGatePanel";

const ways = { onWait: vi.fn(), onExplore: vi.fn() };

test("spent cards can be repeated; a limit that only support lifts offers nothing to press", async () => {
  const screen = await render(<QuotaGatePanel quotaKey="tongue" kind="day_limit" {...ways} />);
  await screen.getByRole("button", { name: "Повторить сегодняшние" }).click();
  await screen.getByRole("button", { name: "Другие тренажёры и материалы" }).click();
  expect([ways.onWait.mock.calls.length, ways.onExplore.mock.calls.length]).toEqual([1, 1]);

  await screen.rerender(<QuotaGatePanel quotaKey="tongue" kind="hard_cap" {...ways} />);
  const gate = screen.getByRole("status");
  // Title and body are separate elements with no blank between them, so their text runs together
  // here.
  await expect
    .element(gate)
    .toHaveTextContent("Новые карточки — завтраЗавтра после 05:00 по Москве");
  // An empty list, and not just a hidden button: nothing that can be pressed may be rendered.
  expect(screen.getByRole("button").elements()).toEqual([]);
});

test("no topic is left to draw today", async () => {
  const screen = await render(<QuotaGatePanel quotaKey="spin" kind="blocked" {...ways} />);
  await expect.element(screen.getByRole("heading", { name: "На сегодня всё" })).toBeVisible();
  await expect
    .element(screen.getByText("Новые темы — завтра после 05:00 по Москве."))
    .toBeVisible();
  expect(screen.getByRole("button").elements()).toEqual([]);
});
