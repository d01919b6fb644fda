/*
 * Checks in a real browser when the two home screen prompts appear and that neither comes back
 * once it has been dealt with. The name prompt is driven by rerendering it with different active
 * values. The shortcut hint gets a mocked host answer and a saved run that ended a chosen number
 * of days ago.
 */
import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { browserHomeScreen } from "../../core/host/install-prompt";
import { createV9FirstRunState, saveV9FirstRunState } from "../shared/v9-state";
import { HomeScreenHint } from "./HomeScreenHint";
import { NameAskHost } from "./NameAskSheet";

afterEach(() => {
  vi.restoreAllMocks();
  // This doesn't empty the hint's in-memory record of accounts, so each hint test needs an account
  // id of its own.
  localStorage.clear();
});

/**
 * A locator is looked up anew at each use, so one constant serves all the tests.
 */
const sheet = page.getByRole("dialog");

test("the name is asked once home is free, steps aside for others, and is declined per account", async () => {
  const ask = (id: string, active: boolean | undefined) => (
    <NameAskHost
      session={{ accessToken: "t", profile: { id } }}
      active={active}
      onSaved={vi.fn()}
    />
  );
  const screen = await render(ask("1", false));
  // The last row shows the sheet although active is false: it was armed by true, and undefined
  // merely hid it.
  for (const [active, isShown] of [
    [false, 0],
    [true, 1],
    [undefined, 0],
    [false, 1],
  ] as const) {
    await screen.rerender(ask("1", active));
    await expect.poll(() => sheet.elements()).toHaveLength(isShown);
  }

  await sheet.getByRole("button", { name: "Не сейчас" }).click();
  await expect.element(sheet).not.toBeInTheDocument();
  expect(localStorage.getItem("sanvel:name-ask-dismissed:1")).toBe("1");
  // The dismissal belongs to account 1, so the same mounted component asks account 2.
  await screen.rerender(ask("2", true));
  await expect.element(sheet).toBeVisible();
});

async function showHint(accountId: string, daysAgo: number, status: "missed" | "added") {
  const check = vi.spyOn(browserHomeScreen, "check").mockResolvedValue(status);
  // Two days ago, for instance, is 172,800,000 ms before now.
  const finishedAt = Date.now() - daysAgo * 86_400_000;
  saveV9FirstRunState(accountId, { ...createV9FirstRunState(1), stage: "done", finishedAt });
  const screen = await render(<HomeScreenHint accountId={accountId} active />);
  // The flag is read after the host's answer has settled; read earlier, it would be empty in every
  // case.
  await expect.poll(() => check.mock.settledResults).toHaveLength(1);
  return {
    screen,
    check,
    flag: localStorage.getItem(`sanvel.first-run-v9.home-hint.v1:${accountId}`),
  };
}

test.each([
  [0, "missed"],
  [2, "added"],
] as const)(
  "%i days after the first run, with the shortcut %s, there is no hint",
  async (days, status) => {
    // The status doubles as the account id, which keeps the cases apart.
    expect((await showHint(status, days, status)).flag).toBeNull();
  },
);

test("on a later day the hint comes once, and closes whatever the phone answers", async () => {
  // A rejected add must still close the sheet.
  const add = vi.spyOn(browserHomeScreen, "add").mockRejectedValue(new Error("no"));
  const { screen, check, flag } = await showHint("7", 2, "missed");
  expect(flag).toBe("1");
  await sheet.getByRole("button", { name: "Добавить" }).click();
  await expect.element(sheet).not.toBeInTheDocument();
  expect(add).toHaveBeenCalledOnce();

  await screen.unmount();
  await render(<HomeScreenHint accountId="7" active />);
  // The second mount finds the offer recorded and stops before asking the host, so the count stays
  // at one.
  expect(check).toHaveBeenCalledOnce();
});
