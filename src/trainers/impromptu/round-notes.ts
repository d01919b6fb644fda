import { useCallback, useEffect, useEffectEvent, useRef } from "react";
import { patchTrainerRoundRating, reportTrainerRound } from "../../api/trainers/rounds";
import { useLiveState } from "../../core/live-reducer";
import { holdSession } from "../../core/session/hold-session";
import { clamp } from "../../core/util/clamp";
import { type MotivationRitual, resolveMotivationRitual } from "../../ui/motivation-ritual";
import type { ImpromptuPhase, ImpromptuSessionState } from "./session/state";

/** How somebody found their own speech. */
export const REFLECTIONS = ["Да", "Частично", "Пока сложно"] as const;
export type Reflection = (typeof REFLECTIONS)[number];

/** What belongs to a round until the next one. */
export interface RoundNotes {
  reflection: Reflection | null;
  reflect(answer: Reflection): void;
  /** Stars from 1 to 5; 0 while there are none. */
  selfRating: number;
  rate(stars: number): void;
  milestone: MotivationRitual | null;
}

export interface PrepMeter {
  startedAt: number | null;
  seconds: number;
}

const LONGEST_PREP_SEC = 3600;
const NO_PREP: PrepMeter = { startedAt: null, seconds: 0 };

/** Counts from the first thought to the first word, the wait for the microphone included. */
export function measurePrep(meter: PrepMeter, phase: ImpromptuPhase, now: number): PrepMeter {
  const { startedAt } = meter;
  switch (phase) {
    case "prep":
    case "research":
      return { ...meter, startedAt: startedAt ?? now };
    case "speak": {
      if (startedAt === null) return meter;
      const seconds = Math.floor((now - startedAt) / 1000);
      return { startedAt: null, seconds: clamp(seconds, 0, LONGEST_PREP_SEC) };
    }
    case "idle":
    case "spinning":
    case "drawn":
      return NO_PREP;
    default:
      return meter;
  }
}

/** Gives the seconds that the round's speaker took to prepare. */
function usePrepSecondsMeter(phase: ImpromptuPhase): () => number {
  const meter = useRef(NO_PREP);
  useEffect(() => {
    meter.current = measurePrep(meter.current, phase, Date.now());
  }, [phase]);
  return useCallback(() => meter.current.seconds, []);
}

const NOTHING_NOTED = { reflection: null, selfRating: 0, milestone: null };
type Noted = Pick<RoundNotes, "reflection" | "selfRating" | "milestone">;

/** Tells the server of every round that has ended, once, and then how its speaker found it. */
export function useRoundNotes({
  accessToken,
  state,
  roundId,
  onFirstValue,
}: {
  accessToken: string;
  state: ImpromptuSessionState;
  /** Each round has its own. */
  roundId: string;
  onFirstValue?: () => void;
}): RoundNotes {
  const { phase, topic } = state;
  const prepSeconds = usePrepSecondsMeter(phase);
  const [notes, liveNotes] = useLiveState<Record<string, Noted>>(() => ({}));
  const reportedId = useRef<string>(null);
  /** Rounds that the server knows, so that it can take their rating. */
  const known = useRef(new Set<string>());

  function note(id: string, change: Partial<Noted>) {
    const all = liveNotes.get();
    liveNotes.set({ ...all, [id]: { ...NOTHING_NOTED, ...all[id], ...change } });
  }

  const report = useEffectEvent(async (topicId: string) => {
    const sameSession = holdSession(accessToken);
    const { speakElapsed: speakElapsedSec, prefs } = state;
    const answer = await reportTrainerRound(accessToken, {
      topicId,
      mode: prefs.mode,
      speakElapsedSec,
      clientRoundId: roundId,
      prepSec: prepSeconds(),
    });
    if (!answer || sameSession.isOver()) return;

    known.current.add(roundId);
    const selfRating = liveNotes.get()[roundId]?.selfRating;
    if (selfRating)
      void patchTrainerRoundRating(accessToken, { clientRoundId: roundId, selfRating });
    if (!answer.created) return;
    onFirstValue?.();
    const { totalRounds } = answer;
    note(roundId, {
      milestone: resolveMotivationRitual({ type: "trainer_rounds", totalRounds, speakElapsedSec }),
    });
  });
  const topicId = topic?.id;
  useEffect(() => {
    if (phase !== "done" || !topicId || reportedId.current === roundId) return;
    reportedId.current = roundId;
    void report(topicId);
  }, [phase, topicId, roundId]);

  return {
    ...(notes[roundId] ?? NOTHING_NOTED),
    reflect: (reflection) => note(roundId, { reflection }),
    rate(selfRating) {
      note(roundId, { selfRating });
      if (!known.current.has(roundId)) return;
      void patchTrainerRoundRating(accessToken, { clientRoundId: roundId, selfRating });
    },
  };
}
