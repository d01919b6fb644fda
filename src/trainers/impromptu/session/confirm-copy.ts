import { onThisDeviceRu } from "../../../core/host/kind";
import { UNKEPT_TAKE_NOTICE } from "../../../voice/send/take-sender";

export type RestartKind = "same" | "new" | "exit";

export interface ConfirmCopy {
  title: string;
  body: string;
  confirm: string;
  cancel: string;
  isDanger: boolean;
}

interface FinishedRound {
  hasRecording: boolean;
  /** The analysis is on its way. */
  isAwaited: boolean;
  /** The take is still being sent, and the device has no copy of it. */
  isUnkept: boolean;
  isSavedOffline: boolean;
}

/** What is asked before a finished round leaves the screen. */
export function impromptuConfirmCopy(kind: RestartKind, round: FinishedRound): ConfirmCopy {
  if (kind !== "exit") {
    const loss = round.hasRecording ? "Эта запись исчезнет с экрана. " : "";
    return {
      title: "Начать заново?",
      body: `${loss}Прошлая попытка останется в истории.`,
      confirm: "Начать новую попытку",
      cancel: "Отмена",
      isDanger: true,
    };
  }
  return {
    title: "Выйти?",
    body: exitBody(round),
    confirm: "Выйти",
    cancel: "Остаться",
    isDanger: false,
  };
}

function exitBody({ isAwaited, isUnkept, isSavedOffline }: FinishedRound) {
  if (isUnkept) return UNKEPT_TAKE_NOTICE;
  if (isAwaited) return "Разбор придёт позже — пришлём уведомление, он появится в «Практике».";
  return isSavedOffline
    ? `Запись сохранена ${onThisDeviceRu()} — отправим её, и разбор придёт позже.`
    : "Попытка останется в истории.";
}
