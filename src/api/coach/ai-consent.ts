import { type AiConsentMode, aiConsentGate } from "../../core/api/ai-consent-gate";
import { isAiConsentDeclined } from "../../core/api/errors";
import {
  accountScopedKey,
  currentSession,
  resolveSession,
  type SessionRecord,
} from "../../core/session/scope";
import { writeStoredText } from "../../core/storage";
import { ask, send } from "../endpoint";
import { asRecord, listOf, stringValue } from "../readers";

/*
 * Phone apps need the person's consent, once for each account and version, before speech or text goes
 * to an AI service. The sheet that asks for it is in shell/consent; what it asks about stands here.
 */

const AI_CONSENT_DOCUMENT = "ai_processing";
export const AI_CONSENT_VERSION = "voice-ai-v1";
const TEXT_CONSENT_VERSION = "text-ai-v1";

export type AiConsentState = "granted" | "refused" | "none";

/** One answer that the account has on record, newest first. */
interface ConsentRecord {
  documentType: string;
  documentVersion: string;
  accepted: boolean;
  source?: string;
}

const ID = "[^/]+";
const AI_PATHS = [
  `/v[12]/duels/${ID}/attempt`,
  "/v1/(speech|coach)/analyze",
  "/v1/retell/analyze",
  "/v1/diction/challenge-take",
  "/v1/(speech|coach|mentor)/session/start",
  `/v1/(speech|coach|mentor)/session/${ID}/(turn|end)`,
  `/v1/dialogs/runs/${ID}/(turns|analysis)`,
  "/v1/erudition/synonyms/check",
  "/v1/live-speech/recordings",
  `/v1/live-speech/recordings/${ID}/chunks/\\d+/transcribe`,
  `/v1/live-speech/recordings/${ID}/finish`,
];
const AI_PATH = new RegExp(`^(${AI_PATHS.join("|")})$`);

/** Whether a call sends speech or text to AI. */
export function isAiProcessingRequest(path: string, method = "GET"): boolean {
  const [plainPath = ""] = path.split(/[?#]/);
  return method.toUpperCase() === "POST" && AI_PATH.test(plainPath);
}

/** What the account's records say. A refusal holds for all versions, a consent for its own. */
export function aiConsentAnswer(
  records: ConsentRecord[],
  version = AI_CONSENT_VERSION,
  mode: AiConsentMode = "legacy",
): AiConsentState {
  const record = records.find(({ documentType }) => documentType === AI_CONSENT_DOCUMENT);
  if (!record || (mode === "durable" && record.source !== "user")) return "none";
  if (!record.accepted) return "refused";
  return record.documentVersion === version ? "granted" : "none";
}

function readRecord(item: unknown): ConsentRecord | null {
  const { documentType, documentVersion, accepted, source } = asRecord(item);
  if (typeof documentType !== "string" || typeof documentVersion !== "string") return null;
  return {
    documentType,
    documentVersion,
    accepted: accepted === true,
    source: stringValue(source),
  };
}

export async function fetchAiConsentState(
  token: string,
  mode: AiConsentMode = "legacy",
): Promise<AiConsentState> {
  const { items } = asRecord(
    await ask(token, `GET /v1/me/consents?documentType=${AI_CONSENT_DOCUMENT}`),
  );
  if (!Array.isArray(items)) throw new Error("CONSENTS_SHAPE");
  return aiConsentAnswer(listOf(items, readRecord), AI_CONSENT_VERSION, mode);
}

export async function recordAiConsent(token: string, signal?: AbortSignal): Promise<void> {
  const documents = [
    { documentType: AI_CONSENT_DOCUMENT, documentVersion: AI_CONSENT_VERSION, accepted: true },
  ];
  await send(token, "POST /v1/me/consents", { source: "user", documents }, { signal });
}

/** The device's own note of a consent. It counts only while the server can't be asked. */
export const aiConsentFlagKey = (session: SessionRecord) =>
  accountScopedKey("sanvel.ai.consent", session);

/** For a yes that was given beside another question: on a weak line nobody is asked for it again. */
export async function recordAndNoteAiConsent(token: string): Promise<void> {
  const session = resolveSession(token);
  await recordAiConsent(token);
  if (session) writeStoredText(aiConsentFlagKey(session), AI_CONSENT_VERSION);
}

/**
 * Asks whether a take may be sent. "unasked": the question could not be put, as without a line; the call
 * that sends the take puts it again.
 */
export async function askAiConsent(
  token: string,
  mode: AiConsentMode = "legacy",
): Promise<"given" | "declined" | "unasked"> {
  try {
    if (resolveSession(token)?.provider !== "native") return "given";
    const { ensureAiConsent } = await aiConsentGate.load();
    await ensureAiConsent("/v1/speech/analyze", "POST", token, mode);
    return "given";
  } catch (error) {
    return isAiConsentDeclined(error) ? "declined" : "unasked";
  }
}

/** Asks before a take is recorded rather than after it. False: don't start. */
export const aiConsentBeforeStart = async (token: string, mode?: AiConsentMode) =>
  (await askAiConsent(token, mode)) === "given";

/** What the body of a text analysis says about the consent. */
export const nativeTextConsent = (): { consentVersion?: "text-ai-v1" } =>
  currentSession()?.provider === "native" ? { consentVersion: TEXT_CONSENT_VERSION } : {};
