import { createStore } from "../../../core/store";
import { type OfflineTakeEvent, savedTakeNotice } from "../../../voice/offline/offline-takes";
import type { AnalyzeRequest } from "../../../voice/send/analyze-request";
import type { QuickTake } from "../device-plugin";
import { QUICK_TAKE_COPY } from "./quick-take-copy";
import {
  type QuickTakeOutcome,
  type ReviewServices,
  reviewQuickTake,
  sendQuickTakeRequest,
  type UnsentOutcome,
} from "./review";

export type InboxPhase =
  | { stage: "idle" }
  | { stage: "busy"; label: string }
  /** The take stays on the phone. */
  | { stage: "kept"; text: string }
  | { stage: "unsent"; text: string; retry: boolean }
  | { stage: "confirm" };

export interface InboxState {
  isOpen: boolean;
  phase: InboxPhase;
  /** The take under review. The phone may have handed it over, and know no more of it. */
  taken: { take: QuickTake; request: AnalyzeRequest | null } | null;
  /** `recordedAt` of the take that was put off: it doesn't come up by itself again. */
  closedFor: number | null;
}

export interface InboxHost {
  accessToken(): string;
  waiting(): QuickTake | null;
  refresh(): Promise<unknown>;
  onOpenResult(sessionId: string): void;
}

export interface InboxServices extends ReviewServices {
  discard(): Promise<unknown>;
  refreshQuotas(): void;
}

const KEPT_TEXTS = {
  offline: QUICK_TAKE_COPY.offline,
  limit: QUICK_TAKE_COPY.limit,
  too_short: QUICK_TAKE_COPY.tooShort,
  too_long: QUICK_TAKE_COPY.tooLong,
};

const IDLE: InboxPhase = { stage: "idle" };
const CLOSED: InboxState = { isOpen: false, phase: IDLE, taken: null, closedFor: null };
const unusable: InboxPhase = {
  stage: "unsent",
  text: QUICK_TAKE_COPY.failedFinal,
  retry: false,
};
const busy = (label: string): InboxPhase => ({ stage: "busy", label });

/** `isKept` is null until the device has said whether it could keep the recording. */
function unsentPhase(outcome: UnsentOutcome, isKept: boolean | null): InboxPhase {
  const phase = (text: string, retry: boolean): InboxPhase => ({ stage: "unsent", text, retry });
  if (!outcome.request) return phase(QUICK_TAKE_COPY.tooLong, false);
  // Only a recording that is safe may be left for later.
  if (outcome.blocked && isKept !== false) return phase(QUICK_TAKE_COPY.limit, false);
  if (outcome.offline && isKept)
    return phase(savedTakeNotice(outcome.request.clientSessionId), true);
  if (outcome.retryable || outcome.blocked) return phase(QUICK_TAKE_COPY.failed, true);
  return unusable;
}

/** The take of the phone's button: what a person does with it, and what becomes of it. */
export function createQuickTakeInbox(
  host: InboxHost,
  servicesOf: (accessToken: string) => InboxServices,
) {
  const state = createStore(CLOSED);
  const set = (change: Partial<InboxState>) => state.set({ ...state.get(), ...change });
  /** Raised when the account or the app is left: answers of an earlier turn are dropped. */
  let turn = 0;

  const isBusy = () => state.get().phase.stage === "busy";
  const shownTake = () => state.get().taken?.take ?? host.waiting();

  /**
   * One piece of work at a time; `work` gives what to do with its outcome. All of it is done for the
   * account that began it.
   */
  async function run(label: string, work: (services: InboxServices) => Promise<() => void>) {
    if (isBusy()) return;
    const started = turn;
    set({ phase: busy(label) });
    const show = await work(servicesOf(host.accessToken())).catch(async () => {
      await host.refresh();
      return showFailure;
    });
    if (started === turn) show();
  }

  function showFailure() {
    if (host.waiting()) {
      set({ taken: null, phase: { stage: "kept", text: QUICK_TAKE_COPY.unavailable } });
    } else if (state.get().taken) set({ phase: unusable });
    else closeEmpty();
  }

  const closeEmpty = () => set({ isOpen: false, phase: IDLE });

  function finish() {
    set({ isOpen: false, phase: IDLE, taken: null });
    void host.refresh();
  }

  function apply(outcome: QuickTakeOutcome, take: QuickTake) {
    if (outcome.kind === "kept") {
      const { why } = outcome;
      const phase: InboxPhase =
        why === "declined" ? IDLE : { stage: "kept", text: KEPT_TEXTS[why] };
      set({ taken: null, phase });
      return;
    }
    if (outcome.kind !== "unsent") {
      finish();
      if (outcome.kind === "sent") host.onOpenResult(outcome.sessionId);
      return;
    }
    const taken = { take, request: outcome.request };
    set({ taken, phase: unsentPhase(outcome, null) });
    void host.refresh();
    void outcome.kept.then((isKept) => {
      const isStillShown = state.get().taken === taken && state.get().phase.stage === "unsent";
      if (isStillShown) set({ phase: unsentPhase(outcome, isKept) });
    });
  }

  function open() {
    const { taken } = state.get();
    const waiting = host.waiting();
    // What was sent in vain lies on the device by now, and must not hide the take that waits.
    const isOther = waiting && waiting.recordedAt !== taken?.take.recordedAt;
    const isNew = !isBusy() && (isOther || !taken);
    set({ isOpen: true, closedFor: null, ...(isNew && { phase: IDLE, taken: null }) });
    servicesOf(host.accessToken()).refreshQuotas();
  }

  return {
    state,
    shownTake,
    open,

    /** After each look at the phone. By itself it opens only for a take that nobody has put off. */
    follow(mayOpen: boolean) {
      const { isOpen, closedFor } = state.get();
      const waiting = host.waiting();
      if (isOpen && !shownTake()) closeEmpty();
      else if (mayOpen && !isOpen && waiting && waiting.recordedAt !== closedFor) open();
    },

    close() {
      if (isBusy()) return;
      const { phase, taken } = state.get();
      set({
        isOpen: false,
        closedFor: shownTake()?.recordedAt ?? null,
        phase: phase.stage === "unsent" && taken?.request ? phase : IDLE,
        taken: taken?.request ? taken : null,
      });
    },

    /** The app was away: what was put off may come up again. */
    forgetClosed: () => set({ closedFor: null }),

    /** Another account: nothing of this one may show, nor be sent any more. */
    reset() {
      turn += 1;
      state.set(CLOSED);
    },

    async review() {
      const take = host.waiting();
      if (!take || isBusy()) return;
      await run(QUICK_TAKE_COPY.checking, async (services) => {
        const read = () => {
          set({ phase: busy(QUICK_TAKE_COPY.sending), taken: { take, request: null } });
          return services.read();
        };
        const outcome = await reviewQuickTake({ ...services, read }, take.durationSec);
        return () => apply(outcome, take);
      });
    },

    async retry() {
      const { taken } = state.get();
      const request = taken?.request;
      if (!request) return;
      await run(QUICK_TAKE_COPY.sending, async (services) => {
        const outcome = await sendQuickTakeRequest(services, request);
        return () => apply(outcome, taken.take);
      });
    },

    askRemove: () => isBusy() || set({ phase: { stage: "confirm" } }),
    keep: () => set({ phase: IDLE }),
    remove: () =>
      run(QUICK_TAKE_COPY.checking, async (services) => {
        await services.discard();
        return finish;
      }),

    /** A take that had been parked was sent, or refused, while it was still on the screen. */
    hearQueue({ type, take }: OfflineTakeEvent) {
      const { taken } = state.get();
      if (taken?.request?.clientSessionId !== take.clientSessionId || isBusy()) return;
      if (type === "sent") finish();
      else if (type === "held") {
        const text = savedTakeNotice(take.clientSessionId);
        set({ phase: { stage: "unsent", text, retry: false } });
      } else set({ phase: unusable });
    },
  };
}
