import { useEffect, useEffectEvent } from "react";
import { getCoachSession } from "../../../api/coach/coach";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { CoachSession } from "../../../api/schemas/coach-session";
import { type HeldSession, holdSession } from "../../../core/session/hold-session";
import { onReturn } from "../../../core/util/on-return";
import {
  clearQueuedCoachSession,
  readQueuedCoachSession,
  sameQueuedReference,
  writeQueuedCoachSession,
} from "../../../voice/poll/queued-session";

/* A minute that the coach has taken and not analysed yet: a game can't wait for it for ever. */

const FIRST_WAIT_MS = 4_000;
const WAIT_GROWTH_MS = 2_000;
const LONGEST_WAIT_MS = 8_000;
const DEADLINE_MS = 120_000;

interface QueuedTakeEnds {
  /** Without a transcript where the history is off. */
  onReady: (analysis: CoachAnalysis, transcript: string | null) => void;
  onFailed: () => void;
  /** Two minutes are over. The stored reference stays, and is the caller's to remove. */
  onDeferred: () => void;
}

interface QueuedTake extends QueuedTakeEnds {
  accessToken: string;
  scenarioId: string;
}

/**
 * Asks for the scenario's stored session until it is done or its time is over, and then calls one of
 * the ends. Returns the way to stop. It also ends when the account or the reference goes.
 */
export function followQueuedTake({
  accessToken,
  scenarioId,
  onReady,
  onFailed,
  onDeferred,
}: QueuedTake): () => void {
  const stored = readQueuedCoachSession(scenarioId);
  if (!stored) return () => {};
  let sameSession: HeldSession;
  try {
    sameSession = holdSession(accessToken);
  } catch {
    return () => {}; // the reference is another account's by now
  }
  const isTimed = stored.startedAt > 0 && stored.startedAt <= Date.now();
  if (!isTimed) clearQueuedCoachSession(scenarioId); // a start in the future would be kept
  const reference = isTimed ? stored : writeQueuedCoachSession(scenarioId, stored);
  const endsAt = reference.startedAt + DEADLINE_MS;

  let hasEnded = false;
  let isAsking = false;
  let waitMs = FIRST_WAIT_MS;
  let nextLook: ReturnType<typeof setTimeout> | undefined;

  const isCurrent = () =>
    !hasEnded &&
    !sameSession.isOver() &&
    sameQueuedReference(readQueuedCoachSession(scenarioId), reference);

  async function look() {
    if (isAsking || !isCurrent()) return;
    clearTimeout(nextLook);
    isAsking = true;
    // A read that fails says nothing of the take: only the time ends the wait.
    const answer = await getCoachSession(accessToken, reference, scenarioId).catch(() => null);
    isAsking = false;
    if (!isCurrent()) return;

    const session = answer?.session;
    if (session && session.status !== "queued" && session.status !== "running") {
      settle(session);
      return;
    }
    const leftMs = endsAt - Date.now();
    if (leftMs <= 0) {
      defer();
      return;
    }
    nextLook = setTimeout(look, Math.min(waitMs, leftMs));
    waitMs = Math.min(LONGEST_WAIT_MS, waitMs + WAIT_GROWTH_MS);
  }

  function settle({ status, analysis, transcript }: CoachSession) {
    stop();
    clearQueuedCoachSession(scenarioId);
    if (status === "succeeded" && analysis) onReady(analysis, transcript);
    else onFailed();
  }

  function defer() {
    if (!isCurrent()) return;
    stop();
    onDeferred();
  }

  function lookAgain() {
    waitMs = FIRST_WAIT_MS;
    void look();
  }

  function stop() {
    hasEnded = true;
    clearTimeout(nextLook);
    clearTimeout(deadline);
    forgetPage();
  }

  const leftMs = endsAt - Date.now();
  // One that is late already is looked at once.
  const deadline = leftMs > 0 ? setTimeout(defer, leftMs) : undefined;
  const forgetPage = onReturn(lookAgain);
  void look();
  return stop;
}

/** Follows the scenario's queued take for as long as it is enabled. */
export function useQueuedTakeRecovery({
  accessToken,
  scenarioId,
  enabled,
  ...ends
}: QueuedTake & { enabled: boolean }): void {
  const onReady = useEffectEvent(ends.onReady);
  const onFailed = useEffectEvent(ends.onFailed);
  const onDeferred = useEffectEvent(ends.onDeferred);
  useEffect(
    () =>
      enabled
        ? followQueuedTake({ accessToken, scenarioId, onReady, onFailed, onDeferred })
        : undefined,
    [enabled, accessToken, scenarioId],
  );
}
