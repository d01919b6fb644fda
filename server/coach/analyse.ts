import type { CoachAnalysis } from "../../src/api/schemas/coach-analysis";
import type { SpeechMetrics } from "../../src/api/schemas/speech-metrics";
import { isSituationKey, TAKE_MAX_SEC } from "../../src/api/trainers/trainer-constants";
import { clamp } from "../../src/core/util/clamp";
import { detectSpeechMarks } from "../../src/voice/marks/detect";
import { countTranscriptWords } from "../../src/voice/marks/resolve";
import type { AnalyzeRequest } from "../../src/voice/send/analyze-request";
import { adviseOnTopic } from "../mentor/talk";
import type { PlannedTake } from "../state";
import { firstWords } from "./own-words";
import { ownUpToPrepared, prepareAnswer, withQuotesFrom } from "./prepared-answer";
import type { TakeDelivery } from "./takes";
import { type CoachTexts, countHits, type Scores } from "./texts";
import { TALE_TITLE, toldTale } from "./told-tale";
import { analyseWords } from "./written-answer";

export interface Analysed {
  transcript: string;
  analysis: CoachAnalysis;
  speaker?: string;
}

/** Where a take stands among those of its task. */
export interface Attempt {
  /** 1 for a first take. */
  attempt: number;
  /** Whose prepared answer the first take was. */
  speaker?: string;
  before?: Scores;
}

/**
 * What the coach makes of a take. Nobody listens to recordings here: they get a transcript that was
 * planned for them, or one that is prepared for their task.
 */
export function analyse(
  texts: CoachTexts,
  request: AnalyzeRequest,
  place: Attempt,
  planned: PlannedTake = {},
): Analysed {
  const prepared = request.mode === "voice" ? prepareAnswer(texts, request, place) : undefined;
  const written = request.mode === "text" ? request.text : undefined;
  const transcript = planned.transcript ?? written ?? prepared?.transcript ?? "";
  const isPrepared = prepared && planned.transcript === undefined;
  const isOffTopic = planned.outcome
    ? planned.outcome === "off_topic"
    : written !== undefined && isBesideTheTask(texts, request, written);

  let analysis: CoachAnalysis;
  if (isPrepared && !planned.scores && !isOffTopic) {
    analysis = prepared.analysis;
  } else if (prepared && request.scenarioId.startsWith("erudition-")) {
    // A row of words has no thought, reason and conclusion to speak of.
    analysis = withQuotesFrom(transcript, prepared.analysis);
  } else {
    analysis = analyseWords(texts, {
      text: transcript,
      scenarioId: request.scenarioId,
      isFirstRun: request.firstRunPhrase && place.attempt === 1,
      isOffTopic,
      scores: planned.scores,
      before: place.before,
    });
    if (request.scenarioId.startsWith("ai-mentor")) analysis = adviseOnTopic(analysis, transcript);
    const retry = prepared?.analysis.retry;
    if (retry) analysis.retry = { ...retry, ownImproved: firstWords(analysis.improvedAnswer, 420) };
  }
  if (request.mode === "voice") {
    const pace = isPrepared ? prepared.pace : undefined;
    analysis = { ...analysis, speechMetrics: metricsOf(request, transcript, pace) };
  }
  if (isPrepared) analysis = ownUpToPrepared(texts, analysis);
  analysis = { ...analysis, ...planned.analysis };
  const isTale = isPrepared && request.scenarioTitle === TALE_TITLE;
  return { transcript: isTale ? toldTale() : transcript, analysis, speaker: prepared?.speaker };
}

/** From so many words on, an answer may speak of its task in its own way. */
const OWN_WAY_WORDS = 20;

/** In a situation: a few words, none of the task, and nothing that the speaker wants. */
function isBesideTheTask({ patterns }: CoachTexts, request: AnalyzeRequest, text: string): boolean {
  const { scenarioId, scenarioTitle, scenarioPrompt, targetOutcome, userGoal = "" } = request;
  if (!isSituationKey(scenarioId) || countTranscriptWords(text) >= OWN_WAY_WORDS) return false;
  const task = [scenarioTitle, scenarioPrompt, targetOutcome, userGoal].join(" ").toLowerCase();
  const beginnings = (task.match(/\p{L}{5,}/gu) ?? []).map((word) =>
    word.replaceAll("ё", "е").slice(0, 5),
  );
  return countHits(text, beginnings) === 0 && countHits(text, patterns.words.wish) === 0;
}

/** A test recording is short; the pace of a prepared answer is its speaker's. */
function metricsOf(
  request: Extract<AnalyzeRequest, { mode: "voice" }>,
  transcript: string,
  pace?: number,
): SpeechMetrics {
  const wordCount = countTranscriptWords(transcript);
  const durationSec = clamp(request.audioDurationSec, 0.1, TAKE_MAX_SEC);
  return {
    wordCount,
    durationSec,
    wordsPerMinute: pace ?? Math.round((wordCount * 60) / durationSec),
    paceSource: "transcript_recording_duration",
    ...(request.audioFeatures && { audioFeatures: request.audioFeatures }),
    marksVersion: "speech-marks-v1",
    marks: detectSpeechMarks(transcript),
  };
}

const NUMBER_WORDS =
  /\d+|(?<![а-яё])(?:дв[ае]|два(?:дцать|жды)|три|тридцать|четыре|сорок|пять|пятьдесят|шесть|семь|восемь|девять|десять|сто|полов\S+|процент\S*)(?![а-яё])/gi;

/** How it was said, in numbers. Of a written answer there is nothing to say. */
export function deliveryOf({ transcript, analysis }: Analysed): TakeDelivery | undefined {
  const { speechMetrics } = analysis;
  if (!speechMetrics) return undefined;
  const { marks = [], wordCount, wordsPerMinute, durationSec, audioFeatures } = speechMetrics;
  const countOf = (...kinds: string[]) => marks.filter(({ kind }) => kinds.includes(kind)).length;
  // By the speaker's pace: a test recording is short.
  const minutes = wordsPerMinute > 0 ? wordCount / wordsPerMinute : durationSec / 60;
  return {
    seconds: durationSec,
    fillersPerMinute: Math.round((10 * countOf("filler", "hesitation")) / (minutes || 1)) / 10,
    hedges: countOf("hedge"),
    figures: transcript.match(NUMBER_WORDS)?.length ?? 0,
    longestPauseSec: audioFeatures?.lowVolume?.longestDurationSec ?? null,
  };
}
