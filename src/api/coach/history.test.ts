/*
 * Runs the coach's trend, vote and history calls against a test server and compares what they
 * return with what that server sends. The first test analyses one minute, whose id the vote and
 * the history calls share. The second plants a wrong answer and expects an error.
 */
import { expect, test } from "vitest";
import {
  getCoachTrainingHistory,
  getCoachTrainingRecommendation,
  getScoreTrend,
  listCoachTrainingHistory,
  rateCoachAnalysis,
} from "../late";
import { analyseMinute, signInToTestServer } from "../testing";

test("the coach's history, votes and trend arrive as it sends them", async () => {
  const server = await signInToTestServer();
  const { token, sent } = server;
  const id = await analyseMinute(server);

  expect(await getScoreTrend(token, 7, "all")).toEqual(
    await sent("GET /v1/speech/score-trend?days=7&scope=all"),
  );
  const vote = { reasons: ["too_long"], comment: "Короче" };
  expect(await rateCoachAnalysis(token, id, false, vote)).toMatchObject({
    helpful: false,
    ...vote,
  });

  // The vote has to be sent before this: the list is expected to show its `helpful: false` on the
  // same id.
  const history = await listCoachTrainingHistory(token, "diagnosis");
  expect(history).toMatchObject({ items: [{ id, helpful: false }] });
  expect(await getCoachTrainingHistory(token, id)).toMatchObject({ session: { id } });
  expect(await getCoachTrainingRecommendation(token, id)).toHaveProperty("recommendation");
});

test("the trend of another question is refused", async () => {
  const { token, send, sent } = await signInToTestServer();
  const body = await sent("GET /v1/speech/score-trend?days=30&scope=all");
  // The planted body is a well-formed trend, but for 30 days. The question below is for 7, and
  // that difference alone has to end in a 503.
  await send("POST /local/faults", { path: "/v1/speech/score-trend", body });
  await expect(getScoreTrend(token, 7, "all")).rejects.toMatchObject({
    status: 503,
    code: "COACH_TEMPORARILY_UNAVAILABLE",
  });
});
