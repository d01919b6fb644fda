/*
 * Builds a transcript and its analysis from prepared texts instead of listening to the recording.
 * The scenario gives the candidate takes, the attempt number narrows them, and the speaker or the
 * measured pauses pick one; then its gaps are filled and quotes that don't occur in the result are
 * dropped. `ownUpToPrepared` is a separate step over an analysis, which adds the notice that the
 * words were prepared. Both exported helpers return a new analysis and leave the given one as it
 * was.
 */
import type { CoachAnalysis } from "../../src/api/schemas/coach-analysis";
import { ERUDITION_WORDS, MORE_SYNONYM_WORDS } from "../../src/api/trainers/synonym-words";
import { withInnerQuotes } from "../../src/core/quotes";
import { weakestCriterion } from "../../src/voice/feedback/focus";
import type { AnalyzeRequest, VoiceAnalyzeRequest } from "../../src/voice/send/analyze-request";
import { type CoachTexts, fillTexts, type PreparedTake } from "./texts";

export interface PreparedAnswer {
  speaker: string;
  pace: number;
  transcript: string;
  analysis: CoachAnalysis;
}

/**
 * Stands in for a recording: what somebody might have said to this task. The recording's pauses
 * decide how well; a second attempt is the same speaker's.
 */
export function prepareAnswer(
  texts: CoachTexts,
  request: VoiceAnalyzeRequest,
  { attempt, speaker }: { attempt: number; speaker?: string },
): PreparedAnswer {
  const takes = takesFor(texts, request);
  // With takes prepared for attempts 1 and 2, a third attempt gets those of the second.
  const last = Math.max(...takes.map((take) => take.attempt));
  const ofAttempt = takes
    .filter((take) => take.attempt === Math.min(attempt, last))
    .sort((a, b) => a.score - b.score);
  const own = ofAttempt.find((take) => take.speaker === speaker);
  // Takes stand from the lowest score up: with three, a fluency of 0.5 gives index 1. A fluency of
  // 1 gives 3, past the end, hence the cap below.
  const place = Math.floor(fluencyOf(request) * ofAttempt.length);
  const take = own ?? (ofAttempt[Math.min(place, ofAttempt.length - 1)] as PreparedTake);

  const variant = request.firstRunVariant ?? "direct";
  const transcript = take.transcript ?? take.byVariant?.[variant] ?? "";
  // The topic stands in quotes already.
  const topic = withInnerQuotes(request.scenarioTitle);
  const values = { topic, words: synonymsSaid(request, take) };
  // Transcript and analysis are filled with the same values, so a quote with a gap in it still
  // matches what was said.
  const answer = fillTexts({ transcript, analysis: take.analysis }, values);
  return {
    speaker: take.speaker,
    pace: take.pace,
    transcript: answer.transcript.replace(/^[^\p{L}\p{N}«]+/u, ""),
    analysis: withQuotesFrom(answer.transcript, answer.analysis),
  };
}

function takesFor(texts: CoachTexts, { scenarioId, firstRunPhrase }: AnalyzeRequest) {
  const id = firstRunPhrase ? "first-run" : scenarioId;
  const find = (name: string) => texts.scenarios.find((scenario) => scenario.id === name)?.takes;
  return (find(id) ?? find("impromptu") ?? []) as unknown as PreparedTake[];
}

/** From 0, mostly pauses, to 1, none worth mentioning. In the middle when nothing was measured. */
function fluencyOf({ audioFeatures }: VoiceAnalyzeRequest): number {
  if (!audioFeatures?.lowVolume) return 0.5;
  const { lowVolume, observedDurationSec } = audioFeatures;
  // 10 quiet seconds out of 50 give 0.5, and from 20 on it is 0. The divisor is at least 1, so a
  // very short recording can't blow up the share.
  return Math.max(0, 1 - (2.5 * lowVolume.totalDurationSec) / Math.max(1, observedDurationSec));
}

function synonymsSaid(
  { scenarioTitle }: AnalyzeRequest,
  { share = 0, between = [] }: PreparedTake,
) {
  // Any other title leaves `word` undefined, so no entry is found and the result is an empty
  // string.
  const [, word, letter = ""] = scenarioTitle.match(/^Синонимы: (.+) на «(.+)»$/) ?? [];
  const entry = [...ERUDITION_WORDS, ...MORE_SYNONYM_WORDS].find((one) => one.word === word);
  const words = entry?.byLetter[letter.toUpperCase()] ?? [];
  // Rounded up: 7 words with a share of 0.5 give 4, and any share above 0 gives at least one.
  return words.slice(0, Math.ceil(words.length * share)).reduce((text, next, index) => {
    // The links are used in turn and start over when they run out; without any, a comma joins the
    // words. After a full stop the next word gets a capital.
    const link = index === 0 ? "" : `${between[(index - 1) % between.length] ?? ","} `;
    const isStart = index === 0 || link === ". ";
    return text + link + (isStart ? next.charAt(0).toUpperCase() + next.slice(1) : next);
  }, "");
}

/** Says whose words these are where every result looks: in the summary, and beside the main quote. */
export function ownUpToPrepared({ prepared }: CoachTexts, analysis: CoachAnalysis): CoachAnalysis {
  const { summary, scores, scoreReasons } = analysis;
  const { key } = weakestCriterion(scores);
  return {
    ...analysis,
    summary: `${prepared.summary} ${summary}`,
    ...(scoreReasons && {
      scoreReasons: {
        ...scoreReasons,
        [key]: { ...scoreReasons[key], insight: `${prepared.remark} ${scoreReasons[key].insight}` },
      },
    }),
  };
}

/** Quotes that were not said are left out, so that each can be found in the transcript. */
export function withQuotesFrom(transcript: string, analysis: CoachAnalysis): CoachAnalysis {
  // Case is ignored, since a quote may begin with a capital that the transcript doesn't have
  // there.
  const said = transcript.toLowerCase();
  const isSaid = (phrase: string) => said.includes(phrase.toLowerCase());
  const reasons = Object.entries(analysis.scoreReasons ?? {}).map(([key, reason]) => [
    key,
    isSaid(reason.quote) ? reason : { ...reason, quote: "" },
  ]);
  // A reason keeps its insight and loses only the quote, while evidence and highlights go
  // entirely.
  return {
    ...analysis,
    ...(analysis.scoreReasons && { scoreReasons: Object.fromEntries(reasons) }),
    evidence: analysis.evidence.filter(({ quote }) => isSaid(quote)),
    highlights: analysis.highlights.filter(({ phrase }) => isSaid(phrase)),
  };
}
