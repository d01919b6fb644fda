import { IMPROMPTU_MIN_ANALYSIS_SEC } from "../../../api/trainers/trainer-constants";
import { impromptuGateCopy } from "../../framework/quota";
import { ImpromptuFailureNotice } from "../result/ImpromptuFailureNotice";
import { ImpromptuGatePanel } from "../result/ImpromptuGatePanel";
import { ImpromptuResultView } from "../result/ImpromptuResultView";
import { ImpromptuWaitPanel } from "../result/ImpromptuWaitPanel";
import type { ImpromptuScreenModel } from "../screen/use-screen";

interface AnalysisAreaProps {
  screen: ImpromptuScreenModel;
  /** The recording lies on the screen, too, and can be heard from any place. */
  canPlay?: boolean;
}

/** Where the take's analysis stands, or what it says. */
export function AnalysisArea({ screen, canPlay = false }: AnalysisAreaProps) {
  const { session, props, playFrom } = screen;
  const { analysis, take, usage, comparison, trainerUi, analysisRing } = session;
  const { status, failure, blocked, firstSessionId, result } = analysis.state;

  if (status === "too_short")
    return <Note text={`Для разбора нужно хотя бы ${IMPROMPTU_MIN_ANALYSIS_SEC} секунд речи.`} />;
  if (take?.outcome === "no_audio") {
    return <Note text="Запись не сохранилась, поэтому разбор не отправили." />;
  }
  const isUnderWay = status === "uploading" || status === "queued";
  if (isUnderWay && !analysis.savedOffline) return <ImpromptuWaitPanel analysis={analysis} />;
  switch (status) {
    // Of an earlier visit, and found again on the device.
    case "uploading":
    case "queued":
    case "failed":
      return (
        <ImpromptuFailureNotice
          failure={isUnderWay ? "network" : failure}
          canRetry={analysis.canRetry}
          isSecondTake={firstSessionId !== null}
          savedTakeId={analysis.savedOffline}
          onRetry={analysis.retry}
          onRecordAgain={take ? session.repeatTopic : undefined}
        />
      );
    case "blocked":
      return (
        <ImpromptuGatePanel
          copy={impromptuGateCopy(blocked ?? "blocked", usage?.counters.impromptu)}
          onContinue={analysis.reset}
          onAnalyze={!analysisRing?.blocked && analysis.canRetry ? analysis.retry : undefined}
        />
      );
    case "unavailable":
      return <Note text="Разбор сейчас недоступен. Раунд сохранится без разбора." />;
    case "ready":
      return (
        result && (
          <ImpromptuResultView
            accessToken={props.accessToken}
            result={result}
            speechMarks={trainerUi.speechMarks}
            quotas={usage}
            comparison={comparison}
            canPlayRecording={canPlay}
            onPlayFrom={playFrom}
            onOpenTrainer={session.openTrainer}
            onOpenPractice={() => session.openTrainer("practice_hub")}
          />
        )
      );
    default:
      return null;
  }
}

const Note = ({ text }: { text: string }) => (
  <p className="sv-notice" role="status">
    {text}
  </p>
);
