/*
 * Connects the inbox to the real consent, quota, recorder and sending code for one access token.
 * The inbox asks for a fresh set at each action, so the token is the one valid at that moment.
 * Reading and discarding each get a capture of their own, which is disposed of afterwards.
 */
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import { fetchCoachSessionByClient } from "../../../api/coach/coach";
import { getQuotas } from "../../../api/trainers/usage";
import { randomUuid } from "../../../core/util/random-uuid";
import { counterGateState } from "../../../trainers/framework/quota";
import { readAudioBase64 } from "../../../voice/mic/audio";
import { sendTake } from "../../../voice/send/send-take";
import { QuickTakeCapture } from "./capture";
import type { InboxServices } from "./inbox";

async function withCapture<T>(work: (capture: QuickTakeCapture) => Promise<T>): Promise<T> {
  const capture = new QuickTakeCapture();
  try {
    // The `await` is needed: without it `finally` would dispose of the capture while the work is
    // still running.
    return await work(capture);
  } finally {
    capture.dispose();
  }
}

export const quickTakeServices = (token: string): InboxServices => ({
  isOnline: () => navigator.onLine !== false,
  consent: () => aiConsentBeforeStart(token),
  async quota() {
    try {
      const { counters } = await getQuotas(token, { force: true });
      return counterGateState(counters.persuasion) === "open" ? "open" : "blocked";
    } catch {
      // The review treats this as being offline and leaves the recording on the phone.
      return "unknown";
    }
  },
  // Nobody waits for this, so a failure is swallowed here.
  refreshQuotas: () => void getQuotas(token, { force: true }).catch(() => {}),
  read: () => withCapture((capture) => capture.readQuickTake()),
  discard: () => withCapture((capture) => capture.discardQuickTake()),
  toBase64: readAudioBase64,
  newId: randomUuid,
  send: (request) =>
    sendTake(token, {
      attempt: {
        clientSessionId: request.clientSessionId,
        scenarioId: request.scenarioId,
        startedAt: Date.now(),
        mode: "voice",
      },
      request: () => request,
      hasWaited: true,
    }),
  async lookUp(clientSessionId) {
    const { session } = await fetchCoachSessionByClient(token, clientSessionId);
    return session?.sessionId ?? null;
  },
});
