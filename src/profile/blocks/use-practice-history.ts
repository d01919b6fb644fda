import { useMemo, useReducer, useState } from "react";
import { listCoachSessions } from "../../api/coach/coach";
import { getTrainerRounds } from "../../api/trainers/rounds";
import { useLoad } from "../../core/session/use-load";
import { type LoadStatus, mergePracticeHistory } from "../../practice/history/history-rows";
import { mergeHubSessions } from "../../practice/history/hub-sessions";
import { BLOCK_DEADLINE_MS, withBlockDeadline } from "../../practice/loading/slow-blocks";
import { readImpromptuSessions } from "../../trainers/impromptu/impromptu-sessions";

const LIMIT = 50;

/** One half of the history. An answer after the deadline still counts, though it stays `missed`. */
function useHalf<Item>(token: string, reason: string, load: () => Promise<Item[]>) {
  const [heard, setHeard] = useState<{ reason: string; items?: Item[]; missed: boolean }>();
  useLoad(
    token,
    reason,
    (isAwaited) =>
      withBlockDeadline(load(), BLOCK_DEADLINE_MS, (items) => {
        if (isAwaited()) setHeard({ reason, items, missed: true });
      }),
    (end) =>
      setHeard(
        end.stage === "ready"
          ? { reason, items: end.data, missed: false }
          : { reason, missed: true },
      ),
  );
  return heard?.reason === reason ? heard : undefined;
}

export function usePracticeHistory(token: string) {
  const [attempt, reload] = useReducer((count: number) => count + 1, 0);
  const reason = `${token} ${attempt}`;
  const sessions = useHalf(token, reason, async () => {
    const { items } = await listCoachSessions(token, { limit: LIMIT });
    return mergeHubSessions(items, token, new Set(readImpromptuSessions(token)));
  });
  const rounds = useHalf(token, reason, () => getTrainerRounds(token, LIMIT, { strict: true }));
  const rows = useMemo(
    () => mergePracticeHistory(sessions?.items ?? [], rounds?.items ?? []),
    [sessions, rounds],
  );

  let status: LoadStatus = "loading";
  if (sessions && rounds) status = sessions.items || rounds.items ? "ready" : "error";
  const isPartial = sessions?.missed !== rounds?.missed || !sessions?.items || !rounds?.items;
  return { rows, status, isPartial, reload };
}
