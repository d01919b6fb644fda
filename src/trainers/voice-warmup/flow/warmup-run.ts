import {
  hasWarmupResult,
  VOICE_ELAPSED_MAX_SEC,
  type VoiceWarmupState,
  type VoiceWarmupSubmission,
} from "../../../api/schemas/voice-warmup";
import { isReportUnsent } from "../../../api/trainers/unsent-reports";
import { hapticNotify } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { createStore } from "../../../core/store";
import { track } from "../../../core/telemetry/queue";
import { randomUuid } from "../../../core/util/random-uuid";
import { whenSentLater } from "../../../core/util/sent-later";
import { breathingCyclesFor } from "../measure/breathing";
import { createMicWatch, type MicWatch } from "../mic/mic-watch";
import type { MicStep } from "../mic/silence-watcher";
import { fetchVoiceWarmup, saveVoiceWarmup, voiceWarmupSaveError } from "../voice-warmup-api";

export type RunningStage = { step: "breathing" } | { step: MicStep; watch: MicWatch };
export type RunningStep = RunningStage["step"];

export type WarmupStage =
  | RunningStage
  | { step: "intro" | "saving" }
  /** With its own day, which the next one doesn't take away. */
  | { step: "result"; saved: VoiceWarmupState }
  | {
      step: "error";
      text: string;
      /** There was nothing to save, so only a new start helps. */
      isIncomplete: boolean;
      /** It waits on the device, and counts whether or not this screen stays open. */
      isKept?: boolean;
    };

export type VoiceWarmupStep = WarmupStage["step"];

export const isRunning = (stage: WarmupStage): stage is RunningStage =>
  stage.step === "breathing" || "watch" in stage;

const INCOMPLETE_TEXT =
  "Нет полного цикла дыхания или измерений голоса. Разминка не сохранена. Начните снова и выполните упражнения.";

const savedForLater = (when: string) => `Разминка сохранена — отправим, ${when}.`;

const nothingMeasured = (): VoiceWarmupSubmission => ({
  rangeSemitones: null,
  steadinessPercent: null,
  breathingCycles: 0,
  elapsedSec: 0,
});

/** What the screen knows at the moment of a call. */
export interface RunContext {
  token: string;
  /** Joins the numbers when the entry has chosen an exercise. */
  request: Pick<VoiceWarmupSubmission, "resonanceId">;
}

/** The way through a warm-up: three steps, the save, the result. Its screen keeps the time. */
export function createWarmupRun(context: () => RunContext) {
  const stage = createStore<WarmupStage>({ step: "intro" });
  const summary = createStore<VoiceWarmupState | null>(null);
  let measures = nothingMeasured();
  let reportId = "";
  /** Moves with every load and save: an earlier load must not cover what came after it. */
  let summaryTurn = 0;

  function releaseMic() {
    const current = stage.get();
    if ("watch" in current) current.watch.stop();
  }

  function goTo(next: WarmupStage) {
    releaseMic();
    stage.set(next);
  }

  const listenIn = (step: MicStep) => goTo({ step, watch: createMicWatch(step) });

  function begin() {
    measures = nothingMeasured();
    reportId = randomUuid();
    goTo({ step: "breathing" });
  }

  async function save() {
    const before = stage.get();
    if (before.step === "saving") return;
    const { breathingCycles: cycles, rangeSemitones: range, steadinessPercent: steady } = measures;
    if (!hasWarmupResult(cycles, range, steady)) {
      return goTo({ step: "error", text: INCOMPLETE_TEXT, isIncomplete: true });
    }

    goTo({ step: "saving" });
    const { token, request } = context();
    const elapsedSec = Math.min(VOICE_ELAPSED_MAX_SEC, Math.round(measures.elapsedSec));
    const wasKept = before.step === "error" && before.isKept === true;
    const end = await settleInSession(token, async () => {
      // It may have been sent from the device meanwhile.
      const isSent = wasKept && !isReportUnsent(token, reportId);
      const state = isSent ? await fetchVoiceWarmup(token) : null;
      return state?.today
        ? state
        : saveVoiceWarmup(token, reportId, { ...measures, elapsedSec, ...request });
    });
    if (!end) return;
    if (end.stage === "failed") {
      const isKept = isReportUnsent(token, reportId);
      const text = isKept ? savedForLater(whenSentLater()) : voiceWarmupSaveError(end.error);
      return goTo({ step: "error", text, isIncomplete: false, isKept });
    }

    summaryTurn += 1;
    summary.set(end.data);
    goTo({ step: "result", saved: end.data });
    hapticNotify("success");
    const mic = range !== null || steady !== null;
    track("voice_warmup_result", { range: range ?? 0, steadiness: steady ?? 0, cycles, mic });
  }

  return {
    stage,
    summary,
    save,
    /** One that waited on the device may just have been sent from there. */
    showIfSent() {
      const current = stage.get();
      const isWaiting = current.step === "error" && current.isKept;
      if (isWaiting && !isReportUnsent(context().token, reportId)) void save();
    },
    releaseMic,
    restart: () => goTo({ step: "intro" }),

    /** Without an answer, which gives false, the warm-up goes on all the same. */
    async load(token: string): Promise<boolean> {
      summaryTurn += 1;
      const own = summaryTurn;
      const end = await settleInSession(token, () => fetchVoiceWarmup(token));
      if (end?.stage === "ready" && own === summaryTurn) summary.set(end.data);
      return end?.stage === "ready";
    },

    start() {
      if (stage.get().step === "intro") begin();
    },

    /** Also from a result, or past the day's limit. */
    startChallenge: begin,

    /** Ends that step after so many seconds; does nothing when it has ended already. */
    advanceStep(step: RunningStep, seconds: number) {
      const current = stage.get();
      if (!isRunning(current) || current.step !== step) return;
      measures.elapsedSec += seconds;
      if (current.step === "breathing") {
        measures.breathingCycles = breathingCyclesFor(seconds);
        listenIn("resonance");
      } else if (current.step === "resonance") {
        measures.steadinessPercent = current.watch.measures.result();
        listenIn("range");
      } else {
        measures.rangeSemitones = current.watch.measures.result();
        void save();
      }
    },
  };
}
