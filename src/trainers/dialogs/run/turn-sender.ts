import { nativeTextConsent } from "../../../api/coach/ai-consent";
import type { DialogRun, DialogTurnResult } from "../../../api/schemas/dialogs";
import { isAiConsentDeclined } from "../../../core/api/errors";
import { hapticImpact, hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { createStore } from "../../../core/store";
import { randomUuid } from "../../../core/util/random-uuid";
import {
  type DialogTurnRequest,
  fetchDialogRun,
  resumeDialogRun,
  sendDialogTurn,
} from "../dialogs-api";
import { applyTurn, nextLineKey, sendUntilAnswered } from "../model/conversation";
import { type DialogErrorKind, dialogsErrorKind } from "../model/failures";
import {
  applyHybridTurn,
  type DialogMemory,
  holdKey,
  takeHint,
  turnCounterOf,
} from "../model/memory";
import { voiceAnswerMetrics } from "../model/score";
import { keptReply } from "./kept-reply";
import type { VoiceTake } from "./use-voice-answer-recorder";

/** On its way, or ready to be sent once more under the same id. */
interface PendingTurn {
  turnId: string;
  /** How many answers the talk had before it. */
  turn: number;
  text: string;
  voice?: VoiceTake;
}

export interface TurnState {
  text: string;
  stage: "idle" | "sending" | "slow";
  error: DialogErrorKind | null;
  /** The person didn't allow their words to be sent to AI. */
  declined: boolean;
  /** The hint, or without the hybrid mode the prepared answers. */
  isHelpOpen: boolean;
  isResuming: boolean;
  /** The line that begins to play by itself. */
  autoplayKey: string | null;
  pending: PendingTurn | null;
}

/** What the screen has at the moment. */
export interface TurnHost {
  token: string;
  run: DialogRun;
  /** Only in the hybrid mode. */
  memory?: DialogMemory;
  onRun(run: DialogRun): void;
  onMemory(runId: string, memory: DialogMemory): void;
}

/** After these the same answer may be sent again. */
export const RESENDABLE: readonly DialogErrorKind[] = ["failed_retryable", "offline", "busy"];

/** Brings one answer after the other to the character, and the reply into the run. */
export function createTurnSender(host: () => TurnHost) {
  const store = createStore<TurnState>({
    text: "",
    stage: "idle",
    error: null,
    declined: false,
    isHelpOpen: false,
    isResuming: false,
    autoplayKey: null,
    pending: null,
  });
  const update = (change: Partial<TurnState>) => store.set({ ...store.get(), ...change });
  const call = <T>(work: (token: string) => Promise<T>) =>
    settleInSession(host().token, () => work(host().token));

  function keepTyped() {
    const { text, pending } = store.get();
    const wasSent = pending && !pending.voice && pending.text === text.trim();
    const sent = wasSent ? { turnId: pending.turnId, turn: pending.turn } : null;
    keptReply.keep({ runId: host().run.runId, text, sent });
  }

  /** When the talk opens. */
  function restore() {
    const kept = keptReply.load(host().run);
    if (!kept || store.get().text) return;
    const { text, sent } = kept;
    update({ text, pending: sent && { ...sent, text: text.trim() } });
  }

  /** The talk went on with an answer that was sent before its screen was left. */
  function follow() {
    const { pending, text, stage } = store.get();
    const isAnswered = pending && !pending.voice && pending.turn < host().run.turn;
    if (!isAnswered || stage === "sending") return;
    update({
      pending: null,
      stage: "idle",
      error: null,
      ...(pending.text === text.trim() && { text: "" }),
    });
  }

  /** What is sent now; null when there is nothing to send. */
  function turnToSend(voice: VoiceTake | undefined, isResend: boolean): PendingTurn | null {
    const { pending, text: typed } = store.get();
    const { turn } = host().run;
    if (voice) return { turnId: randomUuid(), turn, text: "", voice };
    if (isResend && pending?.voice) return pending;
    const text = typed.trim();
    if (!text) return null;
    return pending && !pending.voice && pending.text === text
      ? pending
      : { turnId: randomUuid(), turn, text };
  }

  async function send({ voice, isResend = false }: { voice?: VoiceTake; isResend?: boolean } = {}) {
    if (store.get().stage === "sending") return;
    const turn = turnToSend(voice, isResend);
    if (!turn) return;
    hapticImpact("light");
    update({ pending: turn, stage: "sending", error: null, declined: false });
    keepTyped();

    const { runId } = host().run;
    const body = requestOf(turn);
    const end = await call(() =>
      sendUntilAnswered({ send: () => sendDialogTurn(host().token, runId, body) }),
    );
    if (!end) update({ stage: "idle" });
    else if (end.stage === "failed") await fail(turn, end.error);
    else if (end.data === "slow") update({ stage: "slow" });
    else accept(turn, end.data);
  }

  function accept({ voice, turnId }: PendingTurn, result: DialogTurnResult) {
    const { run, memory, onMemory } = host();
    const { said, answer, status, hybrid, duplicate } = result;
    if (!voice) keptReply.forget(run.runId, turnId);
    update({
      pending: null,
      stage: "idle",
      isHelpOpen: false,
      ...(!voice && { text: "" }),
      ...(memory && { autoplayKey: replyKey(result) }),
    });
    if (status === "safety_stop") hapticNotify("warning");
    // It was sent before the screen was left, too, and the reply is there already.
    if (duplicate && answer && result.turn <= run.turn) return;
    if (!memory) return takeRun(applyTurn(run, result));

    const metrics =
      voice && answer && said !== null
        ? voiceAnswerMetrics({
            turnNumber: hybrid?.turnNumber ?? run.turn + 1,
            transcript: said,
            durationSec: voice.audioDurationSec,
            features: voice.features,
          })
        : null;
    const next = applyHybridTurn(run, result, memory, metrics);
    onMemory(run.runId, next.memory);
    takeRun(next.run);
  }

  function takeRun(run: DialogRun) {
    const isOver = run.status === "finished" || run.status === "abandoned";
    if (isOver) keptReply.forget(run.runId);
    host().onRun(run);
  }

  async function fail({ voice }: PendingTurn, failure: unknown) {
    if (isAiConsentDeclined(failure)) return update({ stage: "idle", declined: true });
    const error = dialogsErrorKind(failure);
    const isSpent = error === "retry_turn" || error === "conflict";
    const keepsTurn = !isSpent && (!voice || RESENDABLE.includes(error));
    update({ stage: "idle", error, ...(!keepsTurn && { pending: null }) });
    if (error === "closed") await readRun();
  }

  async function readRun() {
    const { run } = host();
    const end = await call((token) => fetchDialogRun(token, run.runId));
    if (end?.stage === "ready") takeRun(end.data);
  }

  /** After a stop for the person's safety. */
  async function resume() {
    if (store.get().isResuming) return;
    hapticSelection();
    update({ isResuming: true, pending: null });
    const { run } = host();
    const end = await call((token) => resumeDialogRun(token, run.runId));
    if (end?.stage === "ready") takeRun(end.data);
    else if (end) await readRun();
    update({ isResuming: false });
  }

  function toggleHelp() {
    const { run, memory, onMemory } = host();
    const { isHelpOpen } = store.get();
    hapticSelection();
    if (memory && !isHelpOpen) {
      const withHint = takeHint(memory, turnCounterOf(run, memory).turn);
      if (!withHint) return;
      if (withHint !== memory) onMemory(run.runId, withHint);
    }
    update({ isHelpOpen: !isHelpOpen });
  }

  return {
    get: store.get,
    subscribe: store.subscribe,
    type(text: string) {
      const { pending, error } = store.get();
      // A spoken answer can be sent again only from beside its error.
      update({ text, error: pending?.voice ? error : null });
      keepTyped();
    },
    restore,
    follow,
    send,
    resume,
    toggleHelp,
  };
}

/** What the character says to it. */
function replyKey(result: DialogTurnResult): string | null {
  if (result.status === "safety_stop") return null;
  return result.answer ? nextLineKey(result) : holdKey(result.hybrid?.turnNumber ?? 0);
}

export type TurnSender = ReturnType<typeof createTurnSender>;

function requestOf({ turnId, text, voice }: PendingTurn): DialogTurnRequest {
  if (!voice) return { turnId, text, ...nativeTextConsent() };
  const { audioBase64, audioFormat, audioDurationSec } = voice;
  return { turnId, audioBase64, audioFormat, audioDurationSec, consentVersion: "voice-ai-v1" };
}
