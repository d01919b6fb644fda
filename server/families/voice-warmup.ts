/*
 * Keeps the measures of a daily voice warm-up and answers with today, yesterday, the streak, a tip
 * and the recent history. A submission must pass the schema, the check for a result and the day's
 * quota before any state changes. A repeat on the same day replaces the measures, but only the
 * first one adds a round, practice and progress towards an award. Both routes build their answer
 * with stateOf.
 */
import * as v from "valibot";
import {
  hasWarmupResult,
  VOICE_HISTORY_MAX,
  VOICE_WARMUP_TOPIC_ID,
  type VoiceWarmupDay,
  type VoiceWarmupLaunch,
  type VoiceWarmupState,
  type VoiceWarmupTip,
  voiceWarmupSubmissionSchema,
} from "../../src/api/schemas/voice-warmup";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { daysInRow, noteEntryTask } from "./entry-stats";
import { dayAfter, notePractice } from "./progress";
import { reward } from "./rewards";
import { keepRound } from "./trainer-rounds";

const WARMUP_XP = 5;
const STEADY_FROM_PERCENT = 70;
const WIDE_FROM_SEMITONES = 8;

const TIPS = {
  steadier: "Тяните звук тише и выдыхайте медленнее: ровность держится на спокойном выдохе.",
  wider: "Начните фразу чуть ниже, чем привыкли, а закончите так, будто удивились.",
  keep: "Голос готов. Перед важным разговором хватит одной минуты «м-м-м».",
};

/** One record for each app day; the sound itself never comes here. */
export const voiceWarmup = defineFamily({
  name: "voice-warmup",
  account: () => ({
    /** Newest first. */
    days: [] as VoiceWarmupDay[],
    saves: { day: "", count: 0 },
  }),
  content: {
    /** Warm-ups that a day allows; null for no end. */
    daily: null as number | null,
  },
  routes(app, service) {
    app.get("/v1/me/voice-warmup", (c) => c.json(stateOf(service, service.account(c))));

    app.post("/v1/me/voice-warmup", async (c) => {
      const account = service.account(c);
      const body = v.safeParse(voiceWarmupSubmissionSchema, await readBody(c));
      if (!body.success) refuse(400, "WARMUP_INVALID");
      // These two stay out of the day's record: the seconds go to the round and the practice, the
      // resonance to the entry task.
      const { elapsedSec, resonanceId, ...measures } = body.output;
      const { breathingCycles, rangeSemitones, steadinessPercent } = measures;
      if (!hasWarmupResult(breathingCycles, rangeSemitones, steadinessPercent)) {
        refuse(400, "WARMUP_EMPTY");
      }
      // Without a limit launchOf gives undefined, which is not 0, so nothing is refused. The check
      // stands before the writes, so a refused warm-up leaves no trace.
      if (launchOf(service, account)?.remaining === 0) refuse(429, "QUOTA_LIMIT_REACHED");

      const own = voiceWarmup.of(account);
      const dayKey = service.today();
      const earlier = own.days.filter((day) => day.dayKey !== dayKey);
      // Equal lengths mean that the filter found no record of today. This has to be worked out
      // before own.days is replaced below.
      const isFirstOfDay = earlier.length === own.days.length;
      own.days = [{ dayKey, ...measures, completedAt: service.isoNow() }, ...earlier];
      // A count from another day reads as 0, so the first save of a day makes 1 and nothing needs
      // a reset at midnight.
      own.saves = { day: dayKey, count: savesToday(service, account) + 1 };

      // Noted with every save, unlike the round. A measure that wasn't taken is passed as
      // undefined instead of null.
      noteEntryTask(service, account, "voice_warmup", {
        value: rangeSemitones ?? undefined,
        best: steadinessPercent ?? undefined,
        item: resonanceId,
      });
      // The seconds of later warm-ups on the same day are not added.
      if (isFirstOfDay) countDay(service, account, elapsedSec);
      return c.json(stateOf(service, account));
    });
  },
});

/**
 * Goes straight to keepRound, past the duplicate check of the rounds route, so it must run once a
 * day at most. The caller sees to that with isFirstOfDay.
 */
function countDay(service: Service, account: Account, seconds: number) {
  keepRound(service, account, {
    topicId: VOICE_WARMUP_TOPIC_ID,
    topicTitle: "Голос и дыхание",
    mode: "voice",
    clientRoundId: `${VOICE_WARMUP_TOPIC_ID}:${service.today()}`,
    speakElapsedSec: seconds,
  });
  notePractice(service, account, { trainer: "voice_warmup", seconds, xp: WARMUP_XP });
  reward(service, account, { reached: { breath_resonance: 1 } });
}

function savesToday(service: Service, account: Account): number {
  const { day, count } = voiceWarmup.of(account).saves;
  return day === service.today() ? count : 0;
}

function launchOf(service: Service, account: Account): VoiceWarmupLaunch | undefined {
  const { daily } = voiceWarmup.content(service);
  // Null means no limit, while 0 is a limit that refuses every warm-up.
  if (daily === null) return undefined;
  // Stops at 0 when the limit is lowered during the day: 5 saves under a limit of 3 would give -2,
  // and the route, which compares with 0 exactly, would let more through.
  return { daily, remaining: Math.max(0, daily - savesToday(service, account)) };
}

function stateOf(service: Service, account: Account): VoiceWarmupState {
  const { days } = voiceWarmup.of(account);
  const dayOf = (key: string) => days.find(({ dayKey }) => dayKey === key) ?? null;
  const todayKey = service.today();
  const today = dayOf(todayKey);
  // Today is one of the days shown, hence the 1: a maximum of 7 would reach back six days. The
  // stored list isn't cut, so the streak can be longer than the history.
  const firstKey = dayAfter(todayKey, 1 - VOICE_HISTORY_MAX);
  return {
    today,
    yesterday: dayOf(dayAfter(todayKey, -1)),
    streakDays: daysInRow(new Set(days.map(({ dayKey }) => dayKey)), todayKey),
    tip: today && tipFor(today),
    history: days.filter(({ dayKey }) => dayKey >= firstKey && dayKey <= todayKey),
    launch: launchOf(service, account),
  };
}

/** About what was measured, the weaker thing first. */
function tipFor({ steadinessPercent, rangeSemitones }: VoiceWarmupDay): VoiceWarmupTip | null {
  const tip = (id: keyof typeof TIPS) => ({ id, text: TIPS[id] });
  if (steadinessPercent === null && rangeSemitones === null) return null;
  // Steadiness goes first: 60 percent and 5 semitones give "steadier", 70 and 5 give "wider", 70
  // and 8 give "keep". A missing measure skips its own check.
  if (steadinessPercent !== null && steadinessPercent < STEADY_FROM_PERCENT) return tip("steadier");
  if (rangeSemitones !== null && rangeSemitones < WIDE_FROM_SEMITONES) return tip("wider");
  return tip("keep");
}
