/*
 * Shows the wait for an analysis and, once `failure` is set, its outcome in the same frame with
 * another title, text and buttons. Two spans are derived from one clock reading: the time since
 * the take was complete and the time since the wait was shown. The first drives the visible clock
 * and the long-wait rule, the second delays the measured line, and `mayGoOn` weighs both to decide
 * when the way out appears. After a failure `FailureActions` supplies the buttons instead.
 */
import { useState } from "react";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { onThisDeviceRu } from "../../core/host/kind";
import { useClock } from "../../core/util/use-clock";
import { MISS_STATES } from "../../results/views/coach/miss";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { formatDuration } from "../../voice/mic/audio";
import { ANALYSIS_WAIT_COPY } from "../../voice/poll/wait-model";
import { RunLink } from "../shared/RunLink";
import type { FirstTakeFailure } from "./first-take";
import { speakLengthLine } from "./result-lines";
import { useFirstTakeStage } from "./use-first-take";
import { isHeldUp, readyTitle, STUCK_MS, UNSENT, unkeptNotice, waitTitle } from "./wait-words";
import "../../ui/patterns/Notice.css";
import "./V9AnalysisWait.css";

export interface AnalysisWaitProps {
  /**
   * Shows the measured line at once instead of after `FOUND_AFTER_MS`.
   */
  still: boolean;
  /** When the take was complete. */
  startedAt: number | null;
  /** When the wait came into sight, if that was before this look of it did. */
  shownAt?: number;
  /** Its speaker is asked whether it may be sent. */
  isAsked?: boolean;
  features?: AudioFeatures;
  /** The phrase was typed. */
  isWritten?: boolean;
  /**
   * Once one may go on, its notice takes precedence over both `SLOW` and `UNSENT`.
   */
  isUnkept: boolean;
  failure: FirstTakeFailure | null;
  onResend: () => void;
  onRetake: () => void;
  /** After a failure. */
  onSkip: () => void;
  /** While the analysis is still on its way. */
  onLeave: () => void;
}

/**
 * Also the point where the clock stops showing tenths and the hint about the usual minute goes.
 */
const LONG_WAIT_MS = 60_000;
const FOUND_AFTER_MS = 1200;
const NOT_HEARD = MISS_STATES["not-heard"];
const GO_ON = "Продолжить без разбора";
const SLOW = "Разбор идёт дольше обычного. Можно продолжить — он появится в «Самопрезентации».";

/**
 * One may go on after a minute, and sooner from a take that can't leave the phone. After a reload the server
 * has to be asked first whether it can't.
 */
export const mayGoOn = (elapsedMs: number, shownMs: number, heldUp: boolean) =>
  elapsedMs >= LONG_WAIT_MS || (heldUp && Math.min(elapsedMs, shownMs) >= STUCK_MS);

/**
 * Below a minute, tenths are cut, not rounded: 12 380 ms gives 123 tenths and «12,3 с», and 59 990
 * ms stays at «59,9 с» rather than reaching 60 early. A start that lies ahead of the clock counts
 * as zero.
 */
function formatWaitClock(ms: number): string {
  if (ms >= LONG_WAIT_MS) return formatDuration(ms / 1000);
  const tenths = Math.floor(Math.max(0, ms) / 100);
  return `${(tenths / 10).toFixed(1).replace(".", ",")} с`;
}

/** The plain wait, and what every look comes to when the analysis fails or takes long. */
export function V9AnalysisWait(props: AnalysisWaitProps) {
  const { still, startedAt, isAsked = false, features, isWritten = false } = props;
  const { isUnkept, failure, onLeave } = props;
  const now = useClock(100, !failure);
  // `useState` keeps its first value, so neither later ticks nor a changed prop move the moment of
  // showing.
  const [shownAt] = useState(props.shownAt ?? now);
  const isSent = startedAt !== null && !isAsked;
  const elapsed = startedAt === null ? 0 : now - startedAt;
  const isLong = elapsed >= LONG_WAIT_MS;
  // A line on the length of speech would contradict a failure for lack of speech.
  const found = failure?.notHeard ? null : speakLengthLine(features);
  const heldUp = isHeldUp(useFirstTakeStage(), elapsed);
  // On a page reloaded 50 s into the wait, with no `shownAt` given, `elapsed` is 50 000 but the
  // time shown starts near 0. `Math.min` takes the latter, so a held-up take waits out `STUCK_MS`
  // anew. At 60 s elapsed the way opens regardless.
  const goesOn = mayGoOn(elapsed, now - shownAt, heldUp);
  const waiting = isSent ? waitTitle({ isWritten, heldUp }) : readyTitle(isWritten);
  const title = failure ? failureTitle(failure) : waiting;
  const showsFound = still || failure || now - shownAt >= FOUND_AFTER_MS;

  const clock = (
    <span className="sv-run-clock">
      <Icon name="clock" size={16} />
      <span role="timer">{formatWaitClock(elapsed)}</span>
      {!isLong && <span>· обычно до минуты</span>}
    </span>
  );
  const leave = goesOn && (
    <Button full size="lg" variant="secondary" onClick={onLeave}>
      {GO_ON}
    </Button>
  );
  return (
    <WaitFrame
      className="sv-run-wait"
      art={<img src={failure?.notHeard ? NOT_HEARD.art : ANALYSIS_WAIT_COPY.art} alt="" />}
      title={title}
      text={!failure && isSent && clock}
      action={failure ? <FailureActions {...props} failure={failure} /> : leave}
      aria-label={title}
      aria-busy={!failure}
    >
      {failure?.message && (
        <p className={isCalm(failure) ? "sv-notice" : "sv-notice is-error"} role="alert">
          {failure.message}
        </p>
      )}
      {found && showsFound && (
        <p className={failure || goesOn ? "sv-run-found sv-goes-next" : "sv-run-found"}>
          <span className="sv-eyebrow">Первое, что услышали</span>
          <b>
            <BoundText text={found} />
          </b>
          <span className="sv-small">
            Измерено {onThisDeviceRu()}
            {!failure && isSent && ", пока AI слушает речь"}
          </span>
        </p>
      )}
      {!failure && goesOn && (
        <p className="sv-notice">
          {isUnkept ? unkeptNotice(isWritten) : isSent && isLong ? SLOW : UNSENT}
        </p>
      )}
      {!failure && <SkeletonCard />}
    </WaitFrame>
  );
}

const isCalm = ({ saved, notHeard }: FirstTakeFailure) => saved || notHeard;

/**
 * The order matters where flags meet: not heard goes before saved, and saved before declined.
 */
function failureTitle({ saved, declined, notHeard }: FirstTakeFailure) {
  if (notHeard) return NOT_HEARD.title;
  if (saved) return "Запись сохранена";
  return declined ? "Разбор подождёт" : "Разбора пока нет";
}

/**
 * A saved take gets no resend button even with `canResend` true, as its recording already waits on
 * the device; retaking is then the primary button. With `isOver` set and `canResend` false, as for
 * a spent limit, only the link to go on is left.
 */
function FailureActions(props: AnalysisWaitProps & { failure: FirstTakeFailure }) {
  const { failure, isWritten, onResend, onRetake, onSkip } = props;
  const sendsAgain = failure.canResend && !failure.saved;
  return (
    <>
      {sendsAgain && (
        <Button full size="lg" onClick={onResend}>
          Отправить ещё раз
        </Button>
      )}
      {!failure.isOver && (
        <Button full size="lg" variant={sendsAgain ? "secondary" : "primary"} onClick={onRetake}>
          {isWritten ? "Написать заново" : "Записать заново"}
        </Button>
      )}
      <RunLink label={GO_ON} onClick={onSkip} />
    </>
  );
}
