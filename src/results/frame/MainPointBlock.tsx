import { TARGET_SCORE } from "../../voice/criteria";
import type { FocusFeedback } from "../../voice/focus-feedback";
import { ListenMomentButton } from "../listen/ListenMomentButton";
import { RESULT_CRITERION_LABELS } from "./criterion-labels";
import { PointAdvice, PointMeter } from "./point-parts";
import type { ListenMoment } from "./props";

interface MainPointProps {
  focus: FocusFeedback;
  listen?: ListenMoment | null;
}

/** The one thing to do better next time, as the unified layout shows it. */
export function MainPointBlock({ focus, listen }: MainPointProps) {
  const { metric, quote, doIt } = focus;
  // An analysis has no title for its point: what the coach noticed says it best.
  const title = focus.title ?? focus.note;
  const note = focus.title && focus.note;
  const label = metric && RESULT_CRITERION_LABELS[metric.key];

  return (
    <section
      className="sv-card sv-card-raised sv-point"
      aria-label={label ? `Главная точка роста · ${label}` : "Главное сейчас"}
    >
      {metric ? (
        <p className="sv-point__kicker">
          Главная точка роста · {label} {metric.value}
          <span>
            {" · "}
            <span className="sv-keep">хорошо от {TARGET_SCORE}</span>
          </span>
        </p>
      ) : (
        <p className="sv-point__kicker">Главное сейчас</p>
      )}
      {title && <h3 className={`sv-point__title ${sizeClass(title)}`}>{title}</h3>}
      {metric && <PointMeter value={metric.value} />}
      {quote && (
        <div className="sv-point__quote">
          <blockquote>«{quote}»</blockquote>
          {listen && <ListenMomentButton {...listen} short />}
        </div>
      )}
      {doIt && <PointAdvice text={doIt} />}
      {note && <p className="sv-point__note">{note}</p>}
    </section>
  );
}

/** Long remarks would shout in the size of a title. */
function sizeClass(title: string): string {
  if (title.length <= 56) return "is-short";
  return title.length <= 120 ? "" : "is-long";
}
