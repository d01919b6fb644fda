/*
 * Shows what to improve in a second attempt, either as one piece of advice or as hints step by
 * step. The advice block leaves it to adviceOrStructure whether the text is usable and, if it
 * isn't, shows a general answer structure or nothing. The list of steps draws ready hints in the
 * order given and derives only their tags and quote captions.
 */
import { useId } from "react";
import { inQuotes } from "../core/quotes";
import {
  adviceOrStructure,
  STRUCTURE_FALLBACK_NOTE,
  STRUCTURE_FALLBACK_TITLE,
} from "../voice/feedback/usable-advice";
import type { StepHint } from "../voice/second-attempt/step-hints";
import "../ui/kit/Card.css";
import "../ui/patterns/Steps.css";
import "./SecondAttempt.css";

interface AdviceOrStructureBlockProps {
  advice: string | null;
  /** Where the advice is of no use. */
  fallback?: "structure" | "none";
  /**
   * Names the block only when it shows advice; the structure has a title of its own.
   */
  label?: string;
}

/** The one thing to do better in the next attempt. */
export function AdviceOrStructureBlock({
  advice,
  fallback = "structure",
  label = "Один совет",
}: AdviceOrStructureBlockProps) {
  // The kind decides which field the choice has: text for advice, steps for the structure.
  const choice = adviceOrStructure(advice);
  if (choice.kind === "advice") {
    return (
      <section className="sv-card sv-card-tinted sv-advice" aria-label={label}>
        <p className="sv-eyebrow">{label}</p>
        <p className="sv-advice__text">{choice.text}</p>
      </section>
    );
  }
  if (fallback === "none") return null;
  return (
    <section className="sv-card sv-card-tinted sv-advice" aria-label={STRUCTURE_FALLBACK_TITLE}>
      <p className="sv-eyebrow">{STRUCTURE_FALLBACK_TITLE}</p>
      <p className="sv-small">{STRUCTURE_FALLBACK_NOTE}</p>
      <ol className="sv-guide">
        {choice.steps.map(({ title, hint }) => (
          <li key={title}>
            <b>{title}</b>
            {` — ${hint}`}
          </li>
        ))}
      </ol>
    </section>
  );
}

export const stepHintTag = ({ focus, status }: StepHint) => {
  // Focus outranks the status, so a focused step to keep is tagged "Главное" and not "Сохраните".
  if (focus) return "Главное";
  return status === "keep" ? "Сохраните" : "Добавьте";
};

/** What to keep of the first attempt, and what to add, step by step. */
export function SecondAttemptSteps({ hints }: { hints: readonly StepHint[] }) {
  // Called before the early return, since hooks must run in the same order on every render.
  const id = useId();
  if (hints.length === 0) return null;
  return (
    <section className="sv-second-steps" aria-labelledby={id} data-second-attempt-steps>
      <h3 id={id} className="sv-heading">
        По шагам — из первой попытки
      </h3>
      <ol className="sv-card sv-guide">
        {hints.map((hint) => (
          <li
            key={hint.title}
            className={hint.focus ? "is-focus" : undefined}
            data-step-status={hint.status}
            data-step-chip={hint.chip}
          >
            <b>{hint.title}</b> <em>{stepHintTag(hint)}</em>
            <p>{hint.text}</p>
            {hint.quote && (
              <p className="sv-small">
                {`${hint.status === "keep" ? "Ваши слова" : "Было"}: ${inQuotes(hint.quote)}`}
              </p>
            )}
          </li>
        ))}
      </ol>
    </section>
  );
}
