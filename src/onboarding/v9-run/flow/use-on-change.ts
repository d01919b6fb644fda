import { useEffect, useEffectEvent, useRef } from "react";

/** Calls once for the first value and once for each new one, however often React runs effects. */
export function useOnChange<Value>(value: Value, call: (value: Value, former?: Value) => void) {
  const told = useRef<{ value: Value }>(null);
  const tell = useEffectEvent(call);
  useEffect(() => {
    const former = told.current;
    if (former?.value === value) return;
    told.current = { value };
    tell(value, former?.value);
  }, [value]);
}
