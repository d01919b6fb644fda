import { TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { inQuotes } from "../../core/quotes";
import { classNames } from "../../ui/class-names";
import { BoundText } from "../../ui/kit/BoundText";
import { ListenMomentButton } from "../listen/ListenMomentButton";
import type { ListenMoment } from "./props";
import "../../ui/kit/Card.css";
import "./Point.css";

interface PointCardProps {
  /** "Главная точка роста", or the card's number among several. */
  kicker: string;
  /** The criterion in plain words, and its score. */
  metric?: { label: string; value: number } | null;
  title: string | null;
  quote: string | null;
  listen?: ListenMoment | null;
  /** What to do next time. */
  advice: string | null;
  note?: string | null;
}

/** One thing to do better: what was noticed, one's own words, and the advice. */
export function PointCard({ kicker, metric, title, quote, listen, advice, note }: PointCardProps) {
  return (
    <section
      className={classNames("sv-card sv-card-raised sv-point", metric && !title && "is-untitled")}
      aria-label={metric ? `${kicker} · ${metric.label}` : kicker}
    >
      <p className="sv-point__kicker">
        {kicker}
        {metric && (
          <>
            {" · "}
            <span className="sv-point__value">
              {metric.label} {metric.value}
              <span className="sv-point__goal"> ·</span>
            </span>{" "}
            <span className="sv-point__goal sv-keep">хорошо от {TARGET_SCORE}</span>
          </>
        )}
      </p>
      {title && (
        <h3 className={`sv-point__title ${sizeClass(title)}`}>
          <BoundText text={withoutFullStop(title)} />
        </h3>
      )}
      {metric && <PointMeter value={metric.value} />}
      {quote && (
        <div className="sv-point__quote">
          <blockquote>
            <BoundText text={inQuotes(quote)} />
          </blockquote>
          {listen && <ListenMomentButton {...listen} short />}
        </div>
      )}
      {advice && <PointAdvice text={advice} />}
      {note && <p className="sv-point__note">{note}</p>}
    </section>
  );
}

/** A single sentence stands as a title. */
const withoutFullStop = (title: string) => title.replace(/^([^.!?]+)\.$/, "$1");

/** Long remarks would shout in the size of a title. */
function sizeClass(title: string): string {
  if (title.length <= 56) return "is-short";
  return title.length <= 120 ? "" : "is-long";
}

/** How far a criterion has come, with a mark where "good" begins. */
export const PointMeter = ({ value, named = false }: { value: number; named?: boolean }) => (
  <div className={classNames("sv-point__meter", named && "is-named")} aria-hidden="true">
    <i style={{ width: `${value}%` }} />
    <span style={{ left: `${TARGET_SCORE}%` }}>{named && <small>{TARGET_SCORE}</small>}</span>
  </div>
);

export const PointAdvice = ({ text }: { text: string }) => (
  <div className="sv-point__advice">
    <b>Сделайте так</b>
    <p>
      <BoundText text={text} />
    </p>
  </div>
);
