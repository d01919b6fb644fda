/*
 * Lays out a self-introduction: the task, a record dial or a text field, and the strip of steps.
 * The parent owns the recorder, the clock and the answer; from its props one number of shown
 * seconds is derived, and that number feeds the dial, the time text and the step in focus. With a
 * text field the stage uses another frame and has no dial. Otherwise the amount of content decides
 * where the dial goes.
 */
import { type ReactNode, useMemo } from "react";
import { useIsLowScreen } from "../../../core/viewport/use-low-screen";
import type { RecorderStatus } from "../../../results/recorder-status";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { TakeFrame, TakeRoom } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { formatDurationWords } from "../../../voice/speaking/duration-words";
import { RecordDial, RecordStatus } from "../../../voice/speaking/RecordDial";
import type { RoundStep } from "../../../voice/speaking/round-steps";
import { SpeakingSteps } from "../../../voice/speaking/SpeakingSteps";
import {
  formatStepClock,
  LAST_STRETCH_SEC,
  recordedLabel,
  stepSpan,
} from "../../../voice/speaking/step-time";
import { useStepFocus } from "../../../voice/speaking/use-step-focus";
import { ENTRY_REEL_ART, reelCoverPath } from "../art";
import { listenerInSentence, type SelfIntroListener } from "../catalog/self-intro";
import { SelfIntroStepArt } from "../SelfIntroStepArt";
import "./SelfIntroB10Stage.css";

interface SelfIntroB10StageProps {
  /** For those who listen to the screen. */
  label?: string;
  view: RecorderStatus;
  eyebrow: string;
  task: string;
  listener?: SelfIntroListener | null;
  /** What a second attempt keeps in sight. It scrolls, and the dial grows small. */
  extra?: ReactNode;
  /** One card only: a tall screen has room for the large dial under it. */
  isExtraShort?: boolean;
  /**
   * The order matters, because ids and time spans follow a step's place in this list.
   */
  steps: readonly RoundStep[];
  /** By the title of their step. */
  tags?: Readonly<Record<string, string>>;
  /**
   * In seconds, as is `elapsedSec`; the steps divide this time among them.
   */
  timerTotal: number;
  elapsedSec: number;
  /** How long the take was, once it is over. */
  speakElapsed: number;
  /** The field of a written answer, in the place of the dial. */
  text?: ReactNode;
  action: ReactNode;
  /** Under the steps. */
  children?: ReactNode;
}

/**
 * Given by position, not by title: a fifth step would become `step-4`, and steps that change
 * places also swap ids.
 */
const SELF_INTRO_STEP_IDS = ["who", "use", "proof", "next"];

/** The task of a self-introduction, the dial, and the steps that move on with the time. It only draws. */
export function SelfIntroB10Stage(props: SelfIntroB10StageProps) {
  const { view, extra, text, steps, tags, timerTotal, action, children } = props;
  const { state, saving } = view;
  const isRecording = state === "recording";
  const isLow = useIsLowScreen();
  // On a low screen either a listener or extra content moves the dial aside. On a tall one a
  // listener alone doesn't, and extra content does so unless it is marked as very short.
  const isCrowded = Boolean(isLow ? extra || props.listener : extra && !props.isExtraShort);
  const seconds = shownSeconds(props);
  // A written answer counts as `ready` here, whatever the recorder says. Elapsed time goes in as
  // milliseconds, while the total stays in seconds.
  const { auto, focus, select } = useStepFocus({
    state: text ? "ready" : state,
    elapsedMs: seconds * 1000,
    total: timerTotal,
    count: steps.length,
  });
  // The clock renders this stage again and again; the memo keeps the same array until the steps or
  // tags change. The step is spread last, so its own fields win over the id and tag set before it.
  const stageSteps = useMemo(
    () =>
      steps.map((step, index) => ({
        id: SELF_INTRO_STEP_IDS[index] ?? `step-${index}`,
        tag: tags?.[step.title],
        ...step,
      })),
    [steps, tags],
  );
  const { fromSec, toSec } = stepSpan(focus, timerTotal, steps.length);
  // Progress belongs to the step being spoken. If another one is selected, the current second lies
  // outside its span and the share would leave 0 to 1. For a span of 15 to 30, second 20 gives a
  // third. The last condition keeps an empty span from dividing by zero.
  const hasProgress = isRecording && !saving && !text && focus === auto && toSec > fromSec;

  // Shared by both frames, so the hue, label and action stay the same for voice and text.
  const frame = {
    className: "sv-self-stage",
    hue: "speech-analysis",
    "aria-label": props.label,
    action,
  } as const;
  const strip = (
    <SpeakingSteps
      layout="focus"
      label="Структура самопрезентации"
      steps={stageSteps}
      spanSec={timerTotal}
      selected={focus}
      onSelect={select}
      art={(step) => <SelfIntroStepArt step={step} />}
      progress={hasProgress ? (seconds - fromSec) / (toSec - fromSec) : null}
    />
  );
  // The hooks are all called above this return. One placed below it would change React's hook
  // order when the text field comes or goes.
  if (text) {
    return (
      <DetailFrame {...frame} data-stage="text">
        <Task {...props} />
        {text}
        {strip}
        {children}
      </DetailFrame>
    );
  }

  // Made once and placed in one of two spots below: before the strip when crowded, otherwise in a
  // room of its own under the task. A total of zero gives a progress of 0 instead of a division by
  // zero.
  const dial = (
    <RecordDial
      aside={isCrowded}
      state={state}
      saving={saving}
      progress={timerTotal > 0 ? seconds / timerTotal : 0}
      lastStretch={isRecording && timerTotal - seconds <= LAST_STRETCH_SEC}
      meter={isRecording}
      timerLabel={isRecording ? recordedLabel(seconds, timerTotal) : undefined}
    >
      <RecordStatus time={timeText(props, seconds)} status={view.status} detail={view.detail} />
    </RecordDial>
  );
  return (
    <TakeFrame
      {...frame}
      data-stage={state}
      data-crowded={isCrowded ? "" : undefined}
      clock={
        <>
          {isCrowded && dial}
          {strip}
          {children}
        </>
      }
    >
      <Task {...props} />
      {extra}
      {!isCrowded && <TakeRoom>{dial}</TakeRoom>}
    </TakeFrame>
  );
}

function shownSeconds({ view, timerTotal, elapsedSec, speakElapsed }: SelfIntroB10StageProps) {
  // The live clock may run past the end, but the dial stops at the total: second 61 of 60 shows as
  // 60.
  if (view.state === "recording") return Math.min(timerTotal, elapsedSec);
  // After a take its measured length is shown, as the live clock no longer counts; states without
  // a take show zero.
  return view.state === "done" || view.state === "sending" ? speakElapsed : 0;
}

function timeText({ view: { state }, timerTotal }: SelfIntroB10StageProps, seconds: number) {
  // Before the start this is the time allowed, in words, not a clock at zero.
  if (state === "ready") return formatDurationWords(timerTotal);
  // Without a usable recording there is no time to tell, hence the dash.
  return state === "denied" || state === "error" ? "—" : formatStepClock(seconds);
}

/**
 * Used above its definition, which works because the constant is read at render time, after the
 * module has loaded.
 */
const Task = ({ eyebrow, task, listener }: SelfIntroB10StageProps) => (
  <section className="sv-self-stage__task" aria-label="Задание">
    <p className="sv-eyebrow">{eyebrow}</p>
    <h2>
      <BoundText text={task} />
    </h2>
    {listener && (
      <p className="sv-self-stage__listener">
        <img
          src={reelCoverPath(ENTRY_REEL_ART.listener(listener.id))}
          alt=""
          width={36}
          height={36}
        />
        <span>
          Слушает <b>{listenerInSentence(listener)}</b>
          <BoundText text={` — хочет ${listener.wants}`} />
        </span>
      </p>
    )}
  </section>
);
