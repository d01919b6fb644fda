/*
 * Asks a test server for last week's report before and after its clock moves from Wednesday, 11
 * March, to the Sunday of the same week, with one round practised in between.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { reportTrainerRound } from "../../api/trainers/rounds";
import { getLastWeeklyReport } from "./home-progress";

test("from its Sunday on, a week has a report when somebody practised in it", async () => {
  const { token, send, sent } = await signInToTestServer();
  await send("POST /local/clock", { now: "2026-03-11T12:00:00Z" });
  // 60 seconds of speaking are the 1 minute expected in the report.
  const round = { topicId: "1", mode: "cuff", speakElapsedSec: 60, clientRoundId: "1" } as const;
  await reportTrainerRound(token, round);
  expect(await getLastWeeklyReport(token)).toBeNull();

  await send("POST /local/clock", { now: "2026-03-15T12:00:00Z" });
  const report = await getLastWeeklyReport(token);
  expect(report).toMatchObject({ practicedDays: 1, minutes: 1 });
  expect(report).toEqual(await sent("GET /v1/me/weekly-report?week=last"));
});
