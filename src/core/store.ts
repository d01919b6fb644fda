import { useSyncExternalStore } from "react";
import { isFirstAccountOfPage, onGenerationChange } from "./session/scope";
import { createListeners } from "./util/listeners";

/** State that outlives a component. Keep the store to its module; give others verbs and a hook. */
export interface Store<T> {
  get(): T;
  set(value: T): void;
  subscribe(listener: () => void): () => void;
}

export function createStore<T>(initial: T): Store<T> {
  let value = initial;
  const listeners = createListeners();

  return {
    get: () => value,
    set(next) {
      if (Object.is(next, value)) return;
      value = next;
      listeners.tell();
    },
    subscribe: listeners.add,
  };
}

export const useStore = <T>(store: Omit<Store<T>, "set">) =>
  useSyncExternalStore(store.subscribe, store.get, store.get);

/**
 * For whatever must go when an account goes. A renewed token doesn't call, and neither does the
 * first sign-in of a page: what was noted before it belongs to the person who is signing in.
 */
export const onAccountChange = (listener: () => void) =>
  onGenerationChange(() => {
    if (!isFirstAccountOfPage()) listener();
  });
