/*
 * Puts together the screen shown while a take is analysed. The start time and the server's stage
 * give the step statuses, and these choose the current label, the picture and the list of steps;
 * the same facts, gathered in one info object, feed the figures and the note. A game may join once
 * its code is available. While it is played it reports back through onActiveChange, and the steps,
 * figures, quote and note make way for it.
 */
import { useState } from "react";
import { motionAllowed } from "../../core/device/motion";
import { inQuotes } from "../../core/quotes";
import { resolveArtFallback } from "../../ui/art-fallback";
import { BrandIcon } from "../../ui/brand/BrandIcon";
import type { BrandIconId } from "../../ui/brand/brand-icon-id";
import { isWithheldBrandIcon } from "../../ui/brand/icons";
import { classNames } from "../../ui/class-names";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { Button } from "../../ui/kit/Button";
import { useBrandIcons } from "../../ui/switches/switches";
import { useTrainerWaitStats, useWaitGame } from "../../ui/switches/trainer-looks";
import {
  ANALYSIS_WAIT_COPY,
  type AnalysisWaitInfo,
  analysisSilenceText,
  analysisWaitLimitMs,
  analysisWaitNote,
  analysisWaitStepLabels,
  analysisWaitStyleKey,
  type WaitStepStatus,
} from "../../voice/poll/wait-model";
import { loadWaitGame } from "../late-code";
import { useLateCode } from "../upper-parts";
import type { WaitV11Props } from "./props";
import { useElapsedAtLeast, useWaitStepStatuses } from "./use-wait-steps";
import { WaitStats } from "./WaitStats";
import { WaitSteps } from "./WaitSteps";
import "../../ui/patterns/Notice.css";
import "./WaitV11.css";

const COPY = ANALYSIS_WAIT_COPY;
/**
 * Made once for the module, so useLateCode receives the same object on each render.
 */
const GAME = { load: loadWaitGame, loaded: loadWaitGame.loaded };

/** What is being done with a take, what is known of it already, and something to do meanwhile. */
export function WaitV11({
  trainer,
  kind,
  stage,
  startedAt,
  firstHeard,
  wordsPerMinute,
  connectionLost = false,
  deferred = null,
  checking = false,
  onCheck,
  children,
  ...take
}: WaitV11Props) {
  // Read once, on mount. A start that moved with each render would look like a new take each time,
  // and the steps would never get on.
  const [mountedAt] = useState(Date.now);
  const start = startedAt ?? mountedAt;
  const statuses = useWaitStepStatuses(stage, start);
  const isLong = useElapsedAtLeast(start, analysisWaitLimitMs(trainer, kind));
  // Stays true after the queue is left, so the note can go on telling people that they may leave.
  const wasQueued = useHasBeen(stage === "queued");
  // Asked once, so a wait doesn't change its manner of moving halfway.
  const [isAnimated] = useState(() => motionAllowed());
  const withPace = useTrainerWaitStats();
  const game = useLateCode(GAME, useWaitGame());
  // Set by the game itself. While true, the frame is compact and shows the current label as plain
  // text, hidden from screen readers because the status paragraph already says it.
  const [isPlaying, setPlaying] = useState(false);

  const labels = analysisWaitStepLabels(trainer, kind, stage);
  const title = kind === "text" ? COPY.titleOfText : COPY.title;
  // With no step in progress indexOf gives -1, labels[-1] is undefined, and the first label stands
  // in.
  const currentLabel = labels[statuses.indexOf("now")] ?? labels[0];
  // Null and blank text both become "", which leaves out the quote and its part of the status.
  const heard = firstHeard?.trim() ?? "";
  // The rest props go first, so the fields named here win. A null wordsPerMinute becomes
  // undefined, and a wait that was given up counts as long even before its time limit.
  const info: AnalysisWaitInfo = {
    ...take,
    kind,
    trainer,
    wordsPerMinute: wordsPerMinute ?? undefined,
    withPace,
    queued: stage === "queued",
    wasQueued,
    long: isLong || deferred !== null,
  };

  const classes = classNames("sv-wait", isAnimated && "is-animated", isPlaying && "has-game");
  return (
    <WaitFrame
      compact={isPlaying}
      art={<WaitArt statuses={statuses} />}
      title={title}
      text={isPlaying && <span aria-hidden="true">{currentLabel}</span>}
      className={classes}
      aria-label={title}
      aria-busy="true"
      data-wait-v11={trainer}
      data-hue={analysisWaitStyleKey(trainer)}
    >
      <p className="sv-sr-only" role="status">
        {heard ? `${currentLabel}. ${COPY.firstHeard}: ${heard}` : currentLabel}
      </p>
      {!isPlaying && (
        <>
          <WaitStats info={info} />
          <WaitSteps {...{ trainer, kind, labels, statuses }} />
          {heard && (
            <div className="sv-wait__heard sv-goes-next">
              <p className="sv-eyebrow">{COPY.firstHeard}</p>
              <p className="sv-quote">{inQuotes(heard)}</p>
            </div>
          )}
        </>
      )}
      {connectionLost && <p className="sv-notice">{analysisSilenceText()}</p>}
      {game && (
        <game.WaitGameInline trainer={trainer} startedAt={startedAt} onActiveChange={setPlaying} />
      )}
      {!isPlaying && <WaitNote text={analysisWaitNote(info)} />}
      {deferred && onCheck && (
        <Button variant="secondary" full disabled={checking} onClick={onCheck}>
          {checking ? "Проверяем…" : "Проверить результат"}
        </Button>
      )}
      {children && <div className="sv-wait__links">{children}</div>}
    </WaitFrame>
  );
}

/**
 * Remembers that something was true at least once: false, true, false gives false, true, true.
 */
function useHasBeen(isNow: boolean): boolean {
  const [hasBeen, setHasBeen] = useState(isNow);
  // Sets state during render, which React answers by rendering again at once; the check of hasBeen
  // keeps that from repeating without end.
  if (isNow && !hasBeen) setHasBeen(true);
  return hasBeen || isNow;
}

const ART_PX = 160;

function WaitArt({ statuses }: { statuses: readonly WaitStepStatus[] }) {
  const id = waitBrandIconId(statuses);
  // The hook has to stand first: behind the other condition it would be skipped for withheld
  // icons, and the order of hooks would change between renders.
  const hasIcon = useBrandIcons() && !isWithheldBrandIcon(id);
  // The key makes a new element for each icon, so nothing of the previous picture carries over.
  if (hasIcon) return <BrandIcon key={id} id={id} size={ART_PX} />;
  return (
    <>
      <img src={resolveArtFallback(COPY.art)} alt="" width={ART_PX} height={ART_PX} />
      <i className="sv-wait__scan" />
    </>
  );
}

function waitBrandIconId(statuses: readonly WaitStepStatus[]): BrandIconId {
  const current = statuses.indexOf("now");
  if (current === -1) return "analysis-ready";
  return current === 0 ? "listen" : "analysis-papers";
}

/** Each sentence moves to the next line whole. */
const WaitNote = ({ text }: { text: string }) => (
  <p className="sv-wait__note">
    {text
      .replaceAll(". ", ".\n")
      .split("\n")
      .map((sentence) => (
        <span key={sentence} className="sv-keep">
          {sentence}{" "}
        </span>
      ))}
  </p>
);
