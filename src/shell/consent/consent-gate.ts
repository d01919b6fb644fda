/*
 * Holds back AI-processing requests of native sessions until consent is settled; other requests
 * and sessions pass straight through. Callers with the same key wait on one decision, and each
 * then checks its own session scope again. The legacy flow takes the server's word first, falls
 * back on a stored flag when the server can't be read in time, and asks the person last. The
 * durable flow reads the server for every new decision and accepts nothing kept on the phone. A
 * refusal or a dismissed sheet reaches the waiting callers as an error.
 */
import { getSpeechDisclosure } from "../../api/account/privacy";
import {
  AI_CONSENT_VERSION,
  aiConsentFlagKey,
  fetchAiConsentState,
  isAiProcessingRequest,
  recordAiConsent,
} from "../../api/coach/ai-consent";
import type { AiConsentMode } from "../../core/api/ai-consent-gate";
import { AI_CONSENT_DECLINED, ApiRequestError } from "../../core/api/errors";
import { withDeadline } from "../../core/api/wall-clock";
import {
  assertSessionScope,
  onGenerationChange,
  resolveSession,
  type SessionRecord,
} from "../../core/session/scope";
import { readStoredText, writeStoredText } from "../../core/storage";
import { mentorConsentAccepted } from "../../ui/state/trainers/mentor-consent";
import type { AiConsentPort } from "./AiConsentSheet";
import { showAiConsentPrompt } from "./consent-prompt";

const ANSWER_MS = 3000;

/** Accounts that have agreed while this page was open. */
const granted = new Set<string>();
/** Calls that come together share one sheet and one answer. */
const decisions = new Map<string, Promise<void>>();

const keyOf = ({ provider, accountId }: SessionRecord) => `${provider}:${accountId}`;

const hasFlag = (session: SessionRecord) =>
  readStoredText(aiConsentFlagKey(session)) === AI_CONSENT_VERSION;

/** Returns when the call may leave the phone, after asking the person if need be. */
export async function ensureAiConsent(
  path: string,
  method: string,
  token?: string | null,
  mode: AiConsentMode = "legacy",
): Promise<void> {
  if (!isAiProcessingRequest(path, method)) return;
  const session = resolveSession(token);
  if (session?.provider !== "native") return;
  const isDurable = mode === "durable";
  // The prefix keeps the two modes apart: account 7 has "native:7" for legacy and
  // "durable:native:7" for durable, so a legacy answer can't settle a durable call.
  const key = isDurable ? `durable:${keyOf(session)}` : keyOf(session);
  if (!isDurable && granted.has(key)) return;

  let decision = decisions.get(key);
  if (!decision) {
    const decide = isDurable ? durableConsentFlow : legacyConsentFlow;
    // The entry goes on success and on failure alike, so a refusal rejects those who wait now
    // while the next call starts afresh. Nothing is awaited between the lookup and the set, so two
    // calls can't both open a decision.
    decision = decide(session).finally(() => decisions.delete(key));
    decisions.set(key, decision);
  }
  await decision;
  assertSessionScope(session);
}

/** True also where no consent is needed. Never asks, and keeps nothing. */
export async function aiConsentRecorded(token: string): Promise<boolean> {
  const session = resolveSession(token);
  if (session?.provider !== "native" || granted.has(keyOf(session))) return true;
  const state = await inTime(stateOnServer(session));
  // The stored flag counts only when the server failed or was too slow; a readable answer
  // overrules it.
  return state === "unreadable" ? hasFlag(session) : state === "granted";
}

const stateOnServer = ({ accessToken }: SessionRecord) =>
  fetchAiConsentState(accessToken).catch(() => "unreadable" as const);

/** Somebody who wants to speak is waiting for it. */
async function inTime(answer: ReturnType<typeof stateOnServer>) {
  // The deadline ends the wait, not the request: the legacy flow still listens to the same promise
  // for a late answer.
  const end = await withDeadline(answer, Date.now() + ANSWER_MS);
  return end.timedOut ? "unreadable" : end.value;
}

async function legacyConsentFlow(session: SessionRecord): Promise<void> {
  const answer = stateOnServer(session);
  const state = await inTime(answer);
  assertSessionScope(session);
  const isNoted = state === "unreadable" && hasFlag(session);

  if (isNoted) {
    // The call goes ahead on the flag alone. If the server answers "refused" after the deadline,
    // both the memory and the flag are cleared, so the next legacy call can't rely on them. This
    // callback runs after the synchronous writes at the end of the flow, so they can't undo it.
    void answer.then((late) => {
      if (late !== "refused") return;
      granted.delete(keyOf(session));
      writeStoredText(aiConsentFlagKey(session), null);
    });
  } else if (state !== "granted") {
    // A refusal on the server drops the flag and skips the mentor consent, so the person is asked.
    // Mentor consent helps only in the other states, and then it is kept in memory without writing
    // the flag.
    if (state === "refused") writeStoredText(aiConsentFlagKey(session), null);
    else if (mentorConsentAccepted()) return void granted.add(keyOf(session));
    await askPerson(session, (signal) => recordAiConsent(session.accessToken, signal));
  }
  granted.add(keyOf(session));
  writeStoredText(aiConsentFlagKey(session), AI_CONSENT_VERSION);
}

/** Only the person's own answer counts, and only once the server gives it back. */
async function durableConsentFlow(session: SessionRecord): Promise<void> {
  async function isGranted() {
    // There is no catch and no deadline here, so a failed read rejects the call instead of falling
    // back on the flag.
    const state = await fetchAiConsentState(session.accessToken, "durable");
    assertSessionScope(session);
    return state === "granted";
  }

  if (await isGranted()) return;
  await askPerson(session, async (signal) => {
    // Checked before the write too, so that consent isn't recorded for a session whose scope has
    // ended while the sheet was open.
    assertSessionScope(session);
    await recordAiConsent(session.accessToken, signal);
    assertSessionScope(session);
    if (await isGranted()) return;
    throw new ApiRequestError(403, "Durable AI consent was not recorded", AI_CONSENT_DECLINED);
  });
}

/** Throws unless they allow it. */
async function askPerson(session: SessionRecord, allow: AiConsentPort["allow"]): Promise<void> {
  const loadDisclosure = () => getSpeechDisclosure(session.accessToken);
  const prompt = showAiConsentPrompt({ loadDisclosure, allow });
  // A change of session generation closes the sheet, which settles the choice as "dismissed" and
  // lets the wait below end.
  const unsubscribe = onGenerationChange(prompt.dismiss);
  const choice = await prompt.choice;
  unsubscribe();
  // Comes before the look at the choice, so a scope that has ended is reported as such and not as
  // a refusal.
  assertSessionScope(session);
  if (choice === "allowed") return;
  throw new ApiRequestError(400, "AI processing was not allowed", AI_CONSENT_DECLINED);
}
