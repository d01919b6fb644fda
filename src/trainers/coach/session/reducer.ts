/*
 * Holds the rules by which a run changes: it takes the present run and one event and works out the
 * next run, without timers, requests or other effects. Each case names just the fields that
 * change, and they are merged over the rest; null means that nothing does. Analyses, ticks and
 * answers of the microphone can come after the person has moved on, so several cases look at the
 * present state before they act. Two comparisons carry much of the logic: rewrite against
 * untouchedRewrite shows whether the new version was edited, and the fingerprint in lastRequest
 * shows whether the present content was sent before.
 */
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { MeasuredTake } from "../../../voice/mic/use-measured-recorder";
import type { GateKind } from "../../framework/quota";
import {
  type ChallengeTake,
  type CoachRun,
  type InputMode,
  NEW_TRAINING,
  REHEARSAL_SEC,
  type RunOrigin,
  requestFingerprint,
  type Training,
} from "./run";

/** An analysis, whether it was the answer to the sending or was found by a look. */
export interface Arrival {
  analysis: CoachAnalysis;
  /**
   * Becomes the answer in a first attempt, unless a typed one is there, and secondTranscript in a
   * second.
   */
  transcript: string;
  sessionId: string;
  mode: InputMode;
  analysisMs: number | null;
  /** Set in a second attempt. */
  firstSessionId: string | null;
  /** The first attempt, where it had to be fetched again. */
  first?: { analysis: CoachAnalysis; transcript: string } | null;
}

/** Fields that are simply set, without touching others. */
export type RunSettings = Pick<
  CoachRun,
  | "context"
  | "listener"
  | "purpose"
  | "answer"
  | "rewrite"
  | "saveToHistory"
  | "wantsQuestion"
  | "selfRating"
  | "isEntryOpen"
  | "scenarioId"
  | "counter"
  | "clientRoundId"
  | "favorite"
>;

export type RunEvent =
  | { type: "set"; change: Partial<RunSettings> }
  | { type: "reset" }
  | { type: "opened"; origin: RunOrigin }
  | { type: "mode_chosen"; mode: InputMode }
  | { type: "text_offer_taken" }
  | { type: "word_toggled"; word: string }
  | { type: "stage_chosen"; stage: "draft" | "rehearse" }
  | { type: "second_attempt_began" }
  | { type: "miss_left" }
  | { type: "rehearsal_began" | "rehearsal_ticked" | "rehearsal_ended" }
  | { type: "challenge_changed"; challenge: ChallengeTake | null }
  | { type: "gate_changed"; gate: GateKind | null }
  | TakeEvent
  | RequestEvent;

type TakeEvent =
  | { type: "start_began"; isLaunch: boolean }
  | { type: "start_ended"; error?: string }
  | { type: "recording_began" }
  | { type: "question_asked"; question: string; atSec: number }
  | { type: "question_missed" | "answer_began" | "answer_skipped" | "finish_began" }
  | { type: "take_ended"; take: MeasuredTake | null };

type RequestEvent =
  | { type: "send_began"; clientSessionId: string }
  | { type: "send_ended"; error: string | null; offersReport?: boolean }
  | { type: "send_failed"; error: string; offersReport: boolean; offersText: boolean }
  | { type: "not_heard"; error: string | null }
  | { type: "notice_given"; error: string }
  | { type: "analyzed"; arrival: Arrival };

const NO_TROUBLE = { error: null, offersReport: false, offersText: false, isNotHeard: false };

const filledWith = (rewrite: string) => ({ rewrite, untouchedRewrite: rewrite });

/**
 * When there is no change the same object comes back, so a comparison by identity sees none
 * either.
 */
export function reduceRun(run: CoachRun, event: RunEvent): CoachRun {
  const change = changeOf(run, event);
  return change ? { ...run, ...change } : run;
}

function changeOf(run: CoachRun, event: RunEvent): Partial<CoachRun> | null {
  switch (event.type) {
    // An answer emptied down to spaces is no longer a transcript, and what is written next counts
    // as typed. A change without an answer gives undefined here, not "", and passes as it is.
    case "set":
      return event.change.answer?.trim() === ""
        ? { ...event.change, isTranscript: false }
        : event.change;
    // Scenario, input mode, challenge and the rest of the visit stay. isLaunching has to be
    // cleared by hand: the microphone is now "idle", so a later "start_ended" is ignored and
    // wouldn't clear it.
    case "reset":
      return { ...NEW_TRAINING, isLaunching: false };
    case "opened":
      return opened(event.origin);
    case "mode_chosen":
      // A recording belongs to the voice: the switch waits until it is over.
      return run.mic === "idle" ? { inputMode: event.mode, micError: null } : null;
    case "text_offer_taken":
      return { inputMode: "text", offersText: false, error: null };
    case "word_toggled": {
      const others = run.words.filter((word) => word !== event.word);
      // An unchanged length means that the word wasn't there, so it is added. With ["a", "b"],
      // toggling "a" gives ["b"], and toggling it again gives ["b", "a"]: a word comes back at the
      // end.
      return { words: others.length < run.words.length ? others : [...others, event.word] };
    }
    case "stage_chosen":
      return { stage: event.stage };
    // firstSessionId stays, as it ties the new recording to its first one. The old take and
    // request go, so the second recording can't inherit the id of the first. The question stays
    // too and goes with the new take.
    case "second_attempt_began":
      return {
        ...NO_TROUBLE,
        stage: "rehearse",
        isSecondAttempt: true,
        gate: null,
        take: null,
        lastRequest: null,
      };
    case "miss_left":
      return { ...NO_TROUBLE, take: null, lastRequest: null };
    case "rehearsal_began":
      return { isRehearsing: true, rehearseLeftSec: REHEARSAL_SEC };
    case "rehearsal_ticked":
      // A tick that comes after the rehearsal has ended or been reset must not push the stage to
      // "done".
      if (!run.isRehearsing) return null;
      return run.rehearseLeftSec > 1
        ? { rehearseLeftSec: run.rehearseLeftSec - 1 }
        : { rehearseLeftSec: 0, isRehearsing: false, stage: "done" };
    case "rehearsal_ended":
      return run.isRehearsing ? { isRehearsing: false, stage: "done" } : null;
    case "challenge_changed":
      return { challenge: event.challenge };
    case "gate_changed":
      return { gate: event.gate };

    case "start_began":
      return { mic: "starting", isLaunching: event.isLaunch, micError: null };
    case "start_ended":
      // Once the recording has begun, a late "start_ended" would set the microphone to "idle" in
      // the middle of it.
      if (run.mic !== "starting") return null;
      return { mic: "idle", isLaunching: false, micError: event.error ?? null };
    case "recording_began":
      // lastRequest may stay: it holds the Blob or text of an earlier sending, and a new take has
      // a Blob of its own.
      return {
        ...NO_TROUBLE,
        mic: "recording",
        isLaunching: false,
        take: null,
        hadNoTimeToAsk: false,
      };
    case "question_asked":
      return { question: event.question, clarifyPhase: "asked", askedAtSec: event.atSec };
    case "question_missed":
      // A question from an earlier take is still sent with this one, so the chance is lost only
      // where there is none.
      return { hadNoTimeToAsk: run.question === null };
    case "answer_began":
      return { clarifyPhase: "answering" };
    case "answer_skipped":
      // Without a question the request adds nothing to the scenario's prompt, for this take or for
      // later ones.
      return { question: null, clarifyPhase: null };
    case "finish_began":
      return { mic: "finishing" };
    case "take_ended":
      return { mic: "idle", clarifyPhase: null, take: event.take };

    case "send_began":
      // The fingerprint is that of the content at this moment, so an answer edited later no longer
      // matches and needs a new id. In a first attempt the new version, even an edited one, counts
      // as untouched from here on: only an edit made after the sending keeps the analysis from
      // replacing it.
      return {
        ...NO_TROUBLE,
        isSending: true,
        // The analysis of a second attempt leaves the text alone.
        untouchedRewrite: run.isSecondAttempt ? run.untouchedRewrite : run.rewrite,
        lastRequest: {
          fingerprint: requestFingerprint(run),
          clientSessionId: event.clientSessionId,
        },
      };
    case "send_ended":
      return { isSending: false, error: event.error, offersReport: event.offersReport ?? false };
    case "send_failed": {
      const { error, offersReport, offersText } = event;
      // In voice mode this is false, and spreading false adds no fields. lastRequest is kept in
      // both modes, so unchanged content is sent again under its old id.
      const local = run.inputMode === "text" && localCheckOf(run);
      return { isSending: false, error, offersReport, offersText, ...local };
    }
    // Either way the request is forgotten, so its id isn't used again. With a message the take
    // goes at once; without one it stays until "miss_left".
    case "not_heard":
      // Without words for it, the miss has a screen of its own.
      return event.error
        ? { isSending: false, lastRequest: null, error: event.error, take: null }
        : { isSending: false, lastRequest: null, isNotHeard: true };
    case "notice_given":
      return { error: event.error };
    case "analyzed":
      // Even an analysis that is turned down ends the sending, or the run would stay in it.
      return takesArrival(run, event.arrival) ? analyzed(run, event.arrival) : { isSending: false };
  }
}

/**
 * Not a reset: fields that aren't named here keep their values, so it is meant for a run that has
 * just been made.
 */
function opened(origin: RunOrigin): Partial<CoachRun> {
  const { id, scenarioId, transcript, analysis } = origin.session;
  // An empty improved answer falls back to the transcript too, because || is used and not ??.
  const common = {
    origin,
    scenarioId,
    keptOpenId: scenarioId,
    inputMode: "voice" as const,
    ...filledWith(analysis?.improvedAnswer || transcript || ""),
  };
  // A repeat stays at the stage of the given run with no earlier answer or analysis, and takes
  // over only the scenario and the text for the new version. Going on with a training needs the
  // whole first attempt and starts at "rewrite".
  if (origin.kind === "repeat") return common;
  return {
    ...common,
    stage: "rewrite",
    answer: transcript ?? "",
    analysis,
    firstAnalysis: analysis,
    sessionId: id,
    firstSessionId: id,
    source: "ai",
  };
}

/** The coach has failed, and the person goes on with a copy of their answer. */
const localCheckOf = ({ answer }: CoachRun): Partial<Training> => ({
  stage: "rewrite",
  analysis: null,
  source: "local",
  ...filledWith(answer),
});

/**
 * An analysis may come minutes late. Whoever rehearses by then is left alone, and so is who has given
 * up the recording and writes instead.
 */
export function takesArrival(run: CoachRun, { mode, firstSessionId }: Arrival): boolean {
  // Text mode alone isn't enough: while the answer is blank nothing would be lost, and the
  // recording's analysis may still come in.
  const writesInstead = mode === "voice" && run.inputMode === "text" && run.answer.trim() !== "";
  if (writesInstead) return false;
  // A second attempt is accepted at every stage, as it ends in "done" anyway. A first one would
  // throw a person who rehearses back to "rewrite".
  return firstSessionId !== null || run.stage === "draft" || run.stage === "rewrite";
}

function analyzed(run: CoachRun, arrival: Arrival): Partial<CoachRun> {
  const { analysis, transcript, sessionId, mode, analysisMs, firstSessionId, first } = arrival;
  const common = {
    ...NO_TROUBLE,
    isSending: false,
    inputMode: mode,
    source: "ai" as const,
    analysis,
    isFresh: true,
    sessionId,
    analysisMs,
  };
  // The new version isn't touched here. Where the first attempt wasn't fetched, the spread adds
  // nothing, and firstAnalysis and the answer stay as the run has them.
  if (firstSessionId) {
    return {
      ...common,
      stage: "done",
      isSecondAttempt: true,
      firstSessionId,
      secondTranscript: transcript,
      ...(first && { firstAnalysis: first.analysis, answer: first.transcript }),
    };
  }
  // The typed answer may have been edited since it was sent, so it stays.
  const keepsAnswer = mode === "text" && run.answer.trim() !== "";
  // The first attempt also becomes its own reference, so that a second one can be set beside it.
  // If rewrite and untouchedRewrite are both "Мой ответ", both become the improved answer; if the
  // person has made it "Моя версия", both stay as they are.
  return {
    ...common,
    stage: "rewrite",
    isSecondAttempt: false,
    firstAnalysis: analysis,
    firstSessionId: sessionId,
    ...(!keepsAnswer && { answer: transcript, isTranscript: true }),
    ...(run.rewrite === run.untouchedRewrite && filledWith(analysis.improvedAnswer)),
  };
}
