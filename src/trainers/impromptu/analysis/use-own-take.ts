import { useEffect, useEffectEvent, useState } from "react";
import { hapticNotify } from "../../../core/bridge/haptics";
import type { EnabledMarks } from "../../../voice/marks/resolve";
import { formatFromMime } from "../../../voice/mic/audio";
import {
  type AttemptRow,
  attemptSideMetrics,
  compareAttemptRows,
} from "../../../voice/second-attempt/compare";
import {
  clearPendingSecondAttempt,
  writePendingSecondAttempt,
} from "../../../voice/second-attempt/pending-second";
import { markAiResultSeen } from "../../framework/ai-result-seen";
import { addImpromptuSession } from "../impromptu-sessions";
import type { SpokenTake } from "../session/use-speech";
import type { TrainerTopic } from "../topics";
import { readImpromptuPending, writeImpromptuPending } from "./pending-take";
import { impromptuTakeOutcome } from "./rules";
import type { ImpromptuAiTake, SecondTakeFocus } from "./take";
import type { ImpromptuAnalysis } from "./use-impromptu-analysis";

interface OwnTakeOptions {
  accessToken: string;
  analysis: ImpromptuAnalysis;
  topic: TrainerTopic | null;
  marks: EnabledMarks;
}

/** What the device remembers of a take that was sent on an earlier visit. */
interface RestoredTake extends ImpromptuAiTake {
  clientSessionId: string;
  title: string;
}

/** Hands takes over to their analysis, and notes what other screens need of them. */
export function useOwnTake({ accessToken, analysis, topic, marks }: OwnTakeOptions) {
  const { status, clientSessionId, firstSessionId, failure, result } = analysis.state;
  const [take, setTake] = useState<ImpromptuAiTake | null>(null);
  const [restored, setRestored] = useState<RestoredTake | null>(null);

  function hand(
    { blob, format, features, durationSec }: SpokenTake,
    round: { id: string; focus: SecondTakeFocus | null; saveToHistory: boolean },
  ): boolean {
    const { firstSessionId = null, first = null } = round.focus ?? {};
    const outcome = impromptuTakeOutcome(durationSec, blob !== null);
    setTake({ outcome, firstSessionId, first });
    if (outcome === "too_short") analysis.dispatch({ type: "too_short" });
    if (outcome !== "send" || !blob || !topic) return false;

    writeImpromptuPending(accessToken, {
      clientSessionId: round.id,
      topicId: topic.id,
      topicTitle: topic.title,
      durationSec,
      firstSessionId,
      first,
      startedAt: Date.now(),
    });
    analysis.send({
      clientSessionId: round.id,
      blob,
      format: format ?? formatFromMime(blob.type) ?? "m4a",
      durationSec,
      features,
      topicTitle: topic.title,
      firstSessionId,
      saveToHistory: round.saveToHistory,
    });
    return true;
  }

  const restore = useEffectEvent((id: string) => {
    const pending = readImpromptuPending(accessToken);
    if (take || pending?.clientSessionId !== id) return;
    const { topicTitle: title, firstSessionId, first } = pending;
    setRestored({ clientSessionId: id, title, outcome: "recovered", firstSessionId, first });
  });
  useEffect(() => {
    if (clientSessionId) restore(clientSessionId);
  }, [clientSessionId]);

  const compared = take ?? restored;
  const metrics = result && attemptSideMetrics(result.analysis, result.transcript, marks);

  const noteResult = useEffectEvent((sessionId: string) => {
    addImpromptuSession(accessToken, sessionId);
    writeImpromptuPending(accessToken, null);
    markAiResultSeen(accessToken);
    hapticNotify("success");

    if (firstSessionId) {
      clearPendingSecondAttempt(accessToken, { firstSessionId, trainer: "trainer" });
    } else if (take && topic && metrics) {
      writePendingSecondAttempt(accessToken, {
        trainer: "trainer",
        topic: topic.title,
        topicId: topic.id,
        freeAnalysis: true,
        savedAt: Date.now(),
        firstSessionId: sessionId,
        first: metrics,
      });
    }
  });
  const readySessionId = status === "ready" ? result?.sessionId : undefined;
  useEffect(() => {
    if (readySessionId) noteResult(readySessionId);
  }, [readySessionId]);

  const closeCycle = useEffectEvent(() => {
    setTake((own) => own && { ...own, firstSessionId: null, first: null });
    setRestored(null);
    writeImpromptuPending(accessToken, null);
    clearPendingSecondAttempt(accessToken, { trainer: "trainer" });
  });
  useEffect(() => {
    if (failure === "cycle_closed") closeCycle();
  }, [failure]);

  const comparison: AttemptRow[] | null =
    metrics && compared?.first ? compareAttemptRows(compared.first, metrics) : null;
  return {
    take,
    hand,
    comparison,
    restoredTitle: restored?.clientSessionId === clientSessionId ? restored?.title : null,
    /** The take is off the screen. */
    forget() {
      setTake(null);
      setRestored(null);
    },
  };
}
