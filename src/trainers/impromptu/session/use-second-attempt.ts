/*
 * Prepares another attempt at the topic just spoken on and remembers what the screen may show from
 * the attempt before. recordAgain either puts up a choice of texts or goes on to
 * startSecondAttempt, which fills the keeps and passes a focus to repeatWith. The focus is not set
 * here at that moment: the caller does so through setFocus once the repeat really begins. Moving
 * to a different topic drops focus and keeps together.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useLiveState } from "../../../core/live-reducer";
import { track } from "../../../core/telemetry/queue";
import { useImpromptuRetryV2 } from "../../../ui/switches/switches";
import { useSecondAttemptCoach } from "../../../ui/switches/trainer-looks";
import { coachFocusAdvice } from "../../../voice/feedback/focus";
import type { EnabledMarks } from "../../../voice/marks/resolve";
import { attemptSideMetrics } from "../../../voice/second-attempt/compare";
import { clearPendingSecondAttempt } from "../../../voice/second-attempt/pending-second";
import { type StepHint, stepHints } from "../../../voice/second-attempt/step-hints";
import { IMPROMPTU_STEPS } from "../../../voice/speaking/round-steps";
import { readAttemptMetrics } from "../analysis/pending-take";
import type { ImpromptuResult } from "../analysis/state";
import type { ImpromptuAiTake, SecondTakeFocus } from "../analysis/take";
import { type FirstTakeForRetry, type KeptText, type RetryTexts, retryTexts } from "../retry/kept";
import type { TrainerTopic } from "../topics";
import type { TrainerScreenProps } from "./session";

/** What a second attempt keeps from the first one. */
export interface RetryKeeps {
  text: KeptText | null;
  /** Null: the screen for second attempts has nothing to show. */
  firstTake: FirstTakeForRetry | null;
  advice: string | null;
  stepHints: readonly StepHint[] | null;
}

const NOTHING_KEPT: RetryKeeps = { text: null, firstTake: null, advice: null, stepHints: null };
/** A repeat of the topic that begins a training anew. */
const NO_FIRST: SecondTakeFocus = { firstSessionId: null, first: null };

interface SecondAttemptOptions {
  accessToken: string;
  initialFocus: NonNullable<TrainerScreenProps["initialFocus"]> | null;
  topic: TrainerTopic | null;
  take: ImpromptuAiTake | null;
  result: ImpromptuResult | null;
  marks: EnabledMarks;
  repeatWith: (focus: SecondTakeFocus) => void;
}

/** The same topic once more, beside the first attempt. */
export function useSecondAttempt(options: SecondAttemptOptions) {
  const { accessToken, initialFocus, topic, take, result, marks, repeatWith } = options;
  const [focus, liveFocus] = useLiveState<SecondTakeFocus | null>(
    () => initialFocus && { ...initialFocus, first: readAttemptMetrics(initialFocus.first) },
  );
  const [keeps, setKeeps] = useState(NOTHING_KEPT);
  const [retryChoice, setRetryChoice] = useState<RetryTexts | null>(null);
  const hasScreen = useImpromptuRetryV2();
  const hasCoach = useSecondAttemptCoach();

  function startSecondAttempt(text: KeptText | null) {
    setRetryChoice(null);
    if (!result) return;
    const { analysis, transcript, sessionId } = result;
    track("second_attempt_start", { trainer: "impromptu" });
    // A take that already names a first session was itself the second attempt, so this one opens a
    // new pair: only the chosen text stays, without advice, hints or a first take to compare with.
    if (take?.firstSessionId) {
      setKeeps({ ...NOTHING_KEPT, text });
      return repeatWith(NO_FIRST);
    }
    setKeeps({
      text,
      firstTake: hasScreen ? result : null,
      advice: coachFocusAdvice(analysis),
      stepHints: hasCoach ? stepHints("impromptu", analysis, IMPROMPTU_STEPS, transcript) : null,
    });
    const first = attemptSideMetrics(analysis, transcript, marks);
    repeatWith({ firstSessionId: sessionId, first });
  }

  function recordAgain() {
    if (!result) return;
    // After a second attempt there is no choice of texts. Otherwise the sheet opens only when both
    // texts exist; with one of them, or none, the attempt starts at once with what there is,
    // possibly null.
    const texts = take?.firstSessionId ? { said: null, example: null } : retryTexts(result);
    if (texts.said && texts.example) setRetryChoice(texts);
    else startSecondAttempt(texts.said ?? texts.example);
  }

  const focusTopicId = useRef(topic?.id);
  // An effect event, so it reads the current token without making the effect run again when the
  // token changes. Without a focus it leaves the stored attempt alone.
  const dropFocus = useEffectEvent(() => {
    if (!liveFocus.get()) return;
    liveFocus.set(null);
    setKeeps(NOTHING_KEPT);
    clearPendingSecondAttempt(accessToken, { trainer: "trainer" });
  });
  const topicId = topic?.id;
  // A missing topic leaves the ref as it was. So A, none, A keeps the focus, while A, none, B
  // drops it, and the first topic to arrive drops nothing.
  useEffect(() => {
    if (!topicId) return;
    if (focusTopicId.current && focusTopicId.current !== topicId) dropFocus();
    focusTopicId.current = topicId;
  }, [topicId]);

  return {
    focus,
    setFocus: liveFocus.set,
    focusNow: liveFocus.get,
    keeps,
    retryChoice,
    cancelRetryChoice: () => setRetryChoice(null),
    recordAgain,
    startSecondAttempt,
  };
}
