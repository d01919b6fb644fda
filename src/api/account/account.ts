/*
 * Reads and changes what an account has on record: consents, feedback and the goal of practice.
 * Answers come in as unknown values and pass through readers, with a fallback for many fields that
 * don't fit. The feedback prompt is settled without a request for sessions of the phone shell. A
 * change of goal also drops the cached statistics, which carry the goal as well.
 */
import { ask, isNativeSession, send } from "../endpoint";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "../readers";
import { type ConsentRecord, readConsentRecord } from "./consents";
import { invalidateProfileStats, LEGAL_VERSION, type ProfileStats } from "./profile";

/** What somebody has agreed to or refused, newest first. */
export async function listUserConsents(token: string): Promise<ConsentRecord[]> {
  const { items } = asRecord(await ask(token, "GET /v1/me/consents"));
  return listOf(items, readConsentRecord);
}

const MAILINGS = "marketing_notifications";

export async function getMarketingNotificationsConsent(token: string): Promise<boolean> {
  const consents = await listUserConsents(token);
  // The list is newest first, so the first match is the answer in force. Somebody who was never
  // asked counts as not having agreed.
  return consents.find(({ documentType }) => documentType === MAILINGS)?.accepted ?? false;
}

export async function setMarketingNotificationsConsent(
  token: string,
  accepted: boolean,
): Promise<void> {
  // A refusal is sent as a document too, with `accepted` false, and so becomes the newest answer.
  const document = { documentType: MAILINGS, documentVersion: LEGAL_VERSION, accepted };
  await send(token, "POST /v1/me/consents", { source: "user", documents: [document] });
}

/** Whether to ask somebody what they think. The phone shell has the stores' own question for that. */
export interface FeedbackPrompt {
  shouldAsk: boolean;
  reason: string;
  /** Days since they came. */
  dayAge: number;
}

export async function getFeedbackPrompt(token: string): Promise<FeedbackPrompt> {
  if (isNativeSession(token)) return { shouldAsk: false, reason: "native_shell", dayAge: 0 };
  const prompt = asRecord(await ask(token, "GET /v1/me/feedback-prompt"));
  // Only a real `true` leads to the question; a missing field or the string "true" doesn't.
  return {
    shouldAsk: prompt.shouldAsk === true,
    reason: stringValue(prompt.reason) ?? "unknown",
    dayAge: numberValue(prompt.dayAge) ?? 0,
  };
}

export async function dismissFeedbackPrompt(token: string): Promise<Record<string, unknown>> {
  if (isNativeSession(token)) return {};
  return asRecord(await ask(token, "POST /v1/me/feedback-prompt/dismiss", {}));
}

export const submitFeedback = async (
  token: string,
  { kind = "review", message }: { kind?: string; message: string },
): Promise<Record<string, unknown>> =>
  asRecord(await ask(token, "POST /v1/me/feedback", { kind, message }));

/** Changes what somebody practises for. */
export async function updateTrajectory(
  token: string,
  focus: ProfileStats["focusKey"],
): Promise<Pick<ProfileStats, "focusKey">> {
  const answer = asRecord(await ask(token, "PATCH /v1/me/trajectory", { focusKey: focus }));
  // Runs only after the server has answered: a failed request throws above and leaves the cache as
  // it was.
  invalidateProfileStats(token);
  // "work" is not in the list because it is the fallback: it stands for itself and for any value
  // not known here.
  return { focusKey: oneOf(answer.focusKey, ["public", "personal"]) ?? "work" };
}

/** Sharing earns points, if the server can be told of it. */
export async function reportShareXp(token: string): Promise<void> {
  // Every failure ends here, so callers can await this without a `catch`.
  try {
    await send(token, "POST /v1/me/xp/share", {}, { silent: true });
  } catch {
    // Nobody waits for them.
  }
}
