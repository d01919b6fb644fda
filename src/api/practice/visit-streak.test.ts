/*
 * Checks the visit streak from the first visit to the seven-day reward, and the places a streak
 * can be shown from before the server answers. Days pass by moving the test server's clock, and
 * changes of token or account go through setCurrentSession. The last test feeds the normalizer odd
 * values without a server.
 */
import { expect, test } from "vitest";
import { invalidateCache } from "../../core/api/cache";
import { setCurrentSession } from "../../core/session/scope";
import { signInToTestServer } from "../testing";
import {
  ackVisitRitual,
  getVisitStreak,
  normalizeVisitStreak,
  optimisticVisitStreak,
  peekVisitStreak,
  recordVisit,
} from "./visit-streak";

const DAY_MS = 24 * 60 * 60 * 1000;

test("seven days in a row bring a reward, until it was seen", async () => {
  const { send, ...person } = await signInToTestServer();
  let { token } = person;
  const first = await recordVisit(token);
  // The guess shown before the answer must equal the real first answer in every field, so a change
  // on one side alone breaks here.
  expect(first).toEqual(optimisticVisitStreak(first.today));
  // A second visit on the same day is accepted but adds nothing.
  expect(await recordVisit(token)).toMatchObject({ isNewDay: false, streak: 1 });

  for (let day = 2; day <= 7; day += 1) {
    await send("POST /local/clock", { advanceMs: DAY_MS });
    // The token is renewed after each jump of the clock, and later calls use the new one.
    token = (await send("POST /v1/auth/refresh", {}, token)).body.accessToken;
    // Sent past the client, so none of these answers is kept by it.
    const { body } = await send("POST /v1/me/visit", undefined, token);
    expect(body).toMatchObject({ isNewDay: true, streak: day });
  }
  const { accountId } = person;
  setCurrentSession({ provider: "telegram", accountId, accessToken: token, expiresIn: 3600 });

  // The server also sends phaseStart and windowDays, which the normalizer does not carry over;
  // they are taken out before the comparison.
  const { phaseStart, windowDays, ...sent } = (
    await send("GET /v1/me/visit-streak", undefined, token)
  ).body;
  expect(await getVisitStreak(token)).toEqual(sent);
  expect(sent.pendingRitual).toMatchObject({ code: "visit_streak_7", headline: "7 дней подряд" });

  await ackVisitRitual(token, "visit_streak_7");
  // The streak stays 7 and only the pending reward is gone.
  expect(await recordVisit(token)).toMatchObject({ pendingRitual: null, streak: 7 });
  const { body } = await send("GET /v1/me/achievement-events", undefined, token);
  expect(body.events).toEqual([]);
});

test("the last streak shows at once, also after a new token or a restart", async () => {
  const { token, accountId } = await signInToTestServer();
  expect(peekVisitStreak(token)).toBeUndefined();
  const streak = await recordVisit(token);

  const session = { provider: "telegram", accountId, expiresIn: 3600 } as const;
  const { accessToken } = setCurrentSession({ ...session, accessToken: "a renewed token" });
  // Nothing was fetched for the renewed token, yet the last streak is found.
  expect(peekVisitStreak(accessToken)).toEqual(streak);

  // With the cache emptied, as after a restart, the stored copy has to answer.
  invalidateCache();
  expect(peekVisitStreak(accessToken)).toEqual(streak);
  // Another account must not see this person's streak.
  setCurrentSession({ ...session, accountId: "somebody else", accessToken: "their token" });
  expect(peekVisitStreak("their token")).toBeUndefined();
});

test("the phone shell finds the streak in its home answer", async () => {
  const { token, sent } = await signInToTestServer({ provider: "native" });
  await sent("POST /v1/me/visit");
  // Here too the two fields that the client does not read are removed.
  const { phaseStart, windowDays, ...streak } = (await sent("GET /v1/native/home")).visitStreak;
  expect(await getVisitStreak(token)).toEqual(streak);
});

test("an unknown phase target becomes 7, and a segment without offsets one day", () => {
  // 21 is not a known target. The 5 is no object and is dropped, so one segment remains, and its
  // filled is 1, not true, hence false.
  expect(normalizeVisitStreak({ phaseTarget: 21, segments: [5, { filled: 1 }] })).toMatchObject({
    phaseTarget: 7,
    segments: [{ fromOffset: 0, toOffset: 0, days: 1, filled: false }],
  });
});
