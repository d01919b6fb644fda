import { useMemo } from "react";
import { busyUntil } from "../../core/api/server-busy";
import { useStore } from "../../core/store";

const CHECK = "(интернет|сеть|связь|соединение)";
const SERVER_BUSY = "Сервер занят, попробуйте позже";

/** What blames the line, and what holds in its place. The rest of a text stays as it is. */
const WORDS_WHILE_BUSY: readonly [blame: RegExp, fact: string][] = [
  [new RegExp(`(Нет связи\\. )?(Проверьте ${CHECK}|Нужна сеть)[^.—]*(?=\\.| —)`), SERVER_BUSY],
  [/^(Нет связи (с сервером|для синхронизации)|Связь с сервером прервалась)/, "Сервер занят"],
  [new RegExp(`проверьте ${CHECK}[^.]*`), "попробуйте позже"],
];
const DID_NOT_LOAD = /^Не (удалось|получилось) (загрузить|обновить)|не загрузил/;

/**
 * While the server asks for patience, nobody is sent to look after their network. What didn't load says
 * why, even if it gives no advice otherwise.
 */
export function wordFailure(text: string, isBusy: boolean): string {
  if (!isBusy) return text;
  const worded = WORDS_WHILE_BUSY.reduce((said, [blame, fact]) => said.replace(blame, fact), text);
  if (worded !== text || !DID_NOT_LOAD.test(text)) return worded;
  return `${text.replace(/(\. Попробуйте ещё раз)?\.?$/, "")}. ${SERVER_BUSY}.`;
}

/** For a text that is not only drawn. All others are for `FailureText`. */
export function useFailureText(text: string): string {
  const until = useStore(busyUntil);
  // Not by the clock: the text stays as it is while somebody reads it.
  const isBusy = useMemo(() => Date.now() < until && navigator.onLine, [until]);
  return wordFailure(text, isBusy);
}
