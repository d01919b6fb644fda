import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { UsageCounter } from "../../../api/trainers/usage";
import type { TrainingHistorySession } from "../../../results/history/training-session";
import type { MeasuredTake } from "../../../voice/mic/use-measured-recorder";
import type { EntrySetting } from "../../../voice/send/analyze-request";
import type { GateKind } from "../../framework/quota";

/** The first answer, the new version, saying it, the outcome. */
type TextCoachStage = "draft" | "rewrite" | "rehearse" | "done";
export type InputMode = "voice" | "text";

/** A training of the history that this one goes on with, or does again. */
export interface RunOrigin {
  kind: "resume" | "repeat";
  session: TrainingHistorySession;
  /** A second recording that has failed is sent under its old id. */
  secondClientId?: string;
}

export interface ChallengeTake {
  takeId: string;
  attemptId: string;
  setting: EntrySetting;
}

/** What outlasts a training, as long as the screen is open. */
interface Visit {
  scenarioId: string;
  /** Stays on offer whatever the level: it came with the draft or from the history. */
  keptOpenId: string | null;
  inputMode: InputMode;
  saveToHistory: boolean;
  wantsQuestion: boolean;
  counter: UsageCounter | null;
  challenge: ChallengeTake | null;
  isEntryOpen: boolean;
  /** The round shows already, and its recording is about to begin. */
  isLaunching: boolean;
  micError: string | null;
}

/** One training, from the first word to the outcome. */
export interface Training {
  stage: TextCoachStage;
  origin: RunOrigin | null;

  context: string;
  listener: string;
  purpose: string;
  /** As typed, or as the coach heard the first take. */
  answer: string;
  /** The answer came with an analysis, or was made from one that did. */
  isTranscript: boolean;
  rewrite: string;
  /** The new version as it stood when the person last had no say in it. What differs is theirs. */
  untouchedRewrite: string;
  words: readonly string[];

  mic: "idle" | "starting" | "recording" | "finishing";
  take: MeasuredTake | null;
  /** Goes with every later take of the training, unless it was skipped. */
  question: string | null;
  clarifyPhase: "asked" | "answering" | null;
  askedAtSec: number;
  hadNoTimeToAsk: boolean;

  isSending: boolean;
  /** The same content keeps its id, by which the coach knows it. */
  lastRequest: { fingerprint: Blob | string; clientSessionId: string } | null;
  error: string | null;
  offersReport: boolean;
  offersText: boolean;
  isNotHeard: boolean;
  gate: GateKind | null;

  analysis: CoachAnalysis | null;
  /** It came while this screen was open, not from the history or the device. */
  isFresh: boolean;
  sessionId: string | null;
  source: "ai" | "local" | null;
  analysisMs: number | null;
  firstAnalysis: CoachAnalysis | null;
  firstSessionId: string | null;
  isSecondAttempt: boolean;
  secondTranscript: string;

  isRehearsing: boolean;
  rehearseLeftSec: number;
  /** Set once the outcome has been reported. */
  clientRoundId: string | null;
  selfRating: number;
  favorite: { id: string; savedText: string | null; notice: string } | null;
}

export type CoachRun = Visit & Training;

export const REHEARSAL_SEC = 60;

export const NEW_TRAINING: Training = {
  stage: "draft",
  origin: null,
  context: "",
  listener: "",
  purpose: "",
  answer: "",
  isTranscript: false,
  rewrite: "",
  untouchedRewrite: "",
  words: [],
  mic: "idle",
  take: null,
  question: null,
  clarifyPhase: null,
  askedAtSec: 0,
  hadNoTimeToAsk: false,
  isSending: false,
  lastRequest: null,
  error: null,
  offersReport: false,
  offersText: false,
  isNotHeard: false,
  gate: null,
  analysis: null,
  isFresh: false,
  sessionId: null,
  source: null,
  analysisMs: null,
  firstAnalysis: null,
  firstSessionId: null,
  isSecondAttempt: false,
  secondTranscript: "",
  isRehearsing: false,
  rehearseLeftSec: REHEARSAL_SEC,
  clientRoundId: null,
  selfRating: 0,
  favorite: null,
};

export const newRun = (scenarioId: string): CoachRun => ({
  ...NEW_TRAINING,
  scenarioId,
  keptOpenId: null,
  inputMode: "voice",
  saveToHistory: true,
  wantsQuestion: true,
  counter: null,
  challenge: null,
  isEntryOpen: true,
  isLaunching: false,
  micError: null,
});

/** The session that a second attempt belongs to. Such an attempt is paid for with the first one. */
export const secondAttemptOf = (run: CoachRun) => (run.isSecondAttempt ? run.firstSessionId : null);

export const requestFingerprint = ({ inputMode, take, answer }: CoachRun): Blob | string =>
  inputMode === "voice" && take ? take.blob : answer.trim();

export const isSentAlready = (run: CoachRun) =>
  run.lastRequest?.fingerprint === requestFingerprint(run);

export const hasWords = ({ context, listener, purpose, answer }: CoachRun) =>
  (context + listener + purpose + answer).trim() !== "";

/** It differs from what the coach, or the copy of the answer, had put there. */
export const hasOwnRewrite = ({ rewrite, untouchedRewrite }: CoachRun) =>
  rewrite !== untouchedRewrite;

/** The next take costs nothing: a second attempt, or one of a level challenge. */
export const isFreeTake = (run: CoachRun) => Boolean(secondAttemptOf(run) || run.challenge);

/** A limit stands in the way of what is on the screen. */
export const isBlocked = (run: CoachRun) =>
  run.gate !== null && !isFreeTake(run) && !(run.take && isSentAlready(run));
