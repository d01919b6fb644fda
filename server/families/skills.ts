/*
 * Shows how somebody's speech has changed, using what other families have stored. One route
 * averages diction cards and voice warm-ups over the latest 30 days and compares them with the 30
 * before; the other sets the first successful spoken impromptu take beside the latest. Cards and
 * warm-ups are first brought to the same `Measure` form so that `skillOf` can serve both.
 */
import type { SkillExtra } from "../../src/api/practice/skills";
import { IMPROMPTU_SCENARIO_ID, overallScore } from "../../src/api/trainers/trainer-constants";
import { maskProfanity } from "../../src/core/profanity";
import { countAnalysisFillers } from "../../src/voice/feedback/achievement-links";
import { type CoachTake, statusOf } from "../coach/takes";
import { defineFamily } from "../family";
import { coach, quoteOf } from "./coach";
import { diction } from "./diction";
import { dayAfter } from "./progress";
import { voiceWarmup } from "./voice-warmup";

/** One card or warm-up, from 0 to 100. */
interface Measure {
  /**
   * Compared and sorted as text, so a later day must be a greater string.
   */
  day: string;
  value: number;
}

const PERIOD_DAYS = 30;
const QUOTE_LETTERS = 60;

/** How somebody's speech has changed, beyond the five criteria. */
export const skills = defineFamily({
  name: "skills",
  routes(app, service) {
    app.get("/v1/me/practice-skill-extras", (c) => {
      const account = service.account(c);
      const cards = diction.of(account).attempts.map(({ day, selfRating }) => ({
        day,
        value: selfRating === "clean" ? 100 : 0,
      }));
      // Days without a steadiness value are left out, as a zero would pull the average down.
      const warmups = voiceWarmup
        .of(account)
        .days.flatMap(({ dayKey: day, steadinessPercent: value }) =>
          value === null ? [] : [{ day, value }],
        );
      const today = service.today();
      return c.json({
        diction: skillOf(cards, today),
        voice: skillOf(warmups, today),
      });
    });

    app.get("/v1/me/moments/voice-compare", (c) => {
      const minutes = coach.of(service.account(c)).takes.filter((take) => {
        const isSpoken = take.scenarioId === IMPROMPTU_SCENARIO_ID && take.mode === "voice";
        return isSpoken && statusOf(take, service.now()) === "succeeded";
      });
      // Reversing puts the earliest take first. `filter` has already made a new array, so the
      // account's own list keeps its order.
      const [first, ...later] = minutes.reverse().map(snapshotOf);
      const last = later.at(-1);
      if (!first) return c.json({ status: "none", first: null, last: null });
      return c.json({ status: last ? "ready" : "need_second", first, last: last ?? null });
    });
  },
});

/**
 * An empty list would give NaN, so callers check the length first.
 */
const meanOf = (measures: Measure[]) =>
  Math.round(measures.reduce((sum, { value }) => sum + value, 0) / measures.length);

function skillOf(measures: Measure[], today: string): SkillExtra | null {
  // The start is excluded and the end included, so neighbouring periods do not overlap: until day
  // 60 means days 31 to 60, and until day 30 means days 1 to 30.
  const periodUntil = (last: string) =>
    measures.filter(({ day }) => day > dayAfter(last, -PERIOD_DAYS) && day <= last);
  const recent = periodUntil(today);
  const earlier = periodUntil(dayAfter(today, -PERIOD_DAYS));
  if (recent.length === 0) return null;
  const days = [...new Set(recent.map(({ day }) => day))].sort();
  // `delta` is the difference of two rounded means: 67 now against 50 before gives 17. It is null,
  // not 0, when there is nothing earlier to compare with.
  return {
    percent: meanOf(recent),
    delta: earlier.length > 0 ? meanOf(recent) - meanOf(earlier) : null,
    count: recent.length,
    series: days.map((day) => ({ day, value: meanOf(recent.filter((one) => one.day === day)) })),
  };
}

function snapshotOf({ arrivedAt, scores, analysis, saveToHistory }: CoachTake) {
  const metrics = analysis.speechMetrics;
  // Masked before it is shortened, so the cut cannot split a word that the mask would have
  // matched. A take not saved to history gives no quote.
  const quote = maskProfanity((saveToHistory && quoteOf(analysis)) || "");
  // Filler words are scaled to a minute: 6 in 90 seconds give 4.
  return {
    at: new Date(arrivedAt).toISOString(),
    score: overallScore(scores),
    fillersPerMinute: metrics ? (countAnalysisFillers(analysis) * 60) / metrics.durationSec : null,
    wordsPerMinute: metrics ? Math.round(metrics.wordsPerMinute) : null,
    durationSec: metrics?.durationSec ?? null,
    quote: (quote.length > QUOTE_LETTERS ? `${quote.slice(0, QUOTE_LETTERS)}…` : quote) || null,
  };
}
