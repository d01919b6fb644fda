import { findImproveOption } from "../../onboarding/shared/answers";
import { carryGuestProgress } from "../../onboarding/shared/guest-progress";
import {
  loadV9FirstRunState,
  saveV9FirstRunState,
  type V9FirstRunStage,
} from "../../onboarding/shared/v9-state";
import { writeQuizTrainerChoice } from "../../ui/state/home/quiz-trainer-choice";

/** Where the run goes on after a sign-in. Before its result there is nothing to carry over. */
const GOES_ON_AT: { [Stage in V9FirstRunStage]?: V9FirstRunStage } = {
  result: "role",
  push_ask: "role",
  role: "role",
  path: "path",
  reminders: "reminders",
};

/** For whoever is signed in now: a guest whose account has no first run of its own goes on where they were. */
export function carryFirstRunProgress(fromAccountId: string, toAccountId: string): void {
  if (fromAccountId === toAccountId) return;
  const progress = loadV9FirstRunState(fromAccountId);
  const stage = progress && GOES_ON_AT[progress.stage];
  if (!stage || loadV9FirstRunState(toAccountId)) return;
  saveV9FirstRunState(toAccountId, { ...progress, stage });
  carryGuestProgress(fromAccountId, toAccountId);
  const chosen = findImproveOption(progress.improve);
  if (chosen) writeQuizTrainerChoice(chosen.trainer);
}

/** Whether somebody has spoken in their first run. */
export const hasFirstRunSession = (accountId: string) =>
  Boolean(loadV9FirstRunState(accountId)?.sessionId);
