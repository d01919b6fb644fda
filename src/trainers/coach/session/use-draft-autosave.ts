import { useEffect } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { onKeptSpeechDropped } from "../../../core/session/data-owner";
import { accountScopedKey } from "../../../core/session/scope";
import {
  clearTextCoachDraft,
  hasHeardDraft,
  saveTextCoachDraft,
  type TextCoachDraft,
} from "../draft-store";
import { comesFromHistory } from "../props";
import { REWRITE_DRAFTS, type RewriteDraft } from "../rewrite-draft";
import { type CoachRun, hasOwnRewrite, hasWords } from "./run";
import type { CoachSetup } from "./use-setup";

const DRAFT_FIELDS = [
  "stage",
  "source",
  "scenarioId",
  "inputMode",
  "context",
  "listener",
  "purpose",
  "answer",
  "saveToHistory",
] as const;

function draftOf(run: CoachRun): TextCoachDraft {
  const { scenarioId, inputMode, context, listener, purpose, answer } = run;
  const { saveToHistory, isTranscript } = run;
  return {
    ...{ scenarioId, inputMode, context, listener, purpose, draft: answer },
    ...{ saveToHistory, isTranscript },
  };
}

function rewriteDraftOf(run: CoachRun): RewriteDraft {
  const { scenarioId, inputMode, context, listener, purpose, answer } = run;
  const { rewrite, untouchedRewrite, words, firstSessionId, saveToHistory } = run;
  return {
    ...{ scenarioId, inputMode, context, listener, purpose, answer },
    ...{ rewrite, untouchedRewrite, words: [...words], firstSessionId, saveToHistory },
    ...(run.isSecondAttempt
      ? { analysis: run.firstAnalysis, source: "ai", sessionId: firstSessionId }
      : { analysis: run.analysis, source: run.source, sessionId: run.sessionId }),
  };
}

/**
 * Keeps the new version from its first edit until it was spoken, its author takes it back, or sends
 * another first answer. Once the history was cleared, what it holds of the analysis isn't stored again.
 */
export function useRewriteAutosave({ family: { trainer }, store }: CoachSetup): void {
  useEffect(() => {
    const account = accountScopedKey("");
    const draft = REWRITE_DRAFTS[trainer];
    let last = store.get();
    let isKept = hasOwnRewrite(last) && draft.isThere();
    let cleared: CoachAnalysis | null | undefined;
    const forget = () => {
      isKept = false;
      cleared = store.get().firstAnalysis;
    };
    const stopListening = onKeptSpeechDropped(forget);
    const stopKeeping = store.state.subscribe(() => {
      const [before, run] = [last, store.get()];
      last = run;
      if (account !== accountScopedKey("")) return;
      // Cleared on another page.
      if (isKept && !draft.isThere()) forget();
      const isEdited = before.rewrite !== run.rewrite || before.words !== run.words;
      const sendsAnother = run.isSending && !run.isSecondAttempt;
      if (run.stage === "done" || sendsAnother || (isEdited && !hasOwnRewrite(run))) {
        if (isKept) draft.save(null);
        isKept = false;
      } else if (isEdited && run.stage !== "draft" && cleared !== run.firstAnalysis) {
        isKept = draft.save(rewriteDraftOf(run));
      }
    });
    return () => {
      stopListening();
      stopKeeping();
    };
  }, [store, trainer]);
}

/** The coach hasn't analysed the answer: the device's own check stands in until the training is over. */
const isOwed = ({ stage, source }: CoachRun) =>
  stage === "draft" || (source === "local" && stage !== "done");

/**
 * Keeps the first answer on the device until it has its analysis. Merely opening the screen writes nothing:
 * it neither makes a draft younger, nor wipes that of another situation. A transcript that went with
 * the history isn't stored again.
 */
export function useDraftAutosave({ props, family: { trainer }, store }: CoachSetup): void {
  const isOff = comesFromHistory(props);
  useEffect(() => {
    if (isOff) return undefined;
    const account = accountScopedKey("");
    let last = store.get();
    let wasHeard = hasHeardDraft(trainer);
    let cleared: CoachAnalysis | null | undefined;
    return store.state.subscribe(() => {
      const [before, run] = [last, store.get()];
      last = run;
      const isUnchanged = DRAFT_FIELDS.every((field) => before[field] === run[field]);
      if (isUnchanged || run.origin || account !== accountScopedKey("")) return;
      if (!hasWords(before) && !hasWords(run)) return;
      if (wasHeard && !hasHeardDraft(trainer)) cleared = run.firstAnalysis;
      const isCleared = run.isTranscript && cleared === run.firstAnalysis;
      if (isOwed(run) && !isCleared) saveTextCoachDraft(trainer, draftOf(run));
      else clearTextCoachDraft(trainer);
      wasHeard = hasHeardDraft(trainer);
    });
  }, [isOff, store, trainer]);
}
