/*
 * Shows what was said as one paragraph with marks around the phrases that were picked out. The
 * text is masked first, the ranges are looked up in the masked text, and that same text is then
 * cut into marked and plain pieces. The legend above it appears only when there is at least one
 * range.
 */
import type { ModelHighlight } from "../../api/schemas/coach-analysis";
import { maskProfanity } from "../../core/profanity";
import { highlightRanges, highlightSegments } from "../../voice/marks/highlights";
import "../../ui/patterns/Transcript.css";

interface HighlightedTranscriptProps {
  text: string;
  highlights?: readonly ModelHighlight[];
  /** Marked where nobody has marked anything. */
  fallbackFillers?: readonly string[];
}

/**
 * "confident" leaves as data-kind="strong", while "filler" keeps its name.
 */
const MARKS = { filler: "filler", confident: "strong" } as const;

/** What was said, with the words that disturb and those that convince. */
export function HighlightedTranscript({
  text,
  highlights = [],
  fallbackFillers = [],
}: HighlightedTranscriptProps) {
  const shown = maskProfanity(text);
  // A text of nothing but blanks renders no section at all, so no empty labelled region is left
  // behind.
  if (!shown.trim()) return null;
  const ranges = highlightRanges(shown, highlights, fallbackFillers);
  return (
    <section aria-label="Разбор формулировок">
      {ranges.length > 0 && (
        <p className="sv-legend sv-small">
          <span className="is-filler">
            <i />
            слова-паразиты
          </span>
          {" · "}
          <span>
            <i />
            уверенные обороты
          </span>
        </p>
      )}
      <p className="sv-transcript">
        {highlightSegments(shown, ranges).map(({ text: piece, kind }, index) =>
          kind ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: the pieces never change their order
            <mark key={index} data-kind={MARKS[kind]}>
              {piece}
            </mark>
          ) : (
            piece
          ),
        )}
      </p>
    </section>
  );
}
