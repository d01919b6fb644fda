/*
 * Picks the view for the running step and draws it in a shared frame with art, step number and
 * title. Breathing is driven by elapsed time alone. The two voiced steps pass their microphone
 * watch to Listening, which lets the live card appear once the microphone is granted. Records come
 * from the caller and end up as the mark each live card compares with.
 */
import type { ReactNode } from "react";
import { VOICE_STEP_SECONDS } from "../../../api/schemas/voice-warmup";
import { TakeFrame, TakeRoom } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import type { ResonanceExercise } from "../../framework/catalog/resonance";
import type { RunningStage } from "../flow/warmup-run";
import type { VoiceRecords } from "../flow/warmup-state";
import { breathPhaseAt, currentCycleAt, STEP_CYCLES } from "../measure/breathing";
import type { MicWatch } from "../mic/mic-watch";
import { VOICE_RANGE_PHRASE, VOICE_WARMUP_COPY } from "../voice-warmup-copy";
import { BreathOrb } from "./BreathOrb";
import { Listening } from "./Listening";
import { RangeLadder, SteadinessTrace } from "./LiveCards";
import { VoiceStepArt } from "./VoiceStepArt";
import "./VoiceRoundStep.css";

/**
 * Used in the instruction's words only: no timer here follows it.
 */
const HUM_SEC = 10;

export interface StepProps {
  stage: RunningStage;
  /**
   * Counted from the start of this step, not of the warm-up: the countdown and the breathing cycle
   * are both worked out from it.
   */
  elapsedSec: number;
  exercise: ResonanceExercise;
}

/** A running step inside the round's frame. */
export function VoiceRoundStep({ stage, records, ...step }: StepProps & { records: VoiceRecords }) {
  // Switching on stage.step also tells TypeScript which stage it has, so the watch is read just in
  // the two cases that use it.
  switch (stage.step) {
    case "breathing":
      return <BreathingRoundView elapsedSec={step.elapsedSec} />;
    case "resonance":
      return <ResonanceRoundView {...step} watch={stage.watch} best={records.steadiness} />;
    case "range":
      return <RangeRoundView watch={stage.watch} best={records.range} />;
  }
}

interface StepFrameProps {
  /**
   * Counts from 0. It picks the step's word from the copy and is shown plus one: 1 gives "Шаг 2 из
   * 3 · Резонанс".
   */
  index: 0 | 1 | 2;
  /**
   * Ends up in the class name. Each view sets index and name by hand and the types don't tie them
   * together, so change them as a pair.
   */
  name: RunningStage["step"];
  art: ReactNode;
  title: string;
  children: ReactNode;
}

const StepFrame = ({ index, name, art, title, children }: StepFrameProps) => (
  <TakeFrame
    className={`sv-warmup-step sv-warmup-step--${name}`}
    head={
      <>
        <div className="sv-warmup-step__art sv-goes-next">{art}</div>
        <p className="sv-eyebrow">{`Шаг ${index + 1} из 3 · ${VOICE_WARMUP_COPY.steps[index]}`}</p>
        <h2>
          <BoundText text={title} />
        </h2>
      </>
    }
  >
    {children}
  </TakeFrame>
);

const Note = ({ text }: { text: string }) => (
  <p className="sv-warmup-note">
    <BoundText text={text} />
  </p>
);

function BreathingRoundView({ elapsedSec }: { elapsedSec: number }) {
  // The orb's number is rounded up and held at 1 or more: 3.2 seconds left show 4, and the very
  // end of a phase shows 1, not 0.
  const { phase, secondsLeft } = breathPhaseAt(elapsedSec);
  return (
    <StepFrame
      index={0}
      name="breathing"
      art={<VoiceStepArt name="step-breathing" icon="stage-breath" />}
      title={VOICE_WARMUP_COPY.breathingTitle}
    >
      <TakeRoom>
        <BreathOrb phase={phase}>
          <span aria-live="polite">{VOICE_WARMUP_COPY.phases[phase]}</span>
          <b>{Math.max(1, Math.ceil(secondsLeft))}</b>
        </BreathOrb>
        <p className="sv-warmup-step__time">
          {`Цикл ${currentCycleAt(elapsedSec)} из ${STEP_CYCLES}`}
        </p>
      </TakeRoom>
      <Note text={VOICE_WARMUP_COPY.breathingHint} />
    </StepFrame>
  );
}

interface MicViewProps {
  watch: MicWatch;
  /**
   * Null when there is no record; the live cards then leave out the record's words.
   */
  best: number | null;
}

function ResonanceRoundView({
  watch,
  best,
  exercise,
  elapsedSec,
}: MicViewProps & Omit<StepProps, "stage">) {
  // Rounded up: with 7.2 seconds left the line says 8.
  const secondsLeft = Math.ceil(VOICE_STEP_SECONDS - elapsedSec);
  // The picture goes by the exercise's id. The general resonance art stands in if that one doesn't
  // load.
  return (
    <StepFrame
      index={1}
      name="resonance"
      art={
        <VoiceStepArt name={exercise.id} fallback="step-resonance" fallbackIcon="stage-resonance" />
      }
      title={exercise.heading}
    >
      <Note text={exercise.instruction} />
      <p className="sv-warmup-step__time">
        <BoundText
          text={`Осталось ${secondsLeft} с · тяните звук ${HUM_SEC} секунд, вдохните и повторите`}
        />
      </p>
      <Listening watch={watch}>
        {(isQuiet) => (
          <SteadinessTrace
            measures={watch.measures}
            isQuiet={isQuiet}
            best={best}
            elapsedSec={elapsedSec}
          />
        )}
      </Listening>
    </StepFrame>
  );
}

/**
 * Takes no elapsed time: this view shows no countdown, and the ladder marks the record without a
 * time gate.
 */
const RangeRoundView = ({ watch, best }: MicViewProps) => (
  <StepFrame
    index={2}
    name="range"
    art={<VoiceStepArt name="step-range" icon="stage-range" />}
    title={VOICE_WARMUP_COPY.rangeTitle}
  >
    <div>
      <p className="sv-warmup-step__phrase">{`«${VOICE_RANGE_PHRASE}»`}</p>
      <Note text="Сначала как можно ниже, потом выше, потом снова ниже. Без крика." />
    </div>
    <Listening watch={watch}>
      {(isQuiet) => <RangeLadder measures={watch.measures} isQuiet={isQuiet} best={best} />}
    </Listening>
  </StepFrame>
);
