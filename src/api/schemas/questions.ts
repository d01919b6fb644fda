import * as v from "valibot";
import { parseUrl } from "../../core/util/parse-url";
import { asRecord, listOf, numberValue, oneOf, trimmedValue, withoutAbsent } from "../readers";
import { uuid } from "./atoms";
import { type FindUrl, haveOwnIds, type PictureTask, readPictureTask } from "./question-pictures";

export const COURSE_QUESTION_TYPES = [
  "single_choice",
  "multiple_response",
  "true_false",
  "short_answer",
  "matching",
  "ordering",
  "cloze",
  "slider",
  "matrix",
  "essay",
  "drag_drop",
  "hotspot",
] as const;
export type CourseQuestionType = (typeof COURSE_QUESTION_TYPES)[number];

/*
 * `Url` is where a picture, sound or film can be had. The phone shell's answers may name one by its
 * asset alone: there it can be undefined.
 */

export interface CourseQuestionMedia<Url = string> {
  url: Url;
  kind: "image" | "audio" | "video";
  assetId?: string;
}

interface CourseQuestionOption {
  id: string;
  label: string;
  image?: string;
  imageAssetId?: string;
}

interface CourseQuestionBlank {
  id: string;
  /** Any of them is right. */
  alternatives: string[];
  kind: "text" | "select";
  distractors?: string[];
  caseSensitive?: true;
}

/** What is asked for, by type. */
type Task<Url> =
  | {
      type: "single_choice" | "multiple_response";
      options: CourseQuestionOption[];
      correctIds: string[];
      /** The first of them. */
      correctId: string;
      mediaUrl?: Url;
    }
  | { type: "true_false"; correctBoolean: boolean; trueLabel?: string; falseLabel?: string }
  | { type: "short_answer"; accepted: string[]; caseSensitive: boolean; numericTarget?: undefined }
  | { type: "short_answer"; numericTarget: number; tolerance: number; accepted?: undefined }
  | {
      type: "matching";
      pairs: { id: string; left: string; right: string }[];
      distractors: string[];
    }
  /** The items lie in their right order. */
  | { type: "ordering"; items: CourseQuestionOption[]; partial: boolean }
  | { type: "cloze"; cloze: CourseQuestionBlank[] }
  | {
      type: "slider";
      min: number;
      max: number;
      step: number;
      minLabel?: string;
      maxLabel?: string;
      /** One or the other is the answer. */
      value?: number;
      range?: [low: number, high: number];
    }
  | {
      type: "matrix";
      columns: CourseQuestionOption[];
      rows: { id: string; label: string; correctIds: string[] }[];
      multiplePerRow: boolean;
    }
  | {
      type: "essay";
      minWords?: number;
      maxWords?: number;
      maxChars?: number;
      allowAttachment: boolean;
    }
  | PictureTask<Url>;

/** What a lesson asks: at a moment of its film, or below its text. */
export type CourseQuestion<Url = string> = Task<Url> & {
  id: string;
  /** Seconds from the film's beginning. */
  atSec: number;
  question: string;
  /** After a wrong answer "single" goes on, and "until_correct" asks again. */
  attemptPolicy: "single" | "until_correct";
  points: number;
  tag?: string;
  correctFeedback?: string;
  incorrectFeedback?: string;
  media?: CourseQuestionMedia<Url>;
};

type Raw = Record<string, unknown>;

/** An address on the web, without somebody's name or password in it. */
function webUrl(value: unknown): string | undefined {
  const text = trimmedValue(value);
  const url = text === undefined ? null : parseUrl(text);
  const isWeb = url?.protocol === "https:" || url?.protocol === "http:";
  return isWeb && !url.username && !url.password ? text : undefined;
}

/** One question as its author left it, or null when nobody could answer it. */
export const parseCourseQuestion = (raw: unknown, index = 0): CourseQuestion | null =>
  readQuestion(raw, index, (url) => webUrl(url) ?? null);

/** The same for the phone shell, where an asset may stand without its address. */
export const parseNativeCourseQuestion = (
  raw: unknown,
  index = 0,
): CourseQuestion<string | undefined> | null =>
  readQuestion(
    raw,
    index,
    (url, assetId) => webUrl(url) ?? (v.is(uuid, assetId) ? undefined : null),
  );

function readQuestion<Url>(
  value: unknown,
  index: number,
  findUrl: FindUrl<Url>,
): CourseQuestion<Url> | null {
  const raw = asRecord(value);
  const question = trimmedValue(raw.question);
  const atSec = numberValue(raw.atSec) ?? -1;
  const type =
    typeof raw.type === "string" ? oneOf(raw.type, COURSE_QUESTION_TYPES) : "single_choice";
  if (!question || atSec < 0 || !type) return null;

  const media = readMedia(raw, findUrl);
  const task = readTask(type, raw, question, media, findUrl);
  return (
    task && {
      ...withoutAbsent({
        id: trimmedValue(raw.id) ?? `legacy-${atSec}-${index}`,
        atSec,
        question,
        attemptPolicy: raw.attemptPolicy === "single" ? "single" : "until_correct",
        points: Math.max(0, numberValue(raw.points) ?? 0),
        tag: trimmedValue(raw.tag),
        correctFeedback: trimmedValue(raw.correctFeedback),
        incorrectFeedback: trimmedValue(raw.incorrectFeedback),
        media,
      }),
      ...withoutAbsent(task),
    }
  );
}

function readMedia<Url>(raw: Raw, findUrl: FindUrl<Url>): CourseQuestionMedia<Url> | undefined {
  const { url, kind, assetId } = asRecord(raw.media);
  const found = findUrl(webUrl(url) ?? raw.mediaUrl, assetId);
  if (found === null) return undefined;
  return withoutAbsent({
    url: found,
    kind: oneOf(kind, ["audio", "video"]) ?? "image",
    assetId: trimmedValue(assetId),
  });
}

function readTask<Url>(
  type: CourseQuestionType,
  raw: Raw,
  question: string,
  media: CourseQuestionMedia<Url> | undefined,
  findUrl: FindUrl<Url>,
): Task<Url> | null {
  switch (type) {
    case "single_choice":
    case "multiple_response": {
      const choice = readChoice(raw, type === "single_choice");
      return choice && { type, ...choice, mediaUrl: media?.url };
    }
    case "true_false": {
      const correctBoolean = [raw.correctBoolean, raw.correct].find(
        (answer) => typeof answer === "boolean",
      );
      if (correctBoolean === undefined) return null;
      const { trueLabel, falseLabel } = raw;
      return {
        type,
        correctBoolean,
        trueLabel: trimmedValue(trueLabel),
        falseLabel: trimmedValue(falseLabel),
      };
    }
    case "short_answer":
      return readShortAnswer(raw);
    case "matching": {
      const pairs = listOf(raw.pairs, (value) => {
        const pair = asRecord(value);
        const left = trimmedValue(pair.left);
        const right = trimmedValue(pair.right);
        return left && right && { id: trimmedValue(pair.id) ?? `${left}-${right}`, left, right };
      });
      if (pairs.length === 0 || !haveOwnIds(pairs)) return null;
      return { type, pairs, distractors: texts(raw.distractors) };
    }
    case "ordering": {
      const items = listOf(raw.items, readOption);
      if (items.length < 2 || !haveOwnIds(items)) return null;
      return { type, items, partial: raw.partial === true };
    }
    case "cloze": {
      const cloze = readBlanks(raw.cloze) ?? blanksIn(question);
      return cloze && { type, cloze };
    }
    case "slider":
      return readSlider(raw);
    case "matrix":
      return readMatrix(raw);
    case "essay":
      return readEssay(raw);
    case "drag_drop":
    case "hotspot":
      return readPictureTask(type, raw, findUrl);
  }
}

const texts = (value: unknown) => listOf(value, trimmedValue);

function readOption(value: unknown): CourseQuestionOption | "" | undefined {
  const option = asRecord(value);
  const id = trimmedValue(option.id);
  const label = trimmedValue(option.label);
  const image = webUrl(option.image);
  return (
    id &&
    label &&
    withoutAbsent({ id, label, image, imageAssetId: trimmedValue(option.imageAssetId) })
  );
}

function readChoice(raw: Raw, isSingle: boolean) {
  const options = listOf(raw.options, readOption);
  const listed = texts(raw.correctIds);
  const correctIds = listed.length > 0 ? listed : texts([raw.correctId]);
  const [correctId] = correctIds;
  if (options.length < 2 || !haveOwnIds(options)) return null;
  if (!correctId || (isSingle && correctIds.length > 1)) return null;
  const areOptions = correctIds.every((correct) => options.some(({ id }) => id === correct));
  return areOptions ? { options, correctIds, correctId } : null;
}

/** Right is one of some words, or a number: never both. */
function readShortAnswer(raw: Raw): Task<never> | null {
  const type = "short_answer";
  const accepted = texts(raw.accepted);
  const numericTarget = numberValue(raw.numericTarget);
  const tolerance = numberValue(raw.tolerance) ?? 0;
  if (tolerance < 0) return null;
  if (numericTarget === undefined) {
    const caseSensitive = raw.caseSensitive === true;
    return accepted.length > 0 ? { type, accepted, caseSensitive } : null;
  }
  return accepted.length > 0 ? null : { type, numericTarget, tolerance };
}

/** The blanks as they were set up, when all of them are whole. */
function readBlanks(value: unknown): CourseQuestionBlank[] | null {
  const blanks = listOf(value, (item) => {
    const blank = asRecord(item);
    const id = trimmedValue(blank.id);
    const kind = oneOf(blank.kind, ["text", "select"]);
    const alternatives = texts(blank.alternatives);
    if (!id || !kind || alternatives.length === 0) return null;
    const distractors = texts(blank.distractors);
    return withoutAbsent({
      id,
      alternatives,
      kind,
      distractors: distractors.length > 0 ? distractors : undefined,
      caseSensitive: blank.caseSensitive === true || undefined,
    });
  });
  const isWhole = blanks.length > 0 && blanks.length === (value as unknown[]).length;
  return isWhole && haveOwnIds(blanks) ? blanks : null;
}

/** Blanks written into the question: "Столица Франции — [Париж|париж]". */
function blanksIn(question: string): CourseQuestionBlank[] | null {
  const blanks = [...question.matchAll(/\[([^\]]+)\]/g)].map(([, answers = ""], index) => ({
    id: `blank-${index}`,
    alternatives: texts(answers.split("|")),
    kind: "text" as const,
  }));
  const isOpen = question.lastIndexOf("[") > question.lastIndexOf("]");
  const isWhole = blanks.every(({ alternatives }) => alternatives.length > 0);
  return blanks.length > 0 && isWhole && !isOpen ? blanks : null;
}

function readSlider(raw: Raw): Task<never> | null {
  const min = numberValue(raw.min);
  const max = numberValue(raw.max);
  const step = numberValue(raw.step);
  if (min === undefined || max === undefined || step === undefined) return null;
  if (step <= 0 || max <= min) return null;

  const isOnScale = (number: number | undefined): number is number => {
    if (number === undefined || number < min || number > max) return false;
    const steps = (number - min) / step;
    return Math.abs(steps - Math.round(steps)) < 1e-9;
  };
  const scale = {
    type: "slider" as const,
    min,
    max,
    step,
    minLabel: trimmedValue(raw.minLabel),
    maxLabel: trimmedValue(raw.maxLabel),
  };
  if (!Array.isArray(raw.range)) {
    const value = numberValue(raw.value);
    return isOnScale(value) ? { ...scale, value } : null;
  }
  const [low, high] = raw.range.map(numberValue);
  return isOnScale(low) && isOnScale(high) && low <= high ? { ...scale, range: [low, high] } : null;
}

function readMatrix(raw: Raw): Task<never> | null {
  const columns = listOf(raw.columns, readOption);
  const rows = listOf(raw.rows, (value) => {
    const row = asRecord(value);
    const id = trimmedValue(row.id);
    const label = trimmedValue(row.label);
    const correctIds = texts(row.correctIds);
    return id && label && correctIds.length > 0 ? { id, label, correctIds } : null;
  });
  const isColumn = (wanted: string) => columns.some(({ id }) => id === wanted);
  const isWhole =
    columns.length >= 2 &&
    haveOwnIds(columns) &&
    rows.length > 0 &&
    rows.every(({ correctIds }) => correctIds.every(isColumn));
  return isWhole
    ? { type: "matrix", columns, rows, multiplePerRow: raw.multiplePerRow === true }
    : null;
}

function readEssay(raw: Raw): Task<never> | null {
  const minWords = numberValue(raw.minWords);
  const maxWords = numberValue(raw.maxWords);
  const maxChars = numberValue(raw.maxChars);
  const isLimit = (limit: number | undefined, most: number) =>
    limit === undefined || (Number.isInteger(limit) && limit >= 0 && limit <= most);
  if (!isLimit(minWords, 5000) || !isLimit(maxWords, 5000) || !isLimit(maxChars, 10_000)) {
    return null;
  }
  if ((minWords ?? 0) > (maxWords ?? Number.POSITIVE_INFINITY)) return null;
  // With neither a limit nor room for a file, nothing says that this is an essay.
  if (
    [minWords, maxWords, maxChars].every((limit) => limit === undefined) &&
    !raw.allowAttachment
  ) {
    return null;
  }
  return {
    type: "essay",
    minWords,
    maxWords,
    maxChars,
    allowAttachment: raw.allowAttachment === true,
  };
}
