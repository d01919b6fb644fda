/*
 * Builds the paragraph of speech once and sets it either in a closed fold or in an open section
 * with a heading.
 */
import { maskProfanity } from "../../core/profanity";
import { Chevron } from "../../ui/icons/Chevron";
import type { FillerPart } from "./filler-parts";
import "../../ui/patterns/Transcript.css";
import "./SpeechMarkedBlock.css";

/** One's own words, with what only filled a pause marked. */
export function SpeechMarkedBlock({
  parts,
  folded,
}: {
  parts: readonly FillerPart[];
  folded: boolean;
}) {
  // Only unmarked text goes through the profanity mask. Nothing is put between the parts, so their
  // own text must hold the spaces.
  const speech = (
    <p className="sv-transcript">
      {parts.map(({ text, filler }, index) =>
        filler ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: what was said doesn't change
          <mark key={index} data-kind="filler">
            {text}
          </mark>
        ) : (
          maskProfanity(text)
        ),
      )}
    </p>
  );
  if (folded) {
    return (
      <details className="sv-marked-speech">
        <summary>
          Ваша речь с метками
          <Chevron to="down" />
        </summary>
        {speech}
      </details>
    );
  }
  // The legend appears only if at least one part is marked; the folded form has none.
  return (
    <section className="sv-marked-speech" aria-label="Ваша речь">
      <h3 className="sv-heading">Ваша речь</h3>
      {speech}
      {parts.some(({ filler }) => filler) && <p className="sv-small">«э-э», «ну» отмечены</p>}
    </section>
  );
}
