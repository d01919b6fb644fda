/*
 * Renders the whole kit page and fails if a visible control has no accessible name, so each
 * section put on the page is covered too.
 */
import "../../ui/tokens.css";
import "../../ui/base.css";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { KitPage } from "./KitPage";

test("every control has a name for those who listen to the screen", async () => {
  // Requests never settle, so the test needs no server.
  vi.spyOn(window, "fetch").mockReturnValue(new Promise(() => {}));
  const { container } = await render(<KitPage />);
  const controls = container.querySelectorAll(
    "button, a[href], input, select, textarea, [role=button], [role=slider], [role=progressbar]",
  );
  // Guards against an empty page passing.
  expect(controls.length).toBeGreaterThan(100);
  const nameless = [...controls].filter((control) => {
    if (!control.checkVisibility() || control.closest("[aria-hidden=true], [inert]")) return false;
    // The matcher throws on failure; this turns it into a filter.
    try {
      expect(control).toHaveAccessibleName();
      return false;
    } catch {
      return true;
    }
  });
  expect(nameless.map((control) => control.outerHTML.slice(0, 200))).toEqual([]);
});
