/*
 * Talks to the server about level challenges: loads them, starts, finishes and abandons attempts,
 * sends takes and fetches the follow-up question. Raw answers pass through valibot schemas, where
 * some fields are required and others fall back to a default. A start yields an attempt with take
 * ids, recordings are sent under those ids, and a finish brings the verdict or says that the takes
 * aren't ready. Start, finish, abandon and the story steps turn errors into values to branch on,
 * while loading and sending takes let errors through to the caller.
 */
import * as v from "valibot";
import { askCoach } from "../../api/coach/coach-endpoint";
import { ask, readShape, send } from "../../api/endpoint";
import { asRecord, numberValue, stringValue } from "../../api/readers";
import { count, finite, orNull, positive, validItems, whole } from "../../api/schemas/atoms";
import { DEFAULT_CHALLENGE_BARS } from "../../api/trainers/challenges/definition";
import { CHALLENGE_STATUSES } from "../../api/trainers/level-keys";
import { ApiRequestError, isApiError, isNetworkFailure } from "../../core/api/errors";
import { timeLimit } from "../../core/api/wall-clock";
import type { AudioFormat } from "../../core/audio-format";
import { TRAINER_KEYS, type TrainerKey } from "../../core/trainer-key";
import { pause } from "../../core/util/pause";
import type { LevelCeremony } from "../../ui/state/levels/levels";
import { readAudioBase64 } from "../../voice/mic/audio";
import { analyzeSpeech } from "../../voice/send/analyze";
import { parseLevelCeremony, parseTrainerLevelRow, type TrainerLevelRow } from "../levels/api";
import type { OwnVoiceRun } from "./own-voice-runs";

/*
 * The server says which challenge is next, hands out its material, measures the takes and decides.
 * An answer without what a challenge can't do without fails as a whole; else what is wrong is left out.
 */

const name = v.pipe(v.string(), v.nonEmpty());
/**
 * A missing or wrong text becomes an empty one, so callers test for truthiness before they show
 * it.
 */
const textOrNone = v.fallback(v.string(), "");
const textOrNull = v.fallback(v.nullable(v.string()), null);
const countOrNull = orNull(count);
const isTrue = v.fallback(v.boolean(), false);
const trainer = v.picklist(TRAINER_KEYS);

/**
 * The count is capped at the goal while reading: have 7 and need 6 become 6 of 6. The goal must be
 * positive, so no progress has a goal of zero.
 */
const progress = orNull(
  v.pipe(
    v.object({ have: count, need: positive }),
    v.transform(({ have, need }) => ({ have: Math.min(have, need), need })),
  ),
);
export type ChallengeProgress = NonNullable<v.InferOutput<typeof progress>>;

/**
 * The id, target level, name and path have no fallback, so an item without one of them doesn't
 * parse. The rest is forgiving: an unreadable number of takes becomes 1, and an unknown mechanic
 * is read as "takes".
 */
const pathItem = v.object({
  id: name,
  targetLevel: whole(2, 6),
  name,
  task: textOrNone,
  conditions: validItems(v.string()),
  takes: v.fallback(positive, 1),
  mechanic: v.fallback(v.picklist(["takes", "streak"]), "takes"),
  /** It can run in the app. */
  live: isTrue,
  path: v.picklist(["passed", "reached", "next", "later"]),
  passedAt: textOrNull,
  tries: v.fallback(count, 0),
  inARow: progress,
});
export type ChallengePathItem = v.InferOutput<typeof pathItem>;

const nextChallenge = v.object({
  challengeId: name,
  targetLevel: count,
  status: v.picklist(CHALLENGE_STATUSES),
  /** Begun, and not finished. */
  pendingAttemptId: textOrNull,
  /** Days in a row. */
  streak: progress,
  inARow: progress,
});

/**
 * Levels above 6 are cut to 6. Counts that the server leaves null are worked out from the path
 * items that parsed: two "passed", one "reached" and two "later" give 2 passed of 5, since
 * "reached" isn't counted as passed.
 */
const trainerChallenges = v.pipe(
  v.object({
    trainer,
    level: v.pipe(
      positive,
      v.transform((level) => Math.min(level, 6)),
    ),
    next: orNull(nextChallenge),
    challenges: validItems(pathItem),
    passed: countOrNull,
    total: countOrNull,
    complete: isTrue,
  }),
  v.transform((one) => ({
    ...one,
    passed: one.passed ?? one.challenges.filter(({ path }) => path === "passed").length,
    total: one.total ?? one.challenges.length,
  })),
);
type TrainerChallenges = v.InferOutput<typeof trainerChallenges>;

export interface TrainerChallengeView {
  bars: typeof DEFAULT_CHALLENGE_BARS;
  challenge: TrainerChallenges;
  level: TrainerLevelRow;
  ceremony: LevelCeremony | null;
}

/**
 * Two layers of fallback: a single wrong bar is replaced by its own default while the others are
 * kept, and the outer one steps in when the bars aren't an object at all.
 */
const barsSchema = v.fallback(
  v.object({
    masterScore: v.fallback(count, DEFAULT_CHALLENGE_BARS.masterScore),
    masterStreak: v.fallback(count, DEFAULT_CHALLENGE_BARS.masterStreak),
    guruScore: v.fallback(count, DEFAULT_CHALLENGE_BARS.guruScore),
    guruStreak: v.fallback(count, DEFAULT_CHALLENGE_BARS.guruStreak),
  }),
  DEFAULT_CHALLENGE_BARS,
);

/**
 * Gives each payload read here the same error code and status; only the last word of the message
 * tells which part was wrong.
 */
const readChallenges = <Schema extends v.GenericSchema>(
  schema: Schema,
  answer: unknown,
  where: string,
) =>
  readShape(
    schema,
    answer,
    `Unexpected level challenges payload: ${where}`,
    "CHALLENGES_SHAPE",
    502,
  );

const record = v.record(v.string(), v.unknown());

/**
 * A missing or unreadable summary turns into nulls instead of an error, and each null tells
 * fetchChallengeTotals to count for itself.
 */
const summarySchema = v.fallback(
  v.object({
    passed: countOrNull,
    total: countOrNull,
    trainersComplete: countOrNull,
    trainers: countOrNull,
    allComplete: orNull(v.boolean()),
  }),
  { passed: null, total: null, trainersComplete: null, trainers: null, allComplete: null },
);

export interface ChallengeTotals {
  passed: number;
  total: number;
  trainersComplete: number;
  trainers: number;
  allComplete: boolean;
}

export async function fetchChallengeTotals(token: string): Promise<ChallengeTotals> {
  const answer = await ask(token, "GET /v1/me/level-challenges");
  // The trainers stay unknown at this step, so that each is parsed on its own below and an error
  // there is marked "trainer" rather than "list".
  const list = readChallenges(
    v.object({ trainers: v.array(v.unknown()), summary: v.optional(v.unknown()) }),
    answer,
    "list",
  );
  // No trainer is skipped here: leaving an unreadable one out would quietly make the counted
  // totals too small.
  const all = list.trainers.map((one) => readChallenges(trainerChallenges, one, "trainer"));
  const summary = v.parse(summarySchema, list.summary);
  const sum = (of: "passed" | "total") => all.reduce((total, one) => total + one[of], 0);
  const complete = all.filter((one) => one.complete).length;
  // The summary wins field by field, so one null in it doesn't discard its other numbers. The
  // length check is needed for an empty list, where 0 === 0 would otherwise report everything as
  // complete.
  return {
    passed: summary.passed ?? sum("passed"),
    total: summary.total ?? sum("total"),
    trainersComplete: summary.trainersComplete ?? complete,
    trainers: summary.trainers ?? all.length,
    allComplete: summary.allComplete ?? (all.length > 0 && complete === all.length),
  };
}

export async function fetchTrainerChallenges(
  token: string,
  of: TrainerKey,
): Promise<TrainerChallengeView> {
  // The envelope only has to be a record. Its parts are read one by one below: the challenge has
  // to match its schema, while wrong bars fall back to the defaults.
  const answer = readChallenges(
    record,
    await ask(token, `GET /v1/me/level-challenges/${of}`),
    "one",
  );
  return {
    bars: v.parse(barsSchema, answer.bars),
    challenge: readChallenges(trainerChallenges, answer.challenge, "trainer"),
    level: parseTrainerLevelRow(answer.level, answer.rulesVersion),
    ceremony: parseLevelCeremony(answer.ceremony),
  };
}

/** None at all when one of them is wrong. */
const allOrNone = <Item extends v.GenericSchema>(item: Item) =>
  orNull(v.pipe(v.array(item), v.minLength(1)));

/**
 * For "between", need is the lower end and max the upper one: need 25 and max 47 ask for a value
 * from 25 to 47. The need is required for each op, even "true", and a value that is neither a
 * number nor a boolean becomes null.
 */
const checkResult = v.object({
  checkId: name,
  label: name,
  /** From 0 on. */
  take: v.fallback(count, 0),
  value: v.fallback(v.nullable(v.union([finite, v.boolean()])), null),
  op: v.picklist(["gte", "lte", "between", "true"]),
  need: finite,
  max: v.fallback(v.nullable(finite), null),
  passed: isTrue,
  /** Nothing was measured for it. */
  skipped: isTrue,
  hidden: isTrue,
});
export type ChallengeCheckResult = v.InferOutput<typeof checkResult>;

/**
 * Lists are treated differently on purpose of their use: a wrong entry in issued becomes null and
 * keeps its place, so the positions of the others hold, while cards and speech are dropped whole,
 * so that no take is left without its text. The result may be null, as a pending attempt has no
 * verdict.
 */
const attemptSchema = v.object({
  id: name,
  trainer,
  targetLevel: count,
  challengeId: textOrNull,
  takeIds: validItems(v.string()),
  issued: v.fallback(v.array(textOrNull), []),
  cards: allOrNone(
    v.object({
      takeId: name,
      cardId: textOrNone,
      text: name,
      repetitions: v.fallback(count, 1),
    }),
  ),
  speech: allOrNone(
    v.object({
      takeId: name,
      lines: v.pipe(
        validItems(v.string()),
        v.filterItems((line) => line.trim() !== ""),
        v.minLength(1),
      ),
      sceneId: textOrNone,
      role: textOrNone,
      topic: textOrNone,
      view: v.fallback(v.picklist(["full", "keywords"]), "full"),
      ordinarySec: v.fallback(count, 0),
    }),
  ),
  story: orNull(v.object({ count: positive, turnSec: positive })),
  prompt: textOrNull,
  /** "void" used up nothing. */
  outcome: v.picklist(["pending", "passed", "failed", "void"]),
  result: orNull(
    v.object({
      reason: v.picklist(["decided", "expired", "unmeasured", "recording_failed"]),
      results: validItems(checkResult),
      firstMiss: orNull(checkResult),
    }),
  ),
});

function readAttempt(answer: unknown) {
  const attempt = readChallenges(attemptSchema, answer, "attempt");
  // The schema above accepts an empty list of take ids, but nothing could be recorded for such an
  // attempt, so at least one is demanded here.
  readChallenges(v.pipe(v.array(v.string()), v.minLength(1)), attempt.takeIds, "attempt ids");
  // An empty id is replaced as well as a null one, hence || and not ??. For the trainer "tongue"
  // and level 3 the id becomes "tongue.3", the same form as the ids in the challenge table.
  const challengeId = attempt.challengeId || `${attempt.trainer}.${attempt.targetLevel}`;
  return { ...attempt, challengeId };
}
export type ChallengeAttempt = ReturnType<typeof readAttempt>;

/** Why no attempt began. */
export type ChallengeRefusal =
  | { kind: "tomorrow" | "soon" | "locked" | "done" | "no_content" | "failed" }
  | { kind: "pending"; attemptId: string | null };

/**
 * Two codes lead to "soon": a streak can't be started by hand, so it is refused like a challenge
 * that isn't there yet. "pending" is kept out by the type because it has to carry an attempt id.
 */
const REFUSALS = new Map<string, Exclude<ChallengeRefusal["kind"], "pending">>([
  ["CHALLENGE_USED_TODAY", "tomorrow"],
  ["CHALLENGE_SOON", "soon"],
  ["CHALLENGE_IS_STREAK", "soon"],
  ["CHALLENGE_LOCKED", "locked"],
  ["ALL_PASSED", "done"],
  ["NO_CONTENT", "no_content"],
]);

function refusalOf(error: unknown): ChallengeRefusal {
  // Tested before the map, since this refusal needs the payload too. An id that can't be read
  // becomes null and the refusal stays "pending".
  if (isApiError(error, { code: "CHALLENGE_PENDING" })) {
    return { kind: "pending", attemptId: stringValue(error.payload?.attemptId) ?? null };
  }
  // This is false for a foreign error and undefined for an unknown code; both end as "failed"
  // below.
  const kind = error instanceof ApiRequestError && REFUSALS.get(error.code ?? "");
  return { kind: kind || "failed" };
}

export type StartResult =
  { ok: true; attempt: ChallengeAttempt } | { ok: false; why: ChallengeRefusal };

/** The same request gives the same attempt. Never fails. */
export async function startChallengeAttempt(
  token: string,
  of: TrainerKey,
  requestId: string,
): Promise<StartResult> {
  // The answer is read inside the try as well, so an attempt that doesn't match its schema comes
  // back as a refusal instead of an exception.
  try {
    const path = `POST /v1/me/level-challenges/${of}/start` as const;
    return {
      ok: true,
      attempt: readAttempt(asRecord(await ask(token, path, { requestId })).attempt),
    };
  } catch (error) {
    return { ok: false, why: refusalOf(error) };
  }
}

export interface ChallengeFinish {
  attempt: ChallengeAttempt;
  transition: { from: number; to: number; raised: boolean };
  /** Passes in a row, this one among them. */
  inARow: ChallengeProgress | null;
  level: TrainerLevelRow;
  challenge: TrainerChallenges | null;
  ceremony: LevelCeremony | null;
}

/**
 * A null target level means that the level stayed. A rise is also recognised from the numbers
 * alone: from 2 to 3 with raised false still gives raised true, and from 2 to null gives 2 to 2.
 */
const transitionSchema = v.pipe(
  v.object({ from: v.fallback(count, 1), to: countOrNull, raised: isTrue }),
  v.transform(({ from, to, raised }) => ({
    from,
    to: to ?? from,
    raised: raised || (to ?? from) > from,
  })),
);

function readFinish(answer: unknown): ChallengeFinish {
  // In this answer the challenge sits inside level, whereas fetchTrainerChallenges finds it beside
  // level. A missing one is passed on as null.
  const { transition, attempt, inARow, level, rulesVersion, ceremony } = asRecord(answer);
  return {
    transition: readChallenges(transitionSchema, transition, "finish"),
    attempt: readAttempt(attempt),
    inARow: v.parse(progress, inARow),
    level: parseTrainerLevelRow(level, rulesVersion),
    challenge: v.parse(orNull(trainerChallenges), asRecord(level).challenge ?? null),
    ceremony: parseLevelCeremony(ceremony),
  };
}

export type FinishState =
  | { stage: "decided"; finish: ChallengeFinish }
  /** Takes are still being measured, or the line is gone. */
  | { stage: "waiting" | "no_line" | "gone" | "failed" };

export async function finishChallengeAttempt(
  token: string,
  of: TrainerKey,
  attemptId: string,
): Promise<FinishState> {
  try {
    const path = `POST /v1/me/level-challenges/${of}/finish` as const;
    return { stage: "decided", finish: readFinish(await ask(token, path, { attemptId })) };
  } catch (error) {
    // The code is tested before the status, so TAKES_NOT_READY means waiting whatever status it
    // comes with. Below, only a 404 says that the attempt is gone.
    if (isApiError(error, { code: "TAKES_NOT_READY" })) return { stage: "waiting" };
    if (isNetworkFailure(error)) return { stage: "no_line" };
    return { stage: isApiError(error, { status: 404 }) ? "gone" : "failed" };
  }
}

/** Gives the day's chance back. False when the server didn't hear it. */
export async function abandonChallengeAttempt(
  token: string,
  of: TrainerKey,
  attemptId: string,
): Promise<boolean> {
  try {
    await send(token, `POST /v1/me/level-challenges/${of}/abandon`, { attemptId });
    return true;
  } catch {
    return false;
  }
}

const storySchema = v.object({
  count,
  closed: count,
  turnSec: count,
  cue: orNull(v.object({ index: count, letter: name, fragment: name })),
  leftSec: orNull(finite),
  done: isTrue,
});
export type ChallengeStoryState = v.InferOutput<typeof storySchema>;
export type StoryAction = "begin" | "said" | "missed";

export async function postStoryStep(
  token: string,
  attemptId: string,
  action: StoryAction,
  index: number,
): Promise<ChallengeStoryState | "gone" | "failed"> {
  try {
    const body = { attemptId, action, index };
    const answer = await ask(token, "POST /v1/me/level-challenges/erudition/story", body);
    return readChallenges(storySchema, asRecord(answer).story, "story");
  } catch (error) {
    // A 404 and a 409 both mean that this attempt takes no more steps, so they are told apart from
    // a failure.
    const isClosed = isApiError(error, { status: 404 }) || isApiError(error, { status: 409 });
    return isClosed ? "gone" : "failed";
  }
}

/** What the server heard in a recording. */
export interface TakeMeasure {
  measured: boolean;
  heardShare: number | null;
  wordsPerSec: number | null;
  readToEnd: boolean | null;
}

/**
 * The path and the time limit in milliseconds for each kind: one minute for diction, two and a
 * half for speech. The const assertion keeps the paths as literal types for the call below.
 */
const TAKE_CALLS = {
  diction: ["POST /v1/diction/challenge-take", 60_000],
  speech: ["POST /v1/speech/challenge-take", 150_000],
} as const;

export async function sendChallengeTake(
  token: string,
  kind: keyof typeof TAKE_CALLS,
  takeId: string,
  { blob, format }: { blob: Blob; format: AudioFormat },
): Promise<TakeMeasure> {
  const [call, timeoutMs] = TAKE_CALLS[kind];
  const body = { takeId, audioBase64: await readAudioBase64(blob), audioFormat: format };
  const answer = asRecord(await askCoach(token, call, body, { timeoutMs }));
  // Only a literal true counts as measured. Numbers go through ??, so a measured 0 stays 0 and
  // null is left for what is missing; readToEnd keeps false apart from null in the same way.
  return {
    measured: answer.measured === true,
    heardShare: numberValue(answer.heardShare) ?? null,
    wordsPerSec: numberValue(answer.wordsPerSec) ?? null,
    readToEnd: typeof answer.readToEnd === "boolean" ? answer.readToEnd : null,
  };
}

/** An analysis like any other, under the take's own id. */
export async function sendChallengeVoiceTake(
  token: string,
  run: OwnVoiceRun,
  takeId: string,
  { blob, format, seconds }: { blob: Blob; format: AudioFormat; seconds: number },
): Promise<void> {
  // The take id travels as clientSessionId, which ties the analysis to the attempt. The length is
  // rounded to a tenth of a second and is at least 1: 12.34 becomes 12.3, and 0.4 becomes 1.
  await analyzeSpeech(token, {
    mode: "voice",
    scenarioId: run.scenarioId,
    scenarioTitle: "Испытание",
    scenarioPrompt: "Испытание уровня",
    targetOutcome: "Ответ по заданию испытания",
    audioBase64: await readAudioBase64(blob),
    audioFormat: format,
    audioDurationSec: Math.max(1, Math.round(seconds * 10) / 10),
    saveToHistory: true,
    consentVersion: "voice-ai-v1",
    clientSessionId: takeId,
    training: {},
  });
}

export type FollowUp =
  | { status: "ready"; question: string }
  /** "missing": no question could be made. "not_recorded": the first take isn't there. */
  | { status: "missing" | "not_recorded" | "waiting" };

/** The question that the first take has raised; null when the attempt is closed. */
export async function fetchFollowUp(token: string, takeId: string): Promise<FollowUp | null> {
  try {
    const path = `GET /v1/level-challenges/follow-up/${encodeURIComponent(takeId)}` as const;
    const answer = asRecord(await askCoach(token, path, undefined, { timeoutMs: 10_000 }));
    const question = stringValue(answer.question);
    // "ready" without a question isn't accepted; it falls through and is reported as "waiting",
    // like any unknown status.
    if (answer.status === "ready" && question) return { status: "ready", question };
    const { status } = answer;
    return { status: status === "missing" || status === "not_recorded" ? status : "waiting" };
  } catch (error) {
    // A 404 is an answer here, told as null. Other errors are thrown, and waitForFollowUp takes
    // them for "waiting".
    if (isApiError(error, { status: 404 })) return null;
    throw error;
  }
}

const FOLLOW_UP_POLL_MS = 3000;

/** Asks until there is a question, none will come, or the time is up. */
export async function waitForFollowUp(
  token: string,
  takeId: string,
  signal: AbortSignal,
  limitMs = 180_000,
): Promise<FollowUp | null> {
  // The limit starts before the first request, so the time that requests take counts as well as
  // the pauses.
  const isOver = timeLimit(limitMs);
  while (!signal.aborted) {
    // A failed request counts as "waiting", so one lost answer doesn't end the wait.
    const answer = await fetchFollowUp(token, takeId).catch(() => ({ status: "waiting" as const }));
    // "not_recorded" isn't an end: it is asked again until the time is up and only then returned
    // as it stands.
    const isEnd = answer === null || answer.status === "ready" || answer.status === "missing";
    // The time is checked after the answer, so at least one request is made unless the signal was
    // aborted beforehand, and the last answer is what the caller gets.
    if (isEnd || isOver()) return answer;
    await pause(FOLLOW_UP_POLL_MS);
  }
  // Reached only through an abort. The signal is looked at between rounds, so an abort during the
  // pause takes effect once the pause is over.
  return { status: "waiting" };
}
