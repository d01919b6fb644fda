/*
 * Drags a 900 px card inside a 300 px rail with a real mouse, then clicks it, to tell the two
 * gestures apart.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { dragRailsWithMouse } from "./drag-rails";

test("a mouse drags a rail without opening the card that it holds, and a click still opens it", async () => {
  onTestFinished(dragRailsWithMouse());
  const open = vi.fn();
  const screen = await render(
    <nav style={{ width: 300, overflowX: "auto" }}>
      <button type="button" style={{ width: 900, height: 60 }} onClick={open}>
        Карточка
      </button>
    </nav>,
  );
  const rail = screen.getByRole("navigation");

  // The pointer goes 200 px to the left, so the content follows and scrollLeft grows.
  await userEvent.dragAndDrop(rail, rail, {
    sourcePosition: { x: 250, y: 20 },
    targetPosition: { x: 50, y: 20 },
  });
  expect(rail.element().scrollLeft).toBeGreaterThan(100);
  expect(open).not.toHaveBeenCalled();

  // A new press starts with its own state, so the earlier drag doesn't swallow this click.
  await rail.click();
  expect(open).toHaveBeenCalledOnce();
});
