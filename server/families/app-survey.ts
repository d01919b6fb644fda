/*
 * Decides whether to ask somebody for a rating of the app, and stores the answer. The client
 * reports a launch and learns at once whether the survey may be shown; later it reports that it
 * was shown, put off or answered. Those reports change the state that reasonFor reads at the next
 * launch.
 */
import { randomUUID } from "node:crypto";
import { DAY_MS } from "../../src/core/app-day";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";

const FIRST_ASKED_LAUNCH = 3;
const MOST_IMPRESSIONS = 3;
const SNOOZE_MS = 14 * DAY_MS;

export const appSurvey = defineFamily({
  name: "app-survey",
  account: () => ({
    /** The client's ids of its launches; each counts once. */
    launches: [] as string[],
    impressions: [] as string[],
    snoozedUntil: "",
    isOptedOut: false,
    response: null as { responseId: string; answer: object } | null,
  }),
  routes(app, service) {
    app.post("/v1/me/app-survey/launch", async (c) => {
      const account = service.account(c);
      const launchId = String((await readBody(c)).launchId ?? "");
      const { launches } = appSurvey.of(account);
      // A launch reported twice, say after a retry, doesn't bring the survey closer.
      if (launchId && !launches.includes(launchId)) launches.push(launchId);
      // Comes after the launch is noted, so the count includes the current one.
      const reason = reasonFor(service, account, launchId);
      return c.json({
        surveyKey: "app_v1",
        launchNumber: launches.length,
        eligible: reason === "eligible",
        reason,
        minForegroundSeconds: 60,
      });
    });

    app.post("/v1/me/app-survey/impression", async (c) => {
      const { impressions } = appSurvey.of(service.account(c));
      const launchId = String((await readBody(c)).launchId ?? "");
      if (!impressions.includes(launchId)) impressions.push(launchId);
      return c.json({ ok: true });
    });

    app.post("/v1/me/app-survey/dismiss", async (c) => {
      const own = appSurvey.of(service.account(c));
      const { mode } = await readBody(c);
      if (mode !== "later" && mode !== "never") refuse(400, "MODE_UNKNOWN");
      // A later "later" also takes back an earlier "never".
      own.isOptedOut = mode === "never";
      own.snoozedUntil = new Date(service.now() + SNOOZE_MS).toISOString();
      return c.json({ ok: true, eligibleAgainAt: own.isOptedOut ? null : own.snoozedUntil });
    });

    app.post("/v1/me/app-survey/responses", async (c) => {
      const own = appSurvey.of(service.account(c));
      const answer = await readBody(c);
      const { score } = answer;
      // Written as a negation so that NaN is refused too. Fractions such as 4.5 pass.
      if (typeof score !== "number" || !(score >= 1 && score <= 5)) refuse(400, "SCORE_INVALID");
      // Has to be read before the next line fills the response in.
      const status = own.response ? "already_submitted" : "created";
      // The first answer stays. A repeated call gets its id back, and the new score is not stored.
      own.response ??= { responseId: randomUUID(), answer };
      return c.json({ status, responseId: own.response.responseId });
    });
  },
});

/**
 * The first reason that applies is the answer, so the order matters: somebody who has responded
 * and also opted out gets "completed".
 */
function reasonFor(service: Service, account: Account, launchId: string) {
  const own = appSurvey.of(account);
  if (!service.isOn(account, "app_survey")) return "feature_disabled";
  if (!launchId) return "not_counted";
  if (own.response) return "completed";
  if (own.isOptedOut) return "opted_out";
  if (own.impressions.includes(launchId)) return "shown_this_launch";
  if (own.impressions.length >= MOST_IMPRESSIONS) return "max_impressions";
  // Compared as text, which follows the order of time as long as both have the form that
  // toISOString gives.
  if (own.snoozedUntil > service.isoNow()) return "snoozed";
  // Launches 1 and 2 are too few, and the third is the first that can be eligible.
  return own.launches.length < FIRST_ASKED_LAUNCH ? "too_few_launches" : "eligible";
}
