import { useEffect, useEffectEvent, useRef, useState } from "react";
import { hapticImpact } from "../../../../core/bridge/haptics";
import { motionReduced } from "../../../../core/device/motion";

const LEVER_DOWN_MS = 120;
const STILL_LEVER_DOWN_MS = 260;

/**
 * The lever goes down, and the spin begins as it comes up. One pull at a time. `spin` is called
 * `headStartMs` earlier, to have everything drawn by then.
 */
export function useLever(spin: (auto: boolean) => void, headStartMs = 0) {
  const [isDown, setDown] = useState(false);
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  const latestSpin = useRef(spin);
  useEffect(() => {
    latestSpin.current = spin;
  });
  useEffect(
    () => () => {
      for (const timer of timers.current) clearTimeout(timer);
      timers.current = [];
    },
    [],
  );

  function pull(auto = false) {
    if (timers.current.length > 0) return;
    setDown(true);
    hapticImpact("medium");
    const begin = () => latestSpin.current(auto);
    const comeUp = () => {
      timers.current = [];
      setDown(false);
    };
    if (motionReduced()) {
      begin();
      timers.current = [setTimeout(comeUp, STILL_LEVER_DOWN_MS)];
      return;
    }
    timers.current = [
      setTimeout(begin, LEVER_DOWN_MS - headStartMs),
      setTimeout(comeUp, LEVER_DOWN_MS),
    ];
  }
  return { isDown, pull };
}

const OPENING_DELAY_MS = 320;

/** Pulls once, by itself, soon after the lever can be pulled. */
export function useAutoPull(isWanted: boolean, pull: (auto: boolean) => void): void {
  const hasPulled = useRef(false);
  const pullNow = useEffectEvent(() => {
    hasPulled.current = true;
    pull(true);
  });
  useEffect(() => {
    if (!isWanted || hasPulled.current) return undefined;
    const timer = setTimeout(() => pullNow(), OPENING_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isWanted]);
}
