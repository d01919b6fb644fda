import { ApiRequestError } from "../../core/api/errors";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { randomUuid } from "../../core/util/random-uuid";
import { ask } from "../endpoint";
import { asRecord } from "../readers";

/*
 * The person's own practice: they prepare for a talk that lies ahead, step by step. The server keeps
 * each run and moves it on; the app sends it one event for each thing that the person does.
 */

export interface MyPracticeStep {
  id: string;
  title: string;
  body?: string;
  type: "question" | "practice" | "material" | "wait" | "course" | "summary" | "condition";
  /** How a question is answered; any other kind means free text. */
  answerType?: "single" | "multiple" | "scale" | (string & {});
  options?: { id: string; label: string }[];
  min?: number;
  max?: number;
  required?: boolean;
  maxAttempts?: number;
  help?: string;
}

export const MY_PRACTICE_VERDICTS = ["shown", "not_yet", "unknown"] as const;
/** What somebody thinks of their own attempt. */
export type MyPracticeVerdict = (typeof MY_PRACTICE_VERDICTS)[number];

export interface MyPracticeAttempt {
  id: string;
  stepId: string;
  text: string;
  selfReport: MyPracticeVerdict;
  helpUsed: boolean;
  createdAt: string;
}

export interface MyPracticeRun {
  id: string;
  scenarioId: string;
  status: "active" | "waiting" | "paused" | "stopped" | "completed";
  stepId: string;
  /** Grows with every change. */
  revision: number;
  step: MyPracticeStep;
  attempts: MyPracticeAttempt[];
  /** "retry_" and a step's id: it may be written once more. */
  answers: Record<string, unknown>;
  /** Steps whose hint was opened. */
  helpUsed: string[];
  /** When a step that waits invites the person back. */
  dueAt?: string;
  course?: { id: string; slug?: string; title: string; available: boolean };
  updatedAt: string;
}

interface MyPracticeScenario {
  id: string;
  name: string;
  description: string;
  /** Why it was chosen for this person. */
  reason: string;
}

export interface MyPracticeProfileField {
  id: string;
  label: string;
  type: "boolean" | "number" | (string & {});
}

export interface MyPracticeCatalog {
  enabled: boolean;
  runs: MyPracticeRun[];
  scenarios: MyPracticeScenario[];
  /** What the person has told of their situation. */
  facts: Record<string, boolean | number | string>;
  profileFields: MyPracticeProfileField[];
}

export const MY_PRACTICE_EVENT_TYPES = [
  "answer",
  "attempt",
  "help",
  "retry",
  "continue",
  "resume",
  "stop",
  "course_view",
  "course_decline",
] as const;

export interface MyPracticeEvent {
  eventId: string;
  revision: number;
  stepId: string;
  type: (typeof MY_PRACTICE_EVENT_TYPES)[number];
  value?: unknown;
  selfReport?: MyPracticeVerdict;
}

const MESSAGES: Record<number, string> = {
  409: "Шаг уже изменился. Обновите состояние и проверьте сохранённый ответ.",
  401: "Нужно войти снова: откройте приложение ещё раз.",
  503: "Практика временно приостановлена. Ответы сохранены; попробуйте позже.",
  403: "Это действие сейчас недоступно.",
};

/** A refusal, in words for the person. */
export class PracticeError extends Error {
  override name = "PracticeError";

  constructor(
    readonly status: number,
    readonly code = String(status),
  ) {
    super(MESSAGES[status] ?? `Не удалось выполнить действие (${code}). Попробуйте снова.`);
  }
}

export const NO_CONNECTION_TEXT =
  "Нет связи с сервером. Действие не подтверждено; проверьте сеть и повторите.";

export const errorText = (error: unknown): string =>
  error instanceof PracticeError ? error.message : NO_CONNECTION_TEXT;

/** Reads unless there is something to send. */
export async function practiceRequest(
  token: string,
  suffix: "" | `/${string}`,
  body?: object,
  method: "POST" | "PUT" = "POST",
): Promise<unknown> {
  try {
    return await ask(token, `${body ? method : "GET"} /v1/my-practice${suffix}`, body);
  } catch (error) {
    if (error instanceof ApiRequestError) throw new PracticeError(error.status, error.code);
    throw error;
  }
}

const listIn = <Item>(value: unknown) => (Array.isArray(value) ? (value as Item[]) : []);

/** The server decides what a run looks like; only a missing list would break its screen. */
function readRun(value: unknown): MyPracticeRun {
  const run = asRecord(value);
  return {
    ...(run as unknown as MyPracticeRun),
    attempts: listIn(run.attempts),
    answers: asRecord(run.answers),
    helpUsed: listIn(run.helpUsed),
  };
}

const runIn = (answer: unknown) => ({ run: readRun(asRecord(answer).run) });

export async function getPracticeCatalog(token: string): Promise<MyPracticeCatalog> {
  const catalog = asRecord(await practiceRequest(token, ""));
  return {
    enabled: catalog.enabled === true,
    runs: listIn(catalog.runs).map(readRun),
    scenarios: listIn(catalog.scenarios),
    facts: asRecord(catalog.facts) as MyPracticeCatalog["facts"],
    profileFields: listIn(catalog.profileFields),
  };
}

export const startPractice = async (token: string, scenarioId: string) =>
  runIn(await practiceRequest(token, "/runs", { scenarioId }));

export const getPracticeRun = async (token: string, runId: string) =>
  runIn(await practiceRequest(token, `/runs/${encodeURIComponent(runId)}`));

export const sendPracticeEvent = async (token: string, runId: string, event: MyPracticeEvent) =>
  runIn(await practiceRequest(token, `/runs/${encodeURIComponent(runId)}/events`, event));

/** Null is an answer too: the question was left out. */
export const newEvent = (
  { revision, stepId }: MyPracticeRun,
  type: MyPracticeEvent["type"],
  value?: unknown,
  selfReport?: MyPracticeVerdict,
): MyPracticeEvent => ({
  eventId: randomUuid(),
  revision,
  stepId,
  type,
  ...(value !== undefined && { value }),
  ...(selfReport && { selfReport }),
});

export const readLocal = <Value>(
  key: string,
  fallback: Value,
  read: (stored: unknown) => Value | null | undefined,
): Value => readStoredJson(key, read) ?? fallback;

export const writeLocal = (key: string, value: unknown) => void writeStoredJson(key, value);
