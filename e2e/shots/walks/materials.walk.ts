/*
 * Opens the library's kinds of material: article, film, podcast, PDF and picture cards, along with
 * an empty search and the classic preset. Materials are found through the search box, and reading
 * mode starts from the PDF that the state before left open.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/** Hearts are named after what a press does. */
const fixedNames = [/избранное$/i, /избранного$/];

/**
 * Opens the first hit, so the title must be distinct enough to put the wanted material on top; the
 * text then proves the right one opened. Filling replaces an earlier search, even the fruitless
 * one.
 */
async function openMaterial(app: App, title: string, text: string | RegExp) {
  await app.closeSheets();
  await app.page.getByRole("searchbox").fill(title);
  await app.page.getByRole("listitem").getByRole("button").first().click();
  await app.see(text);
}

async function openLibrary(app: App) {
  await app.asAnna();
  await app.tab("Материалы", "Подобрано по вашим разборам");
}

walk(
  "materials",
  { fixedNames },
  {
    materials: { reach: openLibrary, main: null },
    "materials-nothing": {
      async reach(app) {
        await app.page.getByRole("searchbox").fill("водолаз");
        await app.see("Ничего не нашли");
      },
      main: null,
    },
    "materials-article": (app) => openMaterial(app, "Доклад завтра в десять", "Павел закрывает"),
    "materials-film": (app) => openMaterial(app, "Как стоять, когда на вас смотрят", "Посмотреть"),
    "materials-podcast": (app) => openMaterial(app, "Как молчит переводчик", "В выпуске"),
    "materials-pdf": (app) =>
      openMaterial(app, "Разговор о зарплате на одной странице", "2 из 2 стр."),
    "materials-reading": {
      async reach(app) {
        await app.press("Режим чтения", "1 / 2");
        // The page counter alone doesn't show that the canvas has been painted, so its class is
        // awaited too.
        await app.page.locator(".sv-reading canvas.is-drawn").waitFor();
      },
      main: null,
    },
    "materials-picture": {
      async reach(app) {
        await openMaterial(app, "Три карточки для трудного", "По одной карточке");
        await app.press("Открыть фото", "1 / 3");
      },
      main: null,
    },
  },
);

walk(
  "materials-classic",
  { preset: "classic", fixedNames },
  {
    "materials-lightbox": {
      async reach(app) {
        // Matches any text, as this walk needs nothing particular from the classic home.
        await app.asAnna(/./);
        await app.tab("Материалы", "Чек-лист");
        await openMaterial(app, "Три карточки для трудного", "По одной карточке");
        await app.press("Открыть фото", "1 / 3");
      },
      main: null,
    },
  },
);
