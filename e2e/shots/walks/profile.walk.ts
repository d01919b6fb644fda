/*
 * Shows the profile by chapters and sheets in the usual, messenger and classic variants. The three
 * walks share one opening state and differ in host, preset and flags; chapters are then scrolled
 * to on the loaded page.
 */
import { skipSectionIntro } from "../../hub-steps.ts";
import type { App, Name } from "../app.ts";
import { walk } from "../walk.ts";

const part = (reach: (app: App) => Promise<unknown>) => ({ reach, main: null });

/** Closes what is open, and brings a chapter to the top of the screen. */
const chapter = (name: Name) =>
  part(async (app) => {
    // An open sheet would cover the heading about to be scrolled to.
    await app.closeSheets();
    // Looks for a heading, not just text, since a chapter's name can also be part of a button, as
    // with «Мои практики».
    const heading = app.page.locator(".sv-profile").getByRole("heading", { name }).first();
    await heading.evaluate((element) => element.scrollIntoView());
  });

const openAsAnna = part(async (app) => {
  await app.asAnna();
  // The section intro is put away before the tab is pressed, so that it can't stand in front of
  // the profile.
  await skipSectionIntro(app.page);
  await app.tab("Профиль", "Ваша неделя");
});

const fixedNames = [/^Все награды/, /Уровень \d/];

walk(
  "profile",
  { fixedNames },
  {
    profile: openAsAnna,
    "profile-awards": chapter("Награды"),
    "profile-account": chapter("Аккаунт"),
    "profile-help": chapter("Помощь"),
    "sheet-focus": (app) => app.sheet(/^Фокус:/),
    "sheet-awards": (app) => app.sheet(/^Все награды/),
    "sheet-history": (app) => app.sheet(/^Мои практики/),
    "sheet-favorites": (app) => app.sheet(/^Избранное/),
    "sheet-award": (app) => app.sheet(/\. Открыто$/),
    // Leaves the list open, and the next state presses a document in it.
    documents: (app) => app.sheet(/^Документы/),
    "sheet-document": (app) => app.press(/^Политика ПДн/, "Принятая версия"),
    invites: (app) => app.sheet(/^Пригласить друзей/),
  },
);

walk(
  "profile-messenger",
  {
    fixedNames,
    host: "messenger",
    flags: { notify_privacy_v1: false, xp: true, support_chat: false },
  },
  {
    "profile-xp": openAsAnna,
    "profile-reminders": chapter("Настройки"),
  },
);

walk(
  "profile-classic",
  { fixedNames, preset: "classic", flags: { xp: true, profile_trajectory: true } },
  {
    "classic-profile": openAsAnna,
    "classic-history": chapter("Мои практики"),
    "classic-awards": chapter("Достижения"),
    "classic-favorites": chapter("Избранное"),
  },
);
