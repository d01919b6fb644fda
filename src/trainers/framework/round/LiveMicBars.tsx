/*
 * Draws the microphone's level as a row of bars mirrored about its middle. While live, a timer
 * puts the newest level at the front of a short history, and each bar reads the entry for its
 * distance from the middle. Nothing is metered when motion is reduced.
 */
import { useEffect, useRef } from "react";
import { motionReduced } from "../../../core/device/motion";
import { meterMicrophone } from "../../../voice/mic/mic-meter";
import "./LiveMicBars.css";

const BARS = Array.from({ length: 24 }, (_, position) => position);
const MIDDLE = (BARS.length - 1) / 2;
const TICK_MS = 100;

/** The voice as it comes in: it rises in the middle and travels to both sides. */
export function LiveMicBars({ live }: { live: boolean }) {
  const row = useRef<HTMLSpanElement>(null);

  useEffect(() => {
    if (!live || motionReduced()) return undefined;
    const bars = [...(row.current?.querySelectorAll("i") ?? [])];
    // One entry for each pair of bars: MIDDLE is 11.5, so distances 0.5 to 11.5 round down to 0 to
    // 11. A level reaches the outermost pair after 11 more ticks, 1.1 seconds.
    const history: number[] = Array(BARS.length / 2).fill(0);
    let timer: ReturnType<typeof setInterval> | undefined;

    const stopMeter = meterMicrophone((level) => {
      timer = setInterval(() => {
        history.pop();
        history.unshift(level());
        // Straight into the styles: ten renders a second for bars alone would be felt.
        bars.forEach((bar, position) => {
          bar.style.transform = `scaleY(${barScale(history, position)})`;
        });
      }, TICK_MS);
    });

    return () => {
      clearInterval(timer);
      stopMeter();
      for (const bar of bars) bar.style.transform = "";
    };
  }, [live]);

  return (
    <span className="sv-mic-bars" aria-hidden="true" ref={row}>
      {BARS.map((position) => (
        <i key={position} />
      ))}
    </span>
  );
}

function barScale(history: readonly number[], position: number): string {
  const distance = Math.abs(position - MIDDLE);
  // A level of 0.5 gives 0.410 in the middle and 0.309 at the ends, where the weight falls to
  // 0.65. Silence keeps 0.12.
  const weight = 1 - 0.35 * (distance / MIDDLE) ** 2;
  const height = (history[Math.floor(distance)] ?? 0) ** 1.6 * weight;
  return (0.12 + 0.88 * height).toFixed(3);
}
