/*
 * Seeds a new member's storage with a first run finished exactly one day ago, then reloads and
 * waits for the shortcut hint. Both the stored record and the init script take effect only on that
 * reload.
 */
import { DAY_MS } from "../../../src/core/app-day.ts";
import { walk } from "../walk.ts";

walk(
  "home-hint",
  { flags: { home_v11: false } },
  {
    hint: async (app) => {
      const { accountId } = await app.asNewMember("Вера");
      await app.page.evaluate(
        ([key, dayMs]) => {
          const finishedAt = Date.now() - dayMs;
          const run = { stage: "done", startedAt: finishedAt, finishedAt };
          localStorage.setItem(key, JSON.stringify(run));
        },
        [`sanvel.first-run-v9.v1:${accountId}`, DAY_MS] as const,
      );
      // The browser offers the shortcut at a moment of its own choosing.
      await app.page.addInitScript(() => {
        // Repeating every 10 ms lets a listener attached late still catch an event.
        setInterval(() => dispatchEvent(new Event("beforeinstallprompt")), 10);
      });
      await app.page.reload();
      await app.see("Ярлык рядом с приложениями");
    },
  },
);
