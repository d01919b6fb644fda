/*
 * Draws the parts of a speech as a row of buttons, each with its equal share of the speaking time.
 * The parent owns the selection: clicks and keys only report an index through `onSelect`, and the
 * new step shows once `selected` comes back changed. The row is a single tab stop, within which
 * keys move the focus. The "chips" layout names every step and spells out the selected one below
 * the row, while "focus" puts the words into the selected button and leaves the others a number.
 */
import { type CSSProperties, type KeyboardEvent, type ReactNode, useRef } from "react";
import { upperFirst } from "../../core/first-letter";
import { clamp } from "../../core/util/clamp";
import { indexAfterKey } from "../../core/util/index-after-key";
import { formatStepSpan, stepSpan } from "./step-time";
import "./SpeakingSteps.css";

export interface SpeakingStep {
  /**
   * Serves as the React key, so it has to be unique within one list.
   */
  id: string;
  title: string;
  hint?: string | null;
  /**
   * Shown only in the selected step of the "focus" layout; it isn't part of the button's
   * accessible name.
   */
  tag?: string | null;
}

export interface SpeakingStepsProps {
  steps: readonly SpeakingStep[];
  /** The whole speaking time in seconds, which the steps share equally. */
  spanSec: number;
  /**
   * Index from 0; one out of range is clamped to the nearest step.
   */
  selected: number;
  onSelect?: (index: number) => void;
  /** The picture of a step. */
  art?: (index: number) => ReactNode;
  /** In place of the trainer's hue. */
  color?: string;
  label?: string;
  /** "focus" tells only the selected step in words. */
  layout?: "chips" | "focus";
  /** From 0 to 1, within the selected step. */
  progress?: number | null;
}

/** What to speak about, and when. */
export function SpeakingSteps({
  steps,
  spanSec,
  selected,
  onSelect,
  art,
  color,
  label = "Структура речи",
  layout = "chips",
  progress = null,
}: SpeakingStepsProps) {
  const row = useRef<HTMLDivElement>(null);
  // With three steps, 9 becomes 2. An empty list has no step at any index, so the check below
  // renders nothing.
  const current = clamp(selected, 0, steps.length - 1);
  const step = steps[current];
  if (!step) return null;

  const spanOf = (index: number) => formatStepSpan(stepSpan(index, spanSec, steps.length));
  // Without progress the CSS variable is 1; `hasProgress` is what tells that apart from a step
  // that is really complete.
  const share = progress === null ? 1 : clamp(progress, 0, 1);

  function moveByKey(event: KeyboardEvent, index: number) {
    // Counts from the button that has the key press, which need not be the selected one. Null
    // means that the key isn't for the row, and the browser handles it as usual.
    const next = indexAfterKey(event.key, index, steps.length);
    if (next === null) return;
    event.preventDefault();
    onSelect?.(next);
    // The position among the buttons equals the step's index only while `art` renders no button of
    // its own. Focus works here despite a `tabIndex` of -1, which only takes a button out of the
    // Tab order.
    row.current?.querySelectorAll("button")[next]?.focus();
  }

  return (
    <div
      className={`sv-speaking sv-speaking--${layout}`}
      style={
        {
          "--progress": share.toFixed(3),
          ...(color && { "--sv-hue": color, "--sv-hue-deep": color }),
        } as CSSProperties
      }
    >
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms */}
      <div className="sv-speaking__row" role="group" aria-label={label} ref={row}>
        {steps.map((entry, index) => (
          <button
            key={entry.id}
            type="button"
            className={index < current ? "is-past" : undefined}
            aria-pressed={index === current}
            aria-label={
              layout === "focus"
                ? `${index + 1}. ${withHint(`${entry.title}, ${spanOf(index)}`, entry.hint)}`
                : `${entry.title}, ${spanOf(index)}`
            }
            tabIndex={index === current ? 0 : -1}
            onClick={() => onSelect?.(index)}
            onKeyDown={(event) => moveByKey(event, index)}
          >
            {layout === "chips" ? (
              <>
                {art?.(index)}
                <span className="sv-speaking__chip">
                  <span>
                    <small>{index + 1}</small> {entry.title}
                  </span>
                </span>
              </>
            ) : index === current ? (
              <FocusedStep
                step={entry}
                span={spanOf(index)}
                art={art?.(index)}
                hasProgress={progress !== null}
              />
            ) : (
              index + 1
            )}
          </button>
        ))}
      </div>
      {layout === "chips" && (
        <p className="sv-speaking__now" aria-live="polite">
          <b>{spanOf(current)}</b> · {withHint(step.title, step.hint)}
        </p>
      )}
    </div>
  );
}

/**
 * A missing or empty hint leaves the text without a trailing colon.
 */
const withHint = (text: string, hint?: string | null) => (hint ? `${text}: ${hint}` : text);

interface FocusedStepProps {
  step: SpeakingStep;
  span: string;
  art: ReactNode;
  hasProgress: boolean;
}

function FocusedStep({ step: { title, tag, hint }, span, art, hasProgress }: FocusedStepProps) {
  return (
    <>
      {art}
      <span className="sv-speaking__text">
        <b>
          {title} <small>{span}</small>
        </b>
        {(tag || hint) && (
          <span>
            {tag && <em>{tag}</em>} {hint && upperFirst(hint)}
          </span>
        )}
        {hasProgress && <i className="sv-speaking__progress" />}
      </span>
    </>
  );
}
