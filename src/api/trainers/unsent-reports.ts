import { isApiError, isRefusal } from "../../core/api/errors";
import { keptAtNow, readKeptAt } from "../../core/session/kept-time";
import { currentSession } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";
import { createListeners } from "../../core/util/listeners";
import { type Call, send } from "../endpoint";
import { asRecord, listOf, numberValue, stringValue } from "../readers";

/*
 * What somebody has practised or learnt lies on the device, under their account, from before its report
 * leaves until the server has answered. It counts each report once, by its id.
 */

/** Rounds, cards, warm-ups, lessons and materials. */
const REPORTS =
  /^POST \/v1\/(trainer\/rounds|diction\/attempts|me\/voice-warmup|(courses\/[^/]+\/lessons|knowledge\/items)\/[^/]+\/progress)$/;

const isReport = (call: unknown): call is Call => typeof call === "string" && REPORTS.test(call);

/** The server keeps one for each day, the last: with a new one, those that still wait are out of date. */
const ONE_A_DAY: Call = "POST /v1/me/voice-warmup";

export interface PracticeReport {
  call: Call;
  /** The client's id, as it stands in the bodies that have one; the call of whatever was learnt. */
  id: string;
  /** The report, and what is left of it for servers that refuse newer fields. */
  bodies: object[];
}

interface KeptReport extends PracticeReport {
  keptAt: number;
}

const KEPT_MAX = 100;

const keyOf = (token: string) => subjectKey("sanvel.unsentPractice.v1", token);

function readKept(token: string): KeptReport[] {
  return readStoredJson(keyOf(token), (stored) =>
    listOf(stored, (item) => {
      const { call, id: storedId, keptAt: storedAt, bodies: storedBodies } = asRecord(item);
      const id = stringValue(storedId);
      const keptAt = readKeptAt(numberValue(storedAt) ?? 0);
      const bodies = listOf(storedBodies, asRecord);
      const isWhole = id && bodies.length > 0 && keptAt !== null;
      return isReport(call) && isWhole ? { call, id, keptAt, bodies } : null;
    }),
  );
}

function writeKept(token: string, reports: KeptReport[]): void {
  writeStoredJson(keyOf(token), reports.length > 0 ? reports.slice(-KEPT_MAX) : null);
}

export const countUnsentReports = (token: string): number => readKept(token).length;

/** For whoever signs out by their own press: a report can name what they spoke about. */
export async function dropReportsOfLeaver(): Promise<void> {
  const session = currentSession();
  if (session) writeKept(session.accessToken, []);
}

const without = (token: string, id: string) => readKept(token).filter((kept) => kept.id !== id);

const sent = createListeners<[PracticeReport]>();
/** Called when the server has taken a report, at once or after a time on the device. */
export const onReportSent = sent.add;

const onTheirWay = new Map<string, Promise<Response>>();

/**
 * Fails as the call does. Without an answer the report stays here, and is sent later. Whoever sends one
 * that is on its way already gets the same answer.
 */
export async function sendReport(token: string, report: PracticeReport): Promise<Response> {
  const { id } = report;
  const answer = onTheirWay.get(id) ?? sendKept(token, report).finally(() => onTheirWay.delete(id));
  onTheirWay.set(id, answer);
  return (await answer).clone();
}

async function sendKept(token: string, report: PracticeReport): Promise<Response> {
  const { call, id, bodies } = report;
  const waiting = readKept(token);
  const keptAt = waiting.find((kept) => kept.id === id)?.keptAt ?? keptAtNow();
  const others = waiting.filter(
    (kept) => kept.id !== id && !(call === ONE_A_DAY && kept.call === call),
  );
  writeKept(token, [...others, { ...report, keptAt }]);
  try {
    const response = await sendFirstAccepted(token, call, bodies);
    writeKept(token, without(token, id));
    sent.tell(report);
    return response;
  } catch (error) {
    if (isFinal(error)) writeKept(token, without(token, id));
    throw error;
  }
}

async function sendFirstAccepted(
  token: string,
  call: PracticeReport["call"],
  [body, ...smaller]: object[],
): Promise<Response> {
  try {
    return await send(token, call, body, { transientRetries: 2 });
  } catch (error) {
    const isRefused = isApiError(error, { status: 400 });
    if (!isRefused || smaller.length === 0) throw error;
    return sendFirstAccepted(token, call, smaller);
  }
}

/** A lapsed sign-in, a time-out or a busy server says nothing about the report; a spent day does. */
const isFinal = (error: unknown) =>
  isRefusal(error) &&
  (![401, 408, 429].includes(error.status) || error.code === "QUOTA_LIMIT_REACHED");

export const isReportUnsent = (token: string, id: string): boolean =>
  readKept(token).some((kept) => kept.id === id);

/** Adds to the reports that still wait; false when there is none of this id. */
export function amendUnsentReport(token: string, id: string, more: object): boolean {
  const reports = readKept(token);
  const report = reports.find((kept) => kept.id === id);
  if (!report) return false;
  report.bodies = report.bodies.map((body) => ({ ...body, ...more }));
  writeKept(token, reports);
  return true;
}

/** Sends what waits of the token's account. True when the server has taken some of it. */
export async function sendUnsentReports(token: string): Promise<boolean> {
  let hasSent = false;
  for (const { keptAt: _, ...report } of readKept(token)) {
    if (onTheirWay.has(report.id) || !isReportUnsent(token, report.id)) continue;
    try {
      await sendReport(token, report);
      hasSent = true;
    } catch (error) {
      // The next one would fare no better.
      if (!isFinal(error)) break;
    }
  }
  return hasSent;
}
