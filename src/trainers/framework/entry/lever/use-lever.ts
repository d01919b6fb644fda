import { useEffect, useRef, useState } from "react";
import { hapticImpact } from "../../../../core/bridge/haptics";
import { motionReduced } from "../../../../core/device/motion";

export const LEVER_DOWN_MS = 120;
const STILL_LEVER_DOWN_MS = 260;

/** The lever goes down, and the spin begins as it comes up. One pull at a time. */
export function useLever(spin: (auto: boolean) => void) {
  const [isDown, setDown] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latestSpin = useRef(spin);
  useEffect(() => {
    latestSpin.current = spin;
  });
  useEffect(
    () => () => {
      clearTimeout(timer.current);
      timer.current = undefined;
    },
    [],
  );

  function pull(auto = false) {
    if (timer.current !== undefined) return;
    const isStill = motionReduced();
    setDown(true);
    hapticImpact("medium");
    if (isStill) latestSpin.current(auto);
    timer.current = setTimeout(
      () => {
        timer.current = undefined;
        setDown(false);
        if (!isStill) latestSpin.current(auto);
      },
      isStill ? STILL_LEVER_DOWN_MS : LEVER_DOWN_MS,
    );
  }
  return { isDown, pull };
}
