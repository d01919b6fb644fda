/*
 * Draws a running step in the classic layout: clocks on top, the step's text, then the live
 * display. Elapsed time comes in from the caller and drives the ring and the breath. The
 * microphone's figures come through the stores in stage.watch, inside Listening. The breathing
 * step has the orb in place of a live display.
 */
import type { ReactNode } from "react";
import { VOICE_STEP_SECONDS } from "../../../api/schemas/voice-warmup";
import { secondsLeftRu } from "../../../core/plural-ru";
import { useStore } from "../../../core/store";
import { TakeFrame } from "../../../ui/frames/TakeFrame";
import { MiniRing } from "../../framework/head/MiniRing";
import { breathPhaseAt } from "../measure/breathing";
import type { StepMeasures } from "../mic/step-measures";
import { VOICE_RANGE_PHRASE, VOICE_WARMUP_COPY } from "../voice-warmup-copy";
import { BreathOrb } from "./BreathOrb";
import { Listening, PitchLine } from "./Listening";
import { TextCard } from "./TextCard";
import type { StepProps } from "./VoiceRoundStep";
import "./ClassicStep.css";

/** A running step under the classic head. */
export function ClassicStep({
  stage,
  elapsedSec,
  exercise,
  action,
}: StepProps & { action: ReactNode }) {
  // The ring and its spoken label take this same number, so what is seen and what is heard count
  // down together.
  const remaining = VOICE_STEP_SECONDS - elapsedSec;
  // The table is built anew on each render and the running step picks its entry. The label goes to
  // the ring, while title and text are spread into TextCard.
  const { label, ...card } = {
    breathing: {
      label: "дыхание",
      title: VOICE_WARMUP_COPY.breathingTitle,
      text: VOICE_WARMUP_COPY.breathingHint,
    },
    resonance: { label: exercise.cue, title: exercise.heading, text: exercise.instruction },
    range: {
      label: "диапазон",
      title: VOICE_WARMUP_COPY.rangeTitle,
      text: `«${VOICE_RANGE_PHRASE}» — сначала как можно ниже, потом выше, потом снова ниже. Без крика.`,
    },
  }[stage.step];

  // The step as key mounts a new TextCard when the step changes, rather than swapping words in the
  // old one. stage.watch is read only once the step is known not to be breathing.
  return (
    <TakeFrame className="sv-warmup-classic" action={action}>
      <div className="sv-warmup-classic__clocks">
        {stage.step === "breathing" && <Breath elapsedSec={elapsedSec} />}
        <MiniRing
          remaining={remaining}
          total={VOICE_STEP_SECONDS}
          label={label}
          ariaLabel={secondsLeftRu(remaining)}
        />
      </div>
      <TextCard key={stage.step} {...card} />
      {stage.step !== "breathing" && (
        <Listening watch={stage.watch}>
          {(isQuiet) => (
            <div className="sv-warmup-classic__live">
              <LevelMeter measures={stage.watch.measures} />
              {stage.step === "range" ? (
                <PitchLine measures={stage.watch.measures} isQuiet={isQuiet} />
              ) : (
                <p className="sv-warmup-live" role="status">
                  {isQuiet ? VOICE_WARMUP_COPY.quiet : VOICE_WARMUP_COPY.listening.resonance}
                </p>
              )}
            </div>
          )}
        </Listening>
      )}
    </TakeFrame>
  );
}

function Breath({ elapsedSec }: { elapsedSec: number }) {
  // The seconds are rounded up for display: with 2.4 left the line says 3, so a number stays until
  // its second is fully over.
  const { phase, secondsLeft } = breathPhaseAt(elapsedSec);
  return (
    <div className="sv-warmup-classic__breath">
      <BreathOrb phase={phase} />
      <p aria-live="polite">{`${VOICE_WARMUP_COPY.phases[phase]} · ${Math.ceil(secondsLeft)}`}</p>
    </div>
  );
}

/**
 * Reads the level in a component of its own, so a new level needn't redraw the whole step. As a
 * scaleX value, 0 is an empty bar and 1 its full width.
 */
const LevelMeter = ({ measures }: { measures: StepMeasures }) => (
  <div className="sv-warmup-meter" aria-hidden="true">
    <i style={{ transform: `scaleX(${useStore(measures.level)})` }} />
  </div>
);
