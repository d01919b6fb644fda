/*
 * Leads a small round through the question by its button and by back. `leave` serves as both
 * `onBack` and the guarded act, so its count runs on through the test: 0 after a no, 1 after a
 * yes, 2 once nothing is held.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { popOverlay } from "../state/overlay-stack";
import { useLossQuestion } from "./use-loss-question";

const leave = vi.fn();
const button = (name: string) => page.getByRole("button", { name, exact: true });

function Round({ isHeld }: { isHeld: boolean }) {
  const { beforeLoss, question } = useLossQuestion({
    isHeld,
    onBack: leave,
    title: "Удалить запись?",
    text: "Она ещё не отправлена.",
  });
  return (
    <>
      <button type="button" onClick={beforeLoss(leave)}>
        К режимам
      </button>
      {question}
    </>
  );
}

test("an unsent recording is thrown away after a yes, whichever way leads out", async () => {
  const screen = await render(<Round isHeld />);
  const dialog = page.getByRole("alertdialog");
  await button("К режимам").click();
  await button("Оставить").click();
  expect(leave).not.toHaveBeenCalled();

  // Stands for the back button; true means that the hook had registered something to close.
  expect(popOverlay()).toBe(true);
  await expect.element(dialog).toHaveTextContent("Удалить запись?");
  await button("Удалить").click();
  expect(leave).toHaveBeenCalledOnce();

  // It was sent while somebody was being asked: there is nothing left to lose.
  await button("К режимам").click();
  await expect.element(dialog).toBeVisible();
  // The hook's effect drops the waiting act, so the dialog goes without calling `leave`.
  await screen.rerender(<Round isHeld={false} />);
  await expect.element(dialog).not.toBeInTheDocument();
  expect(popOverlay()).toBe(false);
  await button("К режимам").click();
  expect(leave).toHaveBeenCalledTimes(2);
});
