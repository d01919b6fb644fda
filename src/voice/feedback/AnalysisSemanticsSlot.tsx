import { lazy, Suspense } from "react";
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";

const Nothing = () => null;

// A result is whole without this block: when its code doesn't load, nothing stands in for it.
const AnalysisSemantics = lazy(() =>
  import("./AnalysisSemantics").then(
    (module) => ({ default: module.AnalysisSemantics }),
    () => ({ default: Nothing }),
  ),
);

/** Only an analysis with semantics loads the code of the block. */
export const AnalysisSemanticsSlot = ({ analysis }: { analysis: CoachAnalysis }) =>
  analysis.semantics ? (
    <Suspense>
      <AnalysisSemantics analysis={analysis} />
    </Suspense>
  ) : null;
