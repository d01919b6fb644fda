/*
 * Shows the waiting screen between sending a new take and seeing its comparison. The speaker can
 * guess the outcome and, if the switch allows, play a small game. Elapsed time and the upload
 * stage decide the heading and whether a way out appears; once the result is ready, a plaque that
 * opens it replaces that exit. The guess and the navigation belong to the parent and are reported
 * through callbacks.
 */
import { useState } from "react";
import { T10_GUESS_KEYS, type T10GuessKey } from "../../../../api/onboarding/first-run-vocabulary";
import { useElapsedAtLeast } from "../../../../results/wait/use-wait-steps";
import { classNames } from "../../../../ui/class-names";
import { Icon } from "../../../../ui/icons/Icon";
import { BoundText } from "../../../../ui/kit/BoundText";
import { Button } from "../../../../ui/kit/Button";
import { useWaitGame } from "../../../../ui/switches/trainer-looks";
import { useFirstTakeStage } from "../../../first-take/use-first-take";
import {
  isHeldUp,
  STUCK_MS,
  UNSENT,
  unkeptNotice,
  waitTitle,
} from "../../../first-take/wait-words";
import { RunLink } from "../../../shared/RunLink";
import { T10Icon, T10Screen } from "../../chrome/T10Screen";
import { T10_GUESS_LABELS, t10GuessEcho } from "../model/comparison";
import { T10_AFTER_ART, T10_OUTCOME_ART } from "./art";
import { T10PhraseGame } from "./T10PhraseGame";
import "../../../../ui/kit/Card.css";
import "../../../../ui/patterns/Options.css";
import "../../../../ui/patterns/Stage.css";
import "./T10Compare.css";

const ASK = "Как получилось, по-вашему?";
const LATER = `Сравнение идёт дольше обычного. ${UNSENT}`;
const WAITING = "Сравниваем две попытки…";
/**
 * Counted from when this screen appeared, while the exit limit below counts from when the take was
 * sent.
 */
const T10_COMPARE_LATER_MS = 3000;
const T10_COMPARE_EXIT_MS = 60_000;

interface T10CompareProps {
  still: boolean;
  guess: T10GuessKey | null;
  ready: boolean;
  /** When the take was sent; it may be before this page. */
  startedAt: number | null;
  isWritten: boolean;
  /**
   * Changes the notice in the way out: a warning about the take replaces the usual text about the
   * delay.
   */
  isUnkept: boolean;
  onGuess: (guess: T10GuessKey) => void;
  onOpen: () => void;
  onSkip: () => void;
  onBack: () => void;
}

/** While the new take is analysed, its speaker guesses how it went. */
export function T10Compare(props: T10CompareProps) {
  const { still, guess, ready, startedAt, isWritten, isUnkept, ...on } = props;
  const hasGame = useWaitGame();
  // The initialiser runs once, on mount, so re-renders do not restart the waits measured from it.
  const [shownAt] = useState(Date.now);
  const isLater = useElapsedAtLeast(shownAt, T10_COMPARE_LATER_MS);
  // The elapsed time is passed in two steps, 0 or 3000 ms, so the held-up check changes when the
  // stage changes or the three-second mark passes.
  const heldUp = isHeldUp(useFirstTakeStage(), isLater ? T10_COMPARE_LATER_MS : 0);
  // Needs both the time on this screen and a take that is still held up, so a slow analysis alone
  // does not count as stuck.
  const isStuck = useElapsedAtLeast(shownAt, STUCK_MS) && heldUp;
  // There are two routes to the exit. A take sent 70 seconds before a reload qualifies at once,
  // while the stuck route can open it before the full minute has passed. Without a send time, the
  // minute runs from when the screen appeared.
  const isLong = useElapsedAtLeast(startedAt ?? shownAt, T10_COMPARE_EXIT_MS) || isStuck;
  const later = heldUp ? UNSENT : LATER;

  // The order sets the priority: a ready result beats everything, then a held-up take explains
  // itself, and the elapsed time matters last. After a reload the heading can thus still be the
  // initial one while the exit is already shown.
  function waitingFor() {
    if (ready) return "Две попытки рядом";
    if (heldUp) return `${waitTitle({ isWritten, heldUp })}…`;
    return isLater ? "Ещё пара секунд…" : WAITING;
  }

  // The status role has assistive technology announce the finished comparison without moving focus
  // away from the guesses or the game.
  const plaque = (
    <div className="sv-t10-plaque" role="status">
      <i className="sv-mark">
        <Icon name="check" />
      </i>
      <span>Сравнение готово</span>
      <Button onClick={on.onOpen}>Смотреть</Button>
    </div>
  );
  const wayOut = (
    <>
      <p>
        <BoundText text={isUnkept ? unkeptNotice(isWritten) : later} />
      </p>
      <Button full size="lg" variant="secondary" onClick={on.onSkip}>
        Продолжить без разбора
      </Button>
      <RunLink label="Назад" onClick={on.onBack} />
    </>
  );

  // The ready state wins in both the class and the action, so the long-wait layout and its exit
  // vanish together when the result arrives. Before either condition holds, the action is false
  // and nothing is rendered there.
  return (
    <T10Screen
      name="compare"
      className={classNames(isLong && !ready && "is-long")}
      label={WAITING}
      still={still}
      title={
        <>
          Как получилось, <span className="sv-keep">по-вашему?</span>
        </>
      }
      action={ready ? plaque : isLong && wayOut}
    >
      <div>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms */}
        <div
          className={classNames("sv-t10-guesses", guess && "has-guess")}
          role="group"
          aria-label={ASK}
        >
          {T10_GUESS_KEYS.map((key) => (
            <button
              key={key}
              type="button"
              aria-pressed={key === guess}
              onClick={() => on.onGuess(key)}
            >
              <span className="sv-stage" data-hue="impromptu">
                <img src={T10_OUTCOME_ART[key]} alt="" />
              </span>
              {T10_GUESS_LABELS[key]}
              {key === guess && (
                <i className="sv-mark">
                  <Icon name="check" />
                </i>
              )}
            </button>
          ))}
        </div>
        <p className="sv-small sv-t10-echo">{guess && t10GuessEcho(guess)}</p>
      </div>
      <div className="sv-card sv-t10-meanwhile">
        <div className="sv-t10-beside">
          <T10Icon layers={T10_AFTER_ART.compare} />
          <h2 aria-live="polite">{waitingFor()}</h2>
        </div>
        {hasGame && <T10PhraseGame />}
      </div>
    </T10Screen>
  );
}
