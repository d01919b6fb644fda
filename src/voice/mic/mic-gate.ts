import { createStore } from "../../core/store";
import type { MicCheckResult } from "./mic-check";

type MicFault = "unsupported" | "denied";

/** "silent" and the faults stand until the next `open` or `cancel`: the screen says why. */
export type MicGateStage = "idle" | "starting" | "listening" | "silent" | MicFault;

/** "declined": no consent. "hidden": the page was left, and nobody records behind people's backs. */
export type MicGateResult = "open" | "declined" | "hidden" | "silent" | MicFault;

export interface MicGateSteps {
  /** Asked first, for a take that is to be analysed. */
  consent?(): Promise<boolean>;
  /** "stream": the microphone has to be there. "voice": it has to hear somebody, once in a visit. */
  needs?: "stream" | "voice";
}

export interface MicGateServices {
  acquire(): Promise<MediaStream>;
  check(stream: MediaStream): Promise<MicCheckResult>;
  stopCheck(): void;
  onStage?(stage: MicGateStage): void;
}

/** One check holds for the whole visit, whatever trainers are opened. */
let hasHeardMic = false;

/** Between the press that begins a take and its recording; `useMicGate` ties it to a screen. */
export function createMicGate(services: () => MicGateServices) {
  const stage = createStore<MicGateStage>("idle");
  let needsRecheck = false;
  /** Moves with every start and every way out; what was waited for then is too late. */
  let turn = 0;

  const needsCheck = () => !hasHeardMic || needsRecheck;

  function enter(next: MicGateStage) {
    stage.set(next);
    services().onStage?.(next);
  }

  /** Null when it was cancelled or opened anew meanwhile. The caller starts the recorder on "open". */
  async function open(steps: MicGateSteps = {}): Promise<MicGateResult | null> {
    turn += 1;
    const ticket = turn;
    const isLate = () => ticket !== turn;
    enter("starting");
    const passed = await pass(steps, isLate);
    if (!passed || isLate()) return null;

    const result = document.hidden && passed !== "declined" ? "hidden" : passed;
    enter(result === "open" || result === "declined" || result === "hidden" ? "idle" : result);
    return result;
  }

  async function pass(
    { consent, needs }: MicGateSteps,
    isLate: () => boolean,
  ): Promise<MicGateResult | null> {
    if (consent && !(await consent())) return "declined";
    if (isLate()) return null;
    const listens = needs === "voice" && needsCheck();
    if (!listens && needs !== "stream") return "open";
    // A preparation may run out behind another app.
    if (document.hidden) return "hidden";

    let stream: MediaStream;
    try {
      stream = await services().acquire();
    } catch (reason) {
      return reason instanceof Error && reason.message === "UNSUPPORTED" ? "unsupported" : "denied";
    }
    if (isLate()) return null;
    if (!listens) return "open";

    enter("listening");
    const heard = await services().check(stream);
    if (heard === "cancelled") return null;
    if (heard === "silent") return "silent";
    hasHeardMic = true;
    needsRecheck = false;
    return "open";
  }

  function cancel() {
    turn += 1;
    services().stopCheck();
    enter("idle");
  }

  return {
    stage,
    open,
    cancel,
    /** Before a preparation: nobody should prepare for a speech that can't be heard. */
    needsCheck,
    /** The last take was hardly audible. */
    recheckNextTime() {
      needsRecheck = true;
    },
  };
}
