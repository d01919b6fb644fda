import { useAnalysisAsk } from "../../../core/device/analysis-ask";
import { useExitDissolve } from "../../../ui/motion/exit-dissolve";
import { useMomentAnalysisReady, useMotionFixes } from "../../../ui/switches/switches";
import {
  useResultsUnified,
  useResultV3,
  useSecondAttemptCoach,
  useTrainerWaitV11,
} from "../../../ui/switches/trainer-looks";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { PendingImpromptu } from "./PendingImpromptu";
import type { ImpromptuResultProps } from "./props";
import { ReadyImpromptu } from "./ReadyImpromptu";

/** The result of an impromptu take, from the moment it was spoken. */
export function ImpromptuResultV2(props: ImpromptuResultProps) {
  // Read here, since the view lives from the take to the analysis: its shape doesn't change meanwhile.
  const isUnified = useResultsUnified();
  const looks = {
    animate: useMotionAtMount(),
    isUnified,
    asksInCard: useAnalysisAsk() && isUnified,
    isThirdLook: useResultV3(),
    hasMoment: useMomentAnalysisReady(),
    comparesSteps: useSecondAttemptCoach(),
  };
  const hasWaitScreen = useTrainerWaitV11() && props.waiting;
  const hasMotionFixes = useMotionFixes();
  const { result } = props;
  const panelRef = useExitDissolve(() => hasMotionFixes && result !== null);

  if (!result) {
    return <PendingImpromptu {...props} hasWaitScreen={hasWaitScreen} panelRef={panelRef} />;
  }
  return <ReadyImpromptu {...props} key={result.sessionId ?? "ready"} result={result} {...looks} />;
}
