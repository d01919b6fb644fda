import { expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { signIn } from "../../core/util/testing";
import { registerGuestSignIn } from "../../shell/guest/guest-sign-in";
import { SupportScreen } from "./SupportScreen";

const support = (accessToken: string, view: "home" | "new") => (
  <SupportScreen
    accessToken={accessToken}
    route={{ view }}
    originScreen="profile"
    onNavigate={vi.fn()}
    onOpenHref={vi.fn()}
    onTicketsChanged={vi.fn()}
  />
);

test("a guest is asked to sign in before they write, and reads of no failure", async () => {
  const fetching = vi.spyOn(window, "fetch").mockResolvedValue(Response.json({}, { status: 403 }));
  const askSignIn = vi.fn();
  onTestFinished(registerGuestSignIn({ signIn: vi.fn(), askSignIn }));
  const token = signIn("anna", { guest: true });
  const { rerender } = await render(support(token, "home"));
  await expect.element(page.getByText("Частые вопросы")).toBeVisible();
  await page.getByRole("button", { name: "Войти" }).click();
  await page.getByRole("button", { name: "Написать в поддержку" }).click();
  expect(askSignIn).toHaveBeenCalledTimes(2);
  expect(page.getByRole("alert").elements()).toEqual([]);
  expect(fetching.mock.calls.filter(([url]) => String(url).includes("tickets"))).toEqual([]);

  await rerender(support(token, "new"));
  await expect.element(page.getByText("Войдите, чтобы продолжить")).toBeVisible();
  expect(page.getByRole("textbox").elements()).toEqual([]);
  signIn("anna");
  await expect.element(page.getByRole("textbox").first()).toBeVisible();
});
