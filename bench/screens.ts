import type { Browser, Page } from "playwright";
import { IS_QUICK, type PhonePage, pause } from "./phone.ts";
import { openHome, tab } from "./smoothness.ts";
import { measureVisits } from "./starts.ts";

interface Screen {
  name: string;
  /** The tab that leads there, when it isn't home. */
  from?: string;
  /** What is pressed, and then what people come for. Both are selectors. */
  press: string;
  main: string;
}

const ROUND = ".sv-entry__action button:not(:disabled)";
const PRIMARY = ".sv-button-primary:not([data-tab] *)";

const trainer = (name: string, key: string, main = ROUND): Screen => ({
  name,
  press: `[data-tab=home] [data-trainer=${key}]`,
  main,
});
const tabOf = (name: string, key: string, main: string): Screen => ({
  name,
  press: `.bottom-nav button:has-text("${name}")`,
  main: `[data-tab=${key}] ${main}`,
});
const ofPractice = (name: string, main = PRIMARY): Screen => ({
  name,
  from: "Практика",
  press: `[data-tab=practice_hub] button:has-text("${name}")`,
  main,
});

/** Every trainer and tab, as a press on home leads there. The button of a round counts while its reels turn. */
const SCREENS: Screen[] = [
  trainer("Дикция", "tongue"),
  trainer("Экспромт", "trainer"),
  trainer("Самопрезентация", "diagnosis"),
  trainer("Убеждение", "situation"),
  trainer("Выступление", "speech"),
  trainer("Пересказ", "retell"),
  trainer("Голос и дыхание", "voice_warmup"),
  trainer("Словарный запас", "erudition"),
  tabOf("Практика", "practice_hub", "[data-trainer]"),
  tabOf("Курсы", "courses", ":is(.sv-continue, .sv-catalog__cards button)"),
  tabOf("Материалы", "knowledge", ".sv-materials__open"),
  tabOf("Профиль", "profile", ".sv-profile button"),
  ofPractice("Влияние и Отношения", ".sv-talk"),
  ofPractice("AI-наставник"),
  ofPractice("Живая речь"),
];

/** So long somebody looks at home before the first press. */
const LOOK_MS = 3000;

/** What leads into it, on home or on its tab. */
async function findWay(page: Page, { from, press }: Screen) {
  if (from) await tab(page, from).click();
  return page.locator(press).first();
}

/** From wherever it is: a trainer may lie over a tab, and that over another. */
async function returnHome(page: Page) {
  const bar = page.locator(
    ":is(.app-header, .sv-frame-bar, [data-header-bar], .sv-mentor-head__bar)",
  );
  const back = bar.getByRole("button", { name: /^(Назад|Закрыть)/ }).last();
  const home = tab(page, "Главная");
  const isAway = async () =>
    !(await home.isVisible()) || (await page.locator(".sv-frame-layer").count()) > 0;
  // The button may leave with its screen before it is pressed again.
  for (let time = 0; time < 20 && (await isAway()); time += 1) {
    await back.click({ timeout: 1000 }).catch(() => {});
  }
  await home.click();
  await page.locator("[data-tab=home]").waitFor();
}

/** Milliseconds from the press until the main button can be seen and pressed. */
async function timeToMain({ page }: PhonePage, screen: Screen): Promise<number> {
  const button = await findWay(page, screen);
  await button.scrollIntoViewIfNeeded();
  await pause(page, 1000);
  const opened = await page.evaluateHandle((main) => {
    const pressed = new Promise<number>((resolve) => {
      const note = ({ timeStamp }: Event) => resolve(timeStamp);
      addEventListener("click", note, { capture: true, once: true });
    });
    // In an object, so that nobody waits for it yet.
    return { time: pressed.then(async (at) => (await whenPressable(main)) - at) };
  }, screen.main);
  await button.tap();
  return opened.evaluate(({ time }) => time);
}

interface Opening {
  name: string;
  /** As often as the bare page's first visit fits in. */
  first: number;
  later: number;
}

/** Opens each of them for the first time and once more, on a phone that has only seen home. */
async function openFromHome(browser: Browser, signInUrl: string, screens: Screen[]) {
  const phone = await openHome(browser, signInUrl, { slowNetwork: true });
  const { page } = phone;
  const openings: Opening[] = [];
  await pause(page, LOOK_MS);
  for (const screen of screens) {
    const first = await timeToMain(phone, screen);
    await returnHome(page);
    openings.push({ name: screen.name, first, later: await timeToMain(phone, screen) });
    await returnHome(page);
  }
  await page.context().close();
  return openings;
}

/** All of them, next to a bare page in the same run. */
export async function measureScreens(
  browser: Browser,
  bareUrl: string,
  addMember: () => Promise<string>,
): Promise<Opening[]> {
  const bare = await measureVisits(browser, { url: bareUrl, wanted: "h1" });
  const openings: Opening[] = [];
  // One phone for all is quick, but it has time to fetch the later ones ahead.
  for (const screens of IS_QUICK ? [SCREENS] : SCREENS.map((screen) => [screen])) {
    openings.push(...(await openFromHome(browser, await addMember(), screens)));
  }
  return openings.map(({ name, first, later }) => ({
    name,
    first: first / bare.first.usable,
    later: later / bare.first.usable,
  }));
}

/** Into every trainer and tab, and back. */
export async function goRound(page: Page) {
  for (const screen of SCREENS) {
    await (await findWay(page, screen)).click();
    await page.locator(screen.main).first().waitFor();
    await returnHome(page);
  }
}
