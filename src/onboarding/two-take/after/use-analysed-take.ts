/*
 * Keeps analysed takes in memory for the page and fetches one by session id when it isn't there.
 * The hook reads the map during render, and its effect fills the gap.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { fetchCoachSessionById } from "../../../api/coach/coach";
import { settleInSession } from "../../../core/session/hold-session";
import { onAccountChange } from "../../../core/store";
import type { FirstTakeResult } from "../../first-take/first-take";

/** By session id. It outlasts the screens, which go while the answers are edited. */
const T10_TAKE_CACHE = new Map<string, FirstTakeResult>();
// Keeps one account from seeing the takes of another.
onAccountChange(() => T10_TAKE_CACHE.clear());

export function rememberT10Take(take: FirstTakeResult): void {
  T10_TAKE_CACHE.set(take.sessionId, take);
}

/** The analysis of a session, from this page or else from the server. */
export function useAnalysedTake(token: string, sessionId: string | null, onMissing: () => void) {
  // The value is never read: setting it causes the render that picks up the new entry in the map.
  const [, setFetched] = useState<string | null>(null);
  const miss = useEffectEvent(onMissing);

  useEffect(() => {
    if (!sessionId || T10_TAKE_CACHE.has(sessionId)) return undefined;
    // Turned off when the session changes or the screen goes, so a late reply neither fills the
    // map nor calls `onMissing`.
    let isWanted = true;
    void settleInSession(token, () => fetchCoachSessionById(token, sessionId)).then((end) => {
      if (!end || !isWanted) return;
      const session = end.stage === "ready" ? end.data.session : null;
      if (!session?.analysis) return miss();
      const { analysis, transcript } = session;
      rememberT10Take({ sessionId, analysis, transcript: transcript ?? "" });
      setFetched(sessionId);
    });
    return () => {
      isWanted = false;
    };
  }, [token, sessionId]);

  return sessionId ? T10_TAKE_CACHE.get(sessionId) : undefined;
}
