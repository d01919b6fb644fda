/*
 * Checks which calls count as AI processing, how consent records become one answer, and when a
 * start is held back. The first two parts are tables over pure functions. The last part plugs
 * fakes into the shared `aiConsentGate` and changes them and the session step by step, so its
 * assertions depend on their order.
 */
import { expect, test, vi } from "vitest";
import { aiConsentGate } from "../../core/api/ai-consent-gate";
import { AI_CONSENT_DECLINED, ApiRequestError } from "../../core/api/errors";
import { signIn } from "../../core/util/testing";
import {
  aiConsentAnswer,
  aiConsentBeforeStart,
  askAiConsent,
  isAiProcessingRequest,
  nativeTextConsent,
} from "./ai-consent";

// The query and fragment are cut off before matching, and a missing method counts as GET. An id is
// exactly one path segment, so "7/8" fails, and a chunk must be digits, so "last" fails.
test.each([
  ["POST", "/v1/speech/analyze?x=1", true],
  ["post", "/v1/coach/analyze#end", true],
  ["GET", "/v1/speech/analyze", false],
  [undefined, "/v1/speech/analyze", false],
  ["POST", "/v2/duels/7/attempt", true],
  ["POST", "/v2/duels/7/8/attempt", false],
  ["POST", "/v1/mentor/session/start", true],
  ["POST", "/v1/coach/session/7/end", true],
  ["POST", "/v1/live-speech/recordings/7/chunks/12/transcribe", true],
  ["POST", "/v1/live-speech/recordings/7/chunks/last/transcribe", false],
  ["POST", "/v1/speech/sessions/7/client-timing", false],
])("%s %s sends something to AI: %s", (method, path, isAi) => {
  expect(isAiProcessingRequest(path, method)).toBe(isAi);
});

const record = {
  documentType: "ai_processing",
  documentVersion: "voice-ai-v1",
  accepted: true,
  source: "user",
};

// With the old version a consent lapses to "none", but a refusal still holds. The source matters
// only in durable mode, where anything but "user" is no answer.
test.each([
  { says: "granted", change: {} },
  { says: "none", change: { documentVersion: "voice-ai-v0" } },
  { says: "refused", change: { documentVersion: "voice-ai-v0", accepted: false } },
  { says: "none", change: { source: "automatic" }, mode: "durable" },
  { says: "granted", change: { source: "automatic" } },
  { says: "none", change: { documentType: "terms" } },
] as const)("a record with $change says $says", ({ says, change, ...row }) => {
  // Undefined lets the default parameter apply, so rows without a mode run as "legacy".
  const mode = "mode" in row ? row.mode : undefined;
  // Older answers come behind the newest.
  const records = [
    { ...record, ...change },
    { ...record, documentType: "marketing" },
  ];
  expect(aiConsentAnswer(records, undefined, mode)).toBe(says);
});

test("only the phone apps ask, and without an answer nothing starts", async () => {
  const ensureAiConsent = vi.fn(async () => {});
  aiConsentGate.plugIn(async () => ({ ensureAiConsent }));
  // This session isn't native, so the answer is yes before the gate is even loaded.
  expect(await aiConsentBeforeStart(signIn("anna"))).toBe(true);
  expect([ensureAiConsent.mock.calls.length, nativeTextConsent()]).toEqual([0, {}]);

  const token = signIn("anna", { provider: "native" });
  expect(nativeTextConsent()).toEqual({ consentVersion: "text-ai-v1" });
  expect(await aiConsentBeforeStart(token, "durable")).toBe(true);
  expect(ensureAiConsent).toHaveBeenCalledWith("/v1/speech/analyze", "POST", token, "durable");
  // The rejection stays in place for both calls below.
  ensureAiConsent.mockRejectedValue(new ApiRequestError(400, "no", AI_CONSENT_DECLINED));
  expect([await aiConsentBeforeStart(token), await askAiConsent(token)]).toEqual([
    false,
    "declined",
  ]);
  // Here loading the gate fails. That is no refusal, hence "unasked", yet nothing may start
  // either.
  aiConsentGate.plugIn(() => Promise.reject(new TypeError("offline")));
  expect([await aiConsentBeforeStart(token), await askAiConsent(token)]).toEqual([
    false,
    "unasked",
  ]);
  // The failing gate is still plugged in. If the first token now resolved to no session,
  // `askAiConsent` would say "given" and the start would go ahead.
  signIn("boris");
  expect(await aiConsentBeforeStart(token)).toBe(false);
});
