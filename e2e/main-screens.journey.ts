/*
 * Walks one signed-in page through the entries of MAIN_SCREENS, once for each pair of preset and
 * host. Each entry starts from the home tab, presses its way in, looks for the screen's words,
 * then goes back and checks that they are gone and the right tab is current. Errors are gathered
 * during the walk and judged once at its end.
 */
import type { Page } from "@playwright/test";
import type { MessengerStandin } from "../standins/messenger/bridge.ts";
import { expect, listErrors, test } from "./journey.ts";
import { App, type Host } from "./shots/app.ts";
import { MAIN_SCREENS } from "./webkit/screens.ts";

/**
 * "Главная" is left out: it is where each walk starts, and where going back from any other screen
 * must end.
 */
const TABS = ["Курсы", "Практика", "Материалы", "Профиль"];

const nav = (page: Page) => page.locator(".bottom-nav");

async function press(page: Page, name: string) {
  // A tab is looked for in the bottom bar only, as a button on the page may bear the same word.
  const isTab = name === "Главная" || TABS.includes(name);
  // Spaces become \s, which also fits a no-break space: "Моя практика" turns into ^Моя\sпрактика.
  // Other characters go into the pattern as they are, so a name must not hold any with a meaning
  // of its own there.
  const start = new RegExp(`^${name.replaceAll(" ", "\\s")}`);
  const control = (isTab ? nav(page) : page).getByRole("button", { name: start });
  await control.filter({ visible: true }).first().click();
}

/** By the host's own way where it offers one. */
async function goBack(page: Page) {
  // False means that nothing was pressed: either no host stands in, as in a browser, or the
  // messenger shows no back button just now. The page's own button is used then.
  const hasHostBack = await page.evaluate(() => {
    const standin = window.sanvelStandin;
    if (standin?.host === "messenger" && !(standin as MessengerStandin).state.backVisible)
      return false;
    standin?.pressBack();
    return standin !== undefined;
  });
  if (hasHostBack) return;
  const ways = page.getByRole("button", { name: /^(Назад|Закрыть|Выйти)/ });
  await ways.filter({ visible: true }).last().click();
}

for (const preset of ["newest", "classic"] as const) {
  for (const host of ["browser", "messenger", "shell"] satisfies Host[]) {
    test(`every main screen opens and leads back: ${preset}, ${host}`, async ({ page, server }) => {
      const errors = listErrors(page);
      await server.reset(preset);
      await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
      await new App(page, server, host).asNewMember("Слово дня");

      // Words are looked for as they are drawn: what other tabs hold is hidden.
      const body = page.locator("body");
      const asDrawn = { useInnerText: true, ignoreCase: true };
      // The default fills in for a missing classic only. An explicit null stays, and leaves the
      // screen out in that preset.
      for (const { presses, shows, classic = shows, comesFrom, ...only } of MAIN_SCREENS) {
        const words = preset === "classic" ? classic : shows;
        if (only.isNew || words === null || (only.notInShell && host === "shell")) continue;
        await test.step(presses.join(" → "), async () => {
          await press(page, "Главная");
          for (const name of presses) await press(page, name);
          await expect(body).toContainText(words, asDrawn);
          const [first = "", ...further] = presses;
          const isTab = TABS.includes(first);
          // A bare tab has nothing to go back from. This ends the step, and the loop goes on.
          if (isTab && further.length === 0) return;

          await goBack(page);
          await expect(body).not.toContainText(words, asDrawn);
          // In the newest look such a screen opens from another one, so the first step back lands
          // there and a second is needed.
          if (comesFrom && preset === "newest") {
            await expect(body).toContainText(comesFrom, asDrawn);
            await goBack(page);
          }
          const current = nav(page).locator("[aria-current=page]");
          await expect(current).toHaveText(isTab ? first : "Главная");
          // A dialog left open would cover the next entry's first press.
          await expect(page.locator("[aria-modal=true]")).toHaveCount(0);
        });
      }
      expect(errors).toEqual([]);
    });
  }
}
