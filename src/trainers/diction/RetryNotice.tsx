/*
 * Shows an error notice with a retry button, and a variant of it for favorites. That variant reads
 * the failed card from the shared favorites state and retries by toggling the same card again.
 */
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import type { CardFavorites } from "./use-card-favorites";
import "../../ui/patterns/Notice.css";

interface RetryNoticeProps {
  text: string;
  action: string;
  onRetry: () => void;
  disabled?: boolean;
}

/** Says what failed, and offers to try it again. */
export const RetryNotice = ({ text, action, onRetry, disabled }: RetryNoticeProps) => (
  <div className="sv-notice is-error sv-diction-notice" role="alert">
    <p>
      <FailureText text={text} />
    </p>
    <div>
      <Button variant="secondary" size="sm" disabled={disabled} onClick={onRetry}>
        {action}
      </Button>
    </div>
  </div>
);

/** Without `cardId`, for whichever card it was. */
export function FavoriteFailure({
  favorites: { failedId, isLocked, toggle },
  cardId = failedId,
}: {
  favorites: CardFavorites;
  cardId?: string | null;
}) {
  // An omitted `cardId` defaults to the failed card and so matches it. An explicit `null` doesn't
  // take the default, so it shows nothing.
  if (!failedId || failedId !== cardId) return null;
  return (
    <RetryNotice
      text="Не удалось изменить избранное. Карточка осталась в прежнем состоянии."
      action="Повторить действие"
      disabled={isLocked}
      onRetry={() => toggle(failedId)}
    />
  );
}
