/*
 * Asks for coach sessions, with a limit of 50, and keeps them beside a loading status. One load
 * follows the token, refreshNonce and retries and can end in an error; the other follows comeBack
 * and changes the state only when it succeeds.
 */
import { useReducer, useState } from "react";
import { listCoachSessions } from "../../../api/coach/coach";
import type { CoachHistoryItem } from "../../../api/schemas/coach-analysis";
import { useLoad } from "../../../core/session/use-load";
import { useWhenOnline } from "../../../core/util/use-when-online";
import type { LoadStatus } from "../../../practice/history/history-rows";
import { BLOCK_DEADLINE_MS, withBlockDeadline } from "../../../practice/loading/slow-blocks";

const SKILL_SESSIONS_LIMIT = 50;

/** The analyses behind the radar. An answer after the deadline takes the error's place. */
export function useSkillSessions(token: string, refreshNonce: number, comeBack: string | null) {
  const [sessions, setSessions] = useState<CoachHistoryItem[]>([]);
  const [status, setStatus] = useState<LoadStatus>("loading");
  const [attempt, countAttempt] = useReducer((count: number) => count + 1, 0);

  const load = () => listCoachSessions(token, { limit: SKILL_SESSIONS_LIMIT });
  // Shared by both loads and by the late answer, so the sessions and "ready" are set together,
  // even after an error.
  function take({ items }: { items: CoachHistoryItem[] }) {
    setSessions(items);
    setStatus("ready");
  }
  useLoad(
    token,
    `${token} ${refreshNonce} ${attempt}`,
    (isAwaited) => {
      // Only an error goes back to loading, so a refresh leaves sessions that are already shown in
      // place.
      if (status === "error") setStatus("loading");
      return withBlockDeadline(load(), BLOCK_DEADLINE_MS, (late) => isAwaited() && take(late));
    },
    (end) => (end.stage === "ready" ? take(end.data) : setStatus("error")),
  );
  useWhenOnline(status === "error", countAttempt);
  // A failure here is ignored, so the earlier sessions and status stay.
  useLoad(token, comeBack, load, (end) => end.stage === "ready" && take(end.data));

  return { sessions, status, retry: countAttempt };
}
