/*
 * Takes one opener through the conditions in turn: offered with nobody listening, offered and
 * heard, withdrawn, and offered again after the listener left. The switches and openers belong to
 * the module, so each step builds on the one before.
 */
import { expect, test, vi } from "vitest";
import { onDialogsLaunchRequest, openDialogs, setDialogsAvailability } from "./dialogs";

test("the talks open only when they are offered and the root listens", () => {
  const open = vi.fn();
  setDialogsAvailability({ dialogs: true });
  expect(openDialogs("practice_hub")).toBe(false);

  const stop = onDialogsLaunchRequest(open);
  expect(openDialogs("practice_hub")).toBe(true);
  expect(open).toHaveBeenCalledExactlyOnceWith("practice_hub");

  // `hybrid` alone doesn't open the talks, even with a listener there.
  setDialogsAvailability({ dialogs: false, hybrid: true });
  expect(openDialogs("practice_hub")).toBe(false);
  setDialogsAvailability({ dialogs: true });
  stop();
  expect(openDialogs("practice_hub")).toBe(false);
});
