import type { Page } from "@playwright/test";
import type { Root } from "../src/app/root/root.ts";
import type { ScreenKey } from "../src/core/screen-key.ts";
import { expect } from "./journey.ts";

interface RunningApp {
  root: Root;
  openHref: (href: string) => void;
}

/**
 * Finds the root in the running app, and the opener that it hands to every screen. So a journey opens a
 * screen as a story or a notification would, whatever the screens on the way there look like.
 */
export async function reachApp(page: Page) {
  await expect(page.locator(".app-shell")).toBeVisible();
  const app = await page.evaluateHandle((): RunningApp => {
    const shell = document.querySelector(".app-shell") ?? document.body;
    const [, parts] =
      Object.entries(shell).find(([name]) => name.startsWith("__reactFiber$")) ?? [];
    const provided = [];
    for (let part = parts; part; part = part.return) provided.push(part.memoizedProps?.value);
    return {
      root: provided.find((value) => value?.screen?.subscribe),
      openHref: provided.find((value) => typeof value === "function"),
    };
  });
  return {
    open: (link: string) => app.evaluate(({ openHref }, href) => openHref(href), link),
    /** For screens that only other screens open. */
    show: (key: ScreenKey) => app.evaluate(({ root }, screen) => root.screen.set({ screen }), key),
    screen: () => app.evaluate(({ root }) => root.screen.get().screen),
    reportBug: (bugScreen: string) =>
      app.evaluate(({ root }, screen) => root.sheets.set({ bugScreen: screen }), bugScreen),
    openSupportForm: () =>
      app.evaluate(({ root }) =>
        root.sheets.set({ supportSheet: { open: true, kind: "support" } }),
      ),
  };
}
