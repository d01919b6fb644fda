/*
 * Judges an answer to a course question. A judge for each type gives true, false, or null for
 * something that isn't a whole answer, and gradeCourseAnswer turns this into flags. Answers come
 * in as unknown, so their shape is checked before they are compared: the right rows, known ids, no
 * repeats. The forms use the same checks to tell whether an answer can be sent.
 */
import { asRecord, numberValue } from "../../api/readers";
import type { CourseQuestion } from "../../api/schemas/questions";
import { type CoursePoint, courseShapeContains } from "./shapes";

/** What the forms give, by type: ids, texts or numbers as the question names them. */
export type CourseAnswer =
  string | boolean | number | string[] | Record<string, string | string[]> | CoursePoint;

export interface CourseAnswerGrade {
  /** A whole answer: anything else is no attempt. */
  valid: boolean;
  /**
   * True only together with valid.
   */
  correct: boolean;
  /** The question needs no other answer. */
  complete: boolean;
}

/**
 * Null gives false for all three flags, even under a single attempt, so an unusable answer doesn't
 * settle the question. A wrong answer under "single" gives valid and complete but not correct.
 */
export function gradeCourseAnswer(question: CourseQuestion, answer: unknown): CourseAnswerGrade {
  const verdict = judge(question, answer);
  const valid = verdict !== null;
  const correct = verdict === true;
  return { valid, correct, complete: valid && (correct || question.attemptPolicy === "single") };
}

function courseAnswerVerdict(question: CourseQuestion, answer: unknown) {
  const { correct, complete } = gradeCourseAnswer(question, answer);
  return { correct, complete };
}

/** How an attempt ended, or null when it was none: an essay is read by an expert. */
export const automaticCourseCheckpointAttempt = (question: CourseQuestion, answer: unknown) =>
  gradeCourseAnswer(question, answer).valid ? courseAnswerVerdict(question, answer) : null;

/** Whether the answer is right; null when it doesn't answer the question. */
function judge(question: CourseQuestion, answer: unknown): boolean | null {
  switch (question.type) {
    case "single_choice":
      return isOneOf(question.options, answer) ? answer === question.correctId : null;
    case "multiple_response": {
      const picked = textsOf(answer);
      // textsOf gives an empty list for anything that isn't a list of strings, so the length test
      // turns those away too.
      const isWhole = picked.length > 0 && areOwnIds(question.options, picked);
      return isWhole ? isSameSet(picked, question.correctIds) : null;
    }
    case "true_false":
      return typeof answer === "boolean" ? answer === question.correctBoolean : null;
    case "short_answer":
      return judgeShortAnswer(question, answer);
    case "matching": {
      const { pairs } = question;
      // Every pair needs a field, and no text may be used more often than it is offered. Only then
      // are the texts compared with the right ones.
      const chosen = fieldsOf(answer, pairs);
      if (!chosen) return null;
      if (pairsWithoutText(question, chosen).length > 0) return null;
      return pairs.every(({ id, right }) => chosen.get(id) === right);
    }
    case "ordering": {
      const order = textsOf(answer);
      const { items } = question;
      // The same length, no repeats and known ids together mean that each item is there exactly
      // once.
      const isWhole = order.length === items.length && areOwnIds(items, order);
      return isWhole ? items.every(({ id }, place) => order[place] === id) : null;
    }
    case "cloze":
      return judgeBlanks(question, answer);
    case "slider":
      return judgeSlider(question, answer);
    case "matrix":
      return judgeMatrix(question, answer);
    case "drag_drop": {
      const { dragObjects, dropZones } = question;
      const placed = fieldsOf(answer, dragObjects);
      // Each object has to lie in a known zone, even one that no zone asks for.
      if (!placed || ![...placed.values()].every((zone) => isOneOf(dropZones, zone))) return null;
      // Goes by what the zones ask for: an object that no zone names may lie in any of them
      // without making the answer wrong.
      return dropZones.every((zone) =>
        zone.correctObjectIds.every((object) => placed.get(object) === zone.id),
      );
    }
    case "hotspot": {
      const point = readPoint(answer);
      // An unreadable point stays null; a readable one is right in any of the hotspots.
      return point && question.hotspots.some(({ shape }) => courseShapeContains(point, shape));
    }
    case "essay":
      return null;
  }
}

type Task<Type extends CourseQuestion["type"]> = Extract<CourseQuestion, { type: Type }>;
type Row = { id: string };

/** Ids of the pairs whose text isn't offered, or not as often as it was chosen. */
export function pairsWithoutText(
  { pairs, distractors }: Pick<Task<"matching">, "pairs" | "distractors">,
  chosen: ReadonlyMap<string, unknown>,
): string[] {
  // A fresh list, since texts are taken out of it below and the question must stay as it is.
  const left: unknown[] = [...pairs.map(({ right }) => right), ...distractors];
  return pairs.flatMap(({ id }) => {
    // Each pair takes its text out of the list. With "same", "same", "other" and "spare" on offer,
    // choosing "same", "other", "other" leaves nothing for the third pair, whose id is returned. A
    // pair with nothing chosen looks for undefined, finds none and is returned too.
    const place = left.indexOf(chosen.get(id));
    if (place < 0) return id;
    left.splice(place, 1);
    return [];
  });
}

const isOneOf = (rows: Row[], value: unknown) => rows.some(({ id }) => id === value);

/** A list that holds anything else is none. */
const textsOf = (value: unknown): string[] =>
  Array.isArray(value) && value.every((item) => typeof item === "string") ? value : [];

const haveNoRepeats = (ids: string[]) => new Set(ids).size === ids.length;

const areOwnIds = (rows: Row[], ids: string[]) =>
  haveNoRepeats(ids) && ids.every((id) => isOneOf(rows, id));

/**
 * Order doesn't matter. Equal length without repeats makes one direction of the comparison enough,
 * as long as others has no repeats either.
 */
const isSameSet = (ids: string[], others: string[]) =>
  ids.length === others.length && haveNoRepeats(ids) && ids.every((id) => others.includes(id));

/** The answer's fields when there is one for each of the rows and no other; else null. */
function fieldsOf(answer: unknown, rows: Row[]): Map<string, unknown> | null {
  // A list is turned away because its places "0", "1" would otherwise pass for row ids.
  const fields = new Map(Array.isArray(answer) ? [] : Object.entries(asRecord(answer)));
  const ids = new Set(rows.map(({ id }) => id));
  // Equal sizes and every id present leave no room for an extra field.
  return fields.size === ids.size && [...ids].every((id) => fields.has(id)) ? fields : null;
}

const isText = (value: unknown): value is string =>
  typeof value === "string" && value.trim() !== "";

/**
 * Outer blanks are dropped on both sides in either mode; caseSensitive only decides about
 * capitals.
 */
function isSameText(value: string, accepted: string, caseSensitive = false): boolean {
  const plain = (text: string) => (caseSensitive ? text : text.toLocaleLowerCase()).trim();
  return plain(value) === plain(accepted);
}

function judgeShortAnswer(question: Task<"short_answer">, answer: unknown): boolean | null {
  if (!isText(answer)) return null;
  // A question with accepted texts is judged as text; without them it has a numeric target.
  if (question.accepted) {
    const { accepted, caseSensitive } = question;
    return accepted.some((text) => isSameText(answer, text, caseSensitive));
  }
  const number = numberValue(answer);
  if (number === undefined) return null;
  // The tolerance itself is still right: for a target of 1.5 and a tolerance of 0, "1.5" passes.
  return Math.abs(number - question.numericTarget) <= question.tolerance;
}

function judgeBlanks({ cloze }: Task<"cloze">, answer: unknown): boolean | null {
  const written = fieldsOf(answer, cloze);
  // A menu gap takes only a text that was offered, letter for letter, while a typed gap takes
  // anything but blanks. Without a full set of fields written is null, each value is undefined and
  // the answer doesn't count.
  const isWhole = cloze.every(({ id, kind, alternatives, distractors = [] }) => {
    const value = written?.get(id);
    return isText(value) && (kind === "text" || [...alternatives, ...distractors].includes(value));
  });
  if (!isWhole) return null;
  return cloze.every(({ id, alternatives, caseSensitive }) =>
    alternatives.some((text) => isSameText(String(written?.get(id)), text, caseSensitive)),
  );
}

function judgeSlider(question: Task<"slider">, answer: unknown): boolean | null {
  const { min, max, step, value, range } = question;
  if (typeof answer !== "number" || !Number.isFinite(answer)) return null;
  // Sliders add up their steps in binary, where 0.1 + 0.2 isn't 0.3.
  const slack = step / 1000;
  const isWithin = (low: number, high: number) => answer >= low - slack && answer <= high + slack;
  // How many steps the answer is from min. With min 0 and step 0.1, 0.35 is 3.5 steps, half a step
  // from a whole number, and is no answer; 0.1 + 0.2 is 3 but for a tiny rest and passes.
  const steps = (answer - min) / step;
  if (!isWithin(min, max) || Math.abs(steps - Math.round(steps)) > slack) return null;
  // A range takes precedence over a single value, and both its ends are right.
  return range ? isWithin(...range) : Math.abs(answer - Number(value)) <= slack;
}

function judgeMatrix(question: Task<"matrix">, answer: unknown): boolean | null {
  const { columns, rows, multiplePerRow } = question;
  const picks = fieldsOf(answer, rows);
  if (!picks) return null;
  // A row may hold one id by itself or a list: "c" counts as ["c"]. Anything else becomes an empty
  // list, which isn't a whole answer.
  const picksOf = (id: string) => {
    const value = picks.get(id);
    return textsOf(typeof value === "string" ? [value] : value);
  };
  const isWhole = rows.every(({ id }) => {
    const picked = picksOf(id);
    const isCounted = multiplePerRow ? picked.length > 0 : picked.length === 1;
    return isCounted && areOwnIds(columns, picked);
  });
  // Each row has to match its own right ids exactly, in any order; one wrong row makes the whole
  // answer wrong.
  return isWhole ? rows.every(({ id, correctIds }) => isSameSet(picksOf(id), correctIds)) : null;
}

function readPoint(answer: unknown): CoursePoint | null {
  const { x, y, ...rest } = asRecord(answer);
  // NaN fails both comparisons, so it needs no test of its own.
  const isPart = (value: unknown): value is number =>
    typeof value === "number" && value >= 0 && value <= 1;
  // Any further field means that this isn't a point, as with { x, y, z }.
  return isPart(x) && isPart(y) && Object.keys(rest).length === 0 ? { x, y } : null;
}
