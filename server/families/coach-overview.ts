/*
 * Answers questions about the coach as a whole: scores by day, what is left of the limits, and the
 * disclosure text. Nothing is stored here: the trend is worked out on request from the takes of
 * the `coach` family, and the limits come from the usage counters.
 */
import { IMPROMPTU_SCENARIO_ID } from "../../src/api/trainers/trainer-constants";
import { overallScore } from "../../src/voice/feedback/analysis";
import { refuse } from "../answers";
import { statusOf } from "../coach/takes";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { coach } from "./coach";
import { dayAfter } from "./progress";
import { usageCounters } from "./quotas";

/** What the coach says of itself and of all takes together. */
export const coachOverview = defineFamily({
  name: "coach-overview",
  routes(app, service) {
    app.get("/v1/speech/score-trend", (c) => {
      const account = service.account(c);
      const days = Number(c.req.query("days") ?? 7);
      const scope = c.req.query("scope") ?? "all";
      // `Number` turns a word into NaN, which differs from both 7 and 30, so it is refused as
      // well.
      if (days !== 7 && days !== 30) refuse(400, "DAYS_INVALID");
      if (scope !== "all" && scope !== "impromptu") refuse(400, "SCOPE_INVALID");
      return c.json({ days, scope, points: trendOf(service, account, { days, scope }) });
    });

    app.get("/v1/speech/limits", (c) => {
      const { diagnosis, persuasion, impromptu } = countersOf(service, service.account(c));
      return c.json({ analyses: { diagnosis, persuasion, impromptu } });
    });

    app.get("/v1/speech/practice-limits", (c) =>
      c.json(countersOf(service, service.account(c)).persuasion),
    );

    app.get("/v1/speech/disclosure", (c) => {
      service.account(c);
      return c.json(coach.content(service).disclosure);
    });
  },
});

const countersOf = (service: Service, account: Account) => usageCounters(service, account).counters;

function trendOf(
  service: Service,
  account: Account,
  { days, scope }: { days: number; scope: "all" | "impromptu" },
) {
  const now = service.now();
  // `saveToHistory` isn't looked at: a hidden take loses its words but still counts in the trend.
  const analysed = coach.of(account).takes.filter((take) => {
    const isMeant = scope === "all" || take.scenarioId === IMPROMPTU_SCENARIO_ID;
    return isMeant && statusOf(take, now) === "succeeded";
  });
  return Array.from({ length: days }, (_, index) => {
    // Points run from the oldest day to today: with 7 days, index 0 gives -6 and index 6 gives 0.
    const day = dayAfter(service.today(), index + 1 - days);
    const scores = analysed
      .filter(({ arrivedAt }) => service.today(arrivedAt) === day)
      .map((take) => overallScore(take.scores));
    const sum = scores.reduce((total, score) => total + score, 0);
    // A day without takes gets null, not a zero or the NaN of 0 / 0. Scores of 60 and 71 average
    // 65.5 and give 66.
    const score = scores.length > 0 ? Math.round(sum / scores.length) : null;
    return { day, score, sessions: scores.length };
  });
}
