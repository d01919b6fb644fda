/*
 * Shows the main remark of a result as a card: the score with its meter, the title, the quote with
 * its note, then the advice. Parts that are missing are skipped, and the note changes its place
 * when nothing but advice comes with it.
 */
import { TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { inQuotes } from "../../core/quotes";
import { useTrainerRoundV11 } from "../../ui/switches/trainer-looks";
import type { FocusFeedback } from "../../voice/feedback/focus-feedback";
import { ListenMomentButton } from "../listen/ListenMomentButton";
import { PointAdvice, PointMeter } from "./PointCard";
import type { ListenMoment } from "./props";

interface FocusBlockProps {
  focus: FocusFeedback;
  listen?: ListenMoment | null;
}

/** The one thing to do better next time, as the classic layout shows it. */
export function FocusBlock({ focus, listen }: FocusBlockProps) {
  const { metric, title, quote, note, doIt } = focus;
  const isRoundV11 = useTrainerRoundV11();
  // With no metric, title or quote, the quote box is left out and the note moves below the advice.
  // For a `note` and a `doIt` alone the card reads kicker, advice, note; add a title and the note
  // goes back above the advice.
  const isAdviceAlone = !metric && !title && !quote;

  return (
    <section className="sv-card sv-card-raised sv-point" aria-label="Главное сейчас">
      <p className="sv-point__kicker">Главное сейчас</p>
      {metric && (
        <>
          <p className="sv-point__metric">
            <b>{metric.label}</b> <strong>{metric.value}</strong>{" "}
            <span>
              из 100 · {isRoundV11 ? "хорошо" : "в цели"} от {TARGET_SCORE}
            </span>
          </p>
          <PointMeter value={metric.value} named={isRoundV11} />
        </>
      )}
      {title && <h3 className="sv-point__title">{title}</h3>}
      {!isAdviceAlone && (quote || note) && (
        <div className="sv-point__quote">
          {quote && listen && <ListenMomentButton {...listen} />}
          {quote && <blockquote>{inQuotes(quote)}</blockquote>}
          {note && <p className="sv-point__note">{note}</p>}
        </div>
      )}
      {doIt && <PointAdvice text={doIt} />}
      {isAdviceAlone && note && <p className="sv-point__note">{note}</p>}
    </section>
  );
}
