/*
 * Keeps the weekly progress in step with a snapshot shared between screens. A finished load
 * publishes its data there, and the subscription carries it back into this state, so the load
 * itself never sets progress. A failed load changes only the status, which leaves earlier progress
 * available beside an error.
 */
import { useEffect, useReducer, useState } from "react";
import { getPracticeProgress } from "../../api/practice/practice";
import { useNews } from "../../core/news";
import { useLoad } from "../../core/session/use-load";
import type { LoadStatus } from "../../practice/history/history-rows";
import {
  publishProgressSnapshot,
  readProgressSnapshot,
  subscribeProgressSnapshot,
} from "../../ui/state/practice/progress-snapshots";

export type WeekProgress = ReturnType<typeof usePracticeProgress>;

/** The week and the streak, as this or any other screen last heard of them. */
export function usePracticeProgress(token: string, refreshNonce = 0) {
  // Starts from the shared snapshot if there is one, so a screen opened later needn't begin empty.
  const [progress, setProgress] = useState(() => readProgressSnapshot(token) ?? null);
  const [attempt, retry] = useReducer((count: number) => count + 1, 0);
  const [last, setLast] = useState<{ attempt: number; status: LoadStatus }>({
    attempt,
    status: progress ? "ready" : "loading",
  });

  useEffect(
    () =>
      subscribeProgressSnapshot((of, heard) => {
        // Snapshots of other accounts come through the same channel and are skipped.
        if (of === token) setProgress(heard);
      }),
    [token],
  );
  // A retry, a new nonce or news each change the key. The force flag is set from the first retry
  // or nonce above 0 on; news alone doesn't set it.
  useLoad(
    token,
    `${token} ${attempt} ${refreshNonce} ${useNews()}`,
    () => getPracticeProgress(token, { force: attempt > 0 || refreshNonce > 0 }),
    (end) => {
      if (end.stage === "ready") publishProgressSnapshot(token, end.data);
      setLast({ attempt, status: end.stage === "ready" ? "ready" : "error" });
    },
  );

  // After a retry the attempt no longer matches the recorded one, so the status is loading at
  // once. News and nonce changes leave attempt alone, and the last status stands during the
  // reload.
  const status: LoadStatus = last.attempt === attempt ? last.status : "loading";
  return { progress, status, retry };
}
