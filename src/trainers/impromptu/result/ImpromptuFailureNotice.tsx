/*
 * Explains why a take has no analysis and offers at most one button. The failure kind picks the
 * text, the picture and the action: send the same take again, record a new one, or nothing.
 * `failureText` returns one string, which the component splits into a title and the advice below
 * it.
 */
import { onThisDeviceRu } from "../../../core/host/kind";
import { MISS_STATES, missAdvice } from "../../../results/views/coach/miss";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { Button } from "../../../ui/kit/Button";
import { savedTakeNotice } from "../../../voice/offline/offline-takes";
import { isBrowserOnline } from "../../../voice/poll/wait-model";
import type { ImpromptuFailure } from "../analysis/state";
import { IMPROMPTU_FAILURE_ART } from "../copy";

interface ImpromptuFailureNoticeProps {
  failure: ImpromptuFailure | null;
  canRetry: boolean;
  isSecondTake: boolean;
  /** Set while the take waits on the phone. */
  savedTakeId: string | null;
  onRetry: () => void;
  onRecordAgain?: () => void;
}

const ARTS: Partial<Record<ImpromptuFailure, string>> = {
  final: IMPROMPTU_FAILURE_ART,
  not_heard: MISS_STATES["not-heard"].art,
};

/** Why there is no analysis, and what can be done about it. */
export function ImpromptuFailureNotice({
  failure,
  canRetry,
  isSecondTake,
  savedTakeId,
  onRetry,
  onRecordAgain,
}: ImpromptuFailureNoticeProps) {
  // Only these two failures can be resolved with the same take, and only while the caller allows a
  // retry.
  const canSendAgain = canRetry && (failure === "network" || failure === "final");
  const repeatLabel = isSecondTake ? "Повторить бесплатно" : "Повторить разбор";
  const needsNewTake = failure === "cycle_closed" || failure === "not_heard";
  // Sending again wins over recording anew. When neither applies, as for a lost take, or when
  // `onRecordAgain` isn't given, the value is falsy and no button appears.
  const onPress = canSendAgain ? onRetry : needsNewTake && onRecordAgain;
  const art = failure && ARTS[failure];
  const sendLabel = failure === "network" ? "Отправить ещё раз" : repeatLabel;
  // The first sentence says what happened, the rest what to do.
  const said = failureText(failure, { canRetry, savedTakeId });
  // "Разбор не получился. Запишите ответ ещё раз." is split after the first period and space. With
  // a single sentence nothing matches, so the whole string becomes the title and the text is
  // empty.
  const [title = said] = said.match(/^.*?\. /) ?? [];
  return (
    <WaitFrame
      role="status"
      art={art && <img src={resolveArtFallback(art)} alt="" />}
      title={title}
      text={said.slice(title.length)}
      action={
        onPress && (
          <Button full size="lg" onClick={onPress}>
            {canSendAgain ? sendLabel : "Записать ещё раз"}
          </Button>
        )
      }
    />
  );
}

function failureText(
  failure: ImpromptuFailure | null,
  { canRetry, savedTakeId }: { canRetry: boolean; savedTakeId: string | null },
): string {
  switch (failure) {
    case "cycle_closed":
      return "Этот ответ уже записан дважды. Следующая запись будет новой попыткой.";
    case "not_heard":
      return `${MISS_STATES["not-heard"].title}. ${missAdvice("not-heard").doIt}`;
    case "lost":
      return "Запись не дошла до сервера.";
    case "network":
      // A take kept on the phone has its own notice, which goes before the check of the
      // connection.
      if (savedTakeId) return savedTakeNotice(savedTakeId);
      return isBrowserOnline()
        ? `Сервер не ответил. Запись ${onThisDeviceRu()} — отправьте её ещё раз.`
        : "Не получилось отправить запись. Проверьте интернет и повторите.";
    // Covers `final` and a null failure. Without a retry the text itself must say to record again,
    // since these cases get no button for it.
    default:
      return canRetry ? "Разбор не получился." : "Разбор не получился. Запишите ответ ещё раз.";
  }
}
