/*
 * Draws the end of a thread that takes no more replies: a rating card and the buttons that lead to
 * a new ticket. The state decides what stands here. A verdict goes out through onRate, and the
 * card changes when the parent passes a new state. In "rated-unhelpful" the card has its own
 * button for writing on, so the general one for a new question is left out.
 */
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { useBrandIcons } from "../../../ui/switches/switches";
import type { ThreadFooterState } from "./thread-model";
import type { RequestStage } from "./thread-session";

/**
 * A state without a title, such as "ended" or "rejected", gets no rating card.
 */
const RATING_TITLES: Partial<Record<ThreadFooterState, string>> = {
  rate: "Вопрос решён?",
  "rated-helpful": "Спасибо за оценку!",
  "rated-unhelpful": "Спасибо, что сказали",
};

interface ThreadFooterProps {
  state: ThreadFooterState;
  /**
   * Matters in the "rate" state alone: "busy" locks both verdicts, while "failed" adds an error
   * line and leaves them open for another try.
   */
  rating: RequestStage;
  onRate: (helpful: boolean) => void;
  onContinue: () => void;
  onNewQuestion: () => void;
}

/** In the composer's place, once nothing more can be written. */
export function ThreadFooter(props: ThreadFooterProps) {
  const { state } = props;
  return (
    <div className="sv-thread__footer">
      <SupportRatingCard {...props} />
      {state === "rejected" && (
        <Button full onClick={props.onContinue}>
          Написать ещё
        </Button>
      )}
      {state !== "rated-unhelpful" && (
        <Button full variant="ghost" onClick={props.onNewQuestion}>
          Новый вопрос
        </Button>
      )}
    </div>
  );
}

function SupportRatingCard({ state, rating, onRate, onContinue }: ThreadFooterProps) {
  // Stands before the early return, because hooks have to run in the same order on every render.
  const hasArt = useBrandIcons();
  const title = RATING_TITLES[state];
  if (!title) return null;
  return (
    <Card tone={state === "rate" ? "tinted" : "surface"} className="sv-thread__rating">
      <header>
        {hasArt && <BrandIcon id="row-rate" size={56} play="view" />}
        <h2 className="sv-heading" aria-live="polite">
          {title}
        </h2>
      </header>
      {state === "rate" && (
        <>
          <div className="sv-thread__verdicts">
            <Button variant="secondary" disabled={rating === "busy"} onClick={() => onRate(true)}>
              Помогло
            </Button>
            <Button variant="secondary" disabled={rating === "busy"} onClick={() => onRate(false)}>
              Не помогло
            </Button>
          </div>
          {rating === "failed" && (
            <ErrorLine text="Не получилось сохранить оценку. Попробуйте ещё раз." />
          )}
        </>
      )}
      {state === "rated-unhelpful" && (
        <>
          <p>Напишите, что осталось непонятным, и мы продолжим.</p>
          <Button full onClick={onContinue}>
            Написать ещё
          </Button>
        </>
      )}
    </Card>
  );
}
