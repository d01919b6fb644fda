import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { AfterPaint } from "./AfterPaint";

test("what has time comes after a frame without it", async () => {
  const frames = new Set<string | undefined>();
  const look = () => {
    const text = document.querySelector("article")?.textContent;
    frames.add(text);
    if (text !== "Сейчас, потом") requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
  const screen = await render(
    <article>
      Сейчас<AfterPaint>, потом</AfterPaint>
    </article>,
  );
  await expect.element(screen.getByText("Сейчас, потом")).toBeVisible();
  expect(frames).toContain("Сейчас");
});
