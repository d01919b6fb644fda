/*
 * Works out from a trainer's attempts which levels are behind somebody, what the next challenge is
 * and whether it can be started today. `challengesOf` describes all levels for the app and asks
 * `statusOf` about the next one only; `isPassed` answers whether a challenge now leads to its
 * level. Nothing is stored: progress is counted afresh from the attempts, which must come newest
 * first.
 */
import {
  type ChallengeBars,
  type ChallengeDefinition,
  DEFAULT_CHALLENGE_BARS,
} from "../../src/api/trainers/challenges/definition";
import { challengeFor } from "../../src/api/trainers/challenges/table";
import { CHALLENGE_TARGET_LEVELS, type ChallengeStatus } from "../../src/api/trainers/level-keys";
import type { TrainerKey } from "../../src/core/trainer-key";
import type { KeptAttempt } from "./attempt";

/* Where somebody stands on a trainer's path of challenges. */

export const BARS: ChallengeBars = { ...DEFAULT_CHALLENGE_BARS, rulesV3: true };

export interface Standing {
  /** Newest first. */
  attempts: readonly KeptAttempt[];
  /**
   * Must be written the same way as an attempt's `day`, since `statusOf` compares the two for
   * equality.
   */
  today: string;
  level: number;
  /** What the next level asks for besides the challenge. */
  areTasksDone: boolean;
  /** Days of practice in a row since the level was reached. */
  daysInRow: number;
  hasPractisedToday: boolean;
}

/**
 * Filtering keeps the order, newest first, which `passesInARow` needs.
 */
const at = (attempts: readonly KeptAttempt[], targetLevel: number) =>
  attempts.filter((attempt) => attempt.targetLevel === targetLevel);

/** Passes since the last miss. What didn't count changes nothing. */
function passesInARow(attempts: readonly KeptAttempt[], targetLevel: number): number {
  const decided = at(attempts, targetLevel).filter(({ outcome }) =>
    ["passed", "failed"].includes(outcome),
  );
  // The index of the newest miss is the number of passes since. Passed, void, passed, failed,
  // passed leaves four decided attempts with the miss at 2, so the run is 2.
  const lastMiss = decided.findIndex(({ outcome }) => outcome === "failed");
  return lastMiss < 0 ? decided.length : lastMiss;
}

export function progressOf(
  { inARow, targetLevel }: ChallengeDefinition,
  attempts: readonly KeptAttempt[],
) {
  // Null where the challenge asks for no run. `have` stops at `need`: five passes where three are
  // needed show as 3 of 3.
  return (
    inARow && {
      have: Math.min(inARow.need, passesInARow(attempts, targetLevel)),
      need: inARow.need,
    }
  );
}

/** Whether the challenge leads to its level now. */
export function isPassed(
  definition: ChallengeDefinition,
  attempts: readonly KeptAttempt[],
  daysInRow: number,
): boolean {
  const { streakDays, inARow, targetLevel } = definition;
  // Where days count, attempts don't. Otherwise one pass is enough if no run is asked for, but it
  // must be newer than the last miss.
  if (streakDays !== null) return daysInRow >= streakDays;
  return passesInARow(attempts, targetLevel) >= (inARow?.need ?? 1);
}

/**
 * The order matters, as the first reason that applies is the one shown: a pending attempt comes
 * before one used today, and that before unfinished tasks.
 */
function statusOf(definition: ChallengeDefinition, standing: Standing): ChallengeStatus {
  const { attempts, today, areTasksDone, hasPractisedToday } = standing;
  if (!definition.ready) return "soon";
  if (attempts.some(({ outcome }) => outcome === "pending")) return "pending";
  // Looks at attempts at any level, so one try a day holds for the whole trainer. A void attempt
  // doesn't use up the day.
  const isUsed = attempts.some(({ day, outcome }) => day === today && outcome !== "void");
  if (isUsed) return "tomorrow";
  if (!areTasksDone) return "locked";
  // A challenge of days in a row moves on by practice, so once today's is done there is nothing
  // more to do until tomorrow.
  return definition.streakDays !== null && hasPractisedToday ? "tomorrow" : "open";
}

/** A trainer's challenges as the app reads them. */
export function challengesOf(trainer: TrainerKey, standing: Standing) {
  const { attempts, level, daysInRow } = standing;
  // A level without a challenge falls out here instead of leaving a gap in the list.
  const definitions = CHALLENGE_TARGET_LEVELS.flatMap(
    (target) => challengeFor(trainer, target, BARS) ?? [],
  );
  const challenges = definitions.map((definition) => {
    const { id, targetLevel, name, task, takes, mechanic, checks, inARow, ready } = definition;
    const own = at(attempts, targetLevel);
    // The newest pass. A level can be reached without one; it then reads "reached", with no date.
    const pass = own.find(({ outcome }) => outcome === "passed");
    const isReached = level >= targetLevel;
    const ahead = targetLevel === level + 1 ? "next" : "later";
    const labels = checks.filter(({ hidden }) => !hidden).map(({ label }) => label);
    return {
      id,
      targetLevel,
      name,
      task,
      conditions: inARow ? [...labels, inARow.label] : labels,
      takes,
      mechanic,
      live: ready,
      path: isReached ? (pass ? "passed" : "reached") : ahead,
      passedAt: isReached ? (pass?.decidedAt ?? null) : null,
      tries: own.length,
      inARow: progressOf(definition, attempts),
    };
  });
  // Undefined at the top level, which makes `next` null below.
  const next = definitions.find(({ targetLevel }) => targetLevel === level + 1);
  // Counts levels reached in either way, not only those with a passed attempt.
  const passed = challenges.filter(({ path }) => path === "passed" || path === "reached").length;
  return {
    trainer,
    level,
    next: next
      ? {
          challengeId: next.id,
          targetLevel: next.targetLevel,
          status: statusOf(next, standing),
          pendingAttemptId: attempts.find(({ outcome }) => outcome === "pending")?.id ?? null,
          streak: next.streakDays
            ? { have: Math.min(daysInRow, next.streakDays), need: next.streakDays }
            : null,
          inARow: progressOf(next, attempts),
        }
      : null,
    challenges,
    passed,
    total: challenges.length,
    complete: passed === challenges.length,
  };
}
