/*
 * Decides whether an attempt was passed, failed or void. `judge` has `measure` collect numbers for
 * each take from wherever the attempt's trainer keeps its results, then holds them against the
 * challenge's rules with `check`. Nothing is decided while a take is missing, so `judge` can be
 * asked again later. A value that could not be measured is skipped and doesn't count as a miss.
 */
import type {
  ChallengeCheck,
  ChallengeDefinition,
  ChallengeMeasure,
} from "../../src/api/trainers/challenges/definition";
import { overallScore } from "../../src/api/trainers/trainer-constants";
import { statusOf } from "../coach/takes";
import { coach, findTake } from "../families/coach";
import { readWindowOf, roundOf } from "../families/retell";
import { trainerRounds } from "../families/trainer-rounds";
import { voiceWarmup } from "../families/voice-warmup";
import type { Service } from "../service";
import type { Account } from "../state";
import type { ChallengeAttempt, ChallengeCheckResult, KeptAttempt } from "./attempt";

/**
 * A key that is absent and one that is null mean the same to `check`: not measured.
 */
export type Measures = Partial<Record<ChallengeMeasure, number | boolean | null>>;

/** "missing": it may still come. "failed": it came, and nothing can be made of it. */
type Measured = Measures | "missing" | "failed";

/** Comes to the coach under the take's id. */
function spoken(service: Service, account: Account, takeId: string): Measured {
  const take = findTake(account, takeId);
  // A take that is unknown, queued or running may still bring a result, so it is "missing"; only a
  // failed one is final.
  const status = take && statusOf(take, service.now());
  if (!take || status === "queued" || status === "running") return "missing";
  if (status === "failed") return "failed";
  const { scores, delivery, scenarioId, entrySetting, context } = take;
  const character = entrySetting && "characterId" in entrySetting ? entrySetting.characterId : null;
  // Strictly earlier, so the take is not compared with itself and later takes don't count against
  // it.
  const earlier = coach.of(account).takes.filter(({ arrivedAt }) => arrivedAt < take.arrivedAt);
  // A written take may have no `delivery`; the spread then adds nothing, and rules on pauses or
  // fillers are skipped. `newSituation` turns false only when an earlier take had both the same
  // scenario and the same character: the same scenario with another character is still new.
  return {
    issued: true,
    prepSec: 0,
    score: overallScore(scores),
    goalFit: scores.goalFit,
    structure: scores.structure,
    clarity: scores.clarity,
    ...delivery,
    questionsAnswered: context.scenarioPrompt.includes("уточняющий вопрос") ? 1 : 0,
    newSituation: !earlier.some(
      (one) =>
        one.scenarioId === scenarioId &&
        one.entrySetting &&
        "characterId" in one.entrySetting &&
        one.entrySetting.characterId === character,
    ),
  };
}

function retold(account: Account, takeId: string): Measured {
  const result = roundOf(account, takeId)?.result;
  if (!result) return "missing";
  const { level, factsCount, wordCount } = result;
  const readWindowSec = readWindowOf(account, takeId);
  return { issued: true, retellLevel: level, factsCount, wordCount, readWindowSec };
}

function warmedUp(account: Account, { startedAt }: KeptAttempt): Measured {
  const { days } = voiceWarmup.of(account);
  // Any warm-up completed since the attempt began will do, whichever take is asked about.
  const day = days.find(({ completedAt }) => Date.parse(completedAt) >= startedAt);
  if (!day) return "missing";
  const { rangeSemitones: range, steadinessPercent, breathingCycles } = day;
  // `findLast` takes the measured range furthest down the list as the first one, which relies on
  // the days running from newest to oldest.
  const first = days.findLast(({ rangeSemitones }) => rangeSemitones !== null)?.rangeSemitones;
  // The gain is rounded to one decimal: a range of 14.26 against a first of 12 gives 2.3. Without
  // either range it is null, and its rule is skipped.
  return {
    fullRun: breathingCycles > 0 && range !== null && steadinessPercent !== null,
    steadinessPercent,
    rangeOverFirst: range !== null && first ? Math.round(10 * (range - first)) / 10 : null,
  };
}

function named(account: Account, takeId: string): Measured {
  const { rounds } = trainerRounds.of(account);
  // The client may send its id in capitals, while take ids are lower-case.
  const round = rounds.find(({ clientRoundId }) => clientRoundId.toLowerCase() === takeId);
  if (!round) return "missing";
  // Six hits of eight give 0.75. Nought of nought would be NaN, which `|| 0` turns into 0.
  return { issued: true, listShare: Number(round.resultHits) / Number(round.resultTotal) || 0 };
}

function toldStory({ cues = [] }: KeptAttempt): Measured {
  // An undefined `spentSec` is a turn not yet over, and one of them holds up the whole story. Null
  // is a turn that is over without a time.
  if (cues.some(({ spentSec }) => spentSec === undefined)) return "missing";
  // Drops the nulls: times of 4, null and 6 give two answered turns and a longest of 6 seconds.
  const times = cues.flatMap(({ spentSec }) => spentSec ?? []);
  return {
    storyAnswered: times.length,
    maxTurnSec: times.length > 0 ? Math.max(...times) : null,
  };
}

export interface JudgeContext {
  service: Service;
  account: Account;
  /** What was heard in recordings that came for a challenge alone, by take. */
  heard: Record<string, Measures | null>;
}

function measure(
  { service, account, heard }: JudgeContext,
  attempt: KeptAttempt,
  takeId: string,
): Measured {
  switch (attempt.trainer) {
    case "trainer":
    case "diagnosis":
    case "situation":
      return spoken(service, account, takeId);
    case "tongue":
    case "speech": {
      // No entry means that nothing has been heard yet; null means that it was heard in vain.
      const own = heard[takeId];
      return own === undefined ? "missing" : (own ?? "failed");
    }
    case "retell":
      return retold(account, takeId);
    case "voice_warmup":
      return warmedUp(account, attempt);
    case "erudition":
      return attempt.story ? toldStory(attempt) : named(account, takeId);
  }
}

function check(rule: ChallengeCheck, take: number, measures: Measures): ChallengeCheckResult {
  const { id: checkId, label, op, need, max, hidden } = rule;
  const value = measures[rule.measure] ?? null;
  // All comparisons are worked out, and `op` picks one. Null becomes 0 here and would satisfy
  // "lte", which is why `skipped` is looked at first. "between" without a `max` asks for exactly
  // `need`.
  const holds = {
    gte: Number(value) >= need,
    lte: Number(value) <= need,
    between: Number(value) >= need && Number(value) <= (max ?? need),
    true: value === true,
  };
  const skipped = value === null;
  const passed = !skipped && holds[op];
  return { checkId, label, take, value, op, need, max, passed, skipped, hidden };
}

/** What came of an attempt; null while takes are missing. */
export function judge(
  context: JudgeContext,
  attempt: KeptAttempt,
  challenge: ChallengeDefinition,
): Pick<ChallengeAttempt, "outcome" | "result"> | null {
  const takes = attempt.takeIds.map((takeId) => measure(context, attempt, takeId));
  // Comes before the failures: with one take failed and another still to come, the attempt waits.
  if (takes.includes("missing")) return null;
  if (takes.includes("failed")) return voided("recording_failed");

  // Results run rule by rule, and within a rule take by take, counted from 0. `firstMiss` follows
  // this order, so the order of a challenge's checks decides which miss is named.
  const results = challenge.checks.flatMap((rule) =>
    takes.flatMap((measures, take) =>
      rule.take === "each" || rule.take === take ? check(rule, take, measures as Measures) : [],
    ),
  );
  // Hidden checks alone can't decide an attempt. An empty list of results is void as well.
  if (results.every(({ hidden, skipped }) => hidden || skipped)) return voided("unmeasured");
  const isOptional = ({ checkId }: ChallengeCheckResult) =>
    challenge.checks.find(({ id }) => id === checkId)?.optional;
  // A missed optional check stays in the results but doesn't fail the attempt.
  const firstMiss = results.find((one) => !one.passed && !one.skipped && !isOptional(one)) ?? null;
  return {
    outcome: firstMiss ? "failed" : "passed",
    result: { reason: "decided", results, firstMiss },
  };
}

const voided = (reason: "unmeasured" | "recording_failed") => ({
  outcome: "void" as const,
  result: { reason, results: [], firstMiss: null },
});
