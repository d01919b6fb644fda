/*
 * Shows the time between the end of a take and its result, choosing one of three faces. A screen's
 * own list of steps comes first, then the wait screen if it is switched on and has data, and the
 * classic face covers everything else, including its use as the fallback of the wait screen. Being
 * queued is folded into the stage before the choice, so the faces see a single stage. Finishing a
 * recording or giving up the wait for now leads to the classic face, whatever else was passed.
 */
import { memo } from "react";
import type { AudioFeatures } from "../api/schemas/speech-metrics";
import { Button } from "../ui/kit/Button";
import { FailureText } from "../ui/kit/FailureText";
import { useTrainerWaitV11 } from "../ui/switches/trainer-looks";
import type { AnalysisWaitStage } from "../voice/poll/coach-attempt";
import type { WaitKind } from "../voice/poll/wait-model";
import { ANALYZING_COPY, analyzingStageCopy } from "./analyzing-copy";
import { ResultSlotFrame } from "./slots";
import { WaitStepMark } from "./wait/WaitStepMark";
import { WaitV11Slot } from "./wait/WaitV11Slot";
import "../ui/patterns/Notice.css";
import "./wait/WaitSteps.css";
import "./VoiceAnalyzingPanel.css";

/** A step of a screen's own list. */
interface AnalyzingStep {
  label: string;
  /** The stages during which it is under way. */
  stages: readonly AnalysisWaitStage[];
}

/** What the wait screen may say of a take. */
interface WaitScreenData {
  trainer: "diagnosis" | "persuasion";
  durationSec?: number;
  features?: AudioFeatures;
  textWords?: number;
  questionAtSec?: number;
  firstHeard?: string | null;
  wordsPerMinute?: number | null;
  startedAt?: number | null;
}

export interface VoiceAnalyzingPanelProps {
  /**
   * Steps of a screen's own and the built-in list appear only for "voice"; a typed answer gets
   * neither.
   */
  kind: WaitKind;
  queued?: boolean;
  /** The recording is being finished; nothing was sent yet. */
  settle?: boolean;
  stage?: AnalysisWaitStage;
  elapsedMs?: number;
  /** Why the wait was given up for now. */
  deferred?: "timeout" | "network" | null;
  connectionLost?: boolean;
  /** Somebody looks for the result just now. */
  checking?: boolean;
  /**
   * Offered only in the deferred state, and its button is disabled while `checking` is on.
   */
  onCheck?: () => void;
  onLeave?: () => void;
  steps?: readonly AnalyzingStep[];
  /** Stands under them. */
  hint?: string;
  /** Without it there is no wait screen. */
  wait?: WaitScreenData;
}

/** From the end of a take to its result. */
export const VoiceAnalyzingPanel = memo(function VoiceAnalyzingPanel({
  queued = false,
  stage = "unknown",
  ...props
}: VoiceAnalyzingPanelProps) {
  // Read before any return, because a hook may not be skipped on some renders.
  const hasWaitScreen = useTrainerWaitV11();
  // The queue outranks a reported stage: queued with "analyzing" becomes "queued", so no step is
  // shown as under way.
  const face = { ...props, stage: queued ? "queued" : stage };
  const { kind, settle = false, deferred = null, steps = [], wait, connectionLost } = face;
  // Both a recording still being finished and a deferred wait count as not under way, which rules
  // out the steps and the wait screen below.
  const isUnderWay = !settle && deferred === null;

  if (isUnderWay && kind === "voice" && steps.length > 0) {
    return <StepsFace {...face} steps={steps} />;
  }
  // Built before the choice because it has two uses: as the face itself and as the fallback handed
  // to the slot.
  const classic = <ClassicFace {...face} />;
  if (!isUnderWay || !hasWaitScreen || !wait) return classic;
  return (
    <WaitV11Slot
      fallback={classic}
      {...wait}
      kind={kind}
      stage={face.stage}
      connectionLost={connectionLost}
    />
  );
});

/**
 * `queued` is left out since the stage already holds it, and the stage is required here because
 * the panel has filled in its default.
 */
type FaceProps = Omit<VoiceAnalyzingPanelProps, "queued" | "wait"> & { stage: AnalysisWaitStage };

function StepsFace({
  stage,
  steps,
  hint,
  elapsedMs,
  connectionLost,
}: FaceProps & { steps: readonly AnalyzingStep[] }) {
  const isOn = (step: AnalyzingStep) => step.stages.includes(stage);
  // This is -1 when no step covers the stage, as may happen with "queued" or "unknown"; then no
  // step counts as done.
  const lastOn = steps.findLastIndex(isOn);
  return (
    <section className="sv-analyzing is-animated" role="status">
      <p className="sv-sr-only">
        {steps.find(isOn)?.label ?? analyzingStageCopy(stage, "voice").title}
      </p>
      <ol className="sv-card sv-wait-steps">
        {steps.map((step, index) => {
          // A step is done if a later one is under way and it isn't itself. With stages uploading,
          // analyzing, analyzing and none, the stage "analyzing" ticks only the first.
          const isDone = !isOn(step) && index < lastOn;
          return (
            <li
              key={step.label}
              className={isOn(step) ? "is-now is-live" : isDone ? "is-done" : ""}
            >
              {isOn(step) ? (
                <WaitStepMark status="now" art="lamp" number={index + 1} />
              ) : (
                <span className="sv-wait-mark" aria-hidden="true">
                  {isDone && "✓"}
                </span>
              )}
              {step.label}
            </li>
          );
        })}
      </ol>
      {hint && <p className="sv-small">{hint}</p>}
      <Elapsed ms={elapsedMs} />
      {connectionLost && (
        <p className="sv-notice">
          <FailureText text={ANALYZING_COPY.connectionLost} />
        </p>
      )}
    </section>
  );
}

/**
 * There is no entry for "queued" or "unknown", so during those stages none of the steps is marked
 * as current.
 */
const BUILT_IN_STEPS = [
  { stage: "uploading", label: "Отправка" },
  { stage: "transcribing", label: "Распознавание" },
  { stage: "analyzing", label: "Разбор" },
];

function ClassicFace({
  kind,
  stage,
  settle = false,
  deferred = null,
  elapsedMs,
  connectionLost,
  checking = false,
  onCheck,
  onLeave,
}: FaceProps) {
  // While the recording is being finished its own copy replaces that of the stage, since nothing
  // has been sent yet.
  const copy = settle ? ANALYZING_COPY.settle : analyzingStageCopy(stage, kind);
  const isUnderWay = !settle && deferred === null;
  return (
    <ResultSlotFrame label={copy.title} active={isUnderWay}>
      <section className="sv-analyzing" role="status">
        <p className="sv-heading">
          {deferred ? ANALYZING_COPY.deferredTitle[deferred] : copy.title}
        </p>
        <p className="sv-small">{deferred ? ANALYZING_COPY.deferred : copy.body}</p>
        {!settle && <Elapsed ms={elapsedMs} />}
        {connectionLost && (
          <p className="sv-notice">
            <FailureText text={ANALYZING_COPY.connectionLost} />
          </p>
        )}
        {kind === "voice" && isUnderWay && (
          <>
            <ol className="sv-analyzing__steps">
              {BUILT_IN_STEPS.map((step) => (
                <li key={step.stage} aria-current={step.stage === stage ? "step" : undefined}>
                  {step.label}
                </li>
              ))}
            </ol>
            <p className="sv-small">{ANALYZING_COPY.notYet}</p>
          </>
        )}
        {deferred ? (
          <div className="sv-analyzing__actions">
            <Button full disabled={checking} onClick={onCheck}>
              {checking ? "Проверяем…" : "Проверить результат"}
            </Button>
            <Button variant="secondary" full onClick={onLeave}>
              Выйти из тренировки
            </Button>
          </div>
        ) : (
          <span className="sv-analyzing__bar" aria-hidden="true" />
        )}
      </section>
    </ResultSlotFrame>
  );
}

/** Can be read, but isn't read out every second. */
const Elapsed = ({ ms }: { ms: number | undefined }) =>
  ms !== undefined && (
    <p className="sv-small" aria-live="off">
      Прошло {Math.floor(ms / 1000)} с
    </p>
  );
