/*
 * Loads coach sessions and trainer rounds side by side and merges them into one practice history.
 * Each half keeps its own answer, so one that is slow or fails does not take the other's rows
 * away.
 */
import { useMemo, useReducer, useState } from "react";
import { listCoachSessions } from "../../api/coach/coach";
import { getTrainerRounds } from "../../api/trainers/rounds";
import { useNews } from "../../core/news";
import { useLoad } from "../../core/session/use-load";
import { type LoadStatus, mergePracticeHistory } from "../../practice/history/history-rows";
import { mergeHubSessions } from "../../practice/history/hub-sessions";
import { BLOCK_DEADLINE_MS, withBlockDeadline } from "../../practice/loading/slow-blocks";
import { readImpromptuSessions } from "../../trainers/impromptu/impromptu-sessions";

const LIMIT = 50;

/**
 * One half of the history. An answer after the deadline still counts, though it stays `missed`. After
 * news the former list stays until the next has come.
 */
function useHalf<Item>(token: string, request: string, load: () => Promise<Item[]>) {
  const [heard, setHeard] = useState<{ request: string; items?: Item[]; missed: boolean }>();
  // News changes the loading key but not `request`, so the rows stay during that reload. A new
  // attempt or token changes `request` and drops them at once.
  const known = heard?.request === request ? heard : undefined;
  useLoad(
    token,
    `${request} ${useNews()}`,
    (isAwaited) =>
      withBlockDeadline(load(), BLOCK_DEADLINE_MS, (items) => {
        if (isAwaited()) setHeard({ request, items, missed: !known?.items });
      }),
    (end) => {
      // A failed reload leaves known items alone; only a half without any is marked missed.
      if (end.stage === "ready") setHeard({ request, items: end.data, missed: false });
      else if (!known?.items) setHeard({ request, missed: true });
    },
  );
  return known;
}

export function usePracticeHistory(token: string) {
  const [attempt, reload] = useReducer((count: number) => count + 1, 0);
  const request = `${token} ${attempt}`;
  const sessions = useHalf(token, request, async () => {
    const { items } = await listCoachSessions(token, { limit: LIMIT });
    return mergeHubSessions(items, token, new Set(readImpromptuSessions(token)));
  });
  const rounds = useHalf(token, request, () => getTrainerRounds(token, LIMIT, { strict: true }));
  const rows = useMemo(
    () => mergePracticeHistory(sessions?.items ?? [], rounds?.items ?? []),
    [sessions, rounds],
  );

  let status: LoadStatus = "loading";
  // Waits for both halves to be heard, then one with items is enough. An empty list counts too:
  // failed sessions and `[]` rounds give "ready".
  if (sessions && rounds) status = sessions.items || rounds.items ? "ready" : "error";
  // Also true while loading, as items are still absent.
  const isPartial = sessions?.missed !== rounds?.missed || !sessions?.items || !rounds?.items;
  return { rows, status, isPartial, reload };
}
