import * as v from "valibot";
import { DAY_MS } from "../app-day";
import { readStoredJson, writeStoredJson } from "../storage";
import type { AnalyticsEventName } from "./events";

/** Left by the first run when it ends. */
const firstRunSchema = v.looseObject({
  finishedAt: v.number(),
  /** Whether the first run asked its questions. */
  on: v.optional(v.boolean()),
  platform: v.optional(v.string()),
  d1: v.optional(v.literal(1)),
  d2: v.optional(v.literal(1)),
});

export const FIRST_RUN_ARM_KEY = "sanvel.first-run-quiz.arm.v1";

/** Events that show someone at work; the day of the first run is the only one that counts for them. */
const PRACTICE_SIGNS = new Set<AnalyticsEventName>([
  "trainer_open",
  "hub_tile_open",
  "diction_record_start",
  "first_minute_start",
  "ai_result_view",
]);

/**
 * Did people practise on the day of their first run, and did they come back on the next? Gives the
 * "first_run_step" that the event stands for, once for each of the two.
 */
export function dueReturnStep(event: AnalyticsEventName): Record<string, unknown> | null {
  const isOpening = event === "app_open";
  if (!isOpening && !PRACTICE_SIGNS.has(event)) return null;

  const record = readStoredJson(FIRST_RUN_ARM_KEY, v.parser(v.nullable(firstRunSchema)));
  if (!record) return null;
  const { finishedAt, on, platform } = record;
  const mark = isOpening ? "d2" : "d1";
  const daysLater = Math.round((midnight(Date.now()) - midnight(finishedAt)) / DAY_MS);
  if (daysLater !== (isOpening ? 1 : 0) || record[mark]) return null;

  writeStoredJson(FIRST_RUN_ARM_KEY, { ...record, [mark]: 1 });
  return {
    step: isOpening ? "return_day2" : "trainer_day1",
    quiz: on === true ? "on" : "off",
    platform,
  };
}

/** By the person's own calendar. */
const midnight = (time: number) => new Date(time).setHours(0, 0, 0, 0);
