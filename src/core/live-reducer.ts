import { useState } from "react";
import { createStore, useStore } from "./store";

/**
 * Like `useReducer`, but the state can also be read between two renders. Rounds and takes wait for a
 * lot, and afterwards have to look at how things are, not at how they were.
 */
export function useLiveReducer<State, Change extends unknown[]>(
  reduce: (state: State, ...change: Change) => State,
  begin: () => State,
) {
  const [live] = useState(() => {
    const store = createStore(begin());
    return { ...store, dispatch: (...change: Change) => store.set(reduce(store.get(), ...change)) };
  });
  return { state: useStore(live), get: live.get, dispatch: live.dispatch };
}

/** The same for a single value. */
export function useLiveState<T>(begin: () => T) {
  const [live] = useState(() => createStore(begin()));
  return [useStore(live), live] as const;
}
