/*
 * A whole impromptu loop, with a second try and the way back home, is done with Tab, Shift+Tab and
 * Enter. Each step goes through press, which walks the focus to its target, while watchFocus runs
 * in the page from the first screen on and notes where the focus was lost. The list of losses is
 * read at the very end and has to be empty.
 */
import type { Locator, Page } from "@playwright/test";
import { hearing } from "./fake-voice.ts";
import { awardOf, expect, test } from "./journey.ts";

test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

/** Runs in the page. The app has the frame after a change to find the focus a new place. */
function watchFocus() {
  const falls: string[] = [];
  let framesOnBody = 0;
  let last = "";
  function look() {
    framesOnBody = document.activeElement === document.body ? framesOnBody + 1 : 0;
    // Only the third frame in a row on the body counts, and it counts once: two frames are
    // forgiven, and a loss of fifty frames still adds one entry.
    if (framesOnBody === 3) falls.push(`after ${last}`);
    if (framesOnBody === 0) last = document.activeElement?.outerHTML.slice(0, 200) ?? "";
    requestAnimationFrame(look);
  }
  look();
  // Still empty when it is returned. The caller holds it by a handle, so later entries are seen
  // too.
  return falls;
}

/** Tabs to it, in the direction where it lies, and presses Enter. */
async function press(page: Page, target: Locator) {
  await expect(target).toBeEnabled();
  // The limit turns a focus trap, or a target that Tab never reaches, into an error instead of an
  // endless loop.
  for (let stops = 0; stops < 60; stops++) {
    const key = await target.evaluate((element) => {
      const focused = document.activeElement ?? document.body;
      if (focused === element) return "Enter";
      // A target later in the document has this bit set. From the body, which contains the target,
      // the answer is 16 + 4 = 20, and 20 & 4 is 4, so the walk starts with Tab.
      const isAhead = focused.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING;
      return isAhead ? "Tab" : "Shift+Tab";
    });
    // Checked before Enter, since the press may take the target away.
    if (key === "Enter") await expect(target).toHaveCSS("outline-style", "solid");
    await page.keyboard.press(key);
    if (key === "Enter") return;
  }
  throw new Error(`Tab doesn't lead to ${target}`);
}

test("the main loop is done by keyboard alone, and the focus never falls to the body", async ({
  page,
  server,
}) => {
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  const inDialog = (name: string) => page.getByRole("dialog").getByRole("button", { name });
  async function speak() {
    await expect(page.getByText("Идёт запись")).toBeVisible();
    await page.clock.fastForward(12_000);
    await press(page, button("Готово"));
  }
  await server.steerTakes({ queuedMs: 1000, scores: { specificity: 40 } });
  await server.steerTakes({ queuedMs: 1000, scores: { specificity: 80 } });
  // Pressing a key on the award's locator would focus it first; the bare keyboard leaves the focus
  // to the app.
  await page.addLocatorHandler(awardOf(page), () => page.keyboard.press("Escape"));
  await page.clock.install();
  await page.goto("/local/sign-in");
  await expect(page.locator("main :is(h1, h2):focus")).toBeVisible();
  // Starts after the page has loaded and a heading has the focus. Before goto it would be lost
  // with the old document, and without the wait the first frames on the body could count as a
  // loss.
  const falls = await page.evaluateHandle(watchFocus);

  await press(page, button(/^Экспромт\./));
  await press(page, button("Начать · 1 минута"));
  await press(page, button("Пропустить"));
  await speak();
  await expect(page.getByText("Главная точка роста")).toBeVisible();

  await press(page, button(/^Ещё раз/));
  await press(page, inDialog("Хороший пример"));
  await speak();
  await expect(page.getByRole("region", { name: "Сравнение попыток" })).toBeVisible();

  await press(page, button("Выйти"));
  await press(page, inDialog("Выйти"));
  await expect(button("На главную").or(button("Назад")).first()).toBeVisible();
  // Leaving may end at either of two buttons; "Назад" is pressed only where the way home isn't
  // offered yet.
  if (!(await button("На главную").isVisible())) await press(page, button("Назад"));
  await press(page, button("На главную"));

  await press(page, page.locator(".bottom-nav").getByRole("button", { name: "Курсы" }));
  await expect(page.locator("[data-tab=courses] :is(h1, h2):focus")).toBeVisible();
  expect(await falls.jsonValue()).toEqual([]);
});
