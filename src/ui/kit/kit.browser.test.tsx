/*
 * Checks shared pieces in a real browser: what a row or a card becomes when it has an action, how
 * wide a progress bar is filled, and what an empty state shows when its picture fails. Results are
 * read from roles, accessible names, classes and measured widths.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { Card } from "./Card";
import { EmptyState } from "./EmptyState";
import { ProgressBar } from "./ProgressBar";
import { Row } from "./Row";

test("a row that leads somewhere is a button with an arrow after its value; any other is plain", async () => {
  const open = vi.fn();
  const screen = await render(
    <div className="sv-rows">
      <Row title="Дикция" trailing="Чётко" onClick={open} />
      <Row title="Сегодня" trailing="6 мин" />
    </div>,
  );
  // The query expects a single match, so it also proves that the row without `onClick` is no
  // button.
  const button = screen.getByRole("button");
  await expect.element(button).toHaveAccessibleName("Дикция Чётко");
  expect(button.element().querySelector(".sv-row-trailing")?.lastElementChild?.tagName).toBe("svg");

  await button.click();
  expect(open).toHaveBeenCalledOnce();
  expect(screen.getByText("Сегодня").element().closest(".sv-row")?.querySelector("svg")).toBeNull();
});

test("a card with an action is one named button", async () => {
  const open = vi.fn();
  const screen = await render(
    <Card className="sv-today" tone="main" ariaLabel="Открыть задание" onClick={open}>
      Сегодня
    </Card>,
  );
  const card = screen.getByRole("button", { name: "Открыть задание" });
  await card.click();
  expect(open).toHaveBeenCalledOnce();
  // The whole string is compared, so the order of the classes counts too, with the caller's own
  // class last.
  expect(card.element().className).toBe("sv-card sv-card-main sv-card-tappable sv-today");
});

test.each([
  { value: 3, max: 12, width: 0.25 },
  { value: 12, max: 10, width: 1 },
  { value: -1, max: 10, width: 0 },
  { value: 4, max: 0, width: 0 },
])("progress of $value out of $max", async ({ value, max, width }) => {
  const screen = await render(<ProgressBar value={value} max={max} label="Уровень" />);
  const bar = screen.getByRole("progressbar", { name: "Уровень" });
  // The fill is scaled by a transform, which this rectangle includes and `offsetWidth` would not.
  const fill = bar.element().firstElementChild?.getBoundingClientRect();

  // The raw value is announced even where the drawing is clamped: -1 of 10 reads -1 over an empty
  // bar.
  await expect.element(bar).toHaveAttribute("aria-valuenow", String(value));
  // With 0 digits, a difference under half a pixel passes, which leaves room for rounding.
  expect(fill?.width).toBeCloseTo(bar.element().getBoundingClientRect().width * width, 0);
});

test("an empty state whose picture can't be loaded shows its icon, and still offers its action", async () => {
  const retry = vi.fn();
  const screen = await render(
    <EmptyState
      art="offline"
      icon="bell"
      title="Нет связи"
      action={{ label: "Повторить", onClick: retry }}
    />,
  );
  // Asked anew each time, because the picture leaves the page during the test.
  const picture = () => screen.container.querySelector("img.sv-empty-art");
  expect(screen.container.querySelector(".sv-empty-icon")).toBeNull();

  // Stands in for a failed load, so the test needs no broken address. React may render a little
  // later, hence the wait that follows.
  picture()?.dispatchEvent(new Event("error"));
  await vi.waitFor(() => expect(picture()).toBeNull());
  expect(screen.container.querySelector(".sv-empty-icon svg")).not.toBeNull();

  const button = screen.getByRole("button", { name: "Повторить" });
  await expect.element(button).toHaveClass("sv-button-secondary", "sv-button-sm");
  await button.click();
  expect(retry).toHaveBeenCalledOnce();
});
