import { createRequestIdempotencyKey } from "../../core/api/request";
import { ask, type Call, readShape } from "../endpoint";
import { asRecord } from "../readers";
import {
  type Program,
  type ProgramRepeatResult,
  programRepeatReplySchema,
  programReplySchema,
  programSchema,
} from "../schemas/program";

const MISMATCH = ["Program shape mismatch", "PROGRAM_SHAPE"] as const;

const readProgram = (answer: unknown): Program =>
  readShape(programSchema, asRecord(answer).program, ...MISMATCH);

/** Each call has a key of its own, under which the server does it once. */
const post = (token: string, call: Call, name: string, body: object) =>
  ask(token, call, body, { headers: { "idempotency-key": createRequestIdempotencyKey(name) } });

export const getProgram = async (token: string): Promise<{ program: Program | null }> =>
  readShape(programReplySchema, await ask(token, "GET /v1/me/program"), ...MISMATCH);

/** From the analysis of a minute about oneself: the one of this session, or the latest. */
export const buildProgram = async (token: string, sessionId?: string): Promise<Program> =>
  readProgram(
    await post(token, "POST /v1/me/program", "program-build", sessionId ? { sessionId } : {}),
  );

/** Steps count from 0, days from 1. */
export async function completeProgramStep(
  token: string,
  day: number,
  step: number,
): Promise<{ program: Program; dayCompleted: boolean }> {
  const call = `POST /v1/me/program/days/${day}/steps/${step}/complete` as const;
  const answer = await post(token, call, "program-step", {});
  return { program: readProgram(answer), dayCompleted: asRecord(answer).dayCompleted === true };
}

/** Takes a minute that was said again into the program, and compares it with the first. */
export async function repeatProgramDay(
  token: string,
  day: number,
  sessionId: string,
): Promise<ProgramRepeatResult> {
  const call = `POST /v1/me/program/days/${day}/repeat` as const;
  const answer = await post(token, call, "program-repeat", { sessionId });
  return readShape(programRepeatReplySchema, answer, ...MISMATCH);
}
