import { VOICE_WARMUP_TOPIC_ID } from "../../api/schemas/voice-warmup";
import type { TrainerRoundRecord } from "../../api/trainers/rounds";
import {
  ERUDITION_SCENARIO_ID,
  IMPROMPTU_SCENARIO_ID,
  isEruditionScenario,
  isSituationKey,
  SELF_INTRO_SCENARIO_ID,
} from "../../api/trainers/trainer-constants";
import type { UsageCounters } from "../../api/trainers/usage";
import { localDayKey, moscowDayKey } from "../../core/app-day";
import { serverNow } from "../../core/server-time";
import type { TrainerKey } from "../../core/trainer-key";

/** An analysis as the coach lists it, or as the practice tab does. */
interface PastSession {
  id: string;
  createdAt?: string;
  scenarioId?: string;
  impromptu?: true;
}

interface RecentPractice {
  sessions: readonly PastSession[];
  rounds: readonly TrainerRoundRecord[];
  quotas: UsageCounters | null;
  /** Old sessions don't say what they were; this device remembers which were impromptu. */
  impromptuIds?: readonly string[];
}

/** With which trainers somebody has practised today, by the time zone of the device. */
export function trainersDoneToday(
  { sessions, rounds, quotas, impromptuIds }: RecentPractice,
  now = new Date(serverNow()),
): Set<TrainerKey> {
  const today = localDayKey(now);
  const isToday = (time?: string) => time !== undefined && localDayKey(new Date(time)) === today;
  const done = [
    ...sessions.flatMap((session) =>
      isToday(session.createdAt) ? (sessionTrainerOf(session, impromptuIds) ?? []) : [],
    ),
    ...rounds.flatMap((round) => (isToday(round.completedAt) ? (roundTrainerOf(round) ?? []) : [])),
  ];
  // Cards of diction leave no session behind, only a number that the server keeps by its own day.
  const hasOpenedCard = quotas?.today === moscowDayKey(now) && quotas.counters.tongue.used > 0;
  return new Set(hasOpenedCard ? [...done, "tongue"] : done);
}

export function sessionTrainerOf(
  { id, scenarioId, impromptu }: PastSession,
  impromptuIds: readonly string[] = [],
): TrainerKey | undefined {
  if (impromptu) return "trainer";
  if (!scenarioId) return impromptuIds.includes(id) ? "trainer" : undefined;
  if (scenarioId === IMPROMPTU_SCENARIO_ID) return "trainer";
  if (scenarioId === ERUDITION_SCENARIO_ID) return "erudition";
  if (scenarioId === SELF_INTRO_SCENARIO_ID) return "diagnosis";
  if (isSituationKey(scenarioId)) return "situation";
  return scenarioId.includes("speech") ? "speech" : undefined;
}

export function roundTrainerOf({ topicId, mode }: TrainerRoundRecord): TrainerKey | undefined {
  if (isEruditionScenario(topicId)) return "erudition";
  if (topicId.startsWith("retell:")) return "retell";
  if (topicId === VOICE_WARMUP_TOPIC_ID) return "voice_warmup";
  if (mode === "cuff" || mode === "research") return "trainer";
  return mode === "speech" ? "speech" : undefined;
}
