import { useState } from "react";
import { afterEach, beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { Sheet } from "./Sheet";
import { resetBodyScrollLocks } from "./scroll-lock";

beforeEach(() => {
  document.documentElement.dataset.motion = "off";
});
afterEach(() => {
  delete document.documentElement.dataset.motion;
  delete window.Telegram;
  resetBodyScrollLocks();
});

/** A page that scrolls, a sheet, and another sheet over it. */
function Page() {
  const [opened, setOpened] = useState<"none" | "lower" | "both">("none");
  return (
    <main className="app-surface" style={{ height: 400, overflow: "auto" }}>
      <div style={{ height: 400 }} />
      <button type="button" onClick={() => setOpened("lower")}>
        Настроить
      </button>
      <div style={{ height: 900 }} />
      <Sheet open={opened !== "none"} title="Напоминания" onClose={() => setOpened("none")}>
        <button type="button" onClick={() => setOpened("both")}>
          Выбрать время
        </button>
      </Sheet>
      <Sheet
        open={opened === "both"}
        title="Время"
        onClose={() => setOpened("lower")}
        footer={<button type="button">Готово</button>}
      >
        <input type="radio" name="time" aria-label="Утром" />
        <input type="radio" name="time" aria-label="Вечером" />
      </Sheet>
    </main>
  );
}

test("two sheets: the upper one has the keys, and the last one gives the page back", async () => {
  document.body.style.overflow = "clip";
  const screen = await render(<Page />);
  const surface = screen.container.querySelector<HTMLElement>(".app-surface");
  if (!surface) throw new Error("no surface");
  surface.scrollTop = 240;

  await screen.getByRole("button", { name: "Настроить" }).click();
  await screen.getByRole("button", { name: "Выбрать время" }).click();
  const lower = screen.getByRole("dialog", { name: "Напоминания" });
  const upper = screen.getByRole("dialog", { name: "Время" });
  for (const key of ["{Tab}", "{Tab}", "{Tab}", "{Tab}", "{Shift>}{Tab}{/Shift}"]) {
    await userEvent.keyboard(key);
    expect(upper.element().contains(document.activeElement)).toBe(true);
  }
  surface.scrollTop = 300; // a page can still be moved by its own code

  await userEvent.keyboard("{Escape}");
  expect(upper.query()).toBeNull();
  await expect.element(lower).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Выбрать время" })).toHaveFocus();
  expect([document.body.style.overflow, surface.style.overflow]).toEqual(["hidden", "hidden"]);

  await userEvent.keyboard("{Escape}");
  expect(lower.query()).toBeNull();
  expect([document.body.style.overflow, surface.style.overflow]).toEqual(["clip", "auto"]);
  expect(surface.scrollTop).toBe(240);
  await expect.element(screen.getByRole("button", { name: "Настроить" })).toHaveFocus();
});
