/*
 * Tells how often one trainer was used today, what was practised last and whether a warm-up was
 * recorded. A copy stored per user and trainer answers first, if it is from the same day; then the
 * server's lists replace it and are stored in turn. Each result is tied to a token, trainer and
 * day, so one that belongs to another combination isn't shown.
 */
import { useEffect, useEffectEvent, useMemo, useState } from "react";
import { listCoachSessions } from "../../api/coach/coach";
import { asRecord, stringValue } from "../../api/readers";
import {
  getDictionSummary,
  getTrainerRounds,
  type TrainerRoundRecord,
} from "../../api/trainers/rounds";
import { isSituationKey, SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { moscowDayKey } from "../../core/app-day";
import { settleInSession } from "../../core/session/hold-session";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";
import type { QuestTrainer, TodayAttempts } from "./quest";

interface TodayAttemptsOptions {
  accessToken: string;
  /** Null: nothing is loaded. */
  trainer: QuestTrainer | null;
  active: boolean;
  /** The app day. */
  todayKey: string;
  /** Raised to have them loaded again. */
  refreshNonce: number;
}

/**
 * The limit on both lists. The filter by day and trainer runs on what has come, so the count
 * covers just those entries.
 */
const LOOKED_AT = 20;
const NO_TAKES = { count: 0, last: null };

/** What was practised today with one trainer; null until it is known. A failed load changes nothing. */
export function useTodayAttempts({
  accessToken: token,
  trainer,
  active,
  todayKey,
  refreshNonce,
}: TodayAttemptsOptions): TodayAttempts | null {
  // The result keeps its key with it: after a change of user, trainer or day, the old attempts
  // stop matching at once, without a reset of the state.
  const [held, setHeld] = useState<{ key: string; attempts: TodayAttempts } | null>(null);
  const key = `${token} ${trainer}:${todayKey}`;
  const copy = useMemo(
    () => trainer && readCopy(token, trainer, todayKey),
    [token, trainer, todayKey],
  );
  const known = held?.key === key ? held.attempts : copy;

  // An effect event sees the latest `known` without making it a dependency; otherwise each loaded
  // result would start another load.
  const load = useEffectEvent(() =>
    trainer
      ? settleInSession(token, () => loadTodayAttempts(token, trainer, todayKey, known))
      : null,
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the nonce is a reason to look again
  useEffect(() => {
    if (!active) return undefined;
    // Cleared when the key, activity or nonce changes and on unmount, so a late answer neither
    // overwrites newer state nor gets stored.
    let isAwaited = true;
    void load()?.then((end) => {
      if (!isAwaited || end?.stage !== "ready") return;
      setHeld({ key, attempts: end.data });
      if (trainer) keepCopy(token, trainer, { day: todayKey, attempts: end.data });
    });
    return () => {
      isAwaited = false;
    };
  }, [key, active, refreshNonce]);

  // Without a trainer the answer is null, whatever is held.
  return trainer && known;
}

/** What was known when the app was last open stands until the lists have come. */
const copyKey = (token: string, trainer: QuestTrainer) =>
  subjectKey(`sanvel.home.attempts.v1.${trainer}`, token);

const keepCopy = (token: string, trainer: QuestTrainer, copy: object) =>
  writeStoredJson(copyKey(token, trainer), copy);

/**
 * Rebuilds the copy field by field, since stored data may have any shape. Another day or a count
 * that isn't a number discards it whole; a missing topic id loses just `last`.
 */
function readCopy(token: string, trainer: QuestTrainer, todayKey: string): TodayAttempts | null {
  const { day, attempts } = readStoredJson(copyKey(token, trainer), asRecord);
  const { count, last, warmupRated } = asRecord(attempts);
  if (day !== todayKey || typeof count !== "number") return null;
  const topicId = stringValue(asRecord(last).topicId);
  return {
    count,
    last: topicId ? { topicId, topicTitle: stringValue(asRecord(last).topicTitle) ?? null } : null,
    warmupRated: warmupRated === true,
  };
}

/** Whatever can't be loaded is as it was known, and otherwise counts as not practised. */
async function loadTodayAttempts(
  token: string,
  trainer: QuestTrainer,
  todayKey: string,
  known: TodayAttempts | null,
): Promise<TodayAttempts> {
  // The check for an invalid date comes first, so a malformed time counts as not today and never
  // reaches moscowDayKey.
  const isToday = (time: string) => {
    const date = new Date(time);
    return !Number.isNaN(date.getTime()) && moscowDayKey(date) === todayKey;
  };
  // Both requests start before either is awaited, and each handles its own failure, so one can
  // fail without losing the other's answer.
  const takes = (
    trainer === "diagnosis" ? selfIntros(token, isToday) : rounds(token, trainer, isToday)
  ).catch(() => known ?? NO_TAKES);
  const warmup = getDictionSummary(token).then(
    ({ recordedToday = 0 }) => recordedToday > 0,
    () => known?.warmupRated ?? false,
  );
  // warmupRated comes after the spread because `takes` may be the whole `known` object, whose
  // older value must give way.
  return { ...(await takes), warmupRated: await warmup };
}

type IsToday = (time: string) => boolean;

/**
 * Coach sessions hold other scenarios too, so the scenario id is checked along with the day. No
 * topic is reported for them.
 */
async function selfIntros(token: string, isToday: IsToday) {
  const { items } = await listCoachSessions(token, { limit: LOOKED_AT });
  const takes = items.filter(
    ({ scenarioId, createdAt }) => scenarioId === SELF_INTRO_SCENARIO_ID && isToday(createdAt),
  );
  return { count: takes.length, last: null };
}

async function rounds(token: string, trainer: QuestTrainer, isToday: IsToday) {
  const all = await getTrainerRounds(token, LOOKED_AT, { strict: true });
  const takes = all.filter(
    (round) => roundTrainer(round) === trainer && isToday(round.completedAt),
  );
  // Takes the first match as the latest, which relies on the list coming newest first. For
  // "speech" no topic is passed on.
  const [latest] = takes;
  const last =
    latest && trainer !== "speech"
      ? { topicId: latest.topicId, topicTitle: latest.topicTitle }
      : null;
  return { count: takes.length, last };
}

/**
 * Maps a round to its trainer by mode. "voice" and "text" count as "situation" if the topic is a
 * situation key; any other round gives null and is left out of the count.
 */
function roundTrainer({ mode, topicId }: TrainerRoundRecord): QuestTrainer | null {
  if (mode === "cuff" || mode === "research") return "trainer";
  if (mode === "speech") return "speech";
  return (mode === "voice" || mode === "text") && isSituationKey(topicId) ? "situation" : null;
}
