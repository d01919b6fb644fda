/*
 * Drives the picture dialog in a browser with synthetic touches and keys, and watches its label
 * and its close callback. `Pictures` plays the caller that keeps the index, so a step shows up as
 * a new label, while `drag` plays one whole touch on the stage. The waits of 400 ms outlast the
 * closing flight of 320 ms, so a late or second call would be noticed.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { ImageReveal } from "./ImageReveal";

const PICTURES = ["1", "2", "3"].map(
  (name) => `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" id="${name}"/>`,
);

function Pictures({ count, onClose }: { count: number; onClose: () => void }) {
  // Starts at the last picture, so that one step onward has to wrap round to the first.
  const [index, setIndex] = useState(count - 1);
  const urls = PICTURES.slice(0, count);
  return <ImageReveal urls={urls} index={index} onIndex={setIndex} onClose={onClose} />;
}

const openPictures = (count: number, onClose = vi.fn()) =>
  render(<Pictures count={count} onClose={onClose} />);

/** One finger that goes so far from the middle of the picture. */
function drag(dx: number, dy: number) {
  const stage = document.querySelector(".sv-reveal__stage") as HTMLElement;
  // React hears these events above the stage, so they must bubble; the shared pointer id makes the
  // three of them one finger.
  const tell = (type: string, x: number, y: number) =>
    stage.dispatchEvent(
      new PointerEvent(type, { bubbles: true, pointerId: 7, clientX: 200 + x, clientY: 200 + y }),
    );
  tell("pointerdown", 0, 0);
  tell("pointermove", dx, dy);
  tell("pointerup", dx, dy);
}

test("a swipe leads from the last picture to the first, and the keys lead back", async () => {
  const screen = await openPictures(3);
  await expect.element(screen.getByRole("dialog", { name: "Фото 3 из 3" })).toBeVisible();
  drag(-60, 10);
  await expect.element(screen.getByRole("dialog", { name: "Фото 1 из 3" })).toBeVisible();
  await userEvent.keyboard("{ArrowLeft}");
  await expect.element(screen.getByRole("dialog", { name: "Фото 3 из 3" })).toBeVisible();
});

test("a picture that is pulled down closes once; a swipe aside doesn't close it", async () => {
  const onClose = vi.fn();
  const screen = await openPictures(1, onClose);
  expect(screen.getByRole("button", { name: "Следующее фото" }).elements()).toHaveLength(0);
  // Goes down by 100 px but aside by 120, so it must not count as a pull that closes.
  drag(120, 100);
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(onClose).not.toHaveBeenCalled();

  drag(10, 100);
  // Asks to close again right after the pull, which must not bring a second call.
  await userEvent.keyboard("{Escape}");
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled());
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(onClose).toHaveBeenCalledOnce();
});
