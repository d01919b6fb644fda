/*
 * Shows the home screen under six setups: Anna by day and late in the evening, new members in the
 * usual and classic presets, a guest in the shell, and the messenger. Within a walk only the first
 * state signs in; the later ones go on from the page it left, so their order matters.
 */
import { walk } from "../walk.ts";

walk(
  "home-anna",
  {},
  {
    home: (app) => app.asAnna(),
    "sheet-streak": (app) => app.sheet(/^Серия:/),
    "sheet-why": (app) => app.sheet("Почему это?"),
    "story-week": { reach: (app) => app.sheet("Ваша неделя"), movesOn: true },
    "story-week-2": { reach: (app) => app.pressKey("ArrowRight"), movesOn: true },
    "story-week-3": { reach: (app) => app.pressKey("ArrowRight"), movesOn: true },
    story: async (app) => {
      await app.sheet("Что такое Sanvel?");
      // Pausing keeps the story on this page until the next state turns it with the arrow key.
      await app.press("Пауза");
    },
    "story-2": (app) => app.pressKey("ArrowRight"),
    "sheet-event": (app) => app.sheet(/^Ближайшее:/),
    "sheet-calendar": (app) => app.sheet("Календарь на месяц"),
    "home-word": {
      reach: async (app) => {
        // The word of the day is a button on the page itself, so the calendar sheet left open by
        // the state before has to go first.
        await app.closeSheets();
        await app.press(/^Слово дня/);
      },
      main: null,
    },
  },
);

walk(
  "home-new",
  {},
  {
    "home-new": (app) => app.asNewMember("Первая минута"),
    "sheet-first-week": (app) => app.sheet(/^Вся неделя/),
  },
);

walk(
  "home-evening",
  { time: "21:55" },
  {
    "home-evening": (app) => app.asAnna(),
  },
);

walk(
  "home-guest",
  { host: "shell" },
  {
    "home-guest": (app) => app.asNewMember("Тренажёры", { guest: true, name: undefined }),
    "profile-guest": (app) => app.tab("Профиль", /^Войдите, чтобы/),
  },
);

walk(
  "home-messenger",
  { host: "messenger" },
  {
    "home-messenger": (app) => app.asAnna(),
  },
);

walk(
  "home-classic-new",
  { preset: "classic" },
  {
    "classic-home-new": (app) => app.asNewMember("Слово дня"),
  },
);
