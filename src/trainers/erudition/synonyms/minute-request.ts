/*
 * Builds two messages from one SynonymsRound: the request that has the take's audio analysed, and
 * the report of the round's result. Both carry the same title, and neither is sent from here.
 */
import type { TrainerRound } from "../../../api/trainers/rounds";
import { ERUDITION_SCENARIO_ID } from "../../../api/trainers/trainer-constants";
import type { VoiceAnalyzeRequest } from "../../../voice/send/analyze-request";
import type { RecordedTake } from "../game-props";

/* What the coach and the account's history are told of a minute. */

/** The task of one take, which stays with it whatever is drawn next. */
export interface SynonymsRound {
  word: string;
  letter: string;
  /** The listed synonyms. */
  targets: readonly string[];
  seconds: number;
  /**
   * Names the round and not the sending: a held take that goes again keeps it.
   */
  clientRoundId: string;
}

const titleOf = ({ word, letter }: SynonymsRound) => `Синонимы: ${word} на «${letter}»`;

/**
 * The length is sent in whole seconds and is at least 1: a take of 0.3 seconds would round to 0.
 */
export const minuteRequest = (
  round: SynonymsRound,
  take: RecordedTake,
  {
    audioBase64,
    ...sending
  }: Pick<VoiceAnalyzeRequest, "audioBase64" | "saveToHistory" | "clientSessionId">,
): VoiceAnalyzeRequest => ({
  mode: "voice",
  audioBase64,
  audioFormat: take.format,
  audioDurationSec: Math.max(1, Math.round(take.seconds)),
  scenarioId: ERUDITION_SCENARIO_ID,
  scenarioTitle: titleOf(round),
  scenarioPrompt:
    "Человек за минуту называл синонимы к одному слову, причём только на заданную букву. В summary — две-три фразы о том, насколько уверенно и без пауз он говорил. В strengths — что получилось. В growthPoints — как называть слова быстрее и без «э-э» и «ну». improvedAnswer оставьте пустым.",
  targetOutcome: "Быстрая речь без пауз при подборе слов",
  consentVersion: "voice-ai-v1",
  ...sending,
});

/**
 * The hits are set against the number of listed targets, so they should be the score's own,
 * without words from outside the list.
 */
export const minuteReport = (round: SynonymsRound, hits: number): TrainerRound => ({
  topicId: `erudition-synonyms:${round.word}:${round.letter}`,
  mode: "voice",
  speakElapsedSec: Math.round(round.seconds),
  clientRoundId: round.clientRoundId,
  topicTitle: titleOf(round),
  resultHits: hits,
  resultTotal: round.targets.length,
});
