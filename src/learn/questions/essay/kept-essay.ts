import { accountScopedKey } from "../../../core/session/scope";
import { readStoredText, writeStoredText } from "../../../core/storage";

/* An essay takes an evening to write, and may come back from the expert days later. */

const keyOf = (lessonId: string, questionId: string) =>
  accountScopedKey(`sanvel.courses.essay.v1:${lessonId}:${questionId}`);

export const readKeptEssay = (lessonId: string, questionId: string): string =>
  readStoredText(keyOf(lessonId, questionId)) ?? "";

export function keepEssay(lessonId: string, questionId: string, text: string): void {
  writeStoredText(keyOf(lessonId, questionId), text.trim() ? text : null);
}
