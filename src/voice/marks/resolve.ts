import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import type { SpeechMark, SpeechMarkKind } from "../../api/schemas/speech-metrics";
import { roundToTenth } from "../../core/numbers-ru";
import { findProfanity, maskWord } from "../../core/profanity";
import { type MarkGroup, markGroupOf } from "./explanations";
import { findWholePhraseRanges } from "./highlights";
import { isFillerMark } from "./is-filler";
import { byLength, claimCharacters, type TextRange } from "./ranges";

/** A mark that is shown: swearing in its text is masked. */
export interface ResolvedSpeechMark extends SpeechMark {
  group: MarkGroup;
  text: string;
}

export interface TranscriptSegment {
  start: number;
  /** Without its swearing. */
  text: string;
  /** Null for plain text. */
  mark: ResolvedSpeechMark | null;
}

/** A kind is shown unless its switch is off. */
export type EnabledMarks = Readonly<Partial<Record<SpeechMarkKind, boolean>>>;

export const isMarkInText = ({ start, end }: TextRange, length: number) =>
  Number.isInteger(start) && Number.isInteger(end) && start >= 0 && end > start && end <= length;

/** The marks that came with an analysis; older ones only name phrases. */
export const analysisMarks = (
  { speechMetrics, highlights }: CoachAnalysis,
  transcript: string,
): SpeechMark[] =>
  speechMetrics?.marks ??
  highlights.flatMap(({ kind, phrase }) =>
    findWholePhraseRanges(transcript, phrase).map((range) => ({
      ...range,
      kind: kind === "filler" ? "filler" : "strong",
      source: "model",
    })),
  );

/** What must be masked, whether or not swearing is marked. */
export function profanityRanges(transcript: string, marks: readonly SpeechMark[]): TextRange[] {
  const merged: TextRange[] = [];
  const given = marks.filter(
    (mark) => mark.kind === "profanity" && isMarkInText(mark, transcript.length),
  );
  for (const { start, end } of [...findProfanity(transcript), ...given].sort(
    (a, b) => a.start - b.start,
  )) {
    const before = merged.at(-1);
    if (before && start < before.end) before.end = Math.max(before.end, end);
    else merged.push({ start, end });
  }
  return merged;
}

/** A piece of the transcript. A masked word belongs to the piece in which it begins, as a whole. */
export function maskedSlice(
  transcript: string,
  from: number,
  to: number,
  ranges: readonly TextRange[],
): string {
  let masked = "";
  let cursor = from;
  for (const { start, end } of ranges) {
    if (end <= from || start >= to) continue;
    if (start >= from) {
      masked += transcript.slice(cursor, start) + maskWord(transcript.slice(start, end));
    }
    cursor = end;
  }
  return cursor < to ? masked + transcript.slice(cursor, to) : masked;
}

/** A whole transcript as plain text for a screen. */
export function shownTranscript(analysis: CoachAnalysis, transcript: string): string {
  const ranges = profanityRanges(transcript, analysisMarks(analysis, transcript));
  return maskedSlice(transcript, 0, transcript.length, ranges);
}

/** The marks as a transcript shows them: in order, apart, and strong places before all others. */
export function resolveSpeechMarks(
  transcript: string,
  marks: readonly SpeechMark[],
  enabled: EnabledMarks,
  ranges: readonly TextRange[] = profanityRanges(transcript, marks),
): ResolvedSpeechMark[] {
  const textOf = ({ kind, start, end }: SpeechMark) =>
    kind === "profanity"
      ? maskWord(transcript.slice(start, end))
      : maskedSlice(transcript, start, end, ranges);
  const isStrong = ({ kind }: SpeechMark) => Number(kind === "strong");

  return marks
    .filter((mark) => enabled[mark.kind] !== false && isMarkInText(mark, transcript.length))
    .sort((a, b) => isStrong(b) - isStrong(a) || byLength(a, b))
    .filter(claimCharacters(transcript.length))
    .sort((a, b) => a.start - b.start)
    .map((mark) => ({ ...mark, group: markGroupOf(mark.kind), text: textOf(mark) }));
}

export function segmentMarkedTranscript(
  transcript: string,
  resolved: readonly ResolvedSpeechMark[],
  ranges: readonly TextRange[] = profanityRanges(transcript, resolved),
): TranscriptSegment[] {
  const segments: TranscriptSegment[] = [];
  let cursor = 0;
  const addPlain = (end: number) => {
    if (end <= cursor) return;
    const text = maskedSlice(transcript, cursor, end, ranges);
    segments.push({ start: cursor, text, mark: null });
  };
  for (const mark of resolved) {
    if (mark.start < cursor) continue;
    addPlain(mark.start);
    segments.push({ start: mark.start, text: mark.text, mark });
    cursor = mark.end;
  }
  addPlain(transcript.length);
  return segments;
}

export function markGroupCounts(resolved: readonly ResolvedSpeechMark[]) {
  const counts: Record<MarkGroup, number> = { strong: 0, filler: 0, hedge: 0 };
  for (const { group } of resolved) counts[group] += 1;
  return counts;
}

/** Only the kinds that occur. */
export function markCounts(marks: readonly SpeechMark[]) {
  const counts: Partial<Record<SpeechMarkKind, number>> = {};
  for (const { kind } of marks) counts[kind] = (counts[kind] ?? 0) + 1;
  return counts;
}

/** What to quote of some kinds, each wording once. */
export function distinctMarkExamples(
  resolved: readonly ResolvedSpeechMark[],
  kinds: readonly SpeechMarkKind[],
  limit = 4,
): string[] {
  const examples = new Map<string, string>();
  for (const { kind, text } of resolved) {
    const wording = text.toLowerCase();
    if (kinds.includes(kind) && !examples.has(wording)) examples.set(wording, text);
  }
  return [...examples.values()].slice(0, limit);
}

/** "Кто-то" is one word, and no stress mark or soft hyphen parts another. */
export const countTranscriptWords = (text: string) =>
  text.replace(/[\p{M}\u00AD]/gu, "").match(/[\p{L}\p{N}]+(?:[-\u2010\u2011][\p{L}\p{N}]+)*/gu)
    ?.length ?? 0;

/** Null when nobody knows how many words there were. */
export function fillersPer100Words(marks: readonly SpeechMark[], words: number): number | null {
  if (!Number.isFinite(words) || words <= 0) return null;
  const fillers = marks.filter(isFillerMark);
  return roundToTenth((fillers.length / words) * 100);
}
