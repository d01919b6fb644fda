/*
 * Shows the wait for the analysis as a lamp with three steps, and leaves through onDone once the
 * analysis is ready and the reward is known. A 250 ms clock drives the title and, when the take
 * reports no stage, the steps as well. Being lit and the furthest step reached are both latched in
 * state, so the screen does not go backwards. On failure, or when the wait has run so long that
 * the person may go on, it gives way to V9AnalysisWait and passes on the time it was first shown.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { onThisDeviceRu } from "../../core/host/kind";
import { useClock } from "../../core/util/use-clock";
import { loadWaitGame } from "../../results/late-code";
import { ANALYSIS_READY_ART } from "../../results/ready-moment/art";
import { useLateCode } from "../../results/upper-parts";
import { WaitSteps } from "../../results/wait/WaitSteps";
import { loadMascotManifest } from "../../ui/brand/achievement-art";
import { classNames } from "../../ui/class-names";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { BoundText } from "../../ui/kit/BoundText";
import { putScreenHandoff } from "../../ui/kit/screen-handoff";
import { useWaitGame } from "../../ui/switches/trainer-looks";
import type { AnalysisWaitStage } from "../../voice/poll/coach-attempt";
import { analysisWaitStepLabels, WAIT_STEP_TIMES } from "../../voice/poll/wait-model";
import { speakLengthLine } from "../first-take/result-lines";
import { useFirstTakeStage } from "../first-take/use-first-take";
import { type AnalysisWaitProps, mayGoOn, V9AnalysisWait } from "../first-take/V9AnalysisWait";
import { isHeldUp, readyTitle, waitTitle } from "../first-take/wait-words";
import type { FirstReward } from "../shared/first-progress";
import "./WowAnalysis.css";

export const ANALYSIS_COPY = {
  slow: "Ещё пара секунд…",
  still: "Разбор ещё идёт…",
  long: "Разбор идёт дольше обычного",
  ready: "Разбор готов",
} as const;

/** The least time on the screen, and the least for the lit lamp. */
const ANALYSIS_HOLD_MS = 900;
const ANALYSIS_LIT_MS = 600;
const ANALYSIS_SLOW_MS = 6000;
const ANALYSIS_STILL_MS = 11_000;
const ANALYSIS_LONG_MS = 45_000;

const WAIT_GAME = { load: loadWaitGame, loaded: loadWaitGame.loaded };

/**
 * Picks the current step: lit gives 3, which is past the last of the steps 0 to 2, so all of them
 * read as done. A known stage outranks the clock. For any other stage, or none, the answer is the
 * number of WAIT_STEP_TIMES already passed, so two passed times give step 2.
 */
export function analysisStepIndex(
  stage: AnalysisWaitStage | null,
  elapsedMs: number,
  isLit: boolean,
): number {
  if (isLit) return 3;
  if (stage === "analyzing") return 1;
  if (stage === "queued" || stage === "transcribing") return 0;
  return WAIT_STEP_TIMES.filter((at) => elapsedMs >= at).length;
}

/**
 * A take that is held up keeps its waiting title however long it lasts. Otherwise the title
 * changes at 6, 11 and 45 seconds: 7 000 ms gives the slow line, 12 000 ms the still line and 45
 * 000 ms the long one.
 */
function titleAfter(elapsedMs: number, take: { isWritten: boolean; heldUp: boolean }) {
  if (take.heldUp || elapsedMs < ANALYSIS_SLOW_MS) return `${waitTitle(take)}…`;
  if (elapsedMs >= ANALYSIS_LONG_MS) return ANALYSIS_COPY.long;
  return elapsedMs >= ANALYSIS_STILL_MS ? ANALYSIS_COPY.still : ANALYSIS_COPY.slow;
}

interface WowAnalysisProps extends AnalysisWaitProps {
  ready: boolean;
  /** The screen waits while it is undefined; null when there is no award. */
  reward: FirstReward | null | undefined;
  onDone: () => void;
}

/** A lamp that lights up when the analysis is there. */
export function WowAnalysis({ ready, reward, onDone, ...wait }: WowAnalysisProps) {
  const { still, startedAt, isAsked = false, features, isWritten = false, failure } = wait;
  // The clock is asked to run only while there is something to wait for; readiness or a failure
  // stops it.
  const now = useClock(250, !ready && !failure);
  const [shownAt] = useState(now);
  const [litAt, setLitAt] = useState<number | null>(null);
  // Set while rendering, so the lit lamp does not need an effect first. The null check keeps this
  // from looping and makes the first moment final: if ready turned false again, the lamp would
  // stay lit.
  if (ready && litAt === null) setLitAt(Date.now());
  const isLit = litAt !== null;
  const isSent = (startedAt !== null && !isAsked) || isLit;
  const elapsedMs = startedAt === null ? 0 : now - startedAt;

  const stage = useFirstTakeStage();
  const heldUp = isHeldUp(stage, elapsedMs);
  const kind = isWritten ? "text" : "voice";
  const steps = analysisWaitStepLabels("diagnosis", kind, heldUp ? "uploading" : null);
  const sentIndex = heldUp && !isLit ? 0 : analysisStepIndex(stage, elapsedMs, isLit);
  const index = isSent ? sentIndex : -1;
  const [reached, setReached] = useState(index);
  // The shown step only moves forward. If the clock had reached step 1 and the stage then came in
  // as "queued", index would fall to 0 while reached stays at 1.
  if (index > reached) setReached(index);

  const game = useLateCode(WAIT_GAME, useWaitGame());
  const [isPlaying, setPlaying] = useState(false);
  // Light ends the game view by itself, whatever the game last reported through onActiveChange.
  const isInGame = isPlaying && !isLit;
  const lamp = useRef<HTMLDivElement>(null);
  useEffect(() => void loadMascotManifest(), []);

  // An effect event, so the timer below calls the latest onDone with the latest reward and need
  // not restart when they change. The lamp's rect is measured at the moment of leaving, and it is
  // put only when there is an award to fly from it.
  const handOver = useEffectEvent(() => {
    const rect = lamp.current?.getBoundingClientRect();
    if (reward && rect) putScreenHandoff({ rect, src: ANALYSIS_READY_ART.lit });
    onDone();
  });
  // Both least times must have passed. Shown at 0 and lit at 100, it leaves at max(900, 700) =
  // 900; lit at 5 000, at max(900, 5 600) = 5 600. With motion off the lit time counts as 0. An
  // undefined reward keeps this null, so no timer starts.
  const doneAt =
    isLit && reward !== undefined
      ? Math.max(shownAt + ANALYSIS_HOLD_MS, litAt + (still ? 0 : ANALYSIS_LIT_MS))
      : null;
  useEffect(() => {
    if (doneAt === null) return undefined;
    // The phone's clock may have been set back since.
    const leftMs = Math.min(doneAt - Date.now(), ANALYSIS_HOLD_MS);
    const timer = setTimeout(() => handOver(), leftMs);
    return () => clearTimeout(timer);
  }, [doneAt]);

  // This return has to stay below all the hooks, since it can begin to apply between two renders.
  // A lit lamp overrules the long wait, but not a failure.
  if (failure || (!isLit && mayGoOn(elapsedMs, now - shownAt, heldUp))) {
    return <V9AnalysisWait {...wait} shownAt={shownAt} />;
  }

  const waiting = isSent ? titleAfter(elapsedMs, { isWritten, heldUp }) : readyTitle(isWritten);
  const title = isLit ? ANALYSIS_COPY.ready : waiting;
  const found = speakLengthLine(features);
  const statusOf = (step: number) => (step < reached ? "done" : step === reached ? "now" : "todo");
  return (
    <WaitFrame
      className={classNames("sv-run-wait sv-wow-wait", isInGame && "is-in-game")}
      compact={isInGame}
      art={
        <div ref={lamp} className={classNames("sv-wow-lamp", isLit && "is-lit")}>
          <img
            src={ANALYSIS_READY_ART.glow}
            alt=""
            style={{ transformOrigin: ANALYSIS_READY_ART.glowOrigin }}
          />
          <img src={ANALYSIS_READY_ART.base} alt="" />
          <img src={ANALYSIS_READY_ART.lit} alt="" />
        </div>
      }
      title={<span aria-live="polite">{title}</span>}
      text={isInGame && <span aria-hidden="true">{steps[reached]}</span>}
      aria-label={title}
      aria-busy={!isLit}
    >
      {!isInGame && (
        <WaitSteps
          trainer="diagnosis"
          kind={kind}
          labels={steps}
          statuses={[0, 1, 2].map(statusOf)}
        />
      )}
      {found && !isInGame && (
        <p className="sv-run-found">
          <span className="sv-eyebrow">Измерено {onThisDeviceRu()}</span>
          <b>
            <BoundText text={found} />
          </b>
        </p>
      )}
      {game && !isLit && <game.WaitGameInline trainer="first_phrase" onActiveChange={setPlaying} />}
    </WaitFrame>
  );
}
