/*
 * Moves the focus with real keys in a browser and checks where it ends up when its element goes,
 * is disabled or gives way to a new screen, and when the ring is shown. Both watchers are started
 * before each test, then a small page is rendered and changed under the focus. Focus often moves a
 * little after the change, so most checks poll instead of looking once.
 */
import { type ReactNode, useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { Sheet } from "../sheet/Sheet";
import { watchInputWay } from "./input-way";
import { focusNewScreen, keepFocus } from "./keep-focus";

beforeEach(keepFocus);
// Returns its own undo, which vitest runs after the test. Each test therefore starts as if a
// pointer had been used last.
beforeEach(watchInputWay);

const button = (name: string) => page.getByRole("button", { name });
const heading = (name: string) => page.getByRole("heading", { name });
/**
 * The button outside main stands for the tab bar: it stays while the screen inside main changes.
 */
const Page = ({ children }: { children?: ReactNode }) => (
  <>
    <main>{children}</main>
    <button type="button">Курсы</button>
  </>
);
const go = <button type="button">Начать</button>;

test("when the focused button goes with its screen, the next heading gets the focus, also one that comes late", async () => {
  const screen = await render(<Page>{go}</Page>);
  await userEvent.tab();
  await screen.rerender(<Page>Загружаем</Page>);
  await expect.element(page.getByRole("main")).toHaveFocus();

  await screen.rerender(
    <Page>
      <h1>Тема</h1>
    </Page>,
  );
  await expect.element(heading("Тема")).toHaveFocus();
  // The tabindex that let main hold the focus is gone again once the heading has it.
  await expect.element(page.getByRole("main")).not.toHaveAttribute("tabindex");
});

test("a new screen takes the focus from the tab bar, but not from a place that it chose itself", async () => {
  await render(
    <Page>
      <h1 hidden>Главная</h1>
      <h1>Мои курсы</h1>
      {go}
    </Page>,
  );
  button("Курсы").element().focus();
  focusNewScreen();
  await expect.element(heading("Мои курсы")).toHaveFocus();

  button("Начать").element().focus();
  focusNewScreen();
  // Waits for a frame, so that a wrong move of the focus would have time to happen before the
  // check.
  await new Promise(requestAnimationFrame);
  await expect.element(button("Начать")).toHaveFocus();
});

test("a busy button gets the focus back, and one that goes leaves it in its own card", async () => {
  const card = (inside: ReactNode) => (
    <Page>
      <h1>Главная</h1>
      <section aria-label="Совет">{inside}</section>
    </Page>
  );
  const screen = await render(card(go));
  await userEvent.tab();
  await screen.rerender(
    card(
      <button type="button" disabled>
        Начать
      </button>,
    ),
  );
  // A section with a label has the role region, so this is the card and not the page's heading or
  // main.
  await expect.element(page.getByRole("region")).toHaveFocus();
  await screen.rerender(card(go));
  await expect.element(button("Начать")).toHaveFocus();

  await screen.rerender(card("Скрыто"));
  await expect.element(page.getByRole("region")).toHaveFocus();
});

test("on a slow phone a button keeps the focus that was busy for less than a frame", async () => {
  await render(<Page>{go}</Page>);
  await userEvent.tab();
  // Frames are held back: the callback is noted but not run, as on a phone too slow to draw
  // between the two changes of `disabled`.
  const frames = vi.spyOn(window, "requestAnimationFrame").mockReturnValue(1);
  const start = button("Начать").element() as HTMLButtonElement;
  start.disabled = true;
  // The browser itself drops the focus from a disabled button, but not at once. Enabling it
  // earlier would leave nothing to give back.
  await expect.poll(() => document.activeElement).toBe(document.body);
  start.disabled = false;
  await expect.poll(() => frames.mock.calls.length).toBe(1);
  // The held frame runs by hand only now, when the button can take the focus again.
  frames.mock.calls[0]?.[0](performance.now());
  expect(document.activeElement).toBe(start);
});

function Rules() {
  const [isOpen, setOpen] = useState(false);
  return (
    <Page>
      <button type="button" onClick={() => setOpen(true)}>
        Правила
      </button>
      <Sheet open={isOpen} title="Как это работает" onClose={() => setOpen(false)}>
        <p style={{ height: 3000 }}>Говорите минуту.</p>
      </Sheet>
    </Page>
  );
}

test("the ring shows after a key and not after a touch; a long sheet is read by keyboard", async () => {
  const ring = () => getComputedStyle(document.activeElement ?? document.body).outlineStyle;
  await render(<Rules />);
  // focusVisible asks the browser for a ring though a script moved the focus. With the pointer
  // noted as last, the page must still show none.
  button("Правила")
    .element()
    .focus({ focusVisible: true } as FocusOptions);
  expect(ring()).toBe("none");

  // The key press clears the pointer note and also opens the sheet.
  await userEvent.keyboard("{Enter}");
  const text = page.getByText("Говорите минуту.");
  await expect.element(text).toBeVisible();
  const body = text.element().parentElement;
  // The text is 3000 pixels high, so the part around it scrolls, and it needs a tabIndex of 0 for
  // Tab to reach it and End to scroll it.
  await expect.poll(() => body?.tabIndex).toBe(0);
  await userEvent.keyboard("{Tab}{End}");
  await expect.poll(() => body?.scrollTop).toBeGreaterThan(0);
  expect(ring()).toBe("solid");

  await userEvent.keyboard("{Escape}");
  await expect.element(button("Правила")).toHaveFocus();
});
