/*
 * Shows the wait for an analysis, with notices around the panel for a take kept on the device or a
 * queued second attempt. The panel combines the monitor's progress with facts from the run and the
 * take, and it can be used without the notices.
 */
import { VoiceAnalyzingPanel } from "../../../../results/VoiceAnalyzingPanel";
import { savedTakeNotice } from "../../../../voice/offline/offline-takes";
import { queuedTakeNotice } from "../../../../voice/send/analyze";
import { ClarifyNotice, Notice } from "../status-lines";
import type { CoachViewProps } from "../view-props";

export function AnalysisWait(view: CoachViewProps) {
  const { run, analysis } = view.coach;
  // The notice for a queued take is added here only for the second attempt.
  const isSecondQueued = run.stage === "rehearse" && analysis.monitor.stage === "queued";
  return (
    <>
      <ClarifyNotice coach={view.coach} />
      {analysis.isParked && (
        <Notice>{savedTakeNotice(analysis.monitor.attempt?.clientSessionId)}</Notice>
      )}
      <AnalysisPanel {...view} />
      {isSecondQueued && (
        <Notice>{queuedTakeNotice(analysis.monitor.attempt?.mode ?? run.inputMode)}</Notice>
      )}
    </>
  );
}

export function AnalysisPanel({ coach, goBack }: CoachViewProps) {
  const { run, family, analysis, take } = coach;
  // There may be no attempt yet. Its mode then falls back to the run's input mode, and its start
  // time stays undefined.
  const { attempt, stage, elapsedMs, deferred, connectionLost, checking } = analysis.monitor;
  const { firstHeard, wordsPerMinute, check } = analysis.monitor;
  // The text is counted by its runs of non-blank characters: "Добрый день" gives 2, and an empty
  // answer gives 0 because match returns null. The second of the question is passed on only if one
  // was asked.
  return (
    <VoiceAnalyzingPanel
      kind={attempt?.mode ?? run.inputMode}
      settle={run.mic === "finishing"}
      {...{ stage, connectionLost, checking }}
      // A take that waits on the device is neither being sent nor analysed.
      elapsedMs={analysis.isParked ? undefined : elapsedMs}
      deferred={analysis.isParked ? "network" : deferred}
      onCheck={check}
      onLeave={goBack}
      wait={{
        trainer: family.serverKey,
        durationSec: take.elapsedSec,
        features: run.take?.features ?? undefined,
        textWords: run.answer.match(/\S+/g)?.length ?? 0,
        questionAtSec: run.question ? run.askedAtSec : undefined,
        firstHeard,
        wordsPerMinute,
        startedAt: attempt?.startedAt,
      }}
    />
  );
}
