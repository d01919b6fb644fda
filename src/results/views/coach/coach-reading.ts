import { useMemo } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { useTrainerRoundV11 } from "../../../ui/switches/trainer-looks";
import {
  coachFocusFeedback,
  distinctFocusText,
  firstTipLowercased,
} from "../../../voice/feedback/focus";
import type { ListenMoment } from "../../frame/props";
import { quoteClip } from "../../listen/quote-clip";

interface Spoken {
  recording: Blob | null;
  transcript: string | null;
}

/** What a result says of an analysis. Swear words are masked: people may have said them. */
export function readAnalysis(analysis: CoachAnalysis) {
  const focus = coachFocusFeedback(analysis);
  const got = firstTipLowercased(analysis.strengths);
  const said = [got, focus.title, focus.note, focus.doIt];
  return {
    focus,
    /** What went well. */
    got,
    /** The summary, when it says something new. */
    digest: distinctFocusText(analysis.summary, said),
  };
}

/** The moment of the recording in which the quote of the main point was said. */
export function useListenMoment(
  analysis: CoachAnalysis | undefined,
  { recording, transcript }: Spoken,
): ListenMoment | null {
  const isOn = useTrainerRoundV11();
  return useMemo(() => {
    if (!isOn || !recording || !analysis) return null;
    const { durationSec, audioFeatures } = analysis.speechMetrics ?? {};
    // As it was said, not as it is shown: nothing is masked.
    const { quote } = coachFocusFeedback(analysis);
    const moment = quoteClip({ transcript, quote, durationSec, features: audioFeatures });
    return moment && { recording, moment };
  }, [isOn, analysis, recording, transcript]);
}
