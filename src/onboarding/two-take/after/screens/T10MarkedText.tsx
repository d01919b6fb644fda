/*
 * Turns transcript segments into inline text, wrapping those that have a kind in `mark` elements
 * numbered for the stylesheet.
 */
import type { CSSProperties } from "react";
import type { T10MarkSegment } from "../model/rows";
import "../../../../ui/patterns/Transcript.css";
import "./after.css";

/** Inside an `sv-transcript`. When `lit`, the marks light up one after the other. */
export function T10MarkedText({ segments, lit }: { segments: T10MarkSegment[]; lit?: boolean }) {
  const marks = segments.filter(({ kind }) => kind);
  return segments.map((segment) => {
    const { text, kind } = segment;
    if (!kind) return text;
    // Counted among the marks alone: plain, filler, plain, strong gives the marks 0 and 1, so
    // plain text between them leaves no gap in the numbering.
    const order = marks.indexOf(segment);
    return (
      <mark
        key={order}
        className={lit ? "sv-t10-mark is-lit" : "sv-t10-mark"}
        style={{ "--t10-mark": order } as CSSProperties}
        data-kind={kind === "strong" ? "strong" : "filler"}
      >
        {text}
      </mark>
    );
  });
}
