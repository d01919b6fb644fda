/*
 * Decides once whether a result opens with a moment, then lets a timeline move it through its
 * phases. One effect notes the score in the account's record; the other runs the timeline, whose
 * phases drive both the veil and the `reveal` given to the pieces of the result. The view is
 * tracked when the timeline reports "done".
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { motionAllowed } from "../../core/device/motion";
import { track } from "../../core/telemetry/queue";
import { useMomentAnalysisReady } from "../../ui/switches/switches";
import { shownScore } from "../../voice/feedback/criteria";
import { AnalysisReadyVeil } from "./AnalysisReadyVeil";
import { momentKindFor, noteMoment, readMomentRecord } from "./record";
import type { MomentPhase, MomentReveal } from "./reveal";
import { MOMENT_TIMES, runMomentTimeline } from "./timeline";

interface AnalysisReadyMoment {
  /** For the pieces of the result; null when there is no moment. */
  reveal: MomentReveal | null;
  /** To be drawn above the page. */
  veil: ReactNode;
  /** Tells what somebody did with a result that opened this way. */
  onAction: (action: string) => void;
}

/** Opens a fresh analysis with a lit bulb. Without a score there is no moment. */
export function useAnalysisReadyMoment(
  momentScore: number | null | undefined,
): AnalysisReadyMoment {
  const isOn = useMomentAnalysisReady();
  // The record must be read before the effect below adds this score. With three seen and a best of
  // 60, a 61 is full; read afterwards, the best would already be 61 and the moment short.
  const [moment] = useState(() => (isOn ? decideMoment(momentScore) : null));
  // A still moment starts at "done", so the veil isn't drawn even for one frame.
  const [phase, setPhase] = useState<MomentPhase>(moment?.isStill ? "done" : "veil");
  const skip = useRef(() => {});

  useEffect(() => {
    if (moment) noteMoment(moment.score);
  }, [moment]);

  useEffect(() => {
    if (!moment) return undefined;
    const timeline = runMomentTimeline({
      mode: moment.isStill ? "still" : moment.kind,
      // The first call comes while `runMomentTimeline` is still running, so `timeline` can't be
      // used in here.
      onPhase(next, { skipped, ms }) {
        setPhase(next);
        if (next !== "done") return;
        track("moment_view", { moment: "analysis_ready", skipped, ms, kind: moment.kind });
      },
    });
    skip.current = timeline.skip;
    return timeline.dispose;
  }, [moment]);

  if (!moment) return NO_MOMENT;
  const { kind, isStill } = moment;
  return {
    reveal: { kind, phase, countAt: isStill ? 0 : MOMENT_TIMES[kind].countAt },
    veil: phase !== "done" && (
      <AnalysisReadyVeil kind={kind} leaving={phase === "reveal"} onSkip={() => skip.current()} />
    ),
    onAction: (action) => track("moment_action", { moment: "analysis_ready", action }),
  };
}

const NO_MOMENT: AnalysisReadyMoment = { reveal: null, veil: null, onAction() {} };

function decideMoment(momentScore: number | null | undefined) {
  // A score of 0 still gets a moment; null, undefined, NaN and infinities don't.
  if (typeof momentScore !== "number" || !Number.isFinite(momentScore)) return null;
  const score = shownScore(momentScore);
  return { score, kind: momentKindFor(score, readMomentRecord()), isStill: !motionAllowed() };
}
