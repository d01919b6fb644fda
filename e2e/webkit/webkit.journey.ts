/*
 * Drives Debian's WebKit as a phone against the test server: one long journey from sign-in by mail
 * through a recording to the card that is shared, then a short test for each entry of
 * MAIN_SCREENS. Every test takes the `phone` fixture, which opens a browser of its own on the
 * server's page and closes it afterwards. Each step starts from the screen that the one before it
 * left, so their order matters.
 */
import { writeFile } from "node:fs/promises";
import { findWebKit } from "../../scripts/webkit.ts";
import { test as base, expect } from "../journey.ts";
import { PATIENTLY, Phone } from "./phone.ts";
import { MAIN_SCREENS } from "./screens.ts";

const binary = findWebKit();

const test = base.extend<{ phone: Phone }>({
  phone: async ({ server }, use, info) => {
    const phone = new Phone();
    try {
      await phone.open(binary ?? "");
      await phone.goto(server.url);
      await phone.run(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
      await use(phone);
      // Once `use` returns, `info` holds the errors of the test itself. The picture needs a living
      // browser, so it is taken before `finally` closes it.
      if (info.errors.length > 0) {
        await writeFile(info.outputPath("last.png"), await phone.screenshot());
      }
    } finally {
      phone.close();
    }
  },
});

test.skip(!binary, "Debian's WebKit is not installed");
test.describe.configure({ timeout: 480_000 });

test("in WebKit, a person gets from the door through a recording to its result", async ({
  phone,
  server,
}) => {
  await server.addAccount({ name: "Анна", onboarded: true, email: "anna@example.com" });
  await phone.press("Войти по почте");
  await phone.press("Почта");
  await phone.type("anna@example.com");
  await phone.press("Прислать ссылку");
  await phone.see("Проверьте почту");
  await phone.expectSound();

  // The link differs from the door's address only behind the "#", which loads no page.
  await phone.goto("about:blank");
  await phone.goto((await server.readMail())[0].link);
  await phone.press("Экспромт");
  await phone.see("Выпало: ");

  // The scene passes by itself, so the page looks at it, however slow the test is.
  await phone.run(() => {
    // Writing to the dataset changes neither a class nor a child, so it doesn't wake the observer
    // again. The last position stays there after the scene has gone.
    new MutationObserver(() => {
      const picture = document.querySelector(".sv-intro img");
      if (picture) document.body.dataset.pictureTop = String(picture.getBoundingClientRect().top);
    }).observe(document.body, { subtree: true, childList: true, attributeFilter: ["class"] });
  });
  await phone.press("Начать · 1 минута");
  await phone.see("Идёт запись");
  const pictureTop = await phone.run(() => document.body.dataset.pictureTop);
  expect(Number(pictureTop), "the scene's picture begins on the screen").toBeGreaterThanOrEqual(0);

  // At 0:12 the poll goes on, at 0:13 it ends; 0:59 is the last time that matches.
  const readClock = () => phone.run(() => document.querySelector("[role=timer]")?.textContent);
  // A take of under ten seconds is not analysed, and the recorder begins after the clock.
  await expect.poll(readClock, PATIENTLY).toMatch(/0:(?:1[3-9]|[2-5]\d)/);
  await phone.press("Готово");
  await phone.see("Главная точка роста");
  await phone.expectSound();

  await phone.press("Поделиться");
  // Goes to the page as source text, so it can't use anything from this module. A picture that is
  // still loading has a natural width of 0 and keeps the poll waiting.
  const hasCard = () =>
    [...document.querySelectorAll<HTMLImageElement>("[role=dialog] img")].some(
      (card) => card.naturalWidth > 500,
    );
  await expect.poll(() => phone.run(hasCard), PATIENTLY).toBe(true);
  await phone.expectSound();
});

for (const { presses, shows, isNew } of MAIN_SCREENS) {
  test(`in WebKit, ${presses.join(" → ")} opens`, async ({ phone, server }) => {
    const { signInUrl } = await server.addAccount({ name: "Анна", onboarded: !isNew });
    await phone.goto("about:blank");
    await phone.goto(signInUrl);
    for (const name of presses) await phone.press(name);
    await phone.see(shows);
    await phone.expectSound();
  });
}
