/*
 * Shows the level path in its current and first forms, then the ceremony for new levels. The
 * ceremonies are put into the server's answer on its way to the page, so no levels have to be
 * earned.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const entry = async (app: App) => {
  await app.asAnna();
  // The reels turn once by themselves.
  await app.press("Экспромт", "Выпало: ");
  await app.button(/Путь уровней$/).waitFor();
};
/** On a short screen the challenge's button lies further down. */
const path = { reach: (app: App) => app.sheet(/Путь уровней$/), main: null };
const pathEnd = (app: App) => app.page.getByText("Как считаем").click();

const FIXED_NAMES = [/Путь уровней$/];

walk("levels", { fixedNames: FIXED_NAMES }, { entry, path, "path-end": pathEnd });
walk(
  "levels-first-path",
  { fixedNames: FIXED_NAMES, flags: { level_path_v2: false, level_challenges_v1: false } },
  { entry, path, "path-end": pathEnd },
);

const celebrate = (ceremonies: object[]) => ({
  movesOn: true,
  reach: (app: App) => openWith(app, ceremonies),
});

async function openWith(app: App, ceremonies: object[]) {
  // Signing in needs a running clock; it is held again once the title is up.
  await app.page.clock.resume();
  await app.page.route("**/v1/me/trainer-levels", async (route) => {
    // The real answer is kept and only its ceremonies are replaced. The route must exist before
    // the sign-in that loads it.
    const answer = await (await route.fetch()).json();
    await route.fulfill({ json: { ...answer, ceremonies } });
  });
  await app.asAnna(/^Новы(й|е) уров/);
  await app.holdTime();
}

walk(
  "level-ceremony",
  {},
  {
    one: celebrate([{ trainer: "diagnosis", title: "Самопрезентация", level: 4 }]),
    many: celebrate([
      { trainer: "diagnosis", title: "Самопрезентация", level: 4, levels: [2, 3] },
      { trainer: "erudition", title: "Словарный запас", level: 3, levels: [2] },
    ]),
  },
);
