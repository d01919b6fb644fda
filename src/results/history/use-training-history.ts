/*
 * Loads a trainer's history list, or one session with its linked take, and keeps asking while
 * something in it is still being analysed. The effect starts a follower whose `look` fetches a
 * view, stores it and answers "pending", "failed" or "settled", which tells the follower how
 * things stand. State is kept together with the subject it belongs to, so a render for another
 * trainer or session doesn't show what the last one left behind.
 */
import { useEffect, useState } from "react";
import { getCoachTrainingHistory, listCoachTrainingHistory } from "../../api/late";
import { asRecord, listOf } from "../../api/readers";
import { ApiRequestError } from "../../core/api/errors";
import { type HeldSession, settleInSession } from "../../core/session/hold-session";
import { followWhilePending } from "./follow-while-pending";
import { isUnderWay } from "./training-cycles";
import { readTrainingSession, type TrainingHistorySession } from "./training-session";

export type HistoryTrainer = "diagnosis" | "persuasion";

export type HistoryView =
  | { kind: "list"; sessions: TrainingHistorySession[] }
  | {
      kind: "session";
      session: TrainingHistorySession;
      /** The other take of the same training. */
      linked: TrainingHistorySession | null;
      hasLostLinked: boolean;
    };

interface HistoryState {
  /** Null until something has come. */
  view: HistoryView | null;
  /** "unavailable": it is not there for this person. "retry": no answer; what is shown stays. */
  failure: "unavailable" | "retry" | null;
  isLoading: boolean;
  /** Something is still being analysed, but nobody asks for it any more. */
  isPaused: boolean;
}

const UNTOUCHED: HistoryState = { view: null, failure: null, isLoading: true, isPaused: false };

/** The list of a trainer, or one session of it, followed until all of it is analysed. */
export function useTrainingHistory(
  accessToken: string,
  trainer: HistoryTrainer,
  sessionId: string | null,
) {
  // The token is no part of the subject: a new one restarts the effect but leaves the view on
  // screen.
  const subject = `${trainer} ${sessionId ?? "list"}`;
  const [refreshes, setRefreshes] = useState(0);
  const [kept, setKept] = useState({ subject, state: UNTOUCHED });

  // biome-ignore lint/correctness/useExhaustiveDependencies: a refresh starts over
  useEffect(() => {
    // Merges into the latest state. If that belongs to another subject, it starts from
    // `UNTOUCHED`, so an old view can't slip in under the new subject.
    function change(changes: Partial<HistoryState>) {
      setKept((last) => {
        const state = last.subject === subject ? last.state : UNTOUCHED;
        return { subject, state: { ...state, ...changes } };
      });
    }
    let isShown = true;
    // The view isn't reset here, so a refresh keeps what is shown until the new answer comes.
    change({ failure: null, isLoading: true, isPaused: false });

    const stop = followWhilePending({
      onPause: (isPaused) => change({ isPaused }),
      async look() {
        const answer = await settleInSession(accessToken, (sameSession) =>
          sessionId
            ? loadSession(accessToken, sessionId, sameSession)
            : loadList(accessToken, trainer),
        );
        // After the cleanup nothing may be written: a late `change` would put the old subject back
        // into `kept` and drop the state of the new one.
        if (!answer || !isShown) return "settled";
        if (answer.stage === "failed") {
          // An error without a status counts as 0 and so becomes "retry". Only 403 and 404 end the
          // following.
          const isGone = [403, 404].includes((answer.error as ApiRequestError | null)?.status ?? 0);
          change({ failure: isGone ? "unavailable" : "retry", isLoading: false });
          return isGone ? "settled" : "failed";
        }
        const { view, isPending } = answer.data;
        change({ view, failure: null, isLoading: false });
        return isPending ? "pending" : "settled";
      },
    });
    return () => {
      isShown = false;
      stop();
    };
  }, [accessToken, trainer, sessionId, subject, refreshes]);

  // When the subject changes, this render comes before the effect has run, and `kept` still holds
  // the old subject.
  const state = kept.subject === subject ? kept.state : UNTOUCHED;
  return [state, () => setRefreshes((count) => count + 1)] as const;
}

interface Loaded {
  view: HistoryView;
  isPending: boolean;
}

const MOST_SESSIONS = 100;

async function loadList(token: string, trainer: HistoryTrainer): Promise<Loaded> {
  const answer = asRecord(await listCoachTrainingHistory(token, trainer, MOST_SESSIONS));
  const sessions = listOf(answer.items, readTrainingSession);
  return { view: { kind: "list", sessions }, isPending: sessions.some(isUnderWay) };
}

async function loadSession(
  token: string,
  sessionId: string,
  sameSession: HeldSession,
): Promise<Loaded> {
  const session = sameSession(await fetchSession(token, sessionId));
  const view = { kind: "session" as const, session, linked: null, hasLostLinked: false };
  // Judged by the linked sessions as this one lists them. It holds when there is no partner or the
  // partner can't be loaded.
  const isPending = [session, ...session.linkedSessions].some(isUnderWay);
  const partner = linkedTo(session);
  if (!partner) return { view, isPending };
  try {
    const linked = sameSession(await fetchSession(token, partner.id));
    return { view: { ...view, linked }, isPending: isUnderWay(session) || isUnderWay(linked) };
  } catch (error) {
    // An error that `sameSession` calls over goes up to the caller. Any other costs only the
    // partner, and the session itself is still shown.
    if (sameSession.isOver(error)) throw error;
    return { view: { ...view, hasLostLinked: true }, isPending };
  }
}

async function fetchSession(token: string, id: string): Promise<TrainingHistorySession> {
  const answer = asRecord(await getCoachTrainingHistory(token, id));
  const session = readTrainingSession(answer.session);
  // An unreadable session fails here too, as its id is undefined. For the main session the 404
  // ends as "unavailable", for the partner as `hasLostLinked`.
  if (session?.id !== id) throw new ApiRequestError(404, "Another session came");
  return session;
}

/**
 * The link is stored on the second take only: from there it is followed by `firstSessionId`, and
 * from the first take by looking for the one that names it.
 */
function linkedTo({ id, training, linkedSessions }: TrainingHistorySession) {
  return linkedSessions.find((other) =>
    training?.role === "second"
      ? other.id === training.firstSessionId
      : other.training?.firstSessionId === id,
  );
}
