/*
 * Decides whether the person should be asked to let the bot write, asks through the messenger, and
 * keeps the answer per account. The cheap refusals come first, then the stored record, and only
 * then the question. The answer arrives by callback, which stores it before reporting it, so
 * callers get "pending" and learn the result at a later call. `askToWrite` can also be used alone
 * and shares one open question among its callers.
 */
import { DAY_MS } from "../app-day";
import { runsInNativeShell } from "../host/kind";
import { type MessengerWebApp, messengerVersionAtLeast, messengerWebApp } from "../host/platform";
import { localStorageOrNull, readStoredText, writeStoredText } from "../storage";

export type BotWriteAccessResult = "allowed" | "denied";
export type BotWriteAccessOutcome = "off" | "unsupported" | "not_needed" | "remembered" | "pending";

interface BotWriteAccessRecord {
  result: BotWriteAccessResult;
  at: number;
}

interface BotWriteAccessRequest {
  enabled: boolean;
  accountId: string | null | undefined;
  token: string | null | undefined;
  /** Takes the answer to the server. */
  report: (token: string, result: BotWriteAccessResult) => unknown;
  inNativeShell?: boolean;
  webApp?: MessengerWebApp;
  storage?: Storage | null;
  now?: () => number;
}

const KEY_PREFIX = "sanvel.botWriteAccess.v1.";
const ASK_AGAIN_AFTER_MS = 7 * DAY_MS;

let isAsking = false;

/** Asks once whether the messenger's bot may write to the person, and again a week after a refusal. */
export function requestBotWriteAccess({
  enabled,
  accountId,
  token,
  report,
  inNativeShell = runsInNativeShell(),
  webApp = messengerWebApp(),
  storage = localStorageOrNull(),
  now = Date.now,
}: BotWriteAccessRequest): BotWriteAccessOutcome {
  if (!enabled) return "off";
  if (!accountId || !token || inNativeShell) return "unsupported";
  if (!webApp?.initData?.trim() || typeof webApp.requestWriteAccess !== "function") {
    return "unsupported";
  }
  if (!messengerVersionAtLeast(webApp, "6.9")) return "unsupported";
  // Only an explicit false leads to a question; a missing user or field counts as not needed.
  if (webApp.initDataUnsafe?.user?.allows_write_to_pm !== false) return "not_needed";
  // Without storage a refusal would be forgotten, and the person asked again every time.
  if (!storage) return "unsupported";

  const key = KEY_PREFIX + accountId;
  const askedAt = now();
  const earlier = readRecord(key, storage);
  if (earlier?.result === "allowed") return "remembered";
  // The week runs from the question, not the answer: six days after a refusal is too early, and
  // after seven full days it is asked again.
  if (earlier && askedAt - earlier.at < ASK_AGAIN_AFTER_MS) return "remembered";
  if (isAsking) return "pending";

  // Set before the call, because the messenger may answer within it and the callback clears the
  // flag.
  isAsking = true;
  try {
    askToWrite(webApp, (isAllowed) => {
      isAsking = false;
      const result = isAllowed ? "allowed" : "denied";
      writeStoredText(key, JSON.stringify({ result, at: askedAt }), storage);
      void quietly(() => report(token, result));
    });
  } catch {
    isAsking = false;
    return "unsupported";
  }
  return "pending";
}

const waitingForAnswer = new WeakMap<MessengerWebApp, ((isAllowed: boolean) => void)[]>();

/** The bridge throws at a second question while one is open, so whoever asks then shares its answer. */
export function askToWrite(webApp: MessengerWebApp, done: (isAllowed: boolean) => void): void {
  const waiting = waitingForAnswer.get(webApp) ?? [];
  // `push` returns the new length: the first caller gets 1 and goes on to ask, later ones only
  // wait.
  if (waiting.push(done) > 1) return;
  waitingForAnswer.set(webApp, waiting);
  try {
    webApp.requestWriteAccess?.((answer) => {
      // Removed before the callers are told, so one that asks again opens a new question.
      waitingForAnswer.delete(webApp);
      for (const tell of waiting) tell(answer === true);
    });
  } catch (error) {
    // Otherwise later callers would join a list that no answer will ever reach.
    waitingForAnswer.delete(webApp);
    throw error;
  }
}

function readRecord(key: string, storage: Storage): BotWriteAccessRecord | null {
  try {
    const record = JSON.parse(readStoredText(key, storage) ?? "null");
    if (record?.result !== "allowed" && record?.result !== "denied") return null;
    // A broken time becomes 0, long past, so a refusal no longer holds but an agreement does.
    return { result: record.result, at: Number.isFinite(record.at) ? record.at : 0 };
  } catch {
    return null;
  }
}

/** The answer is kept on the device either way; the server hears it when it can. */
async function quietly(action: () => unknown) {
  // Awaiting inside the `try` catches a rejection as well as a direct throw.
  try {
    await action();
  } catch {}
}
