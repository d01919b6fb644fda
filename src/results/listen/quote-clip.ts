import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { roundToTenth } from "../../core/numbers-ru";
import { maskProfanity } from "../../core/profanity";
import { normalizeForMatch } from "../../core/stem-ru";
import { clamp } from "../../core/util/clamp";

/*
 * A transcript carries no times, so the moment of a quote is estimated: as far into what was spoken
 * aloud as the quote stands in the text, with some room around it.
 */

const ROOM_BEFORE_SEC = 0.8;
const ROOM_AFTER_SEC = 1;
const SHORTEST_SEC = 3;
const LONGEST_SEC = 12;

export interface QuoteClip {
  startSec: number;
  endSec: number;
}

interface Span {
  from: number;
  to: number;
}

interface QuotedTake {
  transcript: string | null | undefined;
  quote: string | null | undefined;
  durationSec: number | null | undefined;
  features?: AudioFeatures | null;
}

/** Null when the quote can't be found, or is too short to be found for sure. */
export function quoteClip({
  transcript,
  quote,
  durationSec,
  features,
}: QuotedTake): QuoteClip | null {
  if (!durationSec || !Number.isFinite(durationSec) || durationSec <= 0) return null;
  // The quote came masked.
  const text = normalizeForMatch(maskProfanity(transcript ?? ""));
  const sought = quotePattern(quote ?? "");
  if (!text || !sought || sought.words < 2) return null;
  const match = new RegExp(sought.pattern, "u").exec(text);
  if (!match) return null;

  const spans = voicedSpans(durationSec, features);
  const timeAt = (index: number) => voicedTimeAt(spans, index / text.length);
  let start = Math.max(0, timeAt(match.index) - ROOM_BEFORE_SEC);
  let end = Math.min(durationSec, timeAt(match.index + match[0].length) + ROOM_AFTER_SEC);
  if (end - start < SHORTEST_SEC) {
    end = Math.min(durationSec, start + SHORTEST_SEC);
    start = Math.max(0, end - SHORTEST_SEC);
  }
  end = Math.min(end, start + LONGEST_SEC);
  return { startSec: roundToTenth(start), endSec: roundToTenth(end) };
}

/** A masked word ("х***") stands for every word that begins like it. */
function quotePattern(quote: string): { pattern: string; words: number } | null {
  const words = quote.split(/\s+/).flatMap((word) => {
    const [beginning = "", ...masked] = word.split("*");
    const plain = normalizeForMatch(beginning);
    if (masked.length > 0) return [`${plain}[\\p{L}\\p{N}]*`];
    return plain ? plain.split(" ") : [];
  });
  return words.length > 0 ? { pattern: words.join(" "), words: words.length } : null;
}

/** When somebody spoke: all but the quiet stretches. */
function voicedSpans(durationSec: number, features?: AudioFeatures | null): Span[] {
  const quiet = [...(features?.lowVolume?.intervals ?? [])].sort((a, b) => a.startSec - b.startSec);
  const spans: Span[] = [];
  let cursor = 0;
  for (const { startSec, durationSec: length } of quiet) {
    const from = Math.min(durationSec, startSec);
    if (from > cursor) spans.push({ from: cursor, to: from });
    cursor = Math.max(cursor, Math.min(durationSec, startSec + length));
  }
  if (cursor < durationSec) spans.push({ from: cursor, to: durationSec });
  return spans.length > 0 ? spans : [{ from: 0, to: durationSec }];
}

/** The moment at which this share of the spoken time has passed. */
function voicedTimeAt(spans: readonly Span[], share: number): number {
  const total = spans.reduce((sum, { from, to }) => sum + to - from, 0);
  let left = clamp(share, 0, 1) * total;
  for (const { from, to } of spans) {
    if (left <= to - from) return from + left;
    left -= to - from;
  }
  return spans.at(-1)?.to ?? 0;
}
