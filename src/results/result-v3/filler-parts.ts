/*
 * Walks the filler marks from left to right and cuts the transcript into plain and filler pieces,
 * kept in their order.
 */
import type { SpeechMark } from "../../api/schemas/speech-metrics";
import { isFillerMark } from "../../voice/marks/is-filler";
import { isMarkInText } from "../../voice/marks/resolve";

/** A piece of the transcript, and whether it only fills a pause. */
export interface FillerPart {
  text: string;
  filler: boolean;
}

export function fillerParts(
  transcript: string | null,
  marks: readonly SpeechMark[] | undefined,
): FillerPart[] {
  if (!transcript?.trim()) return [];
  const fillers = (marks ?? [])
    .filter(isFillerMark)
    .filter((mark) => isMarkInText(mark, transcript.length))
    .sort((a, b) => a.start - b.start);

  const parts: FillerPart[] = [];
  let cursor = 0;
  for (const { start, end } of fillers) {
    // A mark that starts inside the last cut piece is dropped whole, so no text appears twice:
    // after 0–2, a mark 1–5 is skipped.
    if (start < cursor) continue;
    parts.push(
      { text: transcript.slice(cursor, start), filler: false },
      { text: transcript.slice(start, end), filler: true },
    );
    cursor = end;
  }
  parts.push({ text: transcript.slice(cursor), filler: false });
  // Marks that touch each other or an edge of the text leave empty pieces behind.
  return parts.filter(({ text }) => text !== "");
}
