/*
 * Shows two overall scores, a headline and a row for each compared value. The rounded scores feed
 * the visible line, the spoken sentence and the count-up alike. On mount the count-up writes its
 * steps into state, and once it is done the state returns to null and the card shows the final
 * score from its props.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { hapticNotify } from "../../core/bridge/haptics";
import { classNames } from "../../ui/class-names";
import { Button } from "../../ui/kit/Button";
import { countUp } from "../../ui/kit/count-up";
import { type CompareRow, formatSignedDelta } from "./compare";
import "../../ui/kit/Card.css";
import "./SecondAttemptCompareCard.css";

interface SecondAttemptCompareCardProps {
  /** Overall scores. */
  before: number;
  after: number;
  headline: string;
  /**
   * A row counts as unchanged when its two texts are equal, whatever its delta; a null delta shows
   * no change beside the value.
   */
  rows: readonly CompareRow[];
  /** The new score counts up from the old one. */
  animate?: boolean;
  /** A better score can be felt. */
  haptic?: boolean;
  onShare?: () => void;
  children?: ReactNode;
}

/** What the second attempt changed. */
export function SecondAttemptCompareCard({
  before,
  after,
  headline,
  rows,
  animate = false,
  haptic = false,
  onShare,
  children,
}: SecondAttemptCompareCardProps) {
  // Rounding comes before the subtraction so that the change fits the figures shown: 50.4 and 58.6
  // give 50, 59 and +9, not 8.2.
  const [from, to] = [Math.round(before), Math.round(after)];
  const change = to - from;
  // Null means that nothing is being counted. Starting from the old score keeps the new one from
  // flashing up before the first step.
  const [counted, setCounted] = useState(animate ? from : null);

  const reveal = useEffectEvent(() =>
    countUp({
      from,
      to,
      onUpdate: setCounted,
      onDone() {
        setCounted(null);
        // An equal or lower score gives no haptic signal.
        if (haptic && change > 0) hapticNotify("success");
      },
      ...(!animate && { instant: true }),
    }),
  );
  // What countUp returns becomes the effect's cleanup. The empty list means that later scores
  // appear without being counted up again.
  useEffect(() => reveal(), []);

  return (
    <section
      className="sv-card sv-card-raised sv-second-attempt-compare-card"
      aria-label="Сравнение попыток"
    >
      <p
        className={classNames("sv-second-attempt-compare-card__scores", change > 0 && "is-up")}
        aria-hidden="true"
      >
        <span>{from}</span> → <b>{counted ?? to}</b> <span>{formatSignedDelta(change)}</span>
      </p>
      <p className="sv-sr-only">{spokenChange(from, to)}</p>
      <h3 className="sv-heading">{headline}</h3>
      <dl>
        {rows.map((row) => (
          <div key={row.key}>
            <dt>{row.label}</dt>
            <dd>
              {row.before === row.after ? (
                <span className="sv-sr-only">было и осталось </span>
              ) : (
                <>
                  <span className="sv-sr-only">было </span>
                  <s>{row.before}</s>
                  <span className="sv-sr-only">, стало </span>
                </>
              )}
              <b>{row.after}</b>
              {row.delta && <small>{row.delta}</small>}
            </dd>
          </div>
        ))}
      </dl>
      {onShare && (
        <Button variant="secondary" full onClick={onShare}>
          Поделиться прогрессом
        </Button>
      )}
      {children}
    </section>
  );
}

/**
 * The difference is taken in the direction that keeps it positive, since the words already say
 * better or lower: 62 to 58 is spoken as lower by 4.
 */
function spokenChange(from: number, to: number): string {
  const scores = `Первая попытка ${from}, вторая ${to}`;
  if (to === from) return `${scores}, без изменений`;
  return to > from ? `${scores}, лучше на ${to - from}` : `${scores}, ниже на ${from - to}`;
}
