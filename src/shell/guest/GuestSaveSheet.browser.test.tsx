/*
 * Drives the guest's sign-in sheet with an onSignIn whose promises the tests settle by hand. Each
 * call adds its resolver to answers, so answers[0] ends the first attempt and answers[1] the
 * retry. The tests cover how a time-out is shown, and how a slow Apple window is called off and
 * asked for again.
 */
import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { GuestSaveSheet } from "./GuestSaveSheet";
import type { GuestSignInOutcome } from "./guest-sign-in";

afterEach(() => void vi.useRealTimers());

const button = (name: string) => page.getByRole("button", { name, exact: true });

async function openSheet() {
  const answers: ((outcome: GuestSignInOutcome) => void)[] = [];
  const onSignIn = vi.fn(() => new Promise<GuestSignInOutcome>((end) => answers.push(end)));
  const onSaved = vi.fn();
  await render(<GuestSaveSheet open onSignIn={onSignIn} onSaved={onSaved} onLater={() => {}} />);
  return { answers, onSignIn, onSaved };
}

test("a sign-in that timed out says so, keeps the login and forgets the password", async () => {
  const { answers, onSignIn } = await openSheet();
  await button("Вход для проверки").click();
  await page.getByLabelText("Логин").fill("anna");
  await page.getByLabelText("Пароль").fill("secret");
  await button("Войти").click();
  expect(onSignIn).toHaveBeenCalledWith({ kind: "review", login: "anna", password: "secret" });
  // The attempt is still pending, as answers[0] hasn't been called, and the sheet can't be put off
  // meanwhile.
  await expect.element(button("Позже")).toBeDisabled();

  answers[0]?.("timeout");
  await expect.element(page.getByRole("alert")).toHaveTextContent("Вход не завершился");
  await expect.element(page.getByLabelText("Логин")).toHaveValue("anna");
  await expect.element(page.getByLabelText("Пароль")).toHaveValue("");
});

test("a window that doesn't open is called off and asked for again", async () => {
  const { answers, onSignIn, onSaved } = await openSheet();
  // Must come before the press: the timer for the slow hint starts with the attempt, and only a
  // faked one can be moved on by 10 seconds.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"], shouldAdvanceTime: true });
  await button("Войти с Apple").click();
  await expect.element(button("Входим…")).toBeVisible();
  vi.advanceTimersByTime(10_000);
  await button("Попробовать ещё раз").click();

  // The retry has only marked the first attempt. The second onSignIn call comes once that attempt
  // ends as cancelled.
  answers[0]?.("cancelled");
  await expect.poll(() => onSignIn).toHaveBeenCalledTimes(2);
  answers[1]?.("saved");
  await expect.poll(() => onSaved).toHaveBeenCalledOnce();
});
