/*
 * Mounts a canvas and gives it to an animator that lives as long as the component. The creating
 * effect runs once per mount, and later states reach the same animator through setState, so the
 * ball blends into them instead of starting over. Loudness goes the other way: the animator asks
 * for it on its own frames, without a React render.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { motionReduced } from "../../../core/device/motion";
import { isUiLite } from "../../../ui/kit/ui-lite";
import { type CoachOrbAnimator, createCoachOrbAnimator } from "./orb-animator";
import type { CoachOrbState } from "./orb-model";
import "./CoachOrbView.css";

interface CoachOrbViewProps {
  state: CoachOrbState;
  /** How loud it is now, from 0 to 1; asked on the orb's own frames. */
  readLevel?: () => number;
  size?: "lg" | "sm";
}

/** The coach: a ball that breathes with whoever speaks. An ornament. */
export function CoachOrbView({ state, readLevel, size = "lg" }: CoachOrbViewProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const animator = useRef<CoachOrbAnimator>(null);
  // The animator outlives many renders, and the effect event lets it call the readLevel of the
  // latest one. Without a readLevel the level is 0.
  const latestLevel = useEffectEvent(() => readLevel?.() ?? 0);
  const createAnimator = useEffectEvent((element: HTMLCanvasElement) =>
    createCoachOrbAnimator(element, state, motionReduced(), isUiLite(), () => latestLevel()),
  );

  useEffect(() => {
    if (!canvas.current) return undefined;
    const own = createAnimator(canvas.current);
    animator.current = own;
    return () => own.destroy();
  }, []);
  // The motion preference is read again here, so a change of it reaches the animator with the next
  // change of state.
  useEffect(() => animator.current?.setState(state, motionReduced()), [state]);

  return (
    <span
      className={`sv-coach-orb sv-coach-orb--${size}`}
      data-orb-state={state}
      aria-hidden="true"
    >
      <canvas ref={canvas} />
    </span>
  );
}
