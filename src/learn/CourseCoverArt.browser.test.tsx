/*
 * Checks the cover's fallback letter and recovery in a real browser, and the rule for wide
 * pictures on bare numbers.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { CourseCoverArt, isWide } from "./CourseCoverArt";

const PICTURE = "data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>";

// The title starts with a space to show that it is trimmed before the first letter is taken.
test("a picture that doesn't come leaves the title's first letter, until there is another", async () => {
  const screen = await render(<CourseCoverArt src="data:image/png,no" title=" Голос" />);
  await expect.element(screen.getByText("Г")).toHaveClass("course-stack-art--fallback");
  await screen.rerender(<CourseCoverArt src={PICTURE} title=" Голос" />);
  await expect.element(screen.getByRole("presentation")).toHaveAttribute("data-loaded");
});

// The first picture would be about 171 wide at the box's height, so 44% is cut. The second loses
// exactly 12%, which is still allowed, and a height of 0 is never wide.
test.each([
  [1600, 900, 96, true],
  [100, 88, 88, false],
  [100, 0, 88, false],
])("%i × %i in a box of %i", (naturalWidth, naturalHeight, box, wide) => {
  const sizes = { naturalWidth, naturalHeight, clientWidth: box, clientHeight: box };
  expect(isWide(sizes)).toBe(wide);
});
