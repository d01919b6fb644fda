/*
 * Renders the tile in a browser and checks its accessible name, its level line and bar, and which
 * callbacks a tap and a hold reach. Titles, level and status text are given in Russian, as the
 * copy module words them.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { TileLevelInfo } from "../../trainers/levels/TileLevelsSource";
import { TrainerTile } from "./TrainerTile";

/**
 * A progress of 0.256 is there to show rounding: both the name and the line must say 26%.
 */
const LEVEL: TileLevelInfo = {
  level: 1,
  next: 2,
  progress: 0.256,
  remaining: "Ещё 1 · Дни практики",
  selfReported: true,
};

test("says all that it shows to those who listen", async () => {
  const screen = await render(
    <TrainerTile
      trainer="diagnosis"
      title="Самопрезентация"
      status={{ kind: "done", text: "Сделано сегодня" }}
      level={LEVEL}
      recommended
      pinned
      onPress={vi.fn()}
    />,
  );
  const name =
    "Самопрезентация. Уровень 1, до уровня 2 — 26%. Ещё 1 · Дни практики. Сделано сегодня. Рекомендуем. Закреплён";
  const tile = screen.getByRole("button", { name, exact: true });
  await expect.element(tile).toHaveTextContent("До ур. 2 · 26% · самооценка");
  // The visible title carries a soft hyphen, while the name matched above has none, since the
  // label is built from the plain title.
  await expect.element(tile).toHaveTextContent("Само\u00adпрезентация");
});

// Progress that isn't a number counts as 0%. At the top level the bar is full whatever the
// progress says: the second row still has 0.256 and expects 100%.
test.each([
  [{ ...LEVEL, progress: Number.NaN, selfReported: false }, "До ур. 2 · 0%", "0%"],
  [{ ...LEVEL, level: 5, next: null, selfReported: false }, "Высший уровень", "100%"],
])("the way to the next level: %o", async (level, line, share) => {
  const { container } = await render(
    <TrainerTile trainer="speech" title="Выступление" level={level} onPress={vi.fn()} />,
  );
  expect(container.querySelector(".sv-trainer-tile__next")?.textContent).toBe(line);
  const bar = container.querySelector<HTMLElement>(".sv-trainer-tile__bar");
  expect(bar?.style.getPropertyValue("--v")).toBe(share);
});

test("a press opens the trainer; holding it opens the menu alone, also when the tile renders anew", async () => {
  const onPress = vi.fn();
  const onPressStart = vi.fn();
  const onLongPress = vi.fn();
  const tile = (
    <TrainerTile trainer="speech" title="Выступление" {...{ onPress, onPressStart, onLongPress }} />
  );
  const screen = await render(tile);
  const button = screen.getByRole("button", { name: "Выступление" });
  await button.click();
  expect(onPressStart).toHaveBeenCalledOnce();
  expect(onPress).toHaveBeenCalledExactlyOnceWith(button.element());

  const pointer = { bubbles: true, pointerType: "touch" };
  button.element().dispatchEvent(new PointerEvent("pointerdown", pointer));
  await expect.poll(() => onLongPress.mock.calls.length).toBe(1);
  // Rendered anew between down and up, with another onLongPress: the hold must outlive this, or
  // the click below would open the trainer.
  await screen.rerender(
    <TrainerTile trainer="speech" title="Выступление" onPress={onPress} onLongPress={vi.fn()} />,
  );
  button.element().dispatchEvent(new PointerEvent("pointerup", pointer));
  button.element().dispatchEvent(new MouseEvent("click", { bubbles: true }));
  // Still the one call from the first click; the click that ends the hold is swallowed.
  expect(onPress).toHaveBeenCalledOnce();
});
