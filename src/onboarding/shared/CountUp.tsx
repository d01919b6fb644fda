import { useLayoutEffect, useRef } from "react";
import { countUp } from "../../ui/kit/count-up";

interface CountUpProps {
  value: number;
  still: boolean;
  durationMs: number;
}

/** A whole number that runs up from 0, written straight into the page. */
export function CountUp({ value, still, durationMs }: CountUpProps) {
  const figure = useRef<HTMLSpanElement>(null);

  useLayoutEffect(() => {
    function onUpdate(shown: number) {
      if (figure.current) figure.current.textContent = String(shown);
    }
    onUpdate(0);
    const instant = still || value <= 0;
    return countUp({ from: 0, to: value, durationMs, limitMs: durationMs, instant, onUpdate });
  }, [value, still, durationMs]);

  return <span ref={figure} />;
}
