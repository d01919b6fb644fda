import { useEffect, useEffectEvent } from "react";
import { accountScopedKey } from "../../../core/session/scope";
import { clearTextCoachDraft, saveTextCoachDraft, type TextCoachDraft } from "../draft-store";
import { comesFromHistory } from "../props";
import { REWRITE_DRAFTS, type RewriteDraft } from "../rewrite-draft";
import { type CoachRun, hasOwnRewrite, hasWords } from "./run";
import type { CoachSetup } from "./use-setup";

const DRAFT_FIELDS = [
  "stage",
  "scenarioId",
  "inputMode",
  "context",
  "listener",
  "purpose",
  "answer",
] as const;

function draftOf(run: CoachRun): TextCoachDraft {
  const { scenarioId, inputMode, context, listener, purpose, answer } = run;
  return { scenarioId, inputMode, context, listener, purpose, draft: answer };
}

function rewriteDraftOf(run: CoachRun, situationId: string | null): RewriteDraft {
  const { scenarioId, inputMode, context, listener, purpose, answer } = run;
  const { rewrite, untouchedRewrite, words, firstSessionId } = run;
  return {
    ...{ scenarioId, situationId, inputMode, context, listener, purpose, answer },
    ...{ rewrite, untouchedRewrite, words: [...words], firstSessionId },
    ...(run.isSecondAttempt
      ? { analysis: run.firstAnalysis, source: "ai", sessionId: firstSessionId }
      : { analysis: run.analysis, source: run.source, sessionId: run.sessionId }),
  };
}

/** Keeps the new version from its first edit until it was spoken, or its training is given up. */
export function useRewriteAutosave({ family: { trainer }, store, picks }: CoachSetup): void {
  const situationId = useEffectEvent(() =>
    picks.choice?.kind === "self" ? picks.choice.situation.id : null,
  );
  useEffect(() => {
    const account = accountScopedKey("");
    const draft = REWRITE_DRAFTS[trainer];
    let last = store.get();
    let isKept = hasOwnRewrite(last);
    return store.state.subscribe(() => {
      const [before, run] = [last, store.get()];
      last = run;
      if (account !== accountScopedKey("")) return;
      const isEdited = before.rewrite !== run.rewrite || before.words !== run.words;
      if (hasOwnRewrite(run) && isEdited && run.stage !== "draft") {
        draft.save(rewriteDraftOf(run, situationId()));
        isKept = true;
      } else if (isKept && (run.stage === "done" || (isEdited && !hasOwnRewrite(run)))) {
        draft.save(null);
        isKept = false;
      }
    });
  }, [store, trainer]);
}

/**
 * Keeps the first answer on the device while it is written. Merely opening the screen writes nothing:
 * it neither makes a draft younger, nor wipes that of another situation.
 */
export function useDraftAutosave({ props, family: { trainer }, store }: CoachSetup): void {
  const isOff = comesFromHistory(props);
  useEffect(() => {
    if (isOff) return undefined;
    const account = accountScopedKey("");
    let last = store.get();
    return store.state.subscribe(() => {
      const [before, run] = [last, store.get()];
      last = run;
      const isUnchanged = DRAFT_FIELDS.every((field) => before[field] === run[field]);
      if (isUnchanged || run.origin || account !== accountScopedKey("")) return;
      if (!hasWords(before) && !hasWords(run)) return;
      if (run.stage === "draft") saveTextCoachDraft(trainer, draftOf(run));
      else clearTextCoachDraft(trainer);
    });
  }, [isOff, store, trainer]);
}
