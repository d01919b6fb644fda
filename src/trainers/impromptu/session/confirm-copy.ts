export type RestartKind = "same" | "new" | "exit";

export interface ConfirmCopy {
  title: string;
  body: string;
  confirm: string;
  cancel: string;
  isDanger: boolean;
}

/** What is asked before a finished round leaves the screen. */
export function impromptuConfirmCopy(
  kind: RestartKind,
  round: {
    hasRecording: boolean;
    /** The analysis is on its way. */
    isAwaited: boolean;
    isSavedOffline: boolean;
  },
): ConfirmCopy {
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

function exitBody({ isAwaited, isSavedOffline }: { isAwaited: boolean; isSavedOffline: boolean }) {
  if (isAwaited) return "Разбор придёт позже — пришлём уведомление, он появится в «Практике».";
  return isSavedOffline
    ? "Запись сохранена на телефоне — отправим её, и разбор придёт позже."
    : "Попытка останется в истории.";
}
