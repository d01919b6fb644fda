/*
 * Holds the limits on an essay's text and file, the Russian lines that tell them, and what a
 * status means for points and for sending again. The file picker, the upload and the check of a
 * draft share one list of types, and the latter two one test of size. Nothing here keeps state:
 * each function works from its arguments alone.
 */
import type { CourseQuestion } from "../../api/schemas/questions";
import { countOfRu, countWithPluralRu } from "../../core/plural-ru";

export type CourseEssayQuestion = Extract<CourseQuestion, { type: "essay" }>;

export const ESSAY_ATTACHMENT_TYPES = [
  "image/jpeg",
  "image/png",
  "image/webp",
  "application/pdf",
  "text/plain",
  "application/msword",
  "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
];
export const ESSAY_ATTACHMENT_MAX_BYTES = 10 * 1024 * 1024;

type FileInfo = Pick<File, "type" | "size">;

/**
 * The limit itself still passes, one byte more doesn't, and an empty file is refused. The type is
 * what the `File` states; its content isn't looked at.
 */
export const isAcceptedEssayFile = ({ type, size }: FileInfo): boolean =>
  ESSAY_ATTACHMENT_TYPES.includes(type.toLowerCase()) &&
  size > 0 &&
  size <= ESSAY_ATTACHMENT_MAX_BYTES;

/**
 * White space at either end leaves empty pieces, which the filter drops: "" gives 0, and " a  b "
 * gives 2 rather than 4.
 */
const countEssayWords = (text: string): number => text.split(/\s+/u).filter(Boolean).length;

export function essayLengthLine(text: string): string {
  const words = countWithPluralRu(countEssayWords(text), "слово", "слова", "слов");
  return `${words} · ${countWithPluralRu(text.trim().length, "символ", "символа", "символов")}`;
}

/**
 * A limit that the question leaves undefined becomes false and drops out; with none left, the
 * sentence about limits is omitted.
 */
export function essayRequirements(question: CourseEssayQuestion): string {
  const { minWords, maxWords, maxChars, allowAttachment } = question;
  const limits = [
    minWords !== undefined && `от ${countOfRu(minWords, "слова", "слов")}`,
    maxWords !== undefined && `до ${countOfRu(maxWords, "слова", "слов")}`,
    maxChars !== undefined && `до ${countOfRu(maxChars, "символа", "символов")}`,
  ].filter(Boolean);
  const file = allowAttachment ? " или файл" : "";
  return `Добавьте текст${file}.${limits.length > 0 ? ` Ограничения: ${limits.join(", ")}.` : ""}`;
}

/** What keeps a draft from being sent, in words; null when nothing does. */
export function validateEssayAnswer(
  question: CourseEssayQuestion,
  text: string,
  file?: FileInfo | null,
): string | null {
  const { minWords, maxWords, maxChars, allowAttachment } = question;
  const answer = text.trim();
  const words = countEssayWords(answer);
  // Text of nothing but white space counts as none. The checks run in order, and the first that
  // fails gives the message.
  if (!answer && !file) return "Добавьте ответ или файл.";
  if (file && !(allowAttachment && isAcceptedEssayFile(file))) {
    return "Файл не поддерживается или слишком большой.";
  }
  // A file may stand without words.
  if (answer && minWords && words < minWords) return `Минимум слов: ${minWords}.`;
  if (answer && maxWords !== undefined && words > maxWords) return `Максимум слов: ${maxWords}.`;
  // Measured without the space at the ends, as in `essayLengthLine`: with a limit of 5, " abcde "
  // passes.
  if (maxChars !== undefined && answer.length > maxChars) return `Максимум символов: ${maxChars}.`;
  return null;
}

/** Only an approved essay counts, and then with all the points of its question. */
export function essayCompletion(status?: string, points = 0) {
  const complete = status === "approved";
  return { complete, localPoints: complete ? points : 0 };
}

/** The expert has it, or has accepted it. */
export const isEssaySubmissionSettled = (submission?: { status: string }): boolean =>
  submission !== undefined && submission.status !== "needs_changes";
