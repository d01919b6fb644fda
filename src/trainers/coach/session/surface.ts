/*
 * Picks the one surface a coach session shows, from a snapshot of the run, the family, the looks
 * and two waiting flags. The questions are asked in a fixed order and the first match wins: a take
 * that wasn't heard hides even a finished stage, and a busy draft shows the wait, not the entry.
 * Nothing is stored here.
 */
import type { CoachFamily } from "../family";
import { type CoachRun, isBlocked } from "./run";
import type { CoachLooks } from "./use-setup";

/** What fills the screen. */
export type Surface =
  | "entry"
  | "form"
  | "self-intro-stage"
  | "round"
  | "wait"
  | "not-heard"
  | "off-topic"
  | "rewrite"
  | "rehearsal"
  | "second-take"
  | "done";

interface Moment {
  run: CoachRun;
  family: CoachFamily;
  looks: CoachLooks;
  isBusy: boolean;
  /** The analysis is still looked for, but nobody is kept waiting for it. */
  isDeferred: boolean;
}

export function surfaceOf(moment: Moment): Surface {
  const { run, looks, isBusy } = moment;
  const { stage, inputMode } = run;
  if (run.isNotHeard) return "not-heard";
  if (stage === "done") return "done";
  if (stage === "rewrite") return looks.unified && isOffTopic(run) ? "off-topic" : "rewrite";
  if (stage === "rehearse" && inputMode === "text") return "rehearsal";
  if (isBusy) return "wait";
  if (showsEntry(moment)) return "entry";
  return roundSurfaceOf(moment) ?? (stage === "draft" ? "form" : "second-take");
}

/**
 * Without an analysis the comparison is with undefined, not false, so such a run never counts as
 * off topic.
 */
const isOffTopic = ({ analysis, inputMode, firstSessionId }: CoachRun) =>
  analysis?.relevance.onTopic === false && (inputMode === "text" || firstSessionId !== null);

const showsEntry = ({ run, looks, isDeferred }: Moment) =>
  looks.entry &&
  run.isEntryOpen &&
  run.stage === "draft" &&
  run.mic === "idle" &&
  !run.take &&
  run.origin?.kind !== "repeat" &&
  !isDeferred;

function roundSurfaceOf({ run, family, looks, isDeferred }: Moment): Surface | null {
  const isRecording = run.mic === "recording";
  if (looks.selfIntroStage && family.kind === "self") {
    return isRecording || (!isDeferred && !run.gate) ? "self-intro-stage" : null;
  }
  // A launch counts before the microphone records, so the round doesn't flash the form first.
  const isUnderWay = isRecording || (run.isLaunching && !isBlocked(run));
  return looks.round && run.inputMode === "voice" && isUnderWay ? "round" : null;
}
