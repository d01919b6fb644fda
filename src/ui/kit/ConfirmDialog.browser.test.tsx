/*
 * Checks the dialog in a real browser: where the focus goes, which ways count as a no, what is
 * blocked while busy, and which picture is requested. Most tests start from a shared helper that
 * opens the dialog from a page button and returns locators, callback mocks and an `update` for
 * changing props. The page's key listener and the Telegram stub are global, so they are removed
 * after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { type Locator, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { runTopBackHandler } from "../../core/bridge/back-handlers";
import { ConfirmDialog, type ConfirmDialogProps } from "./ConfirmDialog";

const onPageKey = vi.fn();
afterEach(() => {
  document.removeEventListener("keydown", onPageKey);
  delete window.Telegram;
});

/** The one of this dialog: a dialog before it may still be on its way out. */
function pressShade(dialog: Locator) {
  // The shade is hidden from assistive technology and has no name, so it is found by its place
  // right before the dialog.
  (dialog.element().previousElementSibling as HTMLElement).click();
}

async function renderDialog() {
  const onConfirm = vi.fn();
  const onCancel = vi.fn();
  const page = (props: Partial<ConfirmDialogProps>) => (
    <>
      <button type="button">Удалить запись</button>
      <ConfirmDialog
        open
        tone="danger"
        title="Удалить запись?"
        confirmLabel="Удалить"
        cancelLabel="Оставить"
        onConfirm={onConfirm}
        onCancel={onCancel}
        {...props}
      >
        Послушать себя уже не получится.
      </ConfirmDialog>
    </>
  );
  // Rendered closed first, so that the page button is clicked and there is an earlier place for
  // the focus to return to.
  const screen = await render(page({ open: false }));
  await screen.getByRole("button").click();
  await screen.rerender(page({}));
  // `exact` is needed because "Удалить" is also the beginning of the page button's "Удалить
  // запись".
  return {
    screen,
    onConfirm,
    onCancel,
    update: (props: Partial<ConfirmDialogProps>) => screen.rerender(page(props)),
    dialog: screen.getByRole("alertdialog", { name: "Удалить запись?" }),
    confirm: screen.getByRole("button", { name: "Удалить", exact: true }),
    safe: screen.getByRole("button", { name: "Оставить" }),
  };
}

test("the safe answer has the focus, Tab stays inside, and the focus returns in the end", async () => {
  const { screen, dialog, confirm, safe, update } = await renderDialog();
  await expect.element(dialog).toHaveAccessibleDescription("Послушать себя уже не получится.");
  await expect.element(safe).toHaveFocus();
  // The safe button is the last in the dialog, so Tab has to wrap round to the confirm button.
  await userEvent.keyboard("{Tab}");
  await expect.element(confirm).toHaveFocus();
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}");
  await expect.element(safe).toHaveFocus();

  await update({ open: false });
  await expect.element(screen.getByRole("button", { name: "Удалить запись" })).toHaveFocus();
});

test("Escape, the shade and the back button all mean no, and the page hears no Escape", async () => {
  window.Telegram = {
    WebApp: { initData: "user=1", BackButton: { onClick() {} }, isVersionAtLeast: () => true },
  };
  // The listener sits on the document, above the body that holds the dialog, so it would hear any
  // Escape the dialog lets through.
  document.addEventListener("keydown", onPageKey);
  const { dialog, onCancel, onConfirm } = await renderDialog();

  await userEvent.keyboard("{Escape}");
  expect(onCancel).toHaveBeenCalledTimes(1);
  expect(onPageKey).not.toHaveBeenCalled();
  pressShade(dialog);
  expect(onCancel).toHaveBeenCalledTimes(2);
  runTopBackHandler();
  expect(onCancel).toHaveBeenCalledTimes(3);
  expect(onConfirm).not.toHaveBeenCalled();
});

test("what is under way can't be called off; after a failure the safe answer has the focus again", async () => {
  const { confirm, safe, dialog, onConfirm, onCancel, update } = await renderDialog();
  await confirm.click();
  expect(onConfirm).toHaveBeenCalledOnce();

  await update({ busy: true });
  await expect.element(confirm).toBeDisabled();
  await expect.element(confirm).toHaveAttribute("aria-busy", "true");
  await expect.element(dialog).toHaveFocus();
  document.addEventListener("keydown", onPageKey);
  await userEvent.keyboard("{Escape}");
  expect(onPageKey).not.toHaveBeenCalled();
  // Both buttons are disabled now, so Tab finds no other stop and the focus must stay on the
  // dialog.
  await userEvent.keyboard("{Tab}{Escape}");
  await expect.element(dialog).toHaveFocus();
  pressShade(dialog);
  expect(onCancel).not.toHaveBeenCalled();

  // With the focus dropped on purpose, only the dialog's own effect can bring it to the safe
  // button.
  (document.activeElement as HTMLElement).blur();
  await update({ busy: false });
  await expect.element(safe).toHaveFocus();
});

// The last row shows that an explicit `art` wins over the picture of the tone.
test.each([
  [{ tone: "danger" }, "/ui-kit/dialog-delete.webp"],
  [{ tone: "normal" }, "/ui-kit/dialog-microphone-off.webp"],
  [{ tone: "danger", art: "exit" }, "/ui-kit/dialog-exit.webp"],
] as const)("%j asks for its picture", async (props, src) => {
  const { update } = await renderDialog();
  await update(props);
  // Resource timing lists requests by absolute address, so the path is resolved first.
  const address = new URL(src, location.href).href;
  await vi.waitFor(() => expect(performance.getEntriesByName(address)).not.toHaveLength(0));
});
