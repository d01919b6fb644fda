/*
 * Draws the part of a round that changes with its phase. The gate before the speech replaces
 * everything else; otherwise there is a clock, if the settings want one, with a note below it for
 * preparation and study or the cues for speech. Everything is read from `session`, and nothing
 * here changes it.
 */
import { formatDuration } from "../../../voice/mic/audio";
import type { ImpromptuSession } from "../session/session";
import { SPEAK_CUES } from "../session/state";
import { CountdownClock } from "./CountdownClock";
import { ReadyGate } from "./ReadyGate";
import { PREP_NOTE, RESEARCH_NOTE } from "./texts";
import "./ClassicRound.css";

/**
 * Keyed by phase. The lookup below casts the phase to these keys, so the type check won't tell
 * when a newly timed phase lacks its label.
 */
const CLOCK_LABELS = { prep: "Подготовка", research: "Изучение темы", speak: "Речь" };

/** A round in the classic layout, under its topic. */
export function ClassicRound({ session }: { session: ImpromptuSession }) {
  const { state, trainerUi, remainingLabel } = session;
  const { phase, timerRemaining, timerTotal } = state;
  // Returning here keeps the clock off the screen while the speech hasn't begun.
  if (phase === "ready_gate") return <ReadyGate session={session} />;

  return (
    <div className="sv-classic-round">
      {trainerUi.timer && (
        <CountdownClock
          remainingSec={timerRemaining}
          totalSec={timerTotal}
          label={CLOCK_LABELS[phase as keyof typeof CLOCK_LABELS]}
          name={remainingLabel}
        />
      )}
      {phase === "prep" && <p className="sv-classic-round__now">{PREP_NOTE}</p>}
      {phase === "research" && <p className="sv-classic-round__now sv-small">{RESEARCH_NOTE}</p>}
      {phase === "speak" && <Cues session={session} />}
    </div>
  );
}

function Cues({ session }: { session: ImpromptuSession }) {
  const { state, trainerUi, recorder, isRoundAnalysed } = session;
  // An index outside the list gives undefined, and the heading and line are then empty. The live
  // region around them announces each new cue, while the list below marks the same index as the
  // current step.
  const cue = SPEAK_CUES[state.cueIndex];
  return (
    <>
      <div className="sv-classic-round__now">
        <div aria-live="polite">
          <h3 className="sv-heading">{cue?.title}</h3>
          <p className="sv-small">{cue?.line}</p>
        </div>
        {trainerUi.record && recorder.recording && (
          <p className="sv-small" role="status">
            {`Идёт запись · ${formatDuration(recorder.elapsed)}${isRoundAnalysed ? " · потом разбор" : ""}`}
          </p>
        )}
      </div>
      <ol className="sv-classic-round__cues" aria-label="Структура речи">
        {SPEAK_CUES.map(({ title }, index) => (
          <li key={title} aria-current={index === state.cueIndex ? "step" : undefined}>
            {title}
          </li>
        ))}
      </ol>
    </>
  );
}
