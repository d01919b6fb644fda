/*
 * Takes the survey through a failed send and a successful one, then closes it with Escape to see
 * which callback is told.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { AppSurveySheet } from "./AppSurveySheet";

test("an answer outlasts a lost network, and closing the thanks is no dismissal", async () => {
  // Only the first call rejects; later ones fall back to the resolving function.
  const onSubmit = vi.fn(async () => {}).mockRejectedValueOnce(new Error("no network"));
  const [onDismiss, onClose] = [vi.fn(), vi.fn()];
  await render(<AppSurveySheet open onSubmit={onSubmit} onDismiss={onDismiss} onClose={onClose} />);
  await page.getByRole("radio", { name: "3 из 5" }).click();
  await page.getByRole("button", { name: "Не хватает времени" }).click();
  // The two spaces are trimmed before the cut, so 1000 letters are expected below and not 998.
  await page.getByLabelText("Что добавить или улучшить?").fill(`  ${"я".repeat(1200)}`);

  // Stays false for the second send, too, which succeeds all the same: the sheet reads it only
  // after a failure.
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  await page.getByRole("button", { name: "Отправить" }).click();
  await expect.element(page.getByRole("alert")).toHaveTextContent(/^Похоже, пропал интернет/);
  await page.getByRole("button", { name: "Отправить" }).click();
  await expect.element(page.getByRole("dialog", { name: "Спасибо" })).toBeVisible();
  expect(onSubmit).toHaveBeenLastCalledWith({
    score: 3,
    followupChoice: "no_time",
    comment: "я".repeat(1000),
  });

  await userEvent.keyboard("{Escape}");
  expect(onClose).toHaveBeenCalledOnce();
  expect(onDismiss).not.toHaveBeenCalled();
});
