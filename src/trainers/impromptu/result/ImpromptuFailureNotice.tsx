import { resolveArtFallback } from "../../../ui/art-fallback";
import { Button } from "../../../ui/kit/Button";
import { savedTakeNotice } from "../../../voice/offline/offline-takes";
import { isBrowserOnline } from "../../../voice/poll/wait-model";
import type { ImpromptuFailure } from "../analysis/state";
import { IMPROMPTU_FAILURE_ART } from "../copy";
import "../../../ui/kit/Card.css";
import "./ImpromptuNotices.css";

interface ImpromptuFailureNoticeProps {
  failure: ImpromptuFailure | null;
  canRetry: boolean;
  isSecondTake: boolean;
  /** The take waits on the phone for the network. */
  isSaved: boolean;
  onRetry: () => void;
  onRecordAgain?: () => void;
}

/** Why there is no analysis, and what can be done about it. */
export function ImpromptuFailureNotice({
  failure,
  canRetry,
  isSecondTake,
  isSaved,
  onRetry,
  onRecordAgain,
}: ImpromptuFailureNoticeProps) {
  const canSendAgain = canRetry && (failure === "network" || failure === "final");
  const repeatLabel = isSecondTake ? "Повторить бесплатно" : "Повторить разбор";
  return (
    <div className="sv-card sv-impromptu-notice" role="status">
      {failure === "final" && (
        <img src={resolveArtFallback(IMPROMPTU_FAILURE_ART)} alt="" width={120} height={120} />
      )}
      <p>{failureText(failure, { canRetry, isSaved })}</p>
      {canSendAgain && (
        <Button full onClick={onRetry}>
          {failure === "network" ? "Отправить ещё раз" : repeatLabel}
        </Button>
      )}
      {failure === "cycle_closed" && onRecordAgain && (
        <Button full onClick={onRecordAgain}>
          Записать ещё раз
        </Button>
      )}
    </div>
  );
}

function failureText(
  failure: ImpromptuFailure | null,
  { canRetry, isSaved }: { canRetry: boolean; isSaved: boolean },
): string {
  switch (failure) {
    case "cycle_closed":
      return "Этот ответ уже записан дважды. Следующая запись будет новой попыткой.";
    case "lost":
      return "Запись не дошла до сервера.";
    case "network":
      if (isSaved) return savedTakeNotice();
      return isBrowserOnline()
        ? "Сервер не ответил. Запись на телефоне — отправьте её ещё раз."
        : "Не получилось отправить запись. Проверьте интернет и повторите.";
    default:
      return canRetry ? "Разбор не получился." : "Разбор не получился. Запишите ответ ещё раз.";
  }
}
