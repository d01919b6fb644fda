import { useMemo } from "react";
import { busyUntil } from "../../core/api/server-busy";
import { useStore } from "../../core/store";

const CHECK_THE_LINE = /Проверьте (интернет|сеть)[^.]*\./;
const SERVER_BUSY = "Сервер сейчас занят, попробуйте чуть позже.";

/**
 * While the server asks for patience, nobody is sent to look after their network. What didn't load says
 * so even if it gives no advice otherwise.
 */
export function wordFailure(text: string, isBusy: boolean, isLoading = false): string {
  if (!isBusy) return text;
  if (CHECK_THE_LINE.test(text)) return text.replace(CHECK_THE_LINE, SERVER_BUSY);
  return isLoading ? `${text.replace(/\.$/, "")}. ${SERVER_BUSY}` : text;
}

export function useFailureText(text: string, isLoading?: boolean): string {
  const until = useStore(busyUntil);
  // Not by the clock: the text stays as it is while somebody reads it.
  const isBusy = useMemo(() => Date.now() < until && navigator.onLine, [until]);
  return wordFailure(text, isBusy, isLoading);
}
