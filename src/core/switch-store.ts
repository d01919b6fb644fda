import { useState } from "react";
import { createStore, type Store } from "./store";

/**
 * A switch that the server turns: off until its flags are here, and on only for a real `true`.
 *
 *     const cardPicker = createSwitch();
 *     export const setCardPicker = cardPicker.set;
 *     export const useCardPicker = () => useStoreAtMount(cardPicker);
 */
export function createSwitch() {
  const store = createStore(false);
  return { ...store, set: (flag: unknown) => store.set(flag === true) };
}

/** Switches that are read together. Setting them as they already are tells nobody. */
export function createSwitches<Name extends string>(...names: Name[]) {
  const read = (flags: Partial<Record<Name, unknown>>) =>
    Object.fromEntries(names.map((name) => [name, flags[name] === true])) as Record<Name, boolean>;
  const store = createStore<Readonly<Record<Name, boolean>>>(read({}));

  return {
    ...store,
    set(flags: Record<Name, unknown>) {
      const next = read(flags);
      const current = store.get();
      if (names.some((name) => next[name] !== current[name])) store.set(next);
    },
  };
}

/** For a screen that keeps, while it is open, the behaviour it began with. */
export function useStoreAtMount<T>(store: Pick<Store<T>, "get">): T {
  const [value] = useState(() => store.get());
  return value;
}
