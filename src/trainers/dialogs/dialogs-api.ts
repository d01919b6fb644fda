/*
 * Sends the calls of the dialogs API and checks each answer against its schema before handing it
 * on. Calls about a run go through `sendToCoach`; the catalog and the hooks are plain reads
 * through `ask`. Turns and analyses may be answered with "not yet", so they pass through
 * `askPatiently` and the caller has to handle both kinds. The module keeps no state: each function
 * takes the token it is to use.
 */
import * as v from "valibot";
import {
  ask,
  type Call,
  type CallInit,
  jsonOrNull,
  readShape,
  unfoldCall,
} from "../../api/endpoint";
import { asRecord, listOf } from "../../api/readers";
import {
  type DialogAnalysis,
  type DialogFeedbackReceipt,
  type DialogRun,
  type DialogTurnResult,
  dialogAnalysisSchema,
  dialogCatalogSchema,
  dialogFeedbackSchema,
  dialogRunSchema,
  dialogTurnResultSchema,
} from "../../api/schemas/dialogs";
import {
  type ManipulationTactic,
  manipulationTacticSchema,
} from "../../api/schemas/manipulation-tactic";
import { notifyPracticeSaved } from "../../core/api/cache";
import { coachRequest } from "../../core/api/coach-request";
import type { AudioFormat } from "../../core/audio-format";

/** For calls that a person waits for, and asks again when they were too slow. */
const DIALOG_TURN_TIMEOUT_MS = 45_000;

/** The same `turnId` is the same answer, however often it is sent. */
export type DialogTurnRequest = { turnId: string } & (
  | { text: string; consentVersion?: "text-ai-v1" }
  | {
      audioBase64: string;
      audioFormat: AudioFormat;
      /** Tenths, from 1 to 60. */
      audioDurationSec: number;
      /**
       * Voice has to name its consent version with each turn; for text it may be left out.
       */
      consentVersion: "voice-ai-v1";
    }
);

/** "pending": the server is still busy with it, and wants to be asked again. */
export type Awaited202<T> = { kind: "pending" } | { kind: "done"; value: T };

/**
 * An answer of the wrong shape is reported by `readShape` with one code and status for all dialogs
 * calls, so callers can tell it from other failures.
 */
const readAnswer = <Schema extends v.GenericSchema>(schema: Schema, answer: unknown) =>
  readShape(schema, answer, "Unexpected dialogs answer", "DIALOG_SHAPE", 502);

/**
 * Takes the timeout out of the options, since `coachRequest` wants it as an argument of its own,
 * after the token.
 */
const sendToCoach = (
  token: string,
  call: Call,
  body?: unknown,
  { timeoutMs, ...init }: CallInit & { timeoutMs?: number } = {},
) => coachRequest(...unfoldCall(call, body, init), token, timeoutMs);

/**
 * Encoding keeps an id with a slash or a question mark inside its path segment. `as const` keeps
 * the template type, so the calls built from it still match `Call`.
 */
const runPath = (runId: string) => `/v1/dialogs/runs/${encodeURIComponent(runId)}` as const;

/**
 * Starting, fetching, resuming and replaying are all answered with a whole run, so they share this
 * reader.
 */
const askForRun = async (token: string, call: Call, body?: object): Promise<DialogRun> =>
  readAnswer(dialogRunSchema, await jsonOrNull(await sendToCoach(token, call, body)));

async function askPatiently<Schema extends v.GenericSchema>(
  schema: Schema,
  ...[token, call, body]: [token: string, call: Call, body: object]
): Promise<Awaited202<v.InferOutput<Schema>>> {
  const answer = await sendToCoach(token, call, body, { timeoutMs: DIALOG_TURN_TIMEOUT_MS });
  // The status is looked at before the body: a 202 carries no finished value, and reading it by
  // the schema would turn waiting into an error.
  if (answer.status === 202) return { kind: "pending" };
  return { kind: "done", value: readAnswer(schema, await jsonOrNull(answer)) };
}

export const fetchDialogsCatalog = async (token: string) =>
  readAnswer(dialogCatalogSchema, await ask(token, "GET /v1/dialogs/catalog").catch(nullIfNoJson));

/** What is no card is left out: the talks go on without it. */
export async function fetchDialogHooks(token: string): Promise<ManipulationTactic[]> {
  const answer = await ask(token, "GET /v1/dialogs/hooks").catch(nullIfNoJson);
  // `safeParse` doesn't throw, so one bad card costs only itself and not the list.
  return listOf(asRecord(answer).hooks, (hook) => {
    const card = v.safeParse(manipulationTacticSchema, hook);
    return card.success ? card.output : null;
  });
}

/**
 * Only a body that is no JSON becomes null, which the caller then reads like any other answer.
 * Network and server errors are thrown on.
 */
function nullIfNoJson(error: unknown): null {
  if (error instanceof SyntaxError) return null;
  throw error;
}

/** A scenario that was begun goes on where it stood. */
export const startDialogRun = (token: string, scenarioId: string) =>
  askForRun(token, "POST /v1/dialogs/runs", { scenarioId });

export const fetchDialogRun = (token: string, runId: string) =>
  askForRun(token, `GET ${runPath(runId)}`);

export const resumeDialogRun = (token: string, runId: string) =>
  askForRun(token, `POST ${runPath(runId)}/resume`, {});

export const replayDialogRun = (token: string, runId: string, nodeId: string) =>
  askForRun(token, `POST ${runPath(runId)}/replay`, { nodeId });

export async function sendDialogTurn(
  token: string,
  runId: string,
  turn: DialogTurnRequest,
): Promise<Awaited202<DialogTurnResult>> {
  const call = `POST ${runPath(runId)}/turns` as const;
  const answer = await askPatiently(dialogTurnResultSchema, token, call, turn);
  // Told only once the talk has finished; a pending answer or a turn in the middle says nothing
  // about saved practice.
  if (answer.kind === "done" && answer.value.status === "finished") notifyPracticeSaved();
  return answer;
}

/**
 * Asking and asking again are the same call: the caller repeats it until the kind is "done".
 */
export const requestDialogAnalysis = (
  token: string,
  runId: string,
): Promise<Awaited202<DialogAnalysis>> =>
  askPatiently(dialogAnalysisSchema, token, `POST ${runPath(runId)}/analysis`, {});

export async function sendDialogFeedback(
  token: string,
  runId: string,
  { score, comment }: { score: number; comment: string | null },
): Promise<DialogFeedbackReceipt> {
  // An empty comment is left out like a null one: { score: 4, comment: null } is sent as { score:
  // 4 }.
  const body = comment ? { score, comment } : { score };
  const answer = await sendToCoach(token, `POST ${runPath(runId)}/feedback`, body);
  return readAnswer(dialogFeedbackSchema, await jsonOrNull(answer));
}
