/*
 * Renders a small screen in a browser with a fake messenger button, and checks whether the action
 * sits there or in the page. The fake remembers what it was last told, so the tests read its
 * fields and call `press` themselves.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { MessengerMainButtonParams } from "../../core/host/platform";
import { Sheet } from "../../ui/sheet/Sheet";
import { type MainButtonAction, useMainAction } from "./use-main-button";

/**
 * With `shows` false the parameters are accepted but the button stays invisible, which is the case
 * the hook has to notice by waiting.
 */
function installMainButton({ shows = true } = {}) {
  const button = {
    isVisible: false,
    isActive: false,
    press() {},
    onClick(listener: () => void) {
      button.press = listener;
    },
    setParams({ is_active }: MessengerMainButtonParams) {
      button.isVisible = shows;
      button.isActive = is_active === true;
    },
    // Activates the button as the messenger does, so a hook that set its parameters before this
    // call would leave a disabled action active.
    hideProgress() {
      button.isActive = true;
    },
    hide() {
      button.isVisible = false;
    },
  };
  vi.stubGlobal("Telegram", { WebApp: { MainButton: button } });
  return button;
}

function Screen({
  hasSheet = false,
  ...action
}: Partial<MainButtonAction> & { hasSheet?: boolean }) {
  return (
    <>
      {useMainAction("telegram", { text: "Дальше", onClick() {}, ...action })}
      <Sheet open={hasSheet} title="Вопрос" onClose={() => {}} />
    </>
  );
}

const ownButton = page.getByRole("button", { name: "Дальше" });

test("the messenger's button follows the action, and gives way to a sheet", async () => {
  const button = installMainButton();
  const onClick = vi.fn();
  const screen = await render(<Screen onClick={onClick} disabled />);
  // This press on a disabled action must not count: the single call expected at the end belongs to
  // the later press.
  button.press();
  expect(button).toMatchObject({ isVisible: true, isActive: false });

  await screen.rerender(<Screen onClick={onClick} hasSheet />);
  // Polled, because the sheet is noticed through a mutation observer and not within the render.
  await expect.poll(() => button.isVisible).toBe(false);
  await screen.rerender(<Screen onClick={onClick} />);
  await expect.poll(() => button.isVisible).toBe(true);
  button.press();
  expect(onClick).toHaveBeenCalledOnce();
  expect(ownButton.query()).toBeNull();
});

test("where the messenger never shows its button, the page shows its own", async () => {
  installMainButton({ shows: false });
  await render(<Screen />);
  await expect.element(ownButton).toBeVisible();
});
