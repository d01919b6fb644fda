/*
 * Renders what follows a round: the recording, a question about how the topic went, a star rating
 * and a closing piece of advice. Answers are not kept here: the controls read from the session's
 * notes and write back through reflect and rate, so a choice shows once the notes have changed.
 * The milestone notice is a separate component that reads the same notes.
 */
import type { ReactNode } from "react";
import { RoundSelfRating } from "../../../results/rating/RoundSelfRating";
import { REFLECTIONS, type Reflection } from "../round-notes";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { ImpromptuRecordingBlock } from "../share/ImpromptuRecordingBlock";
import "../../../ui/patterns/Notice.css";
import "../../../ui/patterns/Segments.css";
import "./RoundNotesBlock.css";

/**
 * Keyed by the Reflection type, so an answer added there does not compile until it has its own
 * advice here.
 */
const NEXT_STEPS: Record<Reflection, string> = {
  Да: "В следующем раунде попробуйте добавить более точный пример.",
  Частично: "Повторите тему: оставьте одну главную мысль и один пример.",
  "Пока сложно": "Попробуйте эту тему с подготовкой: сначала наметьте тезис.",
};
/**
 * Stands in the last line until one of the answers is chosen.
 */
const NEXT_STEP = "Подумайте, какую одну мысль слушатель мог бы запомнить.";

interface RoundNotesBlockProps {
  screen: ImpromptuScreenModel;
  /** Before the last line. */
  children?: ReactNode;
}

/** The round's recording, and what its speaker thinks of it. */
export function RoundNotesBlock({ screen, children }: RoundNotesBlockProps) {
  const { session, player } = screen;
  // The recording and the recorder's error are tested apart from each other, so either, both or
  // neither may show. With trainerUi.record off, neither does, even if a blob exists.
  const { trainerUi, recorder, notes } = session;
  return (
    <div className="sv-round-notes">
      {trainerUi.record && recorder.blob && (
        <ImpromptuRecordingBlock recording={recorder.blob} player={player} />
      )}
      {trainerUi.record && recorder.error && <p role="status">{recorder.error}</p>}
      <fieldset>
        <legend className="sv-heading">Удалось раскрыть тему?</legend>
        <div className="sv-segments">
          {REFLECTIONS.map((answer) => (
            <label key={answer} className={answer === notes.reflection ? "is-chosen" : undefined}>
              <input
                type="radio"
                name="impromptu-reflection"
                checked={answer === notes.reflection}
                onChange={() => notes.reflect(answer)}
              />
              {answer}
            </label>
          ))}
        </div>
      </fieldset>
      <div>
        <p className="sv-small">Как вам выступление? Можно поставить от 1 до 5 звёзд.</p>
        <RoundSelfRating value={notes.selfRating} onChange={notes.rate} />
      </div>
      {children}
      <p className="sv-small">{notes.reflection ? NEXT_STEPS[notes.reflection] : NEXT_STEP}</p>
    </div>
  );
}

/** A round number of rounds, and the like. */
export function Milestone({ screen }: { screen: ImpromptuScreenModel }) {
  // With no milestone the expression below yields that empty value itself, and React renders
  // nothing for null, undefined or false.
  const { milestone } = screen.session.notes;
  return (
    milestone && (
      <p className="sv-notice is-hue sv-milestone" role="status">
        <span>
          <b>{milestone.title}</b>
          {milestone.body}
        </span>
      </p>
    )
  );
}
