/*
 * Makes sure that a full-screen request goes out only from version 8 on, and that a throwing
 * messenger counts as not asked.
 */
import { expect, test, vi } from "vitest";
import { requestTelegramFullscreen } from "./fullscreen";

test("only a messenger that can fill the screen is asked to", () => {
  const requestFullscreen = vi.fn();
  const messenger = (newest: number) => ({
    requestFullscreen,
    // Compared as plain numbers: "8.0" becomes 8, so 7.9 falls short.
    isVersionAtLeast: (version: string) => newest >= Number(version),
  });

  expect(requestTelegramFullscreen(undefined)).toBe(false);
  expect(requestTelegramFullscreen(messenger(7.9))).toBe(false);
  expect(requestFullscreen).not.toHaveBeenCalled();
  expect(requestTelegramFullscreen(messenger(8))).toBe(true);

  requestFullscreen.mockImplementation(() => {
    throw new Error("already full");
  });
  expect(requestTelegramFullscreen(messenger(8))).toBe(false);
});
