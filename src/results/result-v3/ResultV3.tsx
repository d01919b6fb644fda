/*
 * Turns an analysis into the parts of a `ResultV2`: the hero, the growth points and the marked
 * speech. The look is settled first and decides how much is shown: "b" asks for up to three points
 * and folds the speech, while any other look asks for one and leaves the speech open. The
 * remaining frame props pass through as they came.
 */
import { useState } from "react";
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import { localStorageOrNull } from "../../core/storage";
import { useTrainerRoundV11 } from "../../ui/switches/trainer-looks";
import { overallScore } from "../../voice/feedback/analysis";
import type { ResultFrameProps } from "../frame/props";
import { ResultV2 } from "../frame/ResultV2";
import { quoteClip } from "../listen/quote-clip";
import { fillerParts } from "./filler-parts";
import { GrowthPointCard, GrowthPointCards, type ShownPoint } from "./GrowthPointCards";
import { growthPoints } from "./growth-points";
import { resultStats } from "./result-stats";
import { SpeechMarkedBlock } from "./SpeechMarkedBlock";
import { countResultV3View, type ResultV3Variant, resultV3Variant } from "./seen-results";
import { V3Hero } from "./V3Hero";

type FromFrame =
  | "hue"
  | "heading"
  | "primary"
  | "hint"
  | "links"
  | "aside"
  | "details"
  | "footer"
  | "level"
  | "analysisMs"
  | "sound"
  | "autoFocus"
  | "animate";

export interface ResultV3Props extends Pick<ResultFrameProps, FromFrame> {
  /** Under this name its results are counted. */
  trainer: string;
  analysis: CoachAnalysis;
  sessionId: string | null;
  transcript: string | null;
  recording: Blob | null;
  meta?: string | null;
  /** Without it, the number of results seen decides. */
  variant?: ResultV3Variant;
}

const MAX_POINTS = 3;
/** The third look of an analysis: a large score, what to work on, and one's own words. */
export function ResultV3({
  trainer,
  analysis,
  sessionId,
  transcript,
  recording,
  meta = null,
  variant,
  analysisMs,
  ...frame
}: ResultV3Props) {
  // Chosen in the first render only, so the look doesn't change under the reader. When a `variant`
  // is given, no view is counted here.
  const [look] = useState(
    () => variant ?? resultV3Variant(countResultV3View(localStorageOrNull(), trainer, sessionId)),
  );
  const isRoundV11 = useTrainerRoundV11();
  const metrics = analysis.speechMetrics;

  const points = growthPoints(analysis, look === "b" ? MAX_POINTS : 1).map((point): ShownPoint => {
    // Without a recording no clip is looked for. Without a clip `listen` is empty too, and the
    // card still shows its quote and advice.
    const moment =
      recording &&
      quoteClip({
        transcript,
        quote: point.quote,
        durationSec: metrics?.durationSec,
        features: metrics?.audioFeatures,
      });
    return {
      ...point,
      listen: moment && { recording, moment },
    };
  });
  // Undefined when there are no points, which leaves the focus place empty.
  const [first] = points;
  // An empty list leaves out the whole speech block, heading included.
  const speech = fillerParts(transcript, metrics?.marks);

  // An empty summary is passed as null, so the hero draws no blank line. `analysisMs` reaches the
  // frame only while the round switch is on.
  return (
    <ResultV2
      {...frame}
      hero={
        <V3Hero
          score={overallScore(analysis.scores)}
          line={analysis.summary || null}
          stats={resultStats(analysis)}
          meta={meta}
          animate={frame.animate ?? false}
        />
      }
      focusNode={
        points.length > 1 ? (
          <GrowthPointCards points={points} />
        ) : (
          first && <GrowthPointCard point={first} kicker="Главная точка роста" />
        )
      }
      after={speech.length > 0 && <SpeechMarkedBlock parts={speech} folded={look === "b"} />}
      analysisMs={isRoundV11 ? analysisMs : null}
      quality
    />
  );
}
