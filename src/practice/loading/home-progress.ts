/*
 * Gathers the progress, the first minute's eligibility, the weakest criterion and last week's
 * report into one object for home. useHomeProgress makes a key out of the refresh nonce, its own
 * retries and the news; when the key changes, the inner hooks load again, and a null key keeps
 * them from loading. All but the report start from a copy in storage and renew it when an answer
 * comes. The progress also passes through a snapshot shared with other listeners, and its load
 * alone tells the shared network state how it went.
 */
import { useCallback, useEffect, useState } from "react";
import * as v from "valibot";
import { readShape } from "../../api/endpoint";
import {
  getFirstMinuteEligibility,
  getPracticeProgress,
  isFirstMinuteOffered,
} from "../../api/practice/practice";
import { asRecord } from "../../api/readers";
import { type PracticeProgress, practiceProgressSchema } from "../../api/schemas/progress";
import { type WeeklyReport, weeklyReportSchema } from "../../api/schemas/weekly-report";
import { getMeJson } from "../../api/trainers/rounds";
import { isApiError, isNetworkFailure } from "../../core/api/errors";
import { DAY_MS } from "../../core/app-day";
import { useNews } from "../../core/news";
import { useLoad } from "../../core/session/use-load";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";
import {
  publishProgressSnapshot,
  readProgressSnapshot,
  subscribeProgressSnapshot,
} from "../../ui/state/practice/progress-snapshots";
import {
  loadWeakestCriterion,
  readWeakestCriterion,
  type WeakestCriterion,
} from "../history/weakest-criterion";
import { loadOrTakeAhead, peekAhead } from "./home-ahead";
import {
  isFeatureDisabledError,
  markNetworkOk,
  reportNetworkOutcome,
  useConnectivityTick,
  useNetworkFailed,
} from "./network-state";

/*
 * What home needs to know before it can recommend something. Each part loads by itself and says when
 * it has settled; what was known last time is there at once, also without a network.
 */

export interface HomeProgressWishes {
  accessToken: string;
  /** Off for a guest who is asked to sign in first: nothing is loaded. */
  enabled: boolean;
  /** Whether the first minute's analysis can be offered at all. */
  firstMinuteAi: boolean;
  wantsWeakest: boolean;
  /** Raised to have everything loaded again. */
  refreshNonce: number;
}

export interface HomeProgress {
  progress: PracticeProgress | null;
  /**
   * True once there is progress to show or a load has ended, even badly. Stays false while
   * `enabled` is off.
   */
  progressSettled: boolean;
  /** When the copy was kept that is shown for want of a network; else null. */
  progressSavedAt: number | null;
  /** The server didn't give it, though it could be asked. */
  progressFailed: boolean;
  firstMinuteEligible: boolean;
  /**
   * Also true when the first minute isn't asked for, so that home doesn't wait for an answer that
   * won't come.
   */
  firstMinuteSettled: boolean;
  weakest: WeakestCriterion | null;
  weakestSettled: boolean;
  /** The report of last week; null when nobody practised. */
  weeklyReport: WeeklyReport | null;
  networkFailed: boolean;
  retry: () => void;
}

const COPY_VALID_MS = 7 * DAY_MS;
const PROGRESS_KEY = "sanvel.home.progress.v1";
const WEAKEST_KEY = "sanvel.home.weakest.v1";
const FIRST_MINUTE_KEY = "sanvel.home.firstMinute.v1";

/** A list of past analyses that takes longer doesn't hold home back. */
const WEAKEST_WAIT_MS = 2500;

interface Copy {
  savedAt: number;
  value: unknown;
}

/**
 * Gives null for a copy without a numeric date or older than seven days. The value itself isn't
 * checked here: each caller has to do that before using it.
 */
function readCopy(key: string, token: string): Copy | null {
  const { savedAt, value } = readStoredJson(subjectKey(key, token), asRecord);
  const isValid = typeof savedAt === "number" && Date.now() - savedAt <= COPY_VALID_MS;
  return isValid ? { savedAt, value } : null;
}

/**
 * Returns what it wrote, so that a caller can put the same date and value into its state without
 * reading the storage again.
 */
function keepCopy<Value>(key: string, token: string, value: Value) {
  const copy = { savedAt: Date.now(), value };
  writeStoredJson(subjectKey(key, token), copy);
  return copy;
}

export function useHomeProgress(wishes: HomeProgressWishes): HomeProgress {
  const [attempt, setAttempt] = useState(0);
  const retry = useCallback(() => setAttempt((count) => count + 1), []);
  // The spaces keep the counters apart: nonce 1 with attempt 11 must not read like nonce 11 with
  // attempt 1. `attempt` never goes back, so after one retry the later progress loads of this
  // mount are forced too, while news alone doesn't force.
  const round = `${wishes.refreshNonce} ${attempt} ${useNews()}`;
  return {
    ...useProgress(wishes, round, wishes.refreshNonce > 0 || attempt > 0),
    ...useFirstMinute(wishes, round),
    ...useWeakest(wishes, round),
    weeklyReport: useWeeklyReport(wishes, round),
    networkFailed: useNetworkFailed(),
    retry,
  };
}

function useProgress(
  { accessToken: token, enabled }: HomeProgressWishes,
  round: string,
  force: boolean,
) {
  const [copy, setCopy] = useState(() => readProgressCopy(token));
  const [heard, setHeard] = useState(() => readProgressSnapshot(token));
  const [isAnswered, setAnswered] = useState(false);
  /** Why the progress on the screen is older than it could be. */
  const [trouble, setTrouble] = useState<unknown>(null);

  // Whoever hears of the progress tells it here, this hook's own load included.
  useEffect(
    () =>
      subscribeProgressSnapshot((of, progress) => {
        // Snapshots of other tokens come through the same subscription and must not be shown here.
        if (of !== token) return;
        setHeard(progress);
        setTrouble(null);
      }),
    [token],
  );

  const connectivity = useConnectivityTick();
  useLoad(
    token,
    enabled ? `${round} ${connectivity}` : null,
    // What was heard a minute ago says nothing about the network now.
    () => getPracticeProgress(token, { force: force || connectivity > 0 }),
    (end) => {
      // Set on failure as well, or home would wait for ever when there is neither a copy nor an
      // answer.
      setAnswered(true);
      if (end.stage === "failed") {
        reportNetworkOutcome(end.error);
        setTrouble(end.error);
        return;
      }
      markNetworkOk();
      // Publishing comes back through the subscription above, which sets `heard` and clears
      // `trouble`; that is why neither is set here.
      publishProgressSnapshot(token, end.data);
      // Renews the date too: if the network goes later, `progressSavedAt` names this answer and
      // not the copy found at the start.
      setCopy(keepCopy(PROGRESS_KEY, token, end.data));
    },
  );

  const isOffline = isNetworkFailure(trouble);
  // What was heard in this session goes before the copy from storage.
  const progress = (enabled && (heard ?? copy?.value)) || null;
  // With a copy two days old and no network, `progressSavedAt` is its date and `progressFailed` is
  // false. When the server answers 400, the date is null and `progressFailed` is true. A
  // switched-off feature gives neither.
  return {
    progress,
    progressSettled: enabled && (progress !== null || isAnswered),
    progressSavedAt: (isOffline && copy?.savedAt) || null,
    progressFailed: enabled && trouble !== null && !isOffline && !isFeatureDisabledError(trouble),
  };
}

function readProgressCopy(token: string) {
  const copy = readCopy(PROGRESS_KEY, token);
  // Storage may hold a shape that the schema no longer accepts. No copy at all fails the parse as
  // well, and both end as null.
  const progress = v.safeParse(practiceProgressSchema, copy?.value);
  return copy && progress.success ? { savedAt: copy.savedAt, value: progress.output } : null;
}

function useFirstMinute(
  { accessToken: token, enabled, firstMinuteAi }: HomeProgressWishes,
  round: string,
) {
  const isAsked = enabled && firstMinuteAi;
  // Three states: true, false, and undefined for not known yet, which alone keeps the first minute
  // unsettled. A kept copy goes before the answer asked for ahead, also when it says false.
  const [isEligible, setEligible] = useState(() => {
    const copy = readCopy(FIRST_MINUTE_KEY, token);
    if (copy) return copy.value === true;
    const ahead = peekAhead(getFirstMinuteEligibility, token);
    return ahead && isFirstMinuteOffered(ahead);
  });
  useLoad(
    token,
    isAsked ? round : null,
    () => loadOrTakeAhead(getFirstMinuteEligibility, token),
    (end) => {
      const isOffered = end.stage === "ready" && isFirstMinuteOffered(end.data);
      // Only a real answer is kept. Without a network a known answer stands and an unknown one
      // becomes false, so that home can settle; any other failure withdraws the offer.
      if (end.stage === "ready") keepCopy(FIRST_MINUTE_KEY, token, isOffered);
      else if (isNetworkFailure(end.error)) return setEligible((known) => known ?? false);
      setEligible(isOffered);
    },
  );
  return {
    firstMinuteEligible: isAsked && isEligible === true,
    firstMinuteSettled: enabled && (!isAsked || isEligible !== undefined),
  };
}

function useWeakest(
  { accessToken: token, enabled, wantsWeakest }: HomeProgressWishes,
  round: string,
) {
  const isAsked = enabled && wantsWeakest;
  // Undefined means that nothing is known. Null is an answer too, that there is no weakest
  // criterion, and settles this part at once.
  const [known] = useState(() => {
    const copy = readCopy(WEAKEST_KEY, token);
    return copy ? readWeakestCriterion(copy.value) : peekAhead(loadWeakestCriterion, token);
  });
  const [weakest, setWeakest] = useState(known ?? null);
  const [isSettled, setSettled] = useState(known !== undefined);

  useEffect(() => {
    if (!isAsked) return undefined;
    // Only ends the wait. The load goes on, and an answer after the 2500 ms still replaces what is
    // shown.
    const timer = setTimeout(() => setSettled(true), WEAKEST_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isAsked]);

  useLoad(
    token,
    isAsked ? round : null,
    () => loadOrTakeAhead(loadWeakestCriterion, token),
    (end) => {
      setSettled(true);
      // A failed load leaves the last known criterion on the screen and in storage.
      if (end.stage === "failed") return;
      setWeakest(end.data);
      keepCopy(WEAKEST_KEY, token, end.data);
    },
  );
  return { weakest, weakestSettled: enabled && (!isAsked || isSettled) };
}

/**
 * Has no copy and no settled flag: until the report comes it is null, just as when there is none,
 * and a failed reload leaves the earlier one in place.
 */
function useWeeklyReport({ accessToken: token, enabled }: HomeProgressWishes, round: string) {
  const [report, setReport] = useState<WeeklyReport | null>(null);
  useLoad(
    token,
    enabled ? round : null,
    () => getLastWeeklyReport(token),
    (end) => end.stage === "ready" && setReport(end.data),
  );
  return enabled ? report : null;
}

export async function getLastWeeklyReport(token: string): Promise<WeeklyReport | null> {
  try {
    const answer = await getMeJson(token, "/v1/me/weekly-report?week=last");
    return readShape(weeklyReportSchema, answer, "Weekly report shape mismatch");
  } catch (error) {
    // The server's 404 means that there is no report, which is an ordinary result. Other errors go
    // on, so that useLoad ends as failed.
    if (isApiError(error, { status: 404 })) return null;
    throw error;
  }
}
