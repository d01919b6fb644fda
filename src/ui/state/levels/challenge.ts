import { useEffect, useEffectEvent } from "react";
import { asRecord, listOf, numberValue, stringValue } from "../../../api/readers";
import { onReportSent } from "../../../api/trainers/unsent-reports";
import { moscowDayKey } from "../../../core/app-day";
import { serverNow } from "../../../core/server-time";
import { accountScopedKey } from "../../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../../core/storage";
import { createStore, onAccountChange, useStore } from "../../../core/store";
import { createSwitch } from "../../../core/switch-store";
import { isTrainerKey, type TrainerKey } from "../../../core/trainer-key";
import { createChunkPort } from "../../lazy/chunk-port";

/** A level challenge that has begun: its takes are recorded in the trainer, the server judges them. */
export interface ChallengeLaunch {
  trainer: TrainerKey;
  attemptId: string;
  challengeId: string;
  targetLevel: number;
  /** As the challenge's card calls it. */
  name: string;
  /** The takes that the server expects, in order. */
  takeIds: string[];
  /** What was drawn for each take: the id of a topic, a word with its letter, and the like. */
  issued: (string | null)[];
  cards: ChallengeCard[] | null;
  speech: ChallengeSpeechTake[] | null;
  story: ChallengeStorySetup | null;
  /** The topic or the listener. */
  prompt: string | null;
  /** It records in a screen of its own, and the trainer's screen has nothing to do with it. */
  ownScreen: boolean;
}

export interface ChallengeCard {
  takeId: string;
  cardId: string;
  text: string;
  repetitions: number;
}

export interface ChallengeSpeechTake {
  takeId: string;
  lines: string[];
  sceneId: string;
  role: string;
  topic: string;
  view: "full" | "keywords";
  ordinarySec: number;
}

export interface ChallengeStorySetup {
  /** Cues of the story game. */
  count: number;
  turnSec: number;
}

const challengesUi = createChunkPort<{
  ChallengeResultHost: { token: string };
  TrainerChallengeCard: { trainer: TrainerKey; accessToken: string; compact?: boolean };
}>();
export const plugInLevelChallengesUi = challengesUi.plugIn;
export const lazyLevelChallengesExport = challengesUi.component;

const levelChallenges = createSwitch();
export const levelChallengesEnabled = levelChallenges.get;
export const useLevelChallengesEnabled = () => useStore<boolean>(levelChallenges);
export function setLevelChallengesEnabled(flag: unknown): void {
  levelChallenges.set(flag);
  if (levelChallenges.get()) {
    challengesUi.preload();
    resumeVerdict();
  } else dropLaunch();
}

interface ActiveChallenge {
  launch: ChallengeLaunch | null;
  /** Its press has had its take. Whoever comes back finds the challenge on its card. */
  begun: boolean;
  sent: boolean;
}
const NO_LAUNCH: ActiveChallenge = { launch: null, begun: false, sent: false };
const active = createStore(NO_LAUNCH);
const overlayBusy = createStore(false);

function dropLaunch() {
  active.set(NO_LAUNCH);
  overlayBusy.set(false);
}
onAccountChange(dropLaunch);

/** An attempt as the device keeps it: its takes may arrive long after its screen, or the page, has gone. */
interface KeptAttempt
  extends Pick<
    ChallengeLaunch,
    "trainer" | "attemptId" | "challengeId" | "targetLevel" | "name" | "takeIds"
  > {
  day: string;
  /** The server has all of it, and its verdict is due. */
  isSent: boolean;
}

const attemptsKey = () => accountScopedKey("sanvel.challenge.sent");

function readAttempt(stored: unknown): KeptAttempt | null {
  const { trainer, isSent, ...kept } = asRecord(stored);
  const [attemptId, challengeId] = [stringValue(kept.attemptId), stringValue(kept.challengeId)];
  const [targetLevel, name] = [numberValue(kept.targetLevel), stringValue(kept.name)];
  if (!isTrainerKey(trainer) || !attemptId || !challengeId || !targetLevel || !name) return null;
  const takeIds = listOf(kept.takeIds, stringValue);
  const day = stringValue(kept.day) ?? "";
  // Earlier versions kept one only once it was sent.
  return {
    trainer,
    attemptId,
    challengeId,
    targetLevel,
    name,
    takeIds,
    day,
    isSent: isSent !== false,
  };
}

const readAttempts = () =>
  readStoredJson(attemptsKey(), (stored) =>
    listOf(Array.isArray(stored) ? stored : [stored], readAttempt),
  );

function writeAttempts(attempts: KeptAttempt[]): void {
  writeStoredJson(attemptsKey(), attempts.length > 0 ? attempts : null);
}

function resumeVerdict() {
  if (!levelChallenges.get() || active.get().launch) return;
  const due = readAttempts().find(({ isSent }) => isSent);
  if (!due) return;
  // There is nothing left to record.
  const material = { cards: null, speech: null, story: null, prompt: null, ownScreen: false };
  active.set({ launch: { ...due, issued: [], ...material }, begun: true, sent: true });
}

/** Takes the place of an earlier one. */
export function startChallengeLaunch(launch: ChallengeLaunch): void {
  if (!levelChallenges.get()) return;
  active.set({ launch, begun: false, sent: false });
  const { trainer, attemptId, challengeId, targetLevel, name, takeIds } = launch;
  const day = moscowDayKey(new Date(serverNow()));
  const attempt = { trainer, attemptId, challengeId, targetLevel, name, takeIds, day };
  const others = readAttempts().filter((kept) => kept.trainer !== trainer);
  writeAttempts([...others, { ...attempt, isSent: false }]);
}

/** True once for each launch: a press begins one take, however often its screen opens. */
function beginChallengeLaunch(launch: ChallengeLaunch): boolean {
  const now = active.get();
  if (now.launch !== launch || now.begun || now.sent) return false;
  active.set({ ...now, begun: true });
  return true;
}

/** The last take has arrived: whatever becomes of this page, the verdict will be asked for. */
export function keepVerdictDue(attemptId: string): void {
  const attempts = readAttempts();
  const attempt = attempts.find((kept) => kept.attemptId === attemptId);
  if (!attempt || attempt.isSent) return;
  attempt.isSent = true;
  writeAttempts(attempts);
}

/** The takes are with the server, and its verdict is on the way. */
export function markChallengeAttemptSent(attemptId: string): void {
  const { launch, sent } = active.get();
  keepVerdictDue(attemptId);
  if (launch?.attemptId === attemptId && !sent) active.set({ launch, begun: true, sent: true });
  else resumeVerdict();
}

/** A take has arrived without the screen that recorded it, perhaps a day later. */
export function noteTakeArrived(takeId: string): void {
  const isLast = ({ takeIds }: KeptAttempt) =>
    takeIds.at(-1)?.toLowerCase() === takeId.toLowerCase();
  const attempt = readAttempts().find(isLast);
  if (attempt) markChallengeAttemptSent(attempt.attemptId);
}

/** Any warm-up decides the challenge that was begun, also one that was left, or waited on the device. */
onReportSent(({ call }) => {
  if (call !== "POST /v1/me/voice-warmup") return;
  const { launch } = active.get();
  const today = moscowDayKey(new Date(serverNow()));
  const owed = readAttempts().find(
    ({ trainer, attemptId, day }) =>
      trainer === "voice_warmup" && (day === today || attemptId === launch?.attemptId),
  );
  if (owed) markChallengeAttemptSent(owed.attemptId);
});

/** Without an id, whichever is active. */
export function clearChallengeLaunch(attemptId?: string): void {
  const { launch } = active.get();
  const id = attemptId ?? launch?.attemptId;
  writeAttempts(readAttempts().filter((kept) => kept.attemptId !== id));
  if (launch?.attemptId !== id) return;
  active.set(NO_LAUNCH);
  resumeVerdict();
}

export const useChallengeLaunch = () => useStore(active);

/** A sheet beside the challenge's card records it, and not the trainer's screen. */
export const isRunInSheet = ({ ownScreen, cards, speech, story }: ChallengeLaunch) =>
  ownScreen || Boolean(cards || speech || story);

/** For the trainer's own screen, which records the takes. */
export function useTrainerChallengeLaunch(trainer: TrainerKey): ChallengeLaunch | null {
  const { launch } = useChallengeLaunch();
  return launch?.trainer === trainer && !isRunInSheet(launch) ? launch : null;
}

/** The trainer's challenge while its takes are still to be recorded; null once they are sent. */
export function useOwedChallenge(trainer: TrainerKey): ChallengeLaunch | null {
  const { sent } = useChallengeLaunch();
  const launch = useTrainerChallengeLaunch(trainer);
  return sent ? null : launch;
}

/** Launched, while nothing has begun to record it. */
export function useWaitingChallenge(trainer: TrainerKey): ChallengeLaunch | null {
  const { begun } = useChallengeLaunch();
  const owed = useOwedChallenge(trainer);
  return begun ? null : owed;
}

/** Begins a launch once, as soon as nothing else is under way. Whoever leaves goes on from its card. */
export function useChallengeBeginning(
  launch: ChallengeLaunch | null,
  isStill: boolean,
  begin: (launch: ChallengeLaunch) => void,
): void {
  const serve = useEffectEvent(begin);
  useEffect(() => {
    if (launch && isStill && beginChallengeLaunch(launch)) serve(launch);
  }, [launch, isStill]);
}

export const setChallengeOverlayBusy = overlayBusy.set;

/** True while a ceremony would cover a verdict, or one that is about to come. */
export function useLevelCeremonyHold(): boolean {
  const isBusy = useStore(overlayBusy);
  return useChallengeLaunch().sent || isBusy;
}

/** Long enough for the trainer's entry screen to open, too short to surprise anybody later. */
const START_REQUEST_MS = 3000;
const startRequest = createStore<{ trainer: TrainerKey; at: number } | null>(null);

/** Asks the trainer's challenge card, on this screen or the next, to open. */
export function requestChallengeStart(trainer: TrainerKey): void {
  if (levelChallenges.get()) startRequest.set({ trainer, at: Date.now() });
}

/** Each request is served once, by the first card that is there for it. */
export function useChallengeStartRequest(
  trainer: TrainerKey,
  isActive: boolean,
  onRequest: () => void,
): void {
  const serve = useEffectEvent(onRequest);

  useEffect(() => {
    if (!isActive) return undefined;
    const look = () => {
      const request = startRequest.get();
      if (request?.trainer !== trainer || Date.now() - request.at > START_REQUEST_MS) return;
      startRequest.set(null);
      serve();
    };
    look();
    return startRequest.subscribe(look);
  }, [trainer, isActive]);
}
