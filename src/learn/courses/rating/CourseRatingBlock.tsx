/*
 * Draws the rating block for whichever phase the state is in: nothing, a skeleton, a refusal, a
 * form, or the saved rating with a way to change it. It keeps no rating data itself: clicks and
 * typing leave as actions, and the new state comes back through props. The form appears for the
 * phases that carry a draft, so a failed save leaves the written text in place. After a phase
 * change a hook moves the keyboard focus, finding its targets by selectors that must match the
 * markup here.
 */
import { useEffect, useId, useRef } from "react";
import { RATING_COMMENT_MAX } from "../../../api/text-limits";
import { classNames } from "../../../ui/class-names";
import { Button } from "../../../ui/kit/Button";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { StarRatingInput } from "../../../ui/kit/StarRatingInput";
import { SkeletonBar } from "../../../ui/skeleton/pieces";
import { COURSE_RATING_COPY } from "./rating-copy";
import {
  COURSE_RATING_SCORES,
  type CourseRatingAction,
  type CourseRatingState,
  courseRatingSaved,
  isCourseRatingScore,
} from "./rating-state";
import "../../../ui/patterns/Field.css";
import "./CourseRating.css";

interface CourseRatingBlockProps {
  state: CourseRatingState;
  onAction: (action: CourseRatingAction) => void;
  onSubmit: () => void;
  className?: string;
}

export function CourseRatingBlock({
  state,
  onAction,
  onSubmit,
  className,
}: CourseRatingBlockProps) {
  // Both hooks stand before the early return for "hidden", since React needs the same hooks in the
  // same order on each render.
  const heading = useId();
  const block = useFocusOfPhase(state);
  const { phase } = state;
  if (phase === "hidden") return null;

  const classes = classNames("sv-course-rating", className);
  // The div takes focus from code through its tabIndex of -1, without becoming a tab stop. The
  // status role is set only right after a save, so a rating that was merely loaded isn't
  // announced.
  if (phase === "saved") {
    return (
      <section ref={block} className={classes} aria-label={COURSE_RATING_COPY.saved}>
        <div className="sv-course-rating__saved" tabIndex={-1}>
          <p role={state.announce ? "status" : undefined}>{COURSE_RATING_COPY.saved}</p>
          <StarRatingInput readOnly value={state.saved.score} size={16} />
        </div>
        <button type="button" className="sv-link" onClick={() => onAction({ type: "edit" })}>
          {COURSE_RATING_COPY.edit}
        </button>
      </section>
    );
  }

  // One section serves loading, refusal and form, so the heading stays put while the content below
  // it changes. `aria-busy` is left out altogether when nothing is pending.
  return (
    <section
      ref={block}
      className={classes}
      aria-labelledby={heading}
      aria-busy={phase === "loading" || phase === "saving" || undefined}
    >
      <h3 id={heading}>{COURSE_RATING_COPY.heading}</h3>
      {phase === "loading" && (
        <span className="sv-course-rating__skeleton" aria-hidden="true">
          {COURSE_RATING_SCORES.map((score) => (
            <SkeletonBar key={score} width={32} height={32} />
          ))}
        </span>
      )}
      {phase === "not_allowed" && <p>{COURSE_RATING_COPY.notCompleted}</p>}
      {"draft" in state && (
        <RatingForm state={state} heading={heading} onAction={onAction} onSubmit={onSubmit} />
      )}
    </section>
  );
}

interface RatingFormProps extends Omit<CourseRatingBlockProps, "className"> {
  /**
   * Narrowed to the phases with a draft, which is what the `"draft" in state` check in the block
   * establishes.
   */
  state: Extract<CourseRatingState, { draft: object }>;
  heading: string;
}

function RatingForm({ state, heading, onAction, onSubmit }: RatingFormProps) {
  const note = useId();
  const { score, comment } = state.draft;
  const isSaving = state.phase === "saving";
  // Phases that began from a saved rating carry it along, so the wording for a change and the
  // cancel button last through saving and errors. A first rating has null here, or no such field.
  const isChange = courseRatingSaved(state) !== null;
  return (
    <>
      <StarRatingInput
        value={score}
        labelledBy={heading}
        disabled={isSaving}
        onChange={(star) => onAction({ type: "select", score: star })}
      />
      <div>
        <label className="sv-field">
          <span className="sv-field-label">{COURSE_RATING_COPY.commentLabel}</span>
          <textarea
            className="sv-input"
            rows={3}
            maxLength={RATING_COMMENT_MAX}
            placeholder={COURSE_RATING_COPY.commentPlaceholder}
            aria-describedby={note}
            value={comment}
            disabled={isSaving}
            onChange={({ target }) => onAction({ type: "comment", comment: target.value })}
          />
        </label>
        <p id={note} className="sv-field-foot">
          {COURSE_RATING_COPY.note}
        </p>
      </div>
      {"message" in state && <ErrorLine text={state.message} />}
      <Button full loading={isSaving} disabled={!isCourseRatingScore(score)} onClick={onSubmit}>
        {isChange ? COURSE_RATING_COPY.submitEdit : COURSE_RATING_COPY.submit}
      </Button>
      {isChange && (
        <Button
          full
          variant="ghost"
          disabled={isSaving}
          onClick={() => onAction({ type: "cancel" })}
        >
          {COURSE_RATING_COPY.cancel}
        </Button>
      )}
    </>
  );
}

/** Whoever saves, changes or gives up a change goes on from there, also by keyboard. */
function useFocusOfPhase(state: CourseRatingState) {
  const block = useRef<HTMLElement>(null);
  // Starts as the phase of the first render, so mounting the block doesn't pull focus to it.
  const earlier = useRef(state.phase);

  useEffect(() => {
    const from = earlier.current;
    // Stored before the comparison, so that the next run compares with this phase. The effect runs
    // for each new state, and typing or picking a star within one phase must not move focus.
    earlier.current = state.phase;
    if (from === state.phase) return;
    const focus = (selector: string) =>
      block.current?.querySelector<HTMLElement>(selector)?.focus();
    // Editing goes to the star already chosen. A fresh save goes to the saved line, the first
    // element with a tabindex. A change given up goes back to the edit button. A rating that
    // arrives from loading leaves focus where it was.
    if (state.phase === "editing") focus(`[data-score="${state.draft.score}"]`);
    else if (state.phase === "saved" && state.announce) focus("[tabindex]");
    else if (state.phase === "saved" && from !== "loading") focus("button");
  }, [state]);

  return block;
}
