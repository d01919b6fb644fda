/*
 * Shows the practice tab section by section and its sheets, for Anna, a new member, offline, and
 * in the classic, radar and shell variants. A walk loads the tab once in its first state; later
 * ones scroll to a text or open a sheet on that same page. Routes that change or cut off answers
 * are set inside the state that needs them and stay in force afterwards.
 */
import type { App, Name } from "../app.ts";
import { walk } from "../walk.ts";

const LEAD = "Короткие тренажёры";

/** Closes what is open, and brings a text to the top of the screen. */
const scrollTo = (text: Name) => async (app: App) => {
  await app.closeSheets();
  // The search stays inside the hub and takes the first match, as a text may occur more than once.
  const target = app.page.locator(".sv-hub").getByText(text).first();
  await target.evaluate((element) => element.scrollIntoView());
  // scrollIntoView puts the text at the very top edge; going back 40 pixels leaves some room above
  // it.
  await app.page.locator(".app-surface").evaluate((surface) => surface.scrollBy(0, -40));
};
/**
 * Wraps a state with `main: null`, for screens scrolled to a section and not to a main button.
 */
const part = (reach: (app: App) => Promise<unknown>) => ({ reach, main: null });

async function openAsAnna(app: App) {
  await app.asAnna();
  // The average score is awaited, which a member without practice wouldn't have; new members wait
  // for LEAD instead.
  await app.tab("Практика", "Средний балл");
  await app.closeSheets();
}

const fixedNames = [/^Эта неделя/, /^Все достижения/, /Уровень \d/, /Рекомендуем$/];

walk(
  "practice",
  // Nobody in the league earns points any more, so its card stays as it is.
  { fixedNames, time: "21:00" },
  {
    practice: part(openAsAnna),
    "practice-last-tiles": part(scrollTo("Словарный запас")),
    "practice-awards": part(scrollTo("Почти ваши")),
    "practice-skills": part(scrollTo("Навыки за 30 дней")),
    "practice-history": part(scrollTo(/^История$/)),
    "sheet-week": (app) => app.sheet(/Открыть неделю$/),
    "sheet-skill": (app) => app.sheet(/^Структура: /),
    "sheet-diction-skill": (app) => app.sheet(/^Дикция: \d+%/),
    "sheet-radar": (app) => app.sheet("Подробнее"),
    "sheet-how": (app) => app.sheet("Как считается"),
    "sheet-awards": (app) => app.sheet(/^Все достижения/),
    "sheet-award": (app) => app.press(/\. Открыто$/),
    "sheet-history": (app) => app.sheet(/^Показать всю историю/),
  },
);

walk(
  "practice-new",
  { fixedNames },
  {
    "practice-new": part(async (app) => {
      await app.asNewMember("Первая минута");
      await app.tab("Практика", LEAD);
      // scrollTo returns the state, so it is called with the app at once.
      await scrollTo("Здесь появится ваш прогресс")(app);
    }),
    "practice-offline": part(async (app) => {
      // Requests are cut off before the event, so whatever the page loads in answer to it fails
      // too. The page itself is not reloaded, as it must stay open to show «Нет сети».
      await app.page.route("**/v1/**", (route) => route.abort());
      await app.page.evaluate(() => dispatchEvent(new Event("offline")));
      await scrollTo("Нет сети")(app);
    }),
  },
);

walk(
  "practice-classic",
  { fixedNames, preset: "classic" },
  {
    "classic-practice": part(openAsAnna),
    "classic-practice-voice": part(scrollTo("Ваш голос")),
    "classic-practice-history": part(scrollTo(/^История$/)),
  },
);

walk(
  "practice-radar",
  { fixedNames, flags: { practice_v11: false }, host: "messenger" },
  {
    "practice-radar": part(async (app) => {
      // Without its scenario, an analysis has no screen of its own.
      await app.page.route("**/v1/speech/sessions?*", async (route) => {
        // The real list is fetched and only its first item altered, so that item must exist. The
        // route comes before openAsAnna, or the list would be loaded unchanged.
        const { items } = await (await route.fetch()).json();
        items[0].scenarioId = "speech-own-text";
        await route.fulfill({ json: { items } });
      });
      await openAsAnna(app);
      await scrollTo("Навыки за 30 дней")(app);
    }),
    "practice-plain-history": part(scrollTo(/^История$/)),
    "sheet-saved": async (app) => {
      await app.sheet(/Выступление\. AI-разбор/);
      await app.see("Вариант ответа");
    },
  },
);

walk(
  "practice-shell",
  { fixedNames, host: "shell" },
  {
    "shell-practice": part(openAsAnna),
    "shell-league-card": part(scrollTo("Найти соперника")),
    "shell-levels": part(scrollTo("Ваш путь")),
  },
);
