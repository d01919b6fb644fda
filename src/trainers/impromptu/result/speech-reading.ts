/*
 * Turns a finished analysis into the one object from which the result views draw. The marks are
 * resolved first, and the segments, counts and filler rate are all derived from that same list, so
 * the figures agree with the highlighted words. Missing metrics become null here, or 0 for the
 * length. `foundMarks` later reads the object to sum up a list of mark kinds.
 */
import type { AudioFeatures, LowVolumeInterval } from "../../../api/schemas/speech-metrics";
import type { SpeechMarksSettings } from "../../../api/trainers/trainer-ui-settings";
import {
  analysisMarks,
  countTranscriptWords,
  distinctMarkExamples,
  fillersPer100Words,
  markCounts,
  markGroupCounts,
  profanityRanges,
  resolveSpeechMarks,
  segmentMarkedTranscript,
} from "../../../voice/marks/resolve";
import type { ImpromptuResult } from "../analysis/state";
import type { MarkSummary } from "../copy";

export type SpeechReading = ReturnType<typeof readSpeech>;

/** What was said, with all that was found in it. */
export function readSpeech(
  { analysis, transcript }: ImpromptuResult,
  { categories, longPauseSec }: SpeechMarksSettings,
) {
  const found = analysisMarks(analysis, transcript);
  // Taken from all finds, before `categories` comes into play. The same ranges then go both to
  // resolving the marks and to cutting the text.
  const masked = profanityRanges(transcript, found);
  const marks = resolveSpeechMarks(transcript, found, categories, masked);
  const metrics = analysis.speechMetrics ?? null;
  // A measured count of 0 is kept; only a missing one leads to counting the transcript.
  const words = metrics?.wordCount ?? countTranscriptWords(transcript);
  // Becomes null when the pause category is off or there are no audio features. The pauses then go
  // too, and the length falls back to the duration in the metrics.
  const features = (categories.pause && metrics?.audioFeatures) || null;
  return {
    marks,
    segments: segmentMarkedTranscript(transcript, marks, masked),
    groupCounts: markGroupCounts(marks),
    kindCounts: markCounts(marks),
    fillersPer100: fillersPer100Words(marks, words),
    wordsPerMinute: metrics && Math.round(metrics.wordsPerMinute),
    pauses: features && readPauses(features, longPauseSec),
    lengthSec: features?.captureDurationSec ?? metrics?.durationSec ?? 0,
  };
}

interface Pause extends LowVolumeInterval {
  isLong: boolean;
}

interface Pauses {
  /** Null when too little was heard to tell. */
  count: number | null;
  /** Empty where only their number is known. */
  places: Pause[];
  /**
   * Counted from `places`, so it is 0 where only the number of pauses is known.
   */
  longCount: number;
}

/**
 * A pause exactly at the limit is long: with a limit of 2 seconds, 2.0 is long and 1.9 isn't.
 * Without `lowVolume` the count is null and the places are empty.
 */
function readPauses({ lowVolume }: AudioFeatures, longPauseSec: number): Pauses {
  const places = (lowVolume?.intervals ?? []).map((interval) => ({
    ...interval,
    isLong: interval.durationSec >= longPauseSec,
  }));
  return {
    count: lowVolume?.count ?? null,
    places,
    longCount: places.filter(({ isLong }) => isLong).length,
  };
}

/** Those of the list that occur, each with its number and a few of its words. */
export const foundMarks = ({ marks, kindCounts }: SpeechReading, list: readonly MarkSummary[]) =>
  list
    .map(({ key, kinds, label, hint }) => ({
      key,
      label,
      count: kinds.reduce((sum, kind) => sum + (kindCounts[kind] ?? 0), 0),
      hint: hint(distinctMarkExamples(marks, kinds)),
    }))
    .filter(({ count }) => count > 0);
