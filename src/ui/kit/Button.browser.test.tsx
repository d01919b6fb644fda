/*
 * Runs the button in a real browser with the real styles, since width, focus, animation and
 * disabled behaviour are what is checked. Haptics are spied on, and the calls are cleared after
 * each test so that counts don't carry over. Each test renders its own buttons and drives them by
 * click, by keyboard or by a bare pointer event.
 */
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { hapticImpact } from "../../core/bridge/haptics";
import "../tokens.css";
import "../base.css";
import { useState } from "react";
import { keepFocus } from "../focus/keep-focus";
import { Button } from "./Button";

// With `spy` the real functions still run; their calls are only recorded.
vi.mock("../../core/bridge/haptics", { spy: true });
afterEach(() => vi.clearAllMocks());

test("a press is felt, then acts; one without haptics only acts", async () => {
  // The expectation sits inside the handler to check the order: the haptic call must already have
  // happened when the action runs.
  const act = vi.fn(() => expect(hapticImpact).toHaveBeenCalledWith("light"));
  const actSilently = vi.fn();
  const screen = await render(
    <>
      <Button onClick={act}>Начать</Button>
      <Button onClick={actSilently} haptic={false}>
        Позже
      </Button>
    </>,
  );

  await screen.getByRole("button", { name: "Начать" }).click();
  await screen.getByRole("button", { name: "Позже" }).click();

  expect(act).toHaveBeenCalledOnce();
  expect(actSilently).toHaveBeenCalledOnce();
  expect(hapticImpact).toHaveBeenCalledOnce();
});

test("a button that only looks disabled can be reached, and does nothing", async () => {
  const act = vi.fn();
  // Without `preventDefault` a sent form would navigate the test page away.
  const send = vi.fn((event: React.FormEvent) => event.preventDefault());
  const screen = await render(
    <form onSubmit={send}>
      <Button ariaDisabled onClick={act}>
        Выбрать
      </Button>
      <Button ariaDisabled type="submit">
        Отправить
      </Button>
    </form>,
  );

  // A truly disabled button would be skipped by Tab. Enter on the second one would send the form
  // if its click weren't prevented.
  await userEvent.keyboard("{Tab}{Enter}");
  const choose = screen.getByRole("button", { name: "Выбрать" });
  await expect.element(choose).toHaveFocus();
  await expect.element(choose).toHaveAttribute("aria-disabled", "true");
  await userEvent.keyboard("{Tab}{Enter}");
  await expect.element(screen.getByRole("button", { name: "Отправить" })).toHaveFocus();

  expect(act).not.toHaveBeenCalled();
  expect(send).not.toHaveBeenCalled();
  expect(hapticImpact).not.toHaveBeenCalled();
});

test("a submit button without an action sends its form", async () => {
  const send = vi.fn((event: React.FormEvent) => event.preventDefault());
  const screen = await render(
    <form onSubmit={send}>
      <Button type="submit">Отправить</Button>
    </form>,
  );
  await screen.getByRole("button").click();
  expect(send).toHaveBeenCalledOnce();
});

function SavingButton({ save }: { save: () => void }) {
  const [isSaving, setSaving] = useState(false);
  return (
    <>
      <Button
        loading={isSaving}
        onClick={() => {
          save();
          setSaving(true);
        }}
      >
        Сохранить запись
      </Button>
      <output onPointerDown={() => setSaving(false)}>ответ</output>
    </>
  );
}

test("two quick presses save once; the button keeps its width and, by keyboard, its focus", async () => {
  onTestFinished(keepFocus());
  const save = vi.fn();
  const screen = await render(<SavingButton save={save} />);
  const button = screen.getByRole("button", { name: "Сохранить запись" });
  const { width } = button.element().getBoundingClientRect();

  // The second Enter comes after the first has set `loading`, so it meets a disabled button and
  // must not save again.
  await userEvent.keyboard("{Tab}{Enter}{Enter}");

  await expect.element(button).toBeDisabled();
  await expect.element(button).toHaveAttribute("aria-busy", "true");
  expect(save).toHaveBeenCalledOnce();
  expect(button.element().getBoundingClientRect().width).toBe(width);
  // The first child is the label. It turns transparent but keeps its space, which is why the width
  // holds.
  expect(getComputedStyle(button.element().children[0] as Element).opacity).toBe("0");

  // A dispatched event ends the saving without moving the focus, as a real press on the output
  // could.
  screen
    .getByText("ответ")
    .element()
    .dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  await expect.element(button).toBeEnabled();
  await expect.element(button).toHaveFocus();
});

test("every press plays from its start, and never on a disabled button", async () => {
  const screen = await render(
    <>
      <Button>Дальше</Button>
      <Button ariaDisabled>Нельзя</Button>
    </>,
  );
  const touch = (name: string) => {
    const element = screen.getByRole("button", { name }).element();
    element.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
    // Undefined when no animation is running, which is what the disabled button must give.
    return element.getAnimations()[0] as CSSAnimation | undefined;
  };

  const first = touch("Дальше");
  expect(first?.animationName).toBe("sv-press");
  const second = touch("Дальше");
  // A different animation object shows that the second press started afresh instead of letting the
  // first play on.
  expect(second).not.toBe(first);
  await second?.finished;
  await expect.element(screen.getByText("Дальше")).not.toHaveAttribute("data-press");
  expect(touch("Нельзя")).toBeUndefined();
});
