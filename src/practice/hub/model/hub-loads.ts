/*
 * Loads the quotas, the week's progress, the history and the first-minute offer through separate
 * hooks, so a slow or failed part leaves the others standing. The first three share one source of
 * reload reasons: a press on retry, a change of connectivity, or news. Their outcomes also feed
 * the shared network state, which is how the tab learns that it is offline. Data already held
 * stays in place when a later load fails, and only the status changes.
 */
import { useCallback, useEffect, useMemo, useState } from "react";
import { listCoachSessions } from "../../../api/coach/coach";
import {
  getFirstMinuteEligibility,
  getPracticeProgress,
  isFirstMinuteOffered,
} from "../../../api/practice/practice";
import type { CoachHistoryItem } from "../../../api/schemas/coach-analysis";
import { getTrainerRounds, type TrainerRoundRecord } from "../../../api/trainers/rounds";
import { getQuotas, type UsageCounters } from "../../../api/trainers/usage";
import { useNews } from "../../../core/news";
import { useGuestMode } from "../../../core/session/use-guest-mode";
import { useLoad } from "../../../core/session/use-load";
import { QUOTA_LOAD_TIMEOUT_MS } from "../../../trainers/framework/quota";
import { readImpromptuSessions } from "../../../trainers/impromptu/impromptu-sessions";
import {
  publishProgressSnapshot,
  readProgressSnapshot,
  subscribeProgressSnapshot,
} from "../../../ui/state/practice/progress-snapshots";
import type { LoadStatus } from "../../history/history-rows";
import { mergeHubSessions } from "../../history/hub-sessions";
import {
  markNetworkOk,
  reportNetworkOutcome,
  useConnectivityTick,
} from "../../loading/network-state";
import {
  BLOCK_DEADLINE_MS,
  BlockDeadlineError,
  withBlockDeadline,
} from "../../loading/slow-blocks";
import type { QuotaLoadState } from "../../tiles/tile-states";

/*
 * What the practice tab loads, each part by itself. All show what is known already, and keep what they
 * show while they load anew; only a retry that somebody asked for is seen loading.
 */

const HUB_HISTORY_LIMIT = 50;

/** `reason` changes whenever there is one to load anew. */
function useReloads(token: string, onRetry: (status: "loading") => void) {
  const [retries, setRetries] = useState(0);
  const connectivity = useConnectivityTick();
  const news = useNews();
  const retry = useCallback(() => {
    onRetry("loading");
    // Counting up changes the reason even when nothing else did, so a second press after a failure
    // asks again.
    setRetries((count) => count + 1);
  }, [onRetry]);
  return {
    reason: `${token} ${retries} ${connectivity} ${news}`,
    // What was heard a minute ago says nothing about the network now.
    force: retries > 0 || connectivity > 0,
    retry,
  };
}

export function useHubQuotas(token: string, initialQuotas: UsageCounters | null) {
  const [quotas, setQuotas] = useState(initialQuotas);
  const [wait, setWait] = useState<"loading" | "failed">("loading");
  const { reason, force, retry } = useReloads(token, setWait);

  // Quotas that the parent receives after the first render still get in, and replace those loaded
  // here.
  useEffect(() => {
    if (initialQuotas) setQuotas(initialQuotas);
  }, [initialQuotas]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each load has its own deadline
  useEffect(() => {
    // Once quotas are known no timer runs, so a reload can't turn them into a failure. Without
    // them each new reason starts the wait afresh, and the cleanup stops the previous timer from
    // failing the new attempt.
    if (quotas) return undefined;
    setWait("loading");
    const timer = setTimeout(() => setWait("failed"), QUOTA_LOAD_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [reason, quotas]);

  useLoad(
    token,
    reason,
    () => getQuotas(token, { force }),
    (end) => {
      if (end.stage === "failed") {
        reportNetworkOutcome(end.error);
        setWait("failed");
        return;
      }
      markNetworkOk();
      setQuotas(end.data);
    },
  );

  // Known quotas outweigh the wait, so an answer that comes after the timer has run out still
  // makes the tiles ready.
  const quotaLoadState: QuotaLoadState = quotas ? "ready" : wait;
  return { quotas, state: quotaLoadState, retry };
}

export function useHubWeekProgress(token: string) {
  // A snapshot for this token makes the block ready from the first render, and the load then
  // refreshes it.
  const [progress, setProgress] = useState(() => readProgressSnapshot(token) ?? null);
  const [status, setStatus] = useState<LoadStatus>(progress ? "ready" : "loading");
  const { reason, force, retry } = useReloads(token, setStatus);

  // Snapshots of other tokens are ignored, or one account could show another's week.
  useEffect(
    () => subscribeProgressSnapshot((of, heard) => of === token && setProgress(heard)),
    [token],
  );

  useLoad(
    token,
    reason,
    () => getPracticeProgress(token, { force }),
    (end) => {
      if (end.stage === "failed") {
        // Progress is left as it was, so "error" can stand beside data that is still shown.
        reportNetworkOutcome(end.error);
        setStatus("error");
        return;
      }
      markNetworkOk();
      // Publishing lets other subscribers to the snapshot show the same numbers as this block.
      publishProgressSnapshot(token, end.data);
      setProgress(end.data);
      setStatus("ready");
    },
  );
  return { progress, status, retry };
}

export function useHubHistory(token: string, initialItems?: readonly CoachHistoryItem[]) {
  const [status, setStatus] = useState<LoadStatus>("loading");
  const [loadedItems, setItems] = useState<readonly CoachHistoryItem[] | null>(null);
  const [rounds, setRounds] = useState<readonly TrainerRoundRecord[]>([]);
  const { reason, retry } = useReloads(token, setStatus);
  const isGuest = useGuestMode();

  // Also used for an answer that comes after its deadline, where it turns "error" back into
  // "ready".
  function takeSessions({ items }: { items: readonly CoachHistoryItem[] }) {
    setItems(items);
    setStatus("ready");
  }

  useLoad(
    token,
    // Guests are refused. That is asked once, since after a press it would ask them to sign in.
    isGuest ? token : reason,
    (isAwaited) => {
      // A value that misses the deadline is still taken when it arrives, unless this load is no
      // longer the awaited one.
      const inTime = <T>(work: Promise<T>, takeLate: (value: T) => void) =>
        withBlockDeadline(work, BLOCK_DEADLINE_MS, (value) => isAwaited() && takeLate(value));
      return Promise.allSettled([
        inTime(listCoachSessions(token, { limit: HUB_HISTORY_LIMIT }), takeSessions),
        // Strictly: an empty list in place of a failure would look like a network that works.
        inTime(getTrainerRounds(token, HUB_HISTORY_LIMIT, { strict: true }), setRounds),
      ]);
    },
    (end) => {
      if (end.stage === "failed") return;
      // The two lists are settled separately. If sessions fail and rounds succeed, the network
      // counts as working, the rounds are shown and the status is "error". If only the rounds
      // fail, the status stays "ready" and the earlier rounds remain.
      const [sessions, others] = end.data;
      if (sessions.status === "fulfilled" || others.status === "fulfilled") markNetworkOk();
      // By the rounds: the coach's client reports a lost connection as a time-out of the service.
      else if (!(others.reason instanceof BlockDeadlineError)) reportNetworkOutcome(others.reason);
      if (sessions.status === "fulfilled") takeSessions(sessions.value);
      else setStatus("error");
      if (others.status === "fulfilled") setRounds(others.value);
    },
  );

  // Null means that nothing is known yet. An empty initial list counts as unknown, while an empty
  // loaded list is a real answer and replaces the initial one.
  const items = loadedItems ?? (initialItems?.length ? initialItems : null);
  const sessions = useMemo(
    () => items && mergeHubSessions(items, token, new Set(readImpromptuSessions(token))),
    [items, token],
  );
  return { status, sessions, rounds, retry };
}

/** Where «Записать минуту» leads. */
export function useMinuteRoute(token: string, enabled: boolean): "first_minute" | "diagnosis" {
  const [isEligible, setEligible] = useState(false);
  const news = useNews();
  useLoad(
    token,
    enabled ? `${token} ${news}` : null,
    () => getFirstMinuteEligibility(token),
    (end) => end.stage === "ready" && setEligible(isFirstMinuteOffered(end.data)),
  );
  // Eligibility found earlier stays in state, so `enabled` is checked again here. Until an answer
  // comes, or if it fails, the route is the diagnosis.
  return enabled && isEligible ? "first_minute" : "diagnosis";
}
