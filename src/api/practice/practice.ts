/*
 * Turns the server's answers about the daily practice, the week's progress and the first minute
 * into typed values, in two ways. The practice is read leniently: gaps get default texts and
 * numbers, and it fails only without a session id or steps. Progress and the first minute must fit
 * their schemas, or the read is rejected with a code of its own. Progress alone goes through a
 * cache with a life of one minute, which can also be peeked at, forced to refresh, or filled from
 * outside.
 */
import { ask, cachedRead, readShape } from "../endpoint";
import { practiceProgressCacheKey } from "../keys";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "../readers";
import { type FirstMinuteEligibility, firstMinuteEligibilitySchema } from "../schemas/first-minute";
import { type PracticeProgress, practiceProgressSchema } from "../schemas/progress";

interface PracticeOption {
  id: string;
  label: string;
}

export interface PracticeStep {
  id: string;
  eyebrow: string;
  title: string;
  body: string;
  prompt: string;
  options: PracticeOption[];
  /**
   * Left out when the step names none of these four.
   */
  kind?: "prompt" | "choice" | "phrase" | "checklist";
}

export interface PracticeProgressCount {
  completed: number;
  total: number;
  streak: number;
  freeMissRemaining?: number;
}

/** The short guided practice of the day. */
export interface TodayPractice {
  sessionId: string;
  title: string;
  focus: string;
  durationMinutes: number;
  /** May lie beyond the last step: then all are answered. */
  currentStep: number;
  completedToday: boolean;
  steps: PracticeStep[];
  progress: PracticeProgressCount;
}

/** What the server says to an answer. */
export interface PracticeAnswerFeedback {
  title: string;
  correct?: boolean;
  detail?: string;
}

/**
 * An option may be a bare string or a record. A string becomes the label as it is, even when
 * empty; a record is searched for label, then for text. Missing ids count from 1, so the second
 * option gets "option-2".
 */
function readOption(value: unknown, index: number): PracticeOption {
  const option = asRecord(value);
  const label = stringValue(option.label) ?? stringValue(option.text) ?? "Ответ";
  return {
    id: stringValue(option.id) ?? `option-${index + 1}`,
    label: typeof value === "string" ? value : label,
  };
}

/**
 * Takes the whole list because the default eyebrow names its length: the first of two steps reads
 * "Шаг 1 из 2".
 */
function readStep(value: unknown, index: number, steps: unknown[]): PracticeStep {
  const step = asRecord(value);
  const kind = oneOf(step.kind, ["prompt", "choice", "phrase", "checklist"]);
  return {
    id: stringValue(step.id) ?? `step-${index + 1}`,
    eyebrow: stringValue(step.eyebrow) ?? `Шаг ${index + 1} из ${steps.length}`,
    title: stringValue(step.title) ?? "Практика",
    body: stringValue(step.body) ?? stringValue(step.scenario) ?? "",
    prompt: stringValue(step.prompt) ?? "Выберите ответ",
    options: listOf(step.options, readOption),
    ...(kind && { kind }),
  };
}

/** Nothing without both of its figures. */
export function normalizeProgress(value: unknown): PracticeProgressCount | undefined {
  const progress = asRecord(value);
  const completed = numberValue(progress.completed);
  const total = numberValue(progress.total);
  // Half a count is worth nothing to the caller, which puts its own default in place of undefined.
  // Zero is a valid figure, hence the comparison with undefined.
  if (completed === undefined || total === undefined) return undefined;
  const freeMissRemaining = numberValue(progress.freeMissRemaining);
  return {
    completed,
    total,
    streak: numberValue(progress.streak) ?? 0,
    ...(freeMissRemaining !== undefined && { freeMissRemaining }),
  };
}

/** Throws when there is no session or nothing to do in it. */
export function normalizeTodayPractice(payload: unknown): TodayPractice {
  const answer = asRecord(payload);
  const session = asRecord(answer.session);
  const practice = asRecord(answer.practice);
  // A list at the top level wins even when it is empty; practice.steps is looked at only when
  // there is no such list.
  const steps = Array.isArray(answer.steps) ? answer.steps : practice.steps;

  const today: TodayPractice = {
    sessionId: stringValue(session.id) ?? stringValue(answer.sessionId) ?? "",
    title: stringValue(practice.title) ?? stringValue(answer.title) ?? "Практика дня",
    focus: stringValue(practice.focus) ?? stringValue(answer.focus) ?? "ясная речь",
    durationMinutes:
      numberValue(practice.durationMinutes) ?? numberValue(practice.duration_minutes) ?? 5,
    currentStep: Math.max(
      0,
      numberValue(session.currentStep) ?? numberValue(session.current_step) ?? 0,
    ),
    completedToday: Boolean(stringValue(session.completedAt) ?? stringValue(session.completed_at)),
    steps: listOf(steps, readStep),
    progress: normalizeProgress(answer.progress) ?? { completed: 0, total: 5, streak: 0 },
  };
  // Other gaps have a default to show, but a practice without an id or a step cannot be carried
  // out.
  if (!today.sessionId || today.steps.length === 0) {
    throw new Error("Practice payload is incomplete");
  }
  return today;
}

/**
 * Fills no gaps, unlike normalizeTodayPractice: a week of six days is refused and not padded.
 */
export const parsePracticeProgress = (answer: unknown): PracticeProgress =>
  readShape(practiceProgressSchema, answer, "Progress shape mismatch", "PROGRESS_SHAPE_MISMATCH");

const progress = cachedRead({
  key: practiceProgressCacheKey,
  // The check runs inside the load, so a misshapen answer rejects the read before there is a value
  // to keep.
  load: async (token) => parsePracticeProgress(await ask(token, "GET /v1/me/progress")),
  ttlMs: 60_000,
});

/** The week and the streak. `force` asks also when the answer of a moment ago is still there. */
export const getPracticeProgress = (
  token: string,
  { force = false } = {},
): Promise<PracticeProgress> => (force ? progress.refresh(token) : progress.get(token));

/**
 * Gives what is already held for the token, at once and without a promise; undefined before the
 * first successful read.
 */
export const peekPracticeProgress = progress.peek;
/** Keeps the progress that came as the answer to a change of it. */
export const keepPracticeProgress = progress.put;

/** On a day of the program that repeats the minute, it is the program's, and nobody's first. */
export const isFirstMinuteOffered = ({ eligible, programRepeatDay }: FirstMinuteEligibility) =>
  eligible && programRepeatDay == null;

/**
 * Keeps no copy of the answer, since eligibility changes when a minute is analysed or the program
 * reaches a day that repeats it.
 */
export async function getFirstMinuteEligibility(token: string): Promise<FirstMinuteEligibility> {
  const answer = await ask(token, "GET /v1/me/first-minute");
  const mismatch = "First minute shape mismatch";
  return readShape(firstMinuteEligibilitySchema, answer, mismatch, "FIRST_MINUTE_SHAPE");
}
