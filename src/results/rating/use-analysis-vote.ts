/*
 * Sends a yes-or-no vote on an analysis at once, and lets a "no" be explained in a second request.
 * `answer` shows the choice as `sending` until the reply makes it `settled`; `explain` sends the
 * vote again as false, with details. Both pass the reply through `settle`, which fills the
 * page-wide map and tracks only the first settled vote of a mounted hook.
 */
import { useRef, useState } from "react";
import { type AnalysisRatingDetails, rateCoachAnalysis } from "../../api/coach/coach";
import type { AnalysisRatingVote } from "../../api/schemas/coach-session";
import { hapticSelection } from "../../core/bridge/haptics";
import { holdSession } from "../../core/session/hold-session";
import { onAccountChange } from "../../core/store";
import { track } from "../../core/telemetry/queue";

type SendAnalysisVote = (
  accessToken: string,
  sessionId: string,
  helpful: boolean,
  details?: AnalysisRatingDetails,
) => Promise<AnalysisRatingVote>;

export interface VotedAnalysis {
  accessToken: string;
  sessionId: string;
  trainer: string;
  send?: SendAnalysisVote;
}

/** The last vote on each analysis, so that a card that comes again doesn't ask again. */
const votes = new Map<string, boolean>();
onAccountChange(() => votes.clear());

/**
 * A remembered "no" comes back as false, because `??` replaces only a missing value; null means
 * that no vote is remembered.
 */
export const rememberedVote = (sessionId: string) => votes.get(sessionId) ?? null;

interface Vote {
  settled: boolean | null;
  /** Shown already, though the server doesn't know it yet. */
  sending: boolean | null;
  /** Said no in this place, and may say why. */
  isAskedWhy: boolean;
  reasons: "none" | "sending" | "sent";
  failed: boolean;
}

export function useAnalysisVote(
  { accessToken, sessionId, trainer, send = rateCoachAnalysis }: VotedAnalysis,
  before: boolean | null,
) {
  // `before` only seeds the first render. A later change of it, or of `sessionId`, doesn't reset
  // this state.
  const [vote, setVote] = useState<Vote>({
    settled: before,
    sending: null,
    isAskedWhy: false,
    reasons: "none",
    failed: false,
  });
  // Merges into the current state, so a late reply doesn't bring back fields from the render in
  // which its request began.
  const change = (changes: Partial<Vote>) => setVote((current) => ({ ...current, ...changes }));
  const lastVote = useRef(0);
  const hasSentReasons = useRef(false);
  const isTracked = useRef(false);

  function settle(helpful: boolean) {
    votes.set(sessionId, helpful);
    if (!isTracked.current) {
      track("analysis_rated", { answer: helpful ? "helpful" : "not_helpful", trainer });
    }
    isTracked.current = true;
    return { settled: helpful, sending: null };
  }

  async function answer(helpful: boolean) {
    hapticSelection();
    lastVote.current += 1;
    const number = lastVote.current;
    change({ sending: helpful, isAskedWhy: !helpful, failed: false });
    const sameSession = holdSession(accessToken);
    try {
      const kept = sameSession(await send(accessToken, sessionId, helpful));
      // Only the newest press may settle: after yes (1) and no (2), the reply to 1 finds 2 in
      // `lastVote` and is dropped.
      if (number === lastVote.current) change(settle(kept.helpful));
    } catch (error) {
      if (sameSession.isOver(error) || number !== lastVote.current) return;
      // The reasons carry the vote as well: they say how it went.
      if (!hasSentReasons.current) change({ sending: null, failed: true });
    }
  }

  async function explain(details: AnalysisRatingDetails) {
    // Set before the request, so a plain vote that fails while the reasons are on their way shows
    // no failure.
    hasSentReasons.current = true;
    change({ reasons: "sending", failed: false });
    const sameSession = holdSession(accessToken);
    try {
      const kept = sameSession(await send(accessToken, sessionId, false, details));
      change({ ...settle(kept.helpful), reasons: "sent" });
    } catch (error) {
      if (!sameSession.isOver(error)) change({ reasons: "none", failed: true });
    }
  }

  return { ...vote, answer, explain, forgetFailure: () => change({ failed: false }) };
}
