import {
  countOwnTextWords,
  OWN_TEXT_MAX_CHARS,
  ownTextReadingSeconds,
} from "../../../core/own-text";

/** A text that is ready for the prompter. */
export interface ReadingText {
  text: string;
  paragraphs: string[];
  wordCount: number;
  estimatedSec: number;
}

/** A role is played more slowly than an own text is read. */
export const ROLE_READING_WPM = 105;

const tidy = (pieces: string[]) => pieces.map((piece) => piece.trim()).filter(Boolean);
export const textLines = (text: string) => tidy(text.split(/[\r\n]+/));
const lineSentences = (line: string) => tidy(line.replace(/([.!?…])\s/g, "$1\n").split("\n"));

/** A text in one or two lumps is read sentence by sentence. */
export function splitParagraphs(text: string): string[] {
  const lines = textLines(text);
  return lines.length >= 3 ? lines : lines.flatMap(lineSentences);
}

/** In steps of five seconds. */
export const estimateReadSeconds = (text: string) =>
  Math.max(30, Math.round((countOwnTextWords(text) / ROLE_READING_WPM) * 12) * 5);

const estimateOwnSeconds = (words: number) => Math.max(45, ownTextReadingSeconds(words));

export function makeReadingText(typed: string): ReadingText {
  const text = typed.trim().slice(0, OWN_TEXT_MAX_CHARS);
  const paragraphs = splitParagraphs(text);
  const wordCount = countOwnTextWords(text);
  return {
    text,
    paragraphs: paragraphs.length > 0 ? paragraphs : [text],
    wordCount,
    estimatedSec: estimateOwnSeconds(wordCount),
  };
}

/** An edited scene counts as an own text. */
export const withRoleEstimate = (reading: ReadingText, sceneText: string): ReadingText =>
  sceneText.trim() && sceneText.trim() === reading.text
    ? { ...reading, estimatedSec: estimateReadSeconds(sceneText) }
    : reading;
