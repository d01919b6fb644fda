/*
 * Checks that refusals with the code AI_DAILY_CAP lead to a single sheet in the running app. The
 * boot is replaced by a ready session, so the test begins on the home screen, and refusals are
 * made by hand instead of coming from a server.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { AI_DAILY_CAP_EVENT, ApiRequestError } from "../../core/api/errors";
import { signIn } from "../../core/util/testing";
import { AppEntry } from "../AppEntry";
import { runBoot } from "../boot/run-boot";
import { runRoots } from "../testing";

vi.mock("../boot/run-boot", () => ({ runBoot: vi.fn() }));

test("two refusals for too many analyses open one sheet, and each new one opens it again", async () => {
  // A promise that never settles keeps requests pending, so no answer or failure can change the
  // screen during the test.
  vi.spyOn(window, "fetch").mockReturnValue(new Promise(() => {}));
  vi.mocked(runBoot).mockImplementation(async (root) => {
    const accessToken = signIn("anna");
    const profile = { id: "anna", status: "active", locale: "ru" };
    root.boot.set({ phase: "ready", session: { accessToken, expiresIn: 60, profile } });
  });
  // The spy has to be in place before the render, or the registration waited for below could be
  // missed.
  const listen = vi.spyOn(window, "addEventListener");
  const screen = await render(<AppEntry roots={runRoots()} />);
  await expect.element(screen.getByRole("heading", { name: /^Добр/ })).toBeVisible();
  // Whoever opens the sheet comes a moment after the first screen.
  await vi.waitFor(() =>
    expect(listen).toHaveBeenCalledWith(AI_DAILY_CAP_EVENT, expect.any(Function)),
  );
  // Building the error is enough here: nothing throws it, yet the sheet is expected.
  const refuse = () => new ApiRequestError(429, "Too many", "AI_DAILY_CAP");

  refuse();
  refuse();
  const sheet = screen.getByRole("dialog", { name: "Вы сегодня в ударе!" });
  await expect.element(sheet).toBeVisible();
  expect(sheet.elements()).toHaveLength(1);

  await sheet.getByRole("button", { name: "Понятно" }).click();
  await expect.element(sheet).not.toBeInTheDocument();
  refuse();
  await sheet.getByRole("button", { name: "Написать в поддержку" }).click();
  await expect.element(sheet).not.toBeInTheDocument();
  await expect.element(screen.getByRole("dialog")).toBeVisible();
});
