/*
 * Shows one of four views before a first conversation with the mentor. The checks run in a fixed
 * order: a closed account, then any other error, then a skeleton while the disclosure is missing,
 * and last the disclosure text itself. The panel loads nothing and keeps no state of its own;
 * every button hands the decision back through a callback.
 */
import { useId } from "react";
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import type { MentorDisclosure } from "./mentor-api";

interface MentorAiConsentPanelProps {
  disclosure?: MentorDisclosure;
  /** "closed": this account can't have the mentor. */
  error?: "closed" | "failed";
  /**
   * Reachable only from the view that shows the disclosure text, so nobody can accept before the
   * text is on screen.
   */
  onAccept: () => void;
  onRetry: () => void;
  onBack: () => void;
}

/** How the mentor processes speech, before the first conversation. */
export function MentorAiConsentPanel({
  disclosure,
  error,
  onAccept,
  onRetry,
  onBack,
}: MentorAiConsentPanelProps) {
  // Called before the early returns because React needs the same hooks in the same order on every
  // render.
  const titleId = useId();
  if (error === "closed") {
    return (
      <section className="sv-card sv-mentor-consent" aria-live="polite">
        <p>Наставник сейчас недоступен для этого аккаунта.</p>
        <Button full variant="ghost" onClick={onBack}>
          Вернуться
        </Button>
      </section>
    );
  }
  // Tested before the missing disclosure; otherwise a failed load would show the skeleton with no
  // way to retry.
  if (error) {
    return (
      <section className="sv-card sv-mentor-consent">
        <p role="alert">
          <FailureText text="Не удалось загрузить, как наставник обрабатывает речь." />
        </p>
        <Button full variant="secondary" onClick={onRetry}>
          Попробовать ещё раз
        </Button>
      </section>
    );
  }
  if (!disclosure) return <SkeletonCard variant="card" />;
  return (
    <section className="sv-card sv-mentor-consent" aria-labelledby={titleId}>
      <h2 id={titleId} className="sv-heading">
        Перед первым разговором
      </h2>
      <p>{disclosure.processing}</p>
      <p>{disclosure.history}</p>
      <Button full size="lg" haptic={false} onClick={onAccept}>
        Понятно, начать
      </Button>
      <Button full variant="ghost" onClick={onBack}>
        Не сейчас
      </Button>
    </section>
  );
}
