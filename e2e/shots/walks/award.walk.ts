/*
 * Stores a minute-long round for a new account through the API, then signs in and waits for the
 * award. The round is posted first, so it is there when the app opens.
 */
import { awardOf } from "../../journey.ts";
import { walk } from "../walk.ts";

walk(
  "award",
  {},
  {
    award: async (app) => {
      const { accessToken, signInUrl } = await app.server.addAccount({ onboarded: true });
      await app.page.request.post("/v1/trainer/rounds", {
        headers: { authorization: `Bearer ${accessToken}` },
        data: {
          topicId: "free",
          mode: "cuff",
          clientRoundId: crypto.randomUUID(),
          speakElapsedSec: 60,
        },
      });
      await app.page.goto(signInUrl);
      await awardOf(app.page).waitFor();
      await app.page.waitForTimeout(2000);
    },
  },
);
