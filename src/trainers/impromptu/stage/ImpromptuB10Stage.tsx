/*
 * Draws the stage of a spoken take: the topic, the dial with its clock and the steps of the
 * speech. useElapsed turns the timer's end into seconds, and that one number feeds the dial, the
 * clock's text and the step in focus, so they agree within a render. The recording itself is run
 * elsewhere: the stage gets a finished view and reports a press through onPress.
 */
import { type ReactNode, useRef } from "react";
import { TakeFrame, TakeRoom } from "../../../ui/frames/TakeFrame";
import { formatDurationWords } from "../../../voice/speaking/duration-words";
import { RecordDial, type RecordDialState, RecordStatus } from "../../../voice/speaking/RecordDial";
import { IMPROMPTU_STEPS, type RoundStep } from "../../../voice/speaking/round-steps";
import { SpeakingSteps } from "../../../voice/speaking/SpeakingSteps";
import {
  formatStepClock,
  LAST_STRETCH_SEC,
  recordElapsedMs,
} from "../../../voice/speaking/step-time";
import { useStepFocus } from "../../../voice/speaking/use-step-focus";
import { StepArt } from "./StepArt";
import type { RecordingStageView } from "./stage-view";
import { useStepArtMotion } from "./use-step-art-motion";
import "./ImpromptuB10Stage.css";

interface ImpromptuB10StageProps {
  view: RecordingStageView;
  topic: ReactNode;
  /** What a second attempt keeps in sight. */
  extra?: ReactNode;
  /**
   * The steps share timerTotal equally, so their number sets the length of each.
   */
  steps?: readonly RoundStep[];
  /** In seconds. */
  timerTotal: number;
  /**
   * In milliseconds, on the same scale as Date.now().
   */
  timerEndsAt: number | null;
  /** Once the speech is over. */
  speakElapsed: number;
  /** How loud the microphone's check hears it, from 0 to 1. */
  micLevel?: number | null;
  /** Without it the dial is a picture. */
  onPress?: () => void;
  pressLabel: string;
  /** For those who listen to the screen. */
  timerLabel: string;
}

/** The clock hasn't begun. */
const WAITING: readonly RecordDialState[] = ["ready", "countdown"];
/**
 * No time is told in these states; the clock shows a dash.
 */
const FAILED: readonly RecordDialState[] = ["denied", "error"];

/** From the first look at the microphone until the take is on its way. */
export function ImpromptuB10Stage({
  view: { state, status, detail, saving },
  topic,
  extra,
  steps = IMPROMPTU_STEPS,
  timerTotal,
  timerEndsAt,
  speakElapsed,
  micLevel = null,
  onPress,
  pressLabel,
  timerLabel,
}: ImpromptuB10StageProps) {
  const isRecording = state === "recording";
  // While the recording is being closed the state is still "recording", so saving is what stops
  // the clock and the pictures.
  const isRunning = isRecording && !saving;
  const elapsedSec = useElapsed({ state, isRunning, timerTotal, timerEndsAt, speakElapsed });
  const focus = useStepFocus({
    state,
    elapsedMs: elapsedSec * 1000,
    total: timerTotal,
    count: steps.length,
  });
  const pictures = useStepArtMotion({
    isMoving: isRunning,
    totalSec: timerTotal,
    endsAt: timerEndsAt,
    focusRef: focus.focusRef,
  });
  // 60 seconds and four steps give 15 seconds each.
  const stepSec = timerTotal / steps.length;

  // Built once for either of two places: next to the steps when there is an extra, otherwise in
  // the room below. The progress is guarded against a total of 0, and the microphone's level
  // counts only before the start.
  const dial = (
    <RecordDial
      aside={Boolean(extra)}
      state={state}
      saving={saving}
      progress={timerTotal > 0 ? elapsedSec / timerTotal : 0}
      lastStretch={isRecording && timerTotal - elapsedSec <= LAST_STRETCH_SEC}
      meter={isRecording}
      level={state === "ready" ? micLevel : null}
      onPress={onPress}
      pressLabel={pressLabel}
      timerLabel={isRecording ? timerLabel : undefined}
    >
      <RecordStatus
        time={timeText(state, timerTotal, elapsedSec)}
        status={status}
        detail={detail}
      />
    </RecordDial>
  );
  // The progress is the share of the running step: 20 seconds of 60 with four steps give 20 / 15 -
  // 1, a third of the second step. If another step is chosen by hand it is null, since the time
  // doesn't run in that one.
  const stepChips = (
    <div ref={pictures}>
      <SpeakingSteps
        steps={steps.map((step) => ({ id: step.title, ...step }))}
        spanSec={timerTotal}
        selected={focus.focus}
        onSelect={focus.select}
        art={(step) => <StepArt step={step} />}
        progress={
          isRecording && focus.focus === focus.auto && stepSec > 0
            ? elapsedSec / stepSec - focus.auto
            : null
        }
      />
    </div>
  );

  return (
    <TakeFrame
      className={extra ? "sv-b10-stage has-extra" : "sv-b10-stage"}
      data-stage={state}
      head={topic}
      clock={
        <>
          {extra && dial}
          {stepChips}
        </>
      }
    >
      {extra || <TakeRoom>{dial}</TakeRoom>}
    </TakeFrame>
  );
}

interface StageClock
  extends Pick<ImpromptuB10StageProps, "timerTotal" | "timerEndsAt" | "speakElapsed"> {
  state: RecordDialState;
  isRunning: boolean;
}

/** In seconds. The clock stops with the press that ends the speech, not when the recording is closed. */
function useElapsed({ state, isRunning, timerTotal, timerEndsAt, speakElapsed }: StageClock) {
  // A ref, because the value must outlive the render without causing another. It is written only
  // while the clock runs: if the last such render saw 51 seconds, 51 stays during the saving,
  // however far the timer goes on.
  const last = useRef(0);
  if (isRunning) last.current = recordElapsedMs(timerTotal, timerEndsAt, Date.now()) / 1000;
  if (state === "recording") return last.current;
  // Before the start and after a failure this is 0, so the dial shows no progress.
  return state === "done" || state === "sending" ? speakElapsed : 0;
}

/**
 * Before the start the whole time is told in words, "60 секунд"; later the elapsed time as a
 * clock, where 14.9 seconds read 0:14.
 */
function timeText(state: RecordDialState, totalSec: number, elapsedSec: number): string {
  if (WAITING.includes(state)) return formatDurationWords(totalSec);
  return FAILED.includes(state) ? "—" : formatStepClock(elapsedSec);
}
