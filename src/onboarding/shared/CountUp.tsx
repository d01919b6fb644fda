import { useLayoutEffect, useRef } from "react";
import { countUp } from "../../ui/kit/count-up";

interface CountUpProps {
  value: number;
  still: boolean;
  durationMs: number;
  /** It stands at 0 for this long first. */
  delayMs?: number;
}

/** A whole number that runs up from 0, written straight into the page. */
export function CountUp({ value, still, durationMs, delayMs = 0 }: CountUpProps) {
  const figure = useRef<HTMLSpanElement>(null);

  useLayoutEffect(() => {
    function onUpdate(shown: number) {
      if (figure.current) figure.current.textContent = String(shown);
    }
    onUpdate(0);
    const instant = still || value <= 0;
    let stop = () => {};
    function count() {
      stop = countUp({ from: 0, to: value, durationMs, limitMs: durationMs, instant, onUpdate });
    }
    const timer = instant || delayMs === 0 ? void count() : setTimeout(count, delayMs);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [value, still, durationMs, delayMs]);

  return <span ref={figure} />;
}
