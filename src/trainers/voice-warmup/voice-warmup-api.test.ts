import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { ApiRequestError } from "../../core/api/errors";
import { voiceRecords } from "./flow/warmup-state";
import { fetchVoiceWarmup, saveVoiceWarmup, voiceWarmupSaveError } from "./voice-warmup-api";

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
    const setDay = (day: number) =>
      send("POST /local/clock", {
        now: new Date(Date.now() + (day - 2) * 86_400_000).toISOString(),
      });
    await setDay(1);
    await saveVoiceWarmup(token, { ...numbers(9, null), resonanceId: "nasal-n" });
    await setDay(2);
    await saveVoiceWarmup(token, numbers(20, 90));
    const state = await saveVoiceWarmup(token, numbers(0, 62));

    expect(state).toMatchObject({
      today: { rangeSemitones: 0, steadinessPercent: 62 },
      yesterday: { rangeSemitones: 9 },
      streakDays: 2,
      history: [state.today, state.yesterday],
    });
    expect(voiceRecords(state)).toEqual({ range: 9, steadiness: 62 });
    expect(await fetchVoiceWarmup(token)).toEqual(await sent("GET /v1/me/voice-warmup"));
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
  const { launch } = await saveVoiceWarmup(token, numbers(null, null));
  expect(launch).toEqual({ daily: 1, remaining: 0 });
  expect(await saveVoiceWarmup(token, numbers(5, 50)).catch(voiceWarmupSaveError)).toBe(
    "На сегодня всё. Завтра продолжим.",
  );
});

test("a failed save says the server's reason before the missing network", () => {
  vi.stubGlobal("navigator", { onLine: false });
  expect(voiceWarmupSaveError(new ApiRequestError(404, "", "FEATURE_DISABLED"))).toBe(
    "Разминка пока недоступна. Попробуйте позже.",
  );
  expect(voiceWarmupSaveError(new TypeError())).toBe(
    "Нет сети. Результат не сохранён — попробуйте, когда появится.",
  );
});
