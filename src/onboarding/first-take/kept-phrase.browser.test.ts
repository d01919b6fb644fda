/*
 * Runs a spoken take through the real sender, IndexedDB store and consent gate, over a faked
 * network, to show that it is stored before consent and uploaded only after a yes. The question is
 * held open while the test checks the store, the state and a flush, and is then answered; either
 * answer empties the store.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { aiConsentGate } from "../../core/api/ai-consent-gate";
import { AI_CONSENT_DECLINED, ApiRequestError } from "../../core/api/errors";
import { fakeNetwork } from "../../core/api/testing";
import { randomUuid } from "../../core/util/random-uuid";
import { signIn, slowAnswer } from "../../core/util/testing";
import { flushQueuedTakesIfListed } from "../../voice/offline/offline-take-flush";
import { createIndexedDbTakeStore } from "../../voice/offline/offline-take-store";
import { createTakeSender } from "../../voice/send/take-sender";
import { createFirstTake } from "./first-take";

beforeEach(() => localStorage.clear());

test.each([
  { answer: "yes", uploads: 1, failure: null },
  { answer: "no", uploads: 0, failure: { declined: true, canResend: true } },
])(
  "a phrase lies on the phone while its speaker is asked whether it may be sent; after a $answer it goes",
  async ({ answer, uploads, failure }) => {
    // A separate user for each row keeps one row's stored takes out of the other's list.
    const accessToken = signIn(`newcomer-${answer}`, { provider: "native" });
    const question = slowAnswer<void>();
    // Only POST waits for the answer; other methods pass at once.
    const ensureAiConsent = vi.fn((_path: string, method: string) =>
      method === "POST" ? question.answer : Promise.resolve(),
    );
    aiConsentGate.plugIn(async () => ({ ensureAiConsent }));
    // The gate outlives the test, so a rejecting one is put in its place afterwards.
    onTestFinished(() => aiConsentGate.plugIn(() => Promise.reject(new Error("no gate"))));
    const calls = fakeNetwork(() => Response.json({ status: "queued", sessionId: randomUuid() }));
    const sent = () => calls.filter(({ url }) => url.endsWith("/analyze")).length;
    const kept = () => createIndexedDbTakeStore().list(`newcomer-${answer}`);

    const sender = createTakeSender(() => ({ accessToken, onParkedEnd: vi.fn() }));
    const monitor = { begin: vi.fn(), finish: vi.fn() };
    const take = createFirstTake(
      () => ({ accessToken, onRecorded: vi.fn(), onReady: vi.fn() }),
      () => ({ sender, monitor }),
    );
    const endedAt = Date.now();
    take.sendVoice({
      blob: new Blob(["a whole phrase"]),
      format: "webm",
      seconds: 20,
      features: null,
    });

    await expect.poll(kept).toHaveLength(1);
    expect(take.state.get()).toMatchObject({ isWaiting: true, isAsked: true });
    // The wait counts from the end of the take, not from the answer to the question.
    expect(Math.abs((take.state.get().waitStartedAt ?? 0) - endedAt)).toBeLessThan(1000);
    // The page comes back into sight: the question is still open.
    expect(await flushQueuedTakesIfListed(accessToken)).toMatchObject({ sent: 0, kept: 1 });
    expect(sent()).toBe(0);

    if (answer === "yes") question.give();
    else question.fail(new ApiRequestError(400, "no", AI_CONSENT_DECLINED));
    // Empty in both rows: a yes sends the take and a no drops it, so neither leaves anything for a
    // later flush.
    await expect.poll(kept).toEqual([]);
    await expect.poll(() => take.state.get()).toMatchObject({ isAsked: false, failure });
    expect(sent()).toBe(uploads);
  },
);
