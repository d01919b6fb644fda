import { asRecord, stringValue } from "../../api/readers";
import { moscowDayKey } from "../../core/app-day";
import { hapticNotify } from "../../core/bridge/haptics";
import { isMicBusy } from "../../core/bridge/mic-busy";
import { serverNow } from "../../core/server-time";
import { readStoredJson, writeStoredText } from "../../core/storage";
import type { TrainerKey } from "../../core/trainer-key";
import { pauseOrOnline } from "../../core/util/pause";
import { randomUuid } from "../../core/util/random-uuid";
import {
  type ChallengeLaunch,
  clearChallengeLaunch,
  setChallengeOverlayBusy,
  startChallengeLaunch,
} from "../../ui/state/levels/challenge";
import { acknowledgeLevelUps } from "../../ui/state/levels/levels";
import { acknowledgeLevelCeremony } from "../levels/api";
import { keepTrainerLevel } from "../levels/store";
import {
  abandonChallengeAttempt,
  type ChallengeAttempt,
  type ChallengeFinish,
  type ChallengePathItem,
  type ChallengeRefusal,
  type ChallengeTotals,
  fetchChallengeTotals,
  finishChallengeAttempt,
  type StartResult,
  startChallengeAttempt,
} from "./challenges-api";
import { ownVoiceRun } from "./own-voice-runs";
import { invalidateTrainerChallenges } from "./use-trainer-challenges";

/*
 * The whole life of an attempt at a level challenge. There is one a day, so it must not get lost:
 *
 *   start      the day's request id gives the same attempt again, after a reload as well
 *   launch     the app-wide store tells the trainer, or a sheet of this folder, to record its takes
 *   sent       they call `markChallengeAttemptSent` once the last take is with the server
 *   verdict    `followVerdict` asks until the server has decided
 *   end        `endAttempt` hands over the ceremony; `dropAttempt` where there is nothing to wait for
 */

const requestKey = (trainer: TrainerKey) => `sanvel.challenge.request:${trainer}`;

/** One for each app day and trainer, so that whoever comes back gets their attempt back. */
function requestIdOf(trainer: TrainerKey, now: Date): string {
  const day = moscowDayKey(now);
  const kept = readStoredJson(requestKey(trainer), (stored) => {
    const { day: of, id } = asRecord(stored);
    return of === day ? (stringValue(id) ?? null) : null;
  });
  if (kept) return kept;
  const id = `lc-${randomUuid()}`;
  writeStoredText(requestKey(trainer), JSON.stringify({ day, id }));
  return id;
}

const forgetRequestId = (trainer: TrainerKey) => void writeStoredText(requestKey(trainer), null);

const isOver = (result: StartResult) => result.ok && result.attempt.outcome !== "pending";

/** The day's attempt. One that was decided makes room for another, if the server still has one. */
export async function startChallenge(
  token: string,
  trainer: TrainerKey,
  now = new Date(serverNow()),
): Promise<StartResult> {
  const first = await startChallengeAttempt(token, trainer, requestIdOf(trainer, now));
  if (!isOver(first)) return first;
  forgetRequestId(trainer);
  const second = await startChallengeAttempt(token, trainer, requestIdOf(trainer, now));
  return isOver(second) ? { ok: false, why: { kind: "tomorrow" } } : second;
}

function launchOf(attempt: ChallengeAttempt, { name }: ChallengePathItem): ChallengeLaunch {
  const { trainer, id, challengeId, targetLevel, takeIds, issued } = attempt;
  const { cards, speech, story, prompt } = attempt;
  const ownScreen = ownVoiceRun(challengeId) !== null;
  const material = { takeIds, issued, cards, speech, story, prompt };
  return { trainer, attemptId: id, challengeId, targetLevel, name, ownScreen, ...material };
}

/**
 * Begins the attempt, or goes on with it: the trainer takes over. Null when it did, else why not.
 * An attempt begun on another device can't be recorded here, so this person's press begins anew.
 */
export async function beginAttempt(
  token: string,
  item: ChallengePathItem,
  trainer: TrainerKey,
  {
    replaces = null,
    isAwaited = () => true,
  }: { replaces?: string | null; isAwaited?: () => boolean } = {},
): Promise<ChallengeRefusal | null> {
  let result = await startChallenge(token, trainer);
  const isElsewhere = !result.ok && result.why.kind === "pending" && result.why.attemptId;
  if (replaces && isElsewhere === replaces && (await giveBackAttempt(token, trainer, replaces))) {
    result = await startChallenge(token, trainer);
  }
  if (!result.ok) {
    const isTold = result.why.kind === "failed" || result.why.kind === "no_content";
    if (!isTold) invalidateTrainerChallenges(trainer);
    return result.why;
  }
  // Nobody is recorded who has left meanwhile.
  if (isAwaited()) {
    startChallengeLaunch(launchOf(result.attempt, item));
    hapticNotify("success");
  }
  // The card now offers to go on, or to give the attempt back.
  invalidateTrainerChallenges(trainer);
  return null;
}

/** Nothing was recorded: the day's chance stays. */
export async function giveBackAttempt(
  token: string,
  trainer: TrainerKey,
  attemptId: string,
): Promise<boolean> {
  if (!(await abandonChallengeAttempt(token, trainer, attemptId))) return false;
  forgetRequestId(trainer);
  clearChallengeLaunch(attemptId);
  invalidateTrainerChallenges(trainer);
  return true;
}

/** The server knows it no more, or has closed it. */
export function dropAttempt({ trainer, attemptId }: ChallengeLaunch): void {
  clearChallengeLaunch(attemptId);
  invalidateTrainerChallenges(trainer);
}

export interface ChallengeVerdict {
  launch: ChallengeLaunch;
  finish: ChallengeFinish;
  /** Fetched when the trainer is complete. */
  totals: ChallengeTotals | null;
}

const FIRST_ASK_MS = 1200;
const ASK_AGAIN_MS = [1200, 2000, 3000, 4000, 5000, 6000, 8000];
const NO_LINE_MS = 8000;
const ASK_LIMIT_MS = 4 * 60_000;
const MIC_LOOK_MS = 1000;

/** Asks for the verdict until there is one. Call the result to stop. */
export function followVerdict(
  token: string,
  launch: ChallengeLaunch,
  onVerdict: (verdict: ChallengeVerdict) => void,
): () => void {
  const { trainer, attemptId } = launch;
  /** A phone that sleeps, or has no line, doesn't use up the time: the verdict is still due. */
  let waitedMs = FIRST_ASK_MS;
  let isFollowed = true;
  let timer = setTimeout(ask, FIRST_ASK_MS, 0);

  async function ask(retries: number): Promise<void> {
    const state = await finishChallengeAttempt(token, trainer, attemptId);
    if (!isFollowed) return;
    if (state.stage === "decided") return decide(state.finish);
    if (state.stage === "no_line") {
      await pauseOrOnline(NO_LINE_MS);
      return isFollowed ? ask(retries) : undefined;
    }
    if (state.stage === "gone" || waitedMs > ASK_LIMIT_MS) return dropAttempt(launch);
    const pauseMs = ASK_AGAIN_MS[retries] ?? (ASK_AGAIN_MS.at(-1) as number);
    waitedMs += pauseMs;
    timer = setTimeout(ask, pauseMs, retries + 1);
  }

  async function decide(finish: ChallengeFinish): Promise<void> {
    const isComplete = finish.transition.raised && finish.challenge?.complete;
    const totals = isComplete ? await fetchChallengeTotals(token).catch(() => null) : null;
    if (!isFollowed) return;
    if (finish.attempt.outcome === "void") forgetRequestId(trainer);
    keepTrainerLevel(token, finish.level);
    invalidateTrainerChallenges(trainer);
    show({ launch, finish, totals });
  }

  /** It covers the page: whoever speaks into the next trainer by now ends first. */
  function show(verdict: ChallengeVerdict): void {
    if (isMicBusy()) {
      timer = setTimeout(show, MIC_LOOK_MS, verdict);
      return;
    }
    setChallengeOverlayBusy(true);
    onVerdict(verdict);
  }

  return () => {
    isFollowed = false;
    clearTimeout(timer);
  };
}

/** The verdict was read. Its ceremony was part of it, and must not come a second time. */
export function endAttempt(token: string, { launch, finish }: ChallengeVerdict): void {
  const ceremony = finish.transition.raised ? finish.ceremony : null;
  if (ceremony) acknowledgeLevelUps([ceremony]);
  setChallengeOverlayBusy(false);
  clearChallengeLaunch(launch.attemptId);
  if (ceremony) void acknowledgeLevelCeremony(token, ceremony);
}
