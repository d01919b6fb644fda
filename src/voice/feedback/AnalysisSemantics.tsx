/*
 * Shows a sentence on coverage, a note about unclear places and up to two phrasings, the second
 * one behind a button. The sentence and the phrasings come ready from `coverageLine` and
 * `analysisExamples`, so this component decides just what is visible. Its one piece of state is
 * whether the second phrasing has been opened.
 */
import { useState } from "react";
import type { CoachAnalysis, PhrasingExample } from "../../api/schemas/coach-analysis";
import { inQuotes } from "../../core/quotes";
import { Button } from "../../ui/kit/Button";
import { analysisExamples, coverageLine } from "./analysis-semantics";
import "./AnalysisSemantics.css";

/** How far the answer covered its topic, and how else it could be said. */
export function AnalysisSemantics({ analysis }: { analysis: CoachAnalysis }) {
  const [isSecondShown, setSecondShown] = useState(false);
  const { semantics } = analysis;
  // This return has to stay below `useState`: hooks must run in the same order on each render,
  // with or without semantics.
  if (!semantics) return null;
  const [first, second] = analysisExamples(analysis);

  return (
    <div
      className="sv-analysis-semantics"
      data-coverage={semantics.coverage}
      data-examples={first && (second ? 2 : 1)}
    >
      <p>{coverageLine(semantics)}</p>
      {semantics.unclear > 0 && (
        <p className="sv-small">Несколько мест в записи плохо слышно. В оценке они не учтены.</p>
      )}
      {first && (
        <>
          <h3 className="sv-heading">Как можно сказать</h3>
          <Example example={first} />
        </>
      )}
      {second && !isSecondShown && (
        <Button variant="secondary" onClick={() => setSecondShown(true)}>
          Ещё вариант
        </Button>
      )}
      {second && isSecondShown && (
        // The button that had the focus is gone.
        <div ref={takeFocus} tabIndex={-1}>
          <Example example={second} />
        </div>
      )}
    </div>
  );
}

/**
 * Kept outside the component so that the ref is the same function on each render; a new one would
 * be called again and pull the focus back. React passes null when the element goes away.
 */
const takeFocus = (element: HTMLElement | null) => element?.focus();

const Example = ({ example: { label, text } }: { example: PhrasingExample }) => (
  <figure>
    {label && <figcaption className="sv-eyebrow">{label}</figcaption>}
    <blockquote className="sv-quote">{inQuotes(text)}</blockquote>
  </figure>
);
