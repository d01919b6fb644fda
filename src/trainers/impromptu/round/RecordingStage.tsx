/*
 * Feeds the stage with the session's state and decides what a press on its dial does. While the
 * stage loads, Suspense shows the same topic in a plain frame, so the speaker sees it from the
 * start.
 */
import { Suspense } from "react";
import { TakeFrame } from "../../../ui/frames/TakeFrame";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { LateStage } from "../stage/late-stage";
import type { RecordingStageView } from "../stage/stage-view";
import { RoundTopicBlock, roundSteps } from "./RoundStack";
import { hasKeeps, SecondTakeKeeps } from "./SecondTakeKeeps";

/** The stage with the record dial, set for this moment of the round. */
export function RecordingStage({
  screen,
  view,
}: {
  screen: ImpromptuScreenModel;
  view: RecordingStageView;
}) {
  const { session } = screen;
  const { state, mic, analysis, remainingLabel } = session;
  const { phase, timerTotal, timerEndsAt, speakElapsed } = state;
  const isRecording = view.state === "recording";
  const isChecking = analysis.state.status === "checking_mic";
  // All of these must hold, so a second press can't start the microphone again during its start or
  // its check.
  const canStartMic =
    phase === "ready_gate" && view.state === "ready" && !mic.isStarting && !isChecking;
  const topic = <RoundTopicBlock screen={screen} />;

  function press() {
    // Gives back the handler without calling it. While a recording is being saved, the view isn't
    // "ready" either, so the result is undefined and a press does nothing.
    if (isRecording && !view.saving) return session.finishSpeech;
    return canStartMic ? mic.start : undefined;
  }

  return (
    <Suspense fallback={<TakeFrame head={topic} />}>
      <LateStage
        view={view}
        topic={topic}
        extra={hasKeeps(session) && <SecondTakeKeeps session={session} />}
        steps={roundSteps(session)}
        timerTotal={timerTotal}
        timerEndsAt={timerEndsAt}
        speakElapsed={speakElapsed}
        micLevel={isChecking ? mic.level : null}
        onPress={press()}
        pressLabel={isRecording ? "Закончить запись" : "Включить микрофон"}
        timerLabel={remainingLabel}
      />
    </Suspense>
  );
}
