/*
 * Runs the warm-up's saving and reading against a test server whose clock, limits and faults the
 * tests set themselves. The cases go from replaced days and streaks through the daily limit to
 * reports that wait for a connection. The last one needs no server and checks just the choice of
 * error text. Steps within a test build on one another, so their order matters.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { reportTrainerRound, reportUnsentPractice } from "../../api/trainers/rounds";
import { countUnsentReports } from "../../api/trainers/unsent-reports";
import { ApiRequestError } from "../../core/api/errors";
import { randomUuid } from "../../core/util/random-uuid";
import { voiceRecords } from "./flow/warmup-state";
import { fetchVoiceWarmup, saveVoiceWarmup, voiceWarmupSaveError } from "./voice-warmup-api";

/**
 * Varies the two measured figures and fixes the rest. Null stands for a figure that was not
 * measured.
 */
const numbers = (rangeSemitones: number | null, steadinessPercent: number | null) => ({
  rangeSemitones,
  steadinessPercent,
  breathingCycles: 4,
  elapsedSec: 180,
});

test.each(["telegram", "native"] as const)(
  "a day keeps its last numbers and counts once (%s)",
  async (provider) => {
    const { token, send, sent } = await signInToTestServer({ provider });
    // Day 2 is the present: day 1 gives (1 - 2) * 86,400,000 ms, so the clock goes back exactly 24
    // hours.
    const setDay = (day: number) =>
      send("POST /local/clock", {
        now: new Date(Date.now() + (day - 2) * 86_400_000).toISOString(),
      });
    await setDay(1);
    await saveVoiceWarmup(token, randomUuid(), { ...numbers(9, null), resonanceId: "nasal-n" });
    await setDay(2);
    await saveVoiceWarmup(token, randomUuid(), numbers(20, 90));
    // The second save of day 2. It is worse than the first on purpose: 0 and 62 must still replace
    // 20 and 90.
    const state = await saveVoiceWarmup(token, randomUuid(), numbers(0, 62));

    expect(state).toMatchObject({
      today: { rangeSemitones: 0, steadinessPercent: 62 },
      yesterday: { rangeSemitones: 9 },
      streakDays: 2,
      history: [state.today, state.yesterday],
    });
    // The range record is yesterday's 9, as today has 0. The replaced 20 and 90 leave no trace in
    // the records.
    expect(voiceRecords(state)).toEqual({ range: 9, steadiness: 62 });
    expect(await fetchVoiceWarmup(token)).toEqual(await sent("GET /v1/me/voice-warmup"));
    // Three saves, two rounds: the repeat on day 2 adds none.
    expect((await sent("GET /v1/me/trainer-rounds")).items).toHaveLength(2);
    expect(await sent("GET /v1/trainer/entry-stats?trainer=voice_warmup")).toMatchObject({
      done: ["nasal-n"],
      streak: 2,
    });
    expect((await sent("GET /v1/me/practice-skill-extras")).voice).toMatchObject({
      percent: 62,
      count: 1,
    });
  },
);

test("the day's last warm-up says that none is left, and one more is refused", async () => {
  const { token, send } = await signInToTestServer();
  await send("PUT /local/content/voice-warmup", { daily: 1 });
  // A warm-up without any measure still uses up the day's one place.
  const { launch } = await saveVoiceWarmup(token, randomUuid(), numbers(null, null));
  expect(launch).toEqual({ daily: 1, remaining: 0 });
  // The refusal goes through voiceWarmupSaveError, so the user's text is compared. Had the save
  // gone through, the state would not equal that text.
  expect(
    await saveVoiceWarmup(token, randomUuid(), numbers(5, 50)).catch(voiceWarmupSaveError),
  ).toBe("На сегодня всё. Завтра продолжим.");
});

test("of warm-ups without a line the last one counts, and a spent day holds nothing up", async () => {
  const { token, send, sent } = await signInToTestServer();
  // Three dropped requests are enough to make one save reject.
  const fail = () => send("POST /local/faults", { path: "*voice-warmup", drop: true, times: 3 });
  for (const range of [5, 9]) {
    await fail();
    await expect(saveVoiceWarmup(token, randomUuid(), numbers(range, null))).rejects.toThrow();
  }
  // Two saves failed but one report waits: the later took the earlier's place, which is why 9 and
  // not 5 arrives below.
  expect(countUnsentReports(token)).toBe(1);
  await reportUnsentPractice(token);
  const { today, streakDays } = await fetchVoiceWarmup(token);
  expect([today?.rangeSemitones, streakDays]).toEqual([9, 1]);

  await fail();
  await expect(saveVoiceWarmup(token, randomUuid(), numbers(1, null))).rejects.toThrow();
  // A round of another kind now joins the waiting warm-up, to show that it gets through as well.
  await send("POST /local/faults", { path: "*trainer/rounds", drop: true, times: 3 });
  const round = { topicId: "t1", mode: "speech", speakElapsedSec: 40 } as const;
  await reportTrainerRound(token, { ...round, clientRoundId: randomUuid() });
  // Lowered only once both reports wait. The day already has its one warm-up, so the waiting one
  // can't be counted.
  await send("PUT /local/content/voice-warmup", { daily: 1 });
  await reportUnsentPractice(token);
  expect(countUnsentReports(token)).toBe(0);
  // The first warm-up and the speech round. The refused warm-up has left the queue without adding
  // a round.
  expect((await sent("GET /v1/me/trainer-rounds")).items).toHaveLength(2);
});

test("a failed save says the server's reason before the missing network", () => {
  // Offline for both checks: the first error carries a server code and must win over the network
  // text, the second has none and falls through to it.
  vi.stubGlobal("navigator", { onLine: false });
  expect(voiceWarmupSaveError(new ApiRequestError(404, "", "FEATURE_DISABLED"))).toBe(
    "Разминка пока недоступна. Попробуйте позже.",
  );
  expect(voiceWarmupSaveError(new TypeError())).toBe(
    "Нет сети. Результат не сохранён — попробуйте, когда появится.",
  );
});
