import { useEffect, useMemo, useRef, useState } from "react";
import { fetchCoachSessionByClient, fetchCoachSessionById } from "../../api/coach/coach";
import { tokenSubject } from "../../core/token-subject";
import { errorStatusOf } from "../../core/util/error-fields";
import { onReturn } from "../../core/util/on-return";
import { isTakeQueued } from "../offline/offline-take-list";
import {
  type AttemptMonitor,
  type AttemptMonitorConfig,
  createAttemptMonitor,
} from "./attempt-monitor";
import {
  type AttemptMonitorState,
  type CoachAttempt,
  EMPTY_ATTEMPT_STATE,
  readCoachAttempt,
  writeCoachAttempt,
} from "./coach-attempt";
import { clearQueuedCoachSession, readQueuedCoachSession } from "./queued-session";

type Outcomes = Pick<AttemptMonitorConfig, "onReady" | "onFailed" | "onUnavailable" | "onMissing">;

export interface CoachAttemptPollOptions extends Outcomes {
  accessToken: string;
  scenarioId: string;
  /** Whether a take of an earlier visit is found again; true unless said otherwise. */
  restore?: boolean;
}

export interface CoachAttemptPoll extends AttemptMonitorState, Omit<AttemptMonitor, "dispose"> {
  /** Neither the coach nor this device is known to have the take: promise no analysis of it. */
  isUnseen: boolean;
}

/** Takes of versions that only noted the session. */
const LEGACY = "legacy:";
/** One whose start is unknown has waited long enough for the screen to say so. */
const LEGACY_WAIT_MS = 120_000;

/** Follows the takes of one screen, also one that was sent before a reload. */
export function useCoachAttemptPoll({
  accessToken,
  scenarioId,
  restore = true,
  ...outcomes
}: CoachAttemptPollOptions): CoachAttemptPoll {
  const [state, setState] = useState(EMPTY_ATTEMPT_STATE);
  const latest = useRef({ accessToken, outcomes });
  latest.current = { accessToken, outcomes };

  // A renewed token is still the same person: a take on its way is not followed anew for it.
  const account = tokenSubject(accessToken) ?? accessToken;
  const mayBeMissing = outcomes.onMissing !== undefined;

  // biome-ignore lint/correctness/useExhaustiveDependencies: one monitor for each account
  const monitor = useMemo(
    () =>
      createAttemptMonitor({
        fetch: (attempt) => readAttemptSession(latest.current.accessToken, attempt),
        save(attempt) {
          writeCoachAttempt(latest.current.accessToken, attempt, scenarioId);
          if (!attempt) clearQueuedCoachSession(scenarioId);
        },
        onChange: setState,
        onReady: (...take) => latest.current.outcomes.onReady(...take),
        onFailed: (...take) => latest.current.outcomes.onFailed(...take),
        onUnavailable: () => latest.current.outcomes.onUnavailable(),
        onMissing: mayBeMissing
          ? (attempt) => latest.current.outcomes.onMissing?.(attempt)
          : undefined,
      }),
    [account, scenarioId, mayBeMissing],
  );

  useEffect(() => {
    const attempt = restore ? findAttempt(latest.current.accessToken, scenarioId) : null;
    if (attempt) monitor.begin(attempt, { recovered: true });
    else setState(EMPTY_ATTEMPT_STATE);

    const stopWatching = onReturn(() => monitor.check());
    return () => {
      stopWatching();
      monitor.dispose();
    };
  }, [monitor, scenarioId, restore]);

  const { attempt } = state;
  const isUnseen =
    attempt !== null &&
    !attempt.sessionId &&
    !isTakeQueued(tokenSubject(accessToken), attempt.clientSessionId);
  return { ...state, ...monitor, isUnseen };
}

async function readAttemptSession(token: string, { clientSessionId, sessionId }: CoachAttempt) {
  if (clientSessionId.startsWith(LEGACY) && sessionId) {
    return fetchCoachSessionById(token, sessionId);
  }
  try {
    return await fetchCoachSessionByClient(token, clientSessionId);
  } catch (error) {
    // A recording that still lies on this device is not lost: it is yet to be sent.
    const isYetToCome =
      errorStatusOf(error) === 404 && isTakeQueued(tokenSubject(token), clientSessionId);
    if (!isYetToCome) throw error;
    return { session: null };
  }
}

function findAttempt(token: string, scenarioId: string): CoachAttempt | null {
  const attempt = readCoachAttempt(token, scenarioId);
  const queued = attempt ? null : readQueuedCoachSession(scenarioId);
  if (!queued) return attempt;
  const { kind, id } = queued;
  return {
    ...(kind === "client"
      ? { clientSessionId: id }
      : { clientSessionId: LEGACY + id, sessionId: id }),
    scenarioId,
    startedAt: queued.startedAt || Date.now() - LEGACY_WAIT_MS,
    mode: "voice",
  };
}
