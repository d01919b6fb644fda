import type { Browser, Locator } from "playwright";
import { IS_QUICK } from "./phone.ts";
import { openHome } from "./smoothness.ts";

const KEYS = IS_QUICK ? 3 : 30;
const SENTENCE =
  "Я предлагаю перенести выкладку на вторник, потому что вся команда будет на месте. ";
const ALMOST_FULL = SENTENCE.repeat(80).slice(0, 6000 - KEYS);

/** From a key to the end of the frame that shows it, in milliseconds; the middle one of many. */
async function typeInto(field: Locator): Promise<number> {
  await field.fill(ALMOST_FULL);
  const times = await field.evaluate(async (area: HTMLTextAreaElement, keys) => {
    const taken: number[] = [];
    for (let key = 0; key < keys; key += 1) {
      area.focus();
      const pressedAt = performance.now();
      document.execCommand("insertText", false, "а");
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
      taken.push(performance.now() - pressedAt);
    }
    return taken;
  }, KEYS);
  if ((await field.inputValue()).length < 6000) throw new Error("Some keys missed the field");
  return times.sort((a, b) => a - b)[Math.floor(KEYS / 2)] as number;
}

/** Typing at the end of the longest text that the text coach takes. */
export async function measureTyping(browser: Browser, signInUrl: string) {
  const { page } = await openHome(browser, signInUrl);
  const press = (name: RegExp) => page.getByRole("button", { name }).first().click();
  await page.addLocatorHandler(page.getByRole("button", { name: /^Смотреть/ }), (offer) =>
    offer.click(),
  );
  // The first analysis earns an award and a level, and their news would take the focus.
  const news = page.getByRole("dialog").filter({ hasText: /Новое достижение|Новый уровень/ });
  await page.addLocatorHandler(news.first(), () => page.keyboard.press("Escape"), {
    noWaitAfter: true,
  });
  await press(/^Убеждение/);
  await press(/^Как отвечать/);
  await page.getByRole("dialog").getByText("Текстом").click();
  await press(/^Написать ответ/);
  const answer = await typeInto(page.getByLabel("Ваш первый ответ"));
  await press(/^Получить разбор/);
  await press(/^Текст для репетиции/);
  const rewrite = await typeInto(page.getByLabel("Ваша новая версия"));
  await page.context().close();
  return { answer, rewrite };
}
