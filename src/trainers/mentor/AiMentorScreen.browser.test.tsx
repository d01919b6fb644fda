/*
 * Checks in a real browser, on a small screen, that a failed start or analysis is told where the
 * user can see it. Each case opens the screen against a server that answers 500 to everything,
 * presses its button and looks for the alert. Being rendered isn't enough: the alert must also be
 * the topmost thing at its own place.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { signIn } from "../../core/util/testing";
import { AiMentorScreen } from "./AiMentorScreen";

const button = (name: string) => page.getByRole("button", { name });

// Storage is cleared so that a draft or an answer kept by one case can't change how the next one
// opens.
beforeEach(() => {
  localStorage.clear();
  vi.spyOn(window, "fetch").mockImplementation(async () => new Response(null, { status: 500 }));
});

test.each([
  ["a talk that doesn't start", () => button("Начать диалог").click()],
  [
    "a written analysis that fails",
    async () => {
      // The screen opens on the voice tab when there is no draft, so the text field has to be
      // brought up first.
      await page.getByRole("tab", { name: "Текст" }).click();
      await page
        .getByLabelText("Ваша ситуация")
        .fill("На созвонах я молчу, а потом злюсь. ".repeat(9));
      // The sentence repeated nine times makes 324 characters.
      await button("Получить разбор").click();
    },
  ],
])("%s says so in sight, above its button", async (_, begin) => {
  // Read before the resize, because the callback that restores the viewport needs the old size. It
  // runs whether the test passes or fails, so later tests don't inherit the small one.
  const { innerWidth, innerHeight } = window;
  await page.viewport(320, 440);
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  const never = vi.fn();
  await render(
    <AiMentorScreen
      accessToken={signIn("anna")}
      onBack={never}
      onPractice={never}
      onMaterial={never}
    />,
  );
  await begin();
  const notice = page.getByRole("alert");
  await expect.element(notice).toBeVisible();
  // Polled, since the notice may still be scrolling into place.
  await expect
    .poll(() => {
      // `toBeVisible` doesn't tell whether something lies over the notice. This asks what is
      // really drawn 5 pixels inside its lower left corner. Outside the viewport
      // `elementFromPoint` gives null, and `contains(null)` is false, so a notice that is out of
      // sight fails as well.
      const { left, bottom } = notice.element().getBoundingClientRect();
      return notice.element().contains(document.elementFromPoint(left + 5, bottom - 5));
    })
    .toBe(true);
});
