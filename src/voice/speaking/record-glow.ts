import { type RefObject, useEffect, useRef, useState } from "react";
import { motionReduced } from "../../core/device/motion";
import { clamp } from "../../core/util/clamp";
import { meterMicrophone } from "../mic/mic-meter";

const OPENS_ABOVE_DB = -48;
const CLOSES_BELOW_DB = -54;
const ATTACK_MS = 120;
const RELEASE_MS = 350;

/** Turns a jumpy level into light that comes quickly and goes slowly. A quiet room stays dark. */
export function createGlowSmoother() {
  let isOpen = false;
  let value = 0;
  let last: number | null = null;

  return {
    push(level: number, timeMs: number): number {
      const held = Number.isFinite(level) ? clamp(level, 0, 1) : 0;
      const db = held * 50 - 60;
      isOpen = db > OPENS_ABOVE_DB || (isOpen && db >= CLOSES_BELOW_DB);

      const strength = clamp((db - CLOSES_BELOW_DB) / 36, 0, 1);
      const target = isOpen ? strength ** 0.8 : 0;
      const passed = last === null ? 16 : clamp(timeMs - last, 0, 100);
      last = timeMs;
      value +=
        (target - value) * (1 - Math.exp(-passed / (target > value ? ATTACK_MS : RELEASE_MS)));
      return value;
    },
    reset() {
      isOpen = false;
      value = 0;
      last = null;
    },
  };
}

/** The two layers that light up with the voice, each as far as it may. */
export interface GlowLayers {
  behind: RefObject<HTMLSpanElement | null>;
  inside: RefObject<HTMLSpanElement | null>;
}

/** The light of a dial: from the microphone while it meters, else from the level that it is given. */
export function useGlow(isMetering: boolean, level: number | null): GlowLayers {
  const behind = useRef<HTMLSpanElement>(null);
  const inside = useRef<HTMLSpanElement>(null);
  const [smoother] = useState(createGlowSmoother);

  useEffect(() => {
    if (isMetering) return followMicrophone((value) => light({ behind, inside }, value));
  }, [isMetering]);

  // After every render: the light goes on rising while the level stays as it is.
  useEffect(() => {
    if (isMetering) return;
    if (level === null || motionReduced()) {
      smoother.reset();
      light({ behind, inside }, null);
    } else {
      light({ behind, inside }, smoother.push(level, performance.now()));
    }
  });

  return { behind, inside };
}

/** Written straight into the styles: sixty renders a second would be felt. Null gives them back. */
function light({ behind, inside }: GlowLayers, value: number | null) {
  const opacity = (strongest: number) => (value === null ? "" : (value * strongest).toFixed(3));
  if (behind.current) behind.current.style.opacity = opacity(0.5);
  if (inside.current) inside.current.style.opacity = opacity(0.6);
}

/** Stays dark while no microphone is open. */
function followMicrophone(show: (value: number | null) => void): (() => void) | undefined {
  if (motionReduced()) return;
  const smoother = createGlowSmoother();
  let frame = 0;

  const stopMeter = meterMicrophone((level) => {
    frame = requestAnimationFrame(function draw(timeMs) {
      frame = requestAnimationFrame(draw);
      show(smoother.push(level(), timeMs));
    });
  });
  return () => {
    stopMeter();
    cancelAnimationFrame(frame);
    show(null);
  };
}
