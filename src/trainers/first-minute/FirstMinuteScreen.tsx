/*
 * Chooses which view of the minute to show, and keeps no state of its own. The state and the
 * actions come from useFirstMinute as one flow object, which is handed on to whichever view is
 * drawn. Waiting is looked at first, then the results, and whatever is left ends in a view for
 * recording, picked by two look switches. During the wait, the monitor's stage is matched to step
 * labels, with other wording for a recording that hasn't left the device.
 */
import { VoiceAnalyzingPanel } from "../../results/VoiceAnalyzingPanel";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { useSelfIntroB10, useTrainerRoundV11 } from "../../ui/switches/trainer-looks";
import { savedTakeNotice } from "../../voice/offline/offline-takes";
import { UNKEPT_TAKE_NOTICE } from "../../voice/send/take-sender";
import { useRootBack } from "../framework/use-root-back";
import { type FirstMinuteScreenProps, useFirstMinute } from "./use-first-minute";
import { FirstMinuteRound } from "./views/FirstMinuteRound";
import { PlainTake } from "./views/PlainTake";
import { CloseLink, FRAME, MASCOT, type MinuteProps } from "./views/pieces";
import { Comparison, Result } from "./views/Results";

/** A minute about oneself, its analysis, and the same minute once more with one piece of advice. */
export function FirstMinuteScreen(props: FirstMinuteScreenProps) {
  const flow = useFirstMinute(props);
  const hasRound = useTrainerRoundV11();
  // The hook stands on the left of the && so that it runs on every render; on the right, a false
  // hasRound would skip it and change the order of hooks.
  const hasStage = useSelfIntroB10() && hasRound;
  const { phase, first, second } = flow.minute;
  useRootBack(props.onRegisterBackHandler, flow.close);

  // Comes before the phase checks, so a wait hides a result that is already there.
  if (flow.isWaiting) return <Wait flow={flow} />;
  // Without a first result this phase falls through to the recording view below.
  if (phase === "result" && first) return <Result flow={flow} result={first} />;
  if (phase === "compare" && second) {
    // Where the first attempt isn't to be had, the second one stands for itself.
    return first ? (
      <Comparison flow={flow} first={first} second={second} />
    ) : (
      <Result flow={flow} result={second} />
    );
  }
  return hasStage ? <FirstMinuteRound flow={flow} screen={props} /> : <PlainTake flow={flow} />;
}

/**
 * The last two steps share the stage "analyzing", so the stage alone can't tell them apart.
 */
const stepsFrom = (uploading: string) =>
  [
    { label: uploading, stages: ["uploading"] },
    { label: "Распознаём речь", stages: ["queued", "transcribing"] },
    { label: "Ищем сильные стороны", stages: ["analyzing"] },
    { label: "Готовим главный совет", stages: ["analyzing"] },
  ] as const;
const STEPS = stepsFrom("Отправляем запись");
/** While the recording lies on the device. */
const PARKED_STEPS = stepsFrom("Запись ждёт отправки");

function Wait({ flow }: MinuteProps) {
  const { monitor, isParked, isUnkept } = flow.analysis;
  const { attempt, stage, elapsedMs, deferred, connectionLost, checking } = monitor;
  // Either sign is enough: the monitored attempt names a first session, or the minute itself is at
  // attempt 2.
  const isSecond = Boolean(attempt?.firstSessionId) || flow.minute.attempt === 2;
  // The promise that one may leave is dropped when the monitor reports isUnseen.
  const leave = monitor.isUnseen ? "" : " Можно выйти — разбор появится в «Самопрезентации».";
  const hint = isUnkept ? UNKEPT_TAKE_NOTICE : `Обычно до минуты.${leave}`;
  return (
    <WaitFrame
      {...FRAME}
      art={<img src={MASCOT} alt="" />}
      title={isSecond ? "Разбираем вторую попытку" : "Разбираем вашу минуту"}
      foot={<CloseLink flow={flow} label="На главную" />}
    >
      <VoiceAnalyzingPanel
        kind="voice"
        {...{ stage, connectionLost, checking }}
        // A recording that waits on the device says so for as long as it does.
        deferred={isParked ? null : deferred}
        elapsedMs={isParked ? undefined : elapsedMs}
        steps={isParked ? PARKED_STEPS : STEPS}
        hint={isParked ? savedTakeNotice(attempt?.clientSessionId) : hint}
        onCheck={monitor.check}
        onLeave={flow.close}
      />
    </WaitFrame>
  );
}
