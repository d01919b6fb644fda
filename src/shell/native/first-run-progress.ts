import { loadV9FirstRunState, saveV9FirstRunState } from "../../onboarding/shared/v9-state";

/** A guest who signs in to an account that has no first run of its own goes on where they were. */
export function carryFirstRunProgress(fromAccountId: string, toAccountId: string): void {
  if (fromAccountId === toAccountId) return;
  const progress = loadV9FirstRunState(fromAccountId);
  const hasResult = progress?.stage === "result" || progress?.stage === "role";
  if (!progress || !hasResult || loadV9FirstRunState(toAccountId)) return;
  saveV9FirstRunState(toAccountId, { ...progress, stage: "role" });
}

/** Whether somebody has spoken in their first run. */
export const hasFirstRunSession = (accountId: string) =>
  Boolean(loadV9FirstRunState(accountId)?.sessionId);
