import { useEffect, useEffectEvent } from "react";
import { createStore, useStore } from "../../core/store";

export type ToastTone = "neutral" | "success" | "error";

export interface ToastMessage {
  id: number;
  message: string;
  /** "neutral" unless given. An error interrupts those who listen to the screen. */
  tone?: ToastTone;
  action?: ToastAction;
  /** How long it stays, 4 seconds unless given. `Infinity`: until it is closed. */
  durationMs?: number;
  className?: string;
  /** In its place in the page, not at the end of the body. */
  inline?: boolean;
  /** It was shown, closed and has left the queue. */
  onDone?: () => void;
}

interface ToastAction {
  label: string;
  onClick: () => void;
}

export type ToastEntry = Omit<ToastMessage, "id" | "onDone">;

const queue = createStore<readonly ToastMessage[]>([]);
let lastId = 0;

export const useFirstToast = (): ToastMessage | undefined => useStore(queue)[0];

/** Shows it once everything before it has gone. A text that is already waiting isn't said twice. */
export function enqueueToast(entry: ToastEntry, onDone?: () => void): number {
  const same = queue.get().find((other) => !other.onDone && other.message === entry.message);
  if (same && !onDone) return same.id;
  lastId += 1;
  queue.set([...queue.get(), { ...entry, id: lastId, onDone }]);
  return lastId;
}

export function dismissToast(id: number): void {
  const rest = queue.get().filter((entry) => entry.id !== id);
  if (rest.length < queue.get().length) queue.set(rest);
}

/** A toast that belongs to a screen: one for each `key`, and it goes when the screen does. */
export function useToast(
  entry: ToastEntry | null | undefined,
  onDone: () => void,
  key: string | number | null | undefined,
): void {
  const enqueue = useEffectEvent(() => entry && enqueueToast(entry, () => done()));
  const done = useEffectEvent(onDone);

  useEffect(() => {
    if (key === null || key === undefined) return;
    const id = enqueue();
    if (id) return () => dismissToast(id);
  }, [key]);
}

const ERROR_BEGINNINGS = ["Не удалось", "Не получилось", "Нет связи", "Ошибка"];

export const toastToneFor = (message: string): ToastTone =>
  ERROR_BEGINNINGS.some((beginning) => message.startsWith(beginning)) ? "error" : "neutral";
