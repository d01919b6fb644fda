import { useEffect, useState } from "react";
import type { AnalysisWaitStage } from "../../voice/poll/coach-attempt";
import {
  analysisWaitStageStatuses,
  analysisWaitStepStatuses,
  WAIT_STEP_TIMES,
  type WaitStepStatus,
} from "../../voice/poll/wait-model";

type Statuses = readonly WaitStepStatus[];

const ORDER: Statuses = ["todo", "now", "done"];
const laterOf = (a: WaitStepStatus, b: WaitStepStatus = "todo") =>
  ORDER.indexOf(a) > ORDER.indexOf(b) ? a : b;

/** The steps of one take. They follow the server's stage, or the time without one, and never go back. */
export function useWaitStepStatuses(stage: AnalysisWaitStage | null, startedAt: number): Statuses {
  const elapsedMs = useElapsedAt(startedAt, stage === null ? WAIT_STEP_TIMES : []);
  const current =
    stage === null ? analysisWaitStepStatuses(elapsedMs) : analysisWaitStageStatuses(stage);

  const [reached, setReached] = useState<{ startedAt: number; statuses: Statuses }>({
    startedAt,
    statuses: current,
  });
  const statuses =
    reached.startedAt === startedAt
      ? current.map((status, index) => laterOf(status, reached.statuses[index]))
      : current;
  if (reached.startedAt !== startedAt || statuses.join() !== reached.statuses.join()) {
    setReached({ startedAt, statuses });
  }
  return statuses;
}

export const useElapsedAtLeast = (startedAt: number, ms: number) =>
  useElapsedAt(startedAt, [ms]) >= ms;

/** The milliseconds since then, read anew at each of the marks and not in between. */
function useElapsedAt(startedAt: number, marks: readonly number[]): number {
  const [now, setNow] = useState(Date.now);
  // The phone's clock may have been set back since it began.
  const elapsedMs = Math.max(0, now - startedAt);
  const next = marks.find((mark) => mark > elapsedMs);

  useEffect(() => {
    if (next === undefined) return undefined;
    const due = startedAt + next;
    // A timer may fire a moment early, which must not leave the mark ahead for good.
    const leftMs = Math.min(due - Date.now(), next - elapsedMs);
    const timer = setTimeout(() => setNow(Math.max(due, Date.now())), leftMs);
    return () => clearTimeout(timer);
  }, [startedAt, next, elapsedMs]);
  return elapsedMs;
}
