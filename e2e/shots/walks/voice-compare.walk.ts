/*
 * Builds six days of spoken takes through the server's own endpoints, then opens home on the
 * seventh day, where the first voice can be compared with the latest. The account's token
 * authorizes the posts, and its sign-in address is handed to the page only when the history is
 * complete.
 */
import { DAY_MS } from "../../../src/core/app-day.ts";
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/** Somebody who has said an impromptu minute on each of the last six days, a little better each time. */
async function onSeventhDay({ page, server }: App) {
  const { accessToken, signInUrl } = await server.addAccount({ name: "Вера", onboarded: true });
  const headers = { authorization: `Bearer ${accessToken}` };
  for (let daysAgo = 6; daysAgo > 0; daysAgo -= 1) {
    // Rises by 4 a day: 51 six days ago, 55 the day after, and 71 yesterday.
    const score = 75 - 4 * daysAgo;
    // The clock is set back before the day's posts, so that they count for that day.
    await server.setClock({ now: new Date(Date.now() - daysAgo * DAY_MS).toISOString() });
    await server.steerTakes({
      scores: {
        goalFit: score,
        clarity: score,
        structure: score,
        specificity: score,
        vocabulary: score,
      },
      stages: [],
    });
    const data = {
      mode: "voice",
      scenarioId: "impromptu",
      scenarioTitle: "Окно или проход?",
      scenarioPrompt: "Окно или проход?",
      targetOutcome: "",
      saveToHistory: true,
      clientSessionId: crypto.randomUUID(),
      audioBase64: "A".repeat(64),
      audioFormat: "webm",
      audioDurationSec: 58,
      consentVersion: "voice-ai-v1",
    };
    // A refused take stops the walk here instead of leaving a gap in the week.
    await page.request.post("/v1/speech/analyze", { headers, data, failOnStatusCode: true });
    await page.request.post("/v1/trainer/rounds", {
      headers,
      data: {
        topicId: "window",
        mode: "cuff",
        clientRoundId: crypto.randomUUID(),
        speakElapsedSec: 58,
      },
    });
  }
  // Without this the server would stay at yesterday, the last day of the loop.
  await server.setClock({ now: new Date().toISOString() });
  // Their awards and levels would cover home.
  await page.route("**/v1/me/achievement-events", (route) =>
    route.fulfill({ json: { events: [] } }),
  );
  await page.route("**/v1/me/trainer-levels", (route) => route.abort());
  return signInUrl;
}

walk(
  "voice-compare",
  {},
  {
    "compare-offer": {
      reach: async (app) => {
        await app.open(await onSeventhDay(app), "Ваш голос тогда и");
        await app.button("Сравнить").evaluate((tip) => tip.scrollIntoView({ block: "center" }));
      },
      main: "Сравнить",
    },
    compare: async (app) => {
      await app.press("Сравнить", "Неделя позади");
      // Waits for the moment to lose its is-animated class, so it is seen at rest.
      await app.page.locator("[data-moment=voice_compare]:not(.is-animated)").waitFor();
    },
    "compare-done": async (app) => {
      await app.press("Дальше");
      await app.sheet(/^Вся неделя/);
      await app.see("сравнили с первой минутой");
    },
  },
);
