import { useSyncExternalStore } from "react";
import { createListeners } from "../../core/util/listeners";

/** State of one subject, kept by the root for as long as it lives. */
export interface Fields<T extends object> {
  /** What a root begins with, and what the page has painted before any script. */
  initial: Readonly<T>;
  /** What holds now, for callbacks that outlive the render which made them. */
  get(): Readonly<T>;
  set(change: Partial<T>): void;
  subscribe(listener: () => void): () => void;
}

export function createFields<T extends object>(initial: T): Fields<T> {
  let values = initial;
  const listeners = createListeners();

  return {
    initial,
    get: () => values,
    set(change) {
      const names = Object.keys(change) as (keyof T)[];
      if (names.every((name) => Object.is(change[name], values[name]))) return;
      values = { ...values, ...change };
      listeners.tell();
    },
    subscribe: listeners.add,
  };
}

/** One field for a component, which is drawn again when that field changes, and for no other. */
export function useField<T extends object, Name extends keyof T>(
  fields: Fields<T>,
  name: Name,
): T[Name] {
  return useSyncExternalStore(
    fields.subscribe,
    () => fields.get()[name],
    () => fields.initial[name],
  );
}

/** All fields, for a component that reads most of them. */
export const useFields = <T extends object>(fields: Fields<T>): Readonly<T> =>
  useSyncExternalStore(fields.subscribe, fields.get, () => fields.initial);
