import { useMemo } from "react";
import { busyUntil } from "../../core/api/server-busy";
import { useStore } from "../../core/store";

const CHECK_THE_LINE = /Проверьте (интернет|сеть)[^.]*\./;
const DID_NOT_LOAD = /^Не (удалось|получилось) (загрузить|обновить)|не загрузил/;
const SERVER_BUSY = "Сервер занят, попробуйте позже.";

/**
 * While the server asks for patience, nobody is sent to look after their network. What didn't load says
 * why, even if it gives no advice otherwise.
 */
export function wordFailure(text: string, isBusy: boolean): string {
  if (!isBusy) return text;
  if (CHECK_THE_LINE.test(text)) return text.replace(CHECK_THE_LINE, SERVER_BUSY);
  return DID_NOT_LOAD.test(text) ? `${text.replace(/\.$/, "")}. ${SERVER_BUSY}` : text;
}

export function useFailureText(text: string): string {
  const until = useStore(busyUntil);
  // Not by the clock: the text stays as it is while somebody reads it.
  const isBusy = useMemo(() => Date.now() < until && navigator.onLine, [until]);
  return wordFailure(text, isBusy);
}
