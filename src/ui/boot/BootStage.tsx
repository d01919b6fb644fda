/*
 * Draws the stage that stands before the first screen and times what it says. While the phase is
 * "loading", the step decides the fill and the caption, and a notice appears if loading takes too
 * long; any other phase counts as the step "ready" and starts the exit. Small hooks hold the
 * values that change with a delay, and each drops its pending frame, timer or wait when its input
 * changes. The exit itself is run by useBootExit, which measures the mark inside the stage and is
 * told when the stage's own fade starts and ends. The stage doesn't remove itself: it calls
 * onExited, and its owner takes it away.
 */
import { type CSSProperties, useEffect, useRef, useState } from "react";
import { waitUntil } from "../../core/api/wall-clock";
import { classNames } from "../class-names";
import { Button } from "../kit/Button";
import { BOOT_COPY, BOOT_PROGRESS, type BootStep, bootCaption } from "./boot-copy";
import { LaunchMark } from "./LaunchMark";
import { launchHaptic } from "./launch-haptic";
import type { MarkFlight } from "./mark-flight";
import { useBootExit } from "./use-boot-exit";
import "./PlumStage.css";
import "./BootStage.css";

const SLOW_AFTER_MS = 8000;
/**
 * The least time that a caption stays before the next one replaces it.
 */
const CAPTION_MS = 360;
const CLOCK_PERIOD_MS = 250;

/** What one sees from the first moment until the first screen: a bird in the dark that fills with light. */
export function BootStage({
  step,
  saved = false,
  phase = "loading",
  fromLaunch = false,
  attempt = 0,
  slowAfterMs = SLOW_AFTER_MS,
  quiet = false,
  onRetry,
  onOpenSaved,
  onSignInAgain,
  hint,
  versionLine,
  edgeProgress = false,
  swift = false,
  onFading,
  onExited,
}: BootStageProps) {
  const stage = useRef<HTMLElement>(null);
  const isLoading = phase === "loading";
  // The owner may still pass "bootstrap" when loading ends, so the step is overruled here and the
  // bird fills up in any case.
  const shownStep = isLoading ? step : "ready";
  const progress = useFollowingProgress(BOOT_PROGRESS[shownStep]);
  const caption = useCalmCaption(bootCaption(shownStep, saved));
  const isSlow = useSlowNotice(isLoading, attempt, slowAfterMs);
  // The end of the fade, the landing and a time limit can all call finish; the first of them
  // counts.
  const { flight, fade, finish } = useBootExit(!isLoading, stage, { onFading, onExited });
  useLaunchHaptic();

  // The class for the handoff comes only once a flight has been measured, in the same render as
  // the custom properties that describe it.
  const states = [
    isLoading ? "is-loading" : "is-exit",
    fromLaunch && "is-from-launch",
    isSlow && "is-waiting",
    edgeProgress && "has-edge",
    swift && "is-swift",
    flight && "is-handoff",
  ];
  // Animation events bubble up from the elements inside, so both handlers check whose animation it
  // is. The caption is keyed by its count, which makes each new sentence a new element whose
  // entrance can play again. While leaving, the whole stage is hidden from screen readers, since
  // the first screen may already be there.
  return (
    <main
      ref={stage}
      className={classNames("sv-plum-stage boot-stage", ...states)}
      style={flight ? flightStyle(flight) : undefined}
      aria-busy={isLoading || undefined}
      aria-hidden={!isLoading || undefined}
      data-boot-step={shownStep}
      onAnimationStart={(event) => isOwnExit(event) && fade()}
      onAnimationEnd={(event) => isOwnExit(event) && finish()}
    >
      <div className="boot-stage__backdrop" aria-hidden="true">
        <span className="boot-stage__glow" />
      </div>
      <div className="boot-stage__column">
        <LaunchMark fill={progress} />
        <div className="boot-stage__voice" aria-hidden="true">
          {VOICE.map(({ id, style }) => (
            <i key={id} style={style} />
          ))}
        </div>
        <p className="boot-stage__caption" role="status">
          {!(quiet && isLoading) && (
            <span key={caption.count} className={caption.count > 0 ? "is-next" : undefined}>
              {caption.text}
            </span>
          )}
        </p>
        {isSlow && (
          <div className="boot-stage__slow">
            <p role="status">{BOOT_COPY.slow}</p>
            {(onRetry || onOpenSaved) && (
              <div className="boot-stage__acts">
                {onRetry && (
                  <Button variant="gold" onClick={onRetry}>
                    {BOOT_COPY.retry}
                  </Button>
                )}
                {onOpenSaved && (
                  <Button variant="secondary" onClick={onOpenSaved}>
                    {BOOT_COPY.openSaved}
                  </Button>
                )}
              </div>
            )}
            {onSignInAgain && (
              <button type="button" className="boot-stage__link" onClick={onSignInAgain}>
                {BOOT_COPY.signInAgain}
              </button>
            )}
            {hint && <p className="boot-stage__hint">{hint}</p>}
          </div>
        )}
      </div>
      {versionLine && <p className="boot-stage__version">{versionLine}</p>}
      {edgeProgress && (
        <div
          className="boot-stage__edge"
          role="progressbar"
          aria-label={BOOT_COPY.progress}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={Math.round(progress * 100)}
        >
          <i style={{ transform: `scaleX(${progress})` }} />
        </div>
      )}
    </main>
  );
}

export interface BootStageProps {
  step: BootStep;
  /** The first screen comes from what the device has kept. */
  saved?: boolean;
  /** Anything but "loading" lets the stage leave. */
  phase?: string;
  /** Follows the phone's launch picture, which looks the same. */
  fromLaunch?: boolean;
  /** A new attempt starts the patience anew. */
  attempt?: number;
  /**
   * Counted from the start of loading or of the latest attempt. Changing it restarts the wait too.
   */
  slowAfterMs?: number;
  /** Says nothing while loading. */
  quiet?: boolean;
  /**
   * This and the next two show their buttons only inside the slow notice, and only when they are
   * given.
   */
  onRetry?: () => void;
  onOpenSaved?: () => void;
  onSignInAgain?: () => void;
  /** Below the notice that the connection is slow. */
  hint?: string;
  versionLine?: string;
  /**
   * Adds a bar with a spoken percentage, which the bird can't offer because it is hidden from
   * screen readers.
   */
  edgeProgress?: boolean;
  /** Leaves without waiting until the bird is full, or has a place to fly to. */
  swift?: boolean;
  /**
   * Called as the fade or the flight starts, or right before onExited when motion is reduced.
   */
  onFading?: () => void;
  /** The stage can be taken away. */
  onExited?: () => void;
}

/**
 * The name has to match the keyframes in the stylesheet; if they differ, the stage leaves only by
 * its flight or the time limit.
 */
const isOwnExit = ({ animationName }: { animationName: string }) =>
  animationName === "boot-stage-out";

/**
 * A move of -113 becomes "-113.0px" and a scale of 0.5 becomes "0.5000". The cast is needed
 * because CSSProperties doesn't know custom properties.
 */
const flightStyle = ({ x, y, scale }: MarkFlight) =>
  ({
    "--boot-fly-x": `${x.toFixed(1)}px`,
    "--boot-fly-y": `${y.toFixed(1)}px`,
    "--boot-fly-s": scale.toFixed(4),
  }) as CSSProperties;

/** One frame behind its goal, so that every step moves, the first one too. */
function useFollowingProgress(goal: number): number {
  // Starts empty and not at the goal, so "signin" is first drawn at 0 and then moves to 0.34.
  const [progress, setProgress] = useState(0);
  useEffect(() => {
    const frame = requestAnimationFrame(() => setProgress(goal));
    // A goal that changes before the frame comes must not be overtaken by the old one.
    return () => cancelAnimationFrame(frame);
  }, [goal]);
  return progress;
}

/** Changes at most every so often, since a sentence needs its time to be read. */
function useCalmCaption(wanted: string): { text: string; count: number } {
  const [caption, setCaption] = useState({ text: wanted, count: 0 });
  // A ref, since noting the time needs no render of its own.
  const changedAt = useRef(Date.now());
  useEffect(() => {
    // Also the way out when the wish returns to the shown text during a wait: the cleanup has
    // dropped the timer, and nothing changes.
    if (wanted === caption.text) return;
    // If the caption changed 100 ms ago, the next one waits 260 ms; after 360 ms or more it waits
    // for nothing but the timer's turn.
    const wait = Math.max(0, changedAt.current + CAPTION_MS - Date.now());
    const timer = setTimeout(() => {
      changedAt.current = Date.now();
      setCaption({ text: wanted, count: caption.count + 1 });
    }, wait);
    return () => clearTimeout(timer);
  }, [wanted, caption]);
  return caption;
}

function useSlowNotice(isLoading: boolean, attempt: number, slowAfterMs: number): boolean {
  const [isSlow, setIsSlow] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt gets the same patience
  useEffect(() => {
    // Takes back the notice of the attempt before.
    setIsSlow(false);
    if (!isLoading) return;
    const waiting = new AbortController();
    waitUntil(Date.now() + slowAfterMs, CLOCK_PERIOD_MS, waiting.signal).then(
      () => setIsSlow(true),
      () => {},
    );
    // Without this, the wait of an earlier attempt could raise the notice too soon in the next
    // one.
    return () => waiting.abort();
  }, [isLoading, attempt, slowAfterMs]);
  // The effect clears the state only after a render, so the phase is checked here as well;
  // otherwise the notice would still show in the first render of the exit.
  return isSlow && isLoading;
}

function useLaunchHaptic() {
  useEffect(() => {
    // The module can arrive after the stage has gone, and then the pulse must not start any more.
    let hasLeft = false;
    launchHaptic.load().then(
      ({ playLaunchHaptic }) => hasLeft || playLaunchHaptic(),
      () => {},
    );
    return () => {
      hasLeft = true;
      // Stops a pulse only if the module has arrived; before that, the flag above is enough.
      launchHaptic.loaded()?.stopLaunchHaptic();
    };
  }, []);
}

/**
 * Made once, as the bars never change. Heights run from 0.25 to 1 along a sine: bar 0 gets 0.25,
 * bar 1 gets 0.25 + 0.783 * 0.75, which is 0.84.
 */
const VOICE = Array.from({ length: 21 }, (_, index) => ({
  id: `voice-${index}`,
  style: {
    "--i": index,
    "--h": (0.25 + Math.abs(Math.sin(0.9 * index)) * 0.75).toFixed(2),
  } as CSSProperties,
}));
