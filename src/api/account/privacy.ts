/*
 * Reads and changes what is kept about a person: consents, the disclosure on speech processing,
 * the export file and the analysis history. Optional fields fall back to defaults, but an answer
 * without its essential part, such as the consent list, the processor or a proper export path, is
 * thrown as an error with a short code. Consents may take a second round of requests, one for each
 * document that a full first page doesn't show. Reaching the export limit is a normal result here,
 * not an error.
 */
import { invalidateCache } from "../../core/api/cache";
import { isApiError } from "../../core/api/errors";
import { primaryOrigin } from "../../core/api/origins";
import { askCoach } from "../coach/coach-endpoint";
import { ask, isNativeSession, jsonOrNull, send } from "../endpoint";
import { asRecord, listOf, positiveValue, stringValue, trimmedValue } from "../readers";
import { type ConsentRecord, readConsentRecord } from "./consents";
import { CONSENT_DOCUMENTS } from "./privacy-copy";

/**
 * An empty array is a valid answer, while anything that isn't an array throws. That keeps "no
 * consents yet" apart from a broken answer.
 */
function parseConsentRecords(answer: unknown): ConsentRecord[] {
  const { items } = asRecord(answer);
  if (!Array.isArray(items)) throw new Error("CONSENTS_SHAPE");
  return listOf(items, readConsentRecord);
}

/** The server gives the newest ones. An answer to a document may lie further back. */
const CONSENT_PAGE = 50;

export const listPrivacyConsents = (token: string) =>
  fetchConsentRecords(
    token,
    CONSENT_DOCUMENTS.map(({ documentType }) => documentType),
  );

/**
 * A failure of the first request rejects the whole call; failures of the later ones only leave
 * their document out.
 */
export async function fetchConsentRecords(
  token: string,
  wantedTypes: readonly string[],
): Promise<ConsentRecord[]> {
  const newest = parseConsentRecords(await ask(token, "GET /v1/me/consents"));
  // Fewer than 50 records means that nothing lies further back, so one request is enough.
  if (newest.length < CONSENT_PAGE) return newest;

  const isOf = (wanted: string) => (record: ConsentRecord) => record.documentType === wanted;
  // Only wanted types with no record on the page are asked for. If terms fill all 50 places, the
  // other three documents are looked up at the same time.
  const missing = wantedTypes.filter((documentType) => !newest.some(isOf(documentType)));
  const older = await Promise.all(
    missing.map(async (documentType) => {
      const path = `/v1/me/consents?documentType=${encodeURIComponent(documentType)}` as const;
      try {
        // Filtered again here, so that a record of another type in the answer can't appear twice
        // in the result.
        return parseConsentRecords(await ask(token, `GET ${path}`)).filter(isOf(documentType));
      } catch {
        return [];
      }
    }),
  );
  // The older records are appended by document, so the whole isn't sorted by date. Whoever needs
  // the latest has to compare dates.
  return [...newest, ...older.flat()];
}

/** Who analyses speech, and what they do with it. */
export interface AiDisclosure {
  processor: string;
  processing: string;
  history: string;
  /** What happens to a take that has to wait. */
  queue: string;
  analysisModels: string[];
  transcriptionModels: string[];
  /**
   * True only when the server says exactly `true`; any other value counts as not requested.
   */
  zeroDataRetentionRequested: boolean;
}

export async function getSpeechDisclosure(token: string): Promise<AiDisclosure> {
  const answer = asRecord(
    await askCoach(token, "GET /v1/speech/disclosure", undefined, { timeoutMs: 15_000 }),
  );
  const processor = trimmedValue(answer.processor);
  // Without a named processor the disclosure would not say who gets the recordings, so it is
  // refused. The other fields may be empty.
  if (!processor) throw new Error("DISCLOSURE_SHAPE");
  // Trimming is only the test for a blank name; the name that is kept has its spaces as sent.
  const models = (value: unknown) => listOf(value, (name) => trimmedValue(name) && String(name));
  return {
    processor,
    processing: stringValue(answer.processing) ?? "",
    history: stringValue(answer.history) ?? "",
    queue: stringValue(answer.queue) ?? "",
    analysisModels: models(answer.analysisModels),
    transcriptionModels: models(answer.transcriptionModels),
    zeroDataRetentionRequested: answer.zeroDataRetentionRequested === true,
  };
}

/** All that is kept of a person, in one file; or that they have had it often enough today. */
export type DataExportTicket =
  | { status: "ready"; url: string; fileName: string; expiresAt: string; remainingToday: number }
  | { status: "limited"; limit: number; retryAt: string | null };

/** Whoever has the link has the data, so it may lead nowhere else. */
const EXPORT_PATH = /^\/v1\/me\/export\/[\w-]{16,128}$/;

export async function requestDataExport(token: string): Promise<DataExportTicket> {
  let answer: Record<string, unknown>;
  try {
    answer = asRecord(await ask(token, "POST /v1/me/export", {}));
  } catch (error) {
    // Both status and code have to match. Another 429 is thrown on like any other error.
    if (!isApiError(error, { status: 429, code: "EXPORT_LIMIT" })) throw error;
    const { limit, retryAt } = asRecord(error.payload);
    // If the refusal carries no usable numbers, the limit is shown as 3 and the retry time stays
    // open.
    return {
      status: "limited",
      limit: positiveValue(limit) ?? 3,
      retryAt: stringValue(retryAt) ?? null,
    };
  }
  const path = stringValue(answer.url) ?? "";
  // Checked before the origin is put in front. The pattern covers the whole text, so a full
  // address, a query or a further path segment is refused.
  if (!EXPORT_PATH.test(path)) throw new Error("EXPORT_URL_SHAPE");
  // An empty origin stands for the page's own host, and a link that leaves the app has to spell
  // that host out.
  const origin = primaryOrigin("api", isNativeSession(token)) || location.origin;
  // A missing `expiresAt` becomes an empty text, which `isExportLinkExpired` takes as expired.
  return {
    status: "ready",
    url: origin + path,
    fileName: stringValue(answer.fileName) ?? "sanvel-data.json",
    expiresAt: stringValue(answer.expiresAt) ?? "",
    remainingToday: positiveValue(answer.remainingToday) ?? 0,
  };
}

/** How much of each kind is gone. */
export interface HistoryClearResult {
  analyses: number;
  retellRounds: number;
  recordings: number;
  mentorDialogs: number;
}

/** Forgets what was said. Scores, levels and awards stay. */
export async function clearAnalysisHistory(token: string): Promise<HistoryClearResult> {
  const response = await send(token, "POST /v1/me/history/clear", {});
  // Called without a key, because the cleared texts may sit in more than one cached answer. It
  // follows the request, so a failed clearing leaves the cache alone.
  invalidateCache();
  const cleared = asRecord(asRecord(await jsonOrNull(response)).cleared);
  // A kind that is absent from the answer counts as 0, so an answer without a body gives four
  // zeros.
  const countOf = (kind: keyof HistoryClearResult) => positiveValue(cleared[kind]) ?? 0;
  return {
    analyses: countOf("analyses"),
    retellRounds: countOf("retellRounds"),
    recordings: countOf("recordings"),
    mentorDialogs: countOf("mentorDialogs"),
  };
}
