import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { cleanModelText } from "../../../voice/analysis";
import type { ImpromptuResult } from "../analysis/state";

/** Stays on the screen during a second attempt. */
export interface KeptText {
  kind: "said" | "example";
  text: string;
}

export interface RetryTexts {
  said: KeptText | null;
  example: KeptText | null;
}

/** What the screen of a second attempt shows of the first one. */
export interface FirstTakeForRetry {
  transcript: string;
  analysis: Pick<CoachAnalysis, "improvedAnswer" | "highlights" | "retry" | "speechMetrics">;
}

const keptText = (kind: KeptText["kind"], text: string | null): KeptText | null =>
  text ? { kind, text } : null;

export const retryTexts = ({ transcript, analysis }: ImpromptuResult): RetryTexts => ({
  said: keptText("said", transcript.trim()),
  example: keptText("example", cleanModelText(analysis.improvedAnswer)),
});

export const firstTakeForRetry = ({
  transcript,
  analysis: { improvedAnswer, highlights, retry, speechMetrics },
}: ImpromptuResult): FirstTakeForRetry => ({
  transcript,
  analysis: {
    improvedAnswer,
    highlights,
    ...(retry && { retry }),
    ...(speechMetrics && { speechMetrics }),
  },
});
