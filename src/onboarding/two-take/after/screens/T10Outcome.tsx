/*
 * Puts two takes next to each other: a heading by outcome, two score rings, the change of band,
 * the changed rows and an excerpt of each transcript. All of it is drawn from one `comparison`,
 * and nothing here holds state. The same object decides which of the two actions leads. A better
 * outcome may add the line about tomorrow's trainer, while the other outcomes may add praise for
 * the new take.
 */
import { type ReactNode, useId } from "react";
import { signedDeltaText } from "../../../../core/numbers-ru";
import { clamp } from "../../../../core/util/clamp";
import { classNames } from "../../../../ui/class-names";
import { BoundText } from "../../../../ui/kit/BoundText";
import { CountUp } from "../../../shared/CountUp";
import { RunLink } from "../../../shared/RunLink";
import type { FirstRunPlatform } from "../../../shared/run-platform";
import { useMainAction } from "../../../shared/use-main-button";
import { T10Screen } from "../../chrome/T10Screen";
import { T10_GUESS_LABELS, type T10Comparison } from "../model/comparison";
import { t10ChangeRow, t10OutcomeTip, t10TranscriptExcerpt } from "../model/rows";
import { T10_BAND_LABELS } from "../model/take-view";
import { T10_AFTER_ART, T10_OUTCOME_ART } from "./art";
import { T10MarkedText } from "./T10MarkedText";
import "../../../../ui/kit/Card.css";
import "../../../../ui/patterns/BeforeAfter.css";
import "../../../../ui/patterns/Notice.css";
import "../../../../ui/patterns/Ring.css";
import "./T10Outcome.css";

/**
 * Looked up by `comparison.outcome`, as are the picture in the head and the `is-…` class on the
 * difference, so a new outcome needs an entry here and in T10_OUTCOME_ART.
 */
const HEADS = {
  better: "Стало сильнее",
  same: "Почти так же — со второго раза так бывает",
  worse: "В этот раз сложнее — это нормально",
};
/**
 * Goes to CountUp together with the delay below: 520 ms of waiting and 1000 ms of counting come to
 * 1520 ms.
 */
const T10_OUTCOME_COUNT_MS = 1000;
const COUNT_DELAY_MS = 520;

interface T10OutcomeProps {
  platform: FirstRunPlatform;
  /**
   * Passed on both to the screen and to the counting score, so that they agree on whether to move.
   */
  still: boolean;
  comparison: T10Comparison;
  /** The title of tomorrow's trainer. */
  tomorrow: string | null;
  onNext: () => void;
  onRetry: () => void;
}

/** The first take beside the new one. */
export function T10Outcome(props: T10OutcomeProps) {
  const { platform, still, comparison, tomorrow } = props;
  const { before, after, outcome, guess, guessLine, changes, retry } = comparison;
  const isBetter = outcome === "better";
  // May be empty; the note at the end of the screen is then left out.
  const tip = t10OutcomeTip(comparison);

  const next = { text: "Дальше", onClick: props.onNext };
  const again = { text: "Ещё попытка", onClick: props.onRetry };
  // With `retry` "primary" another attempt becomes the main action and going on becomes the link.
  // Any other truthy `retry` turns the two round. Without `retry` the main action is to go on, and
  // `other` is never drawn, so no further attempt is offered.
  const [main, other] = retry === "primary" ? [again, next] : [next, again];
  // A hook, so it has to run on every render, before any condition. What it returns can be empty,
  // which the next line allows for.
  const button = useMainAction(platform, main);
  // With neither a button nor a retry link this stays a falsy value, not an empty fragment, so the
  // screen receives no action content to lay out.
  const action = (button || retry) && (
    <>
      {button}
      {retry && <RunLink label={other.text} onClick={other.onClick} />}
    </>
  );

  return (
    <T10Screen
      name="outcome"
      className="sv-t10-staggered"
      label="Было и стало"
      still={still}
      action={action}
    >
      <div className="sv-t10-outcome__head">
        <img
          className="sv-t10-outcome__award"
          src={T10_AFTER_ART.award}
          alt="Награда: Разбор речи"
        />
        <img src={T10_OUTCOME_ART[outcome]} alt="" />
        <h1 className="sv-title">
          <BoundText text={HEADS[outcome]} />
        </h1>
        {guess && guessLine && (
          <p>
            <BoundText text={`Вы ответили «${T10_GUESS_LABELS[guess]}». ${guessLine}`} />
          </p>
        )}
      </div>
      <Rings comparison={comparison} still={still} />
      <p className="sv-small sv-t10-outcome__bands">
        {T10_BAND_LABELS[before.band]} → <b>{T10_BAND_LABELS[after.band]}</b> ·{" "}
        <span className="sv-keep">баллов речи из 100</span>
      </p>
      {changes.length > 0 && (
        <ul className="sv-card sv-t10-list sv-t10-outcome__changes">
          {changes.map(t10ChangeRow).map(({ key, label, value, tone }) => (
            <li key={key}>
              {label} <b className={classNames(tone && `is-${tone}`)}>{value}</b>
            </li>
          ))}
        </ul>
      )}
      {!isBetter && after.praise.strength && (
        <p className="sv-t10-outcome__note is-good">
          <b>Получилось</b> {after.praise.strength}
        </p>
      )}
      <Excerpts comparison={comparison} />
      {isBetter && tomorrow && (
        <p className="sv-notice sv-t10-outcome__bridge">
          <img src={T10_AFTER_ART.bridge} alt="" />
          <span>
            <BoundText
              text={`Так растут за неделю: каждый день занятий — новый тренажёр. Завтра — «${tomorrow}».`}
            />
          </span>
        </p>
      )}
      {tip && (
        <p className="sv-t10-outcome__note">
          <b>{tip.label}</b> {tip.text}
        </p>
      )}
    </T10Screen>
  );
}

/**
 * The earlier score stands as plain text, while the new one counts up inside its ring. Both arcs
 * get their final value at once, so the counting number doesn't drive the arc. The gradient is
 * kept for a better outcome.
 */
function Rings({ comparison, still }: Pick<T10OutcomeProps, "comparison" | "still">) {
  const { before, after, delta, outcome } = comparison;
  return (
    <div className="sv-t10-outcome__rings">
      <T10ScoreRing kind="a" value={before.score}>
        <b>{before.score}</b> <small>было</small>
      </T10ScoreRing>
      <b className={`is-${outcome}`}>{signedDeltaText(delta)}</b>
      <T10ScoreRing kind="b" value={after.score} gradient={outcome === "better"}>
        <b>
          <CountUp
            value={after.score}
            still={still}
            durationMs={T10_OUTCOME_COUNT_MS}
            delayMs={COUNT_DELAY_MS}
          />
        </b>{" "}
        <small>стало</small>
      </T10ScoreRing>
    </div>
  );
}

/**
 * In SVG units, which are pixels at natural size. A stroke reaches half its width beyond the
 * radius, so the radius plus half the stroke must stay within half the size, or the ring is cut
 * off: 36 + 4 = 40 of 42 for `a`, 50 + 5 = 55 of 58 for `b`.
 */
const RINGS = {
  a: { size: 84, radius: 36, stroke: 8 },
  b: { size: 116, radius: 50, stroke: 10 },
};

interface T10ScoreRingProps {
  kind: keyof typeof RINGS;
  value: number;
  /**
   * Without it the arc gets no inline stroke and keeps the one it has from the stylesheet.
   */
  gradient?: boolean;
  children: ReactNode;
}

/**
 * Draws a full circle as the track and a second one over it as the arc. `pathLength` of 100 makes
 * the dash lengths percentages whatever the radius: a value of 72 gives an offset of 28, which
 * leaves 72 of the 100 visible. Clamping keeps the offset between 0 and 100, and at 0 or below the
 * arc isn't drawn at all.
 */
function T10ScoreRing({ kind, value, gradient, children }: T10ScoreRingProps) {
  // Two rings share the page, and a gradient is found by its id in the whole document, so each
  // needs its own. The quotes inside `url()` below matter, as ids from `useId` can contain
  // characters that aren't allowed there bare.
  const gradientId = useId();
  const { size, radius, stroke } = RINGS[kind];
  const circle = { cx: size / 2, cy: size / 2, r: radius };
  return (
    <span className={`sv-ring sv-t10-ring--${kind}`}>
      <svg viewBox={`0 0 ${size} ${size}`} strokeWidth={stroke} aria-hidden="true">
        {/* The ring is turned by a quarter: this runs from left to right on the screen. */}
        <linearGradient id={gradientId} x2="0" y2="1">
          <stop stopColor="#ba7c2a" />
          <stop offset="1" stopColor="#1f7a4a" />
        </linearGradient>
        <circle {...circle} />
        {value > 0 && (
          <circle
            {...circle}
            pathLength={100}
            strokeDasharray={100}
            strokeDashoffset={100 - clamp(value, 0, 100)}
            style={gradient ? { stroke: `url("#${gradientId}")` } : undefined}
          />
        )}
      </svg>
      <span>{children}</span>
    </span>
  );
}

/**
 * The marks here don't light up, as `lit` isn't passed. The object's keys are both the labels and
 * the order on screen: string keys keep the order in which they are written.
 */
function Excerpts({ comparison }: Pick<T10OutcomeProps, "comparison">) {
  const before = t10TranscriptExcerpt(comparison.before);
  const after = t10TranscriptExcerpt(comparison.after);
  // A pair or nothing: one excerpt alone would have nothing to be compared with.
  if (!before || !after) return null;
  return (
    <div className="sv-pair">
      {Object.entries({ Было: before, Стало: after }).map(([label, segments]) => (
        <div key={label}>
          <small>{label}</small>
          <p className="sv-transcript">
            «<T10MarkedText segments={segments} />»
          </p>
        </div>
      ))}
    </div>
  );
}
