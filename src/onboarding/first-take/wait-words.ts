import type { AnalysisWaitStage } from "../../voice/poll/coach-attempt";
import { isBrowserOnline } from "../../voice/poll/wait-model";
import { UNKEPT_TAKE_NOTICE } from "../../voice/send/take-sender";

/** By then the server was asked twice, and has said whether it has the take. */
const ARRIVES_WITHIN_MS = 3000;

/** The take is known to be on the phone still. */
export const isHeldUp = (stage: AnalysisWaitStage | null, elapsedMs: number) =>
  stage === "uploading" && (!isBrowserOnline() || elapsedMs >= ARRIVES_WITHIN_MS);

/** After so long one may go on while the take is still on the phone: it is sent without its speaker. */
export const STUCK_MS = 25_000;

/** For a take that waits on the phone: nothing takes long yet, since nothing has begun. */
export const UNSENT = "Можно продолжить — разбор появится в «Самопрезентации».";

/** For a take that is nowhere but on its way. */
export const unkeptNotice = (isWritten: boolean) =>
  isWritten ? "Текст ещё отправляется. Можно подождать или продолжить." : UNKEPT_TAKE_NOTICE;

/** While its speaker is asked whether it may be sent. */
export const readyTitle = (isWritten: boolean) => (isWritten ? "Текст готов" : "Запись готова");

/** What goes on with the phrase, without a point at the end. */
export function waitTitle({ isWritten, heldUp }: { isWritten: boolean; heldUp: boolean }): string {
  if (heldUp && !isBrowserOnline()) return "Ждём связь";
  if (heldUp) return isWritten ? "Отправляем ваш текст" : "Отправляем запись";
  return isWritten ? "Читаем вашу фразу" : "Слушаем вашу фразу";
}
