/*
 * Checks, against the test server, that practice counts towards last week's report only once that
 * week is over.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../api/testing";
import { reportTrainerRound } from "../api/trainers/rounds";
import { getLastWeeklyReport } from "./home-progress";

test("last week has a report when somebody practised in it", async () => {
  const { token, send, sent } = await signInToTestServer();
  const round = { topicId: "1", mode: "cuff", speakElapsedSec: 60, clientRoundId: "1" } as const;
  await reportTrainerRound(token, round);
  expect(await getLastWeeklyReport(token)).toBeNull();

  // Seven days keep the weekday, so the round lands in the previous week on whatever day the test
  // runs.
  await send("POST /local/clock", { advanceMs: 7 * 24 * 60 * 60 * 1000 });
  const report = await getLastWeeklyReport(token);
  expect(report).toMatchObject({ practicedDays: 1, minutes: 1 });
  expect(report).toEqual(await sent("GET /v1/me/weekly-report?week=last"));
});
