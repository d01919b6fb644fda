import { useEffect, useState } from "react";
import { countUp, shouldCountUp } from "../ui/kit/count-up";

const lastShown = new Map<string, number>();

/** A number that counts up from what was last shown under its key, as long as the page lives. */
export function RememberedCountUp({ value, memoryKey }: { value: number; memoryKey: string }) {
  const [shown, setShown] = useState(() => {
    const from = lastShown.get(memoryKey);
    return shouldCountUp(from, value) ? from : value;
  });

  useEffect(() => {
    const from = lastShown.get(memoryKey);
    lastShown.set(memoryKey, value);
    if (shouldCountUp(from, value)) return countUp({ from, to: value, onUpdate: setShown });
    setShown(value);
    return undefined;
  }, [value, memoryKey]);

  return String(shown);
}
