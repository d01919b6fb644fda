/*
 * Shows the transcript of an earlier attempt with just its filler words marked, and nothing to
 * press. The finds are narrowed to the filler group, resolved against the enabled marks, and then
 * used to cut the text into segments.
 */
import { markGroupOf } from "../../../voice/marks/explanations";
import {
  analysisMarks,
  type EnabledMarks,
  profanityRanges,
  resolveSpeechMarks,
  segmentMarkedTranscript,
} from "../../../voice/marks/resolve";
import { IMPROMPTU_COPY } from "../copy";
import type { FirstTakeForRetry } from "./kept";
import "../../../ui/patterns/Transcript.css";

/** The first attempt as it was said, with the words that are better left out. */
export function FirstTakeText({
  take: { transcript, analysis },
  marks,
}: {
  take: FirstTakeForRetry;
  marks: EnabledMarks;
}) {
  const found = analysisMarks(analysis, transcript);
  // Needs all the finds, so it takes `found` and not the narrowed list below; otherwise the ranges
  // would miss whatever the other groups contribute.
  const masked = profanityRanges(transcript, found);
  const fillers = found.filter(({ kind }) => markGroupOf(kind) === "filler");
  const resolved = resolveSpeechMarks(transcript, fillers, marks, masked);

  return (
    <p className="sv-transcript">
      {segmentMarkedTranscript(transcript, resolved, masked).map(({ start, text, mark }) =>
        mark ? (
          <mark key={start} data-kind={mark.kind}>
            {text}
            <span className="sv-sr-only"> ({IMPROMPTU_COPY.fillerMark})</span>
          </mark>
        ) : (
          text
        ),
      )}
    </p>
  );
}
