import { useEffect } from "react";
import { accountScopedKey } from "../../../core/session/scope";
import { clearTextCoachDraft, saveTextCoachDraft, type TextCoachDraft } from "../draft-store";
import { comesFromHistory } from "../props";
import { type CoachRun, hasWords } from "./run";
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
