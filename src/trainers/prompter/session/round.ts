/*
 * Turns a finished reading into the line shown to the reader and into the report for the server.
 * Both start from the same `ReadingOutcome`, and neither keeps state or sends anything.
 */
import type { TrainerRound } from "../../../api/trainers/rounds";
import { pluralRu, wordsNoun } from "../../../core/plural-ru";
import { formatDuration } from "../../../voice/mic/audio";
import type { ReadingText } from "../texts/reading-text";
import { roleSceneTitle } from "../texts/roles";
import { chosenScene, type SpeechSourceState } from "../texts/source";
import type { PrompterTextView } from "../texts/text-views";

export interface ReadingOutcome {
  seconds: number;
  readToEnd: boolean;
  /**
   * Counted from zero.
   */
  furthestParagraph: number;
}

export function readingFinishLine(
  { seconds, readToEnd, furthestParagraph }: ReadingOutcome,
  { wordCount, paragraphs }: ReadingText,
): string | null {
  // Written as a negation so that NaN is turned away along with zero and negative times.
  if (!(seconds > 0)) return null;
  const total = paragraphs.length;
  // The index 2 means three paragraphs; the cap keeps the count within the total.
  const read = Math.min(furthestParagraph + 1, total);
  const hasWords = readToEnd && wordCount > 0;
  const pace = Math.round((wordCount / seconds) * 60);
  // Parts that don't apply are false and are filtered out. A pace needs a full reading of at least
  // ten seconds: 130 words in 65 seconds give 120 a minute, while 5 seconds give the time and
  // words alone.
  return [
    !readToEnd &&
      total > 1 &&
      `Прочитано ${read} из ${total} ${pluralRu(total, "абзаца", "абзацев", "абзацев")}`,
    `Время ${formatDuration(seconds)}`,
    hasWords && `${wordCount} ${wordsNoun(wordCount)}`,
    hasWords && seconds >= 10 && `темп ${pace} ${wordsNoun(pace)} в минуту`,
  ]
    .filter(Boolean)
    .join(" · ");
}

export function roundReport(
  origin: SpeechSourceState,
  text: ReadingText,
  outcome: ReadingOutcome,
  view: PrompterTextView,
  clientRoundId: string,
): TrainerRound {
  const scene = chosenScene(origin);
  // A reading without a role scene is named by its situation, and `roleId` stays undefined.
  const title = scene ? roleSceneTitle(scene) : origin.situation;
  return {
    topicId: title,
    topicTitle: title,
    mode: "speech",
    speakElapsedSec: outcome.seconds,
    clientRoundId,
    speechFormat: origin.mode,
    roleId: scene?.role.id,
    readToEnd: outcome.readToEnd,
    prompter: view,
    estimatedSec: text.estimatedSec,
  };
}
