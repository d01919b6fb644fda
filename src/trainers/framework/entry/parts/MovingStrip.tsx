import { type ReactNode, useEffectEvent, useLayoutEffect, useRef } from "react";

interface MovingStripProps {
  className: string;
  /** The transform that puts a cell in the middle of the window. */
  placeOf: (index: number) => string;
  /** Where it begins to move, and where it comes to rest. */
  from: number;
  target: number;
  /** Stands at `from` until this is false. */
  isHeld?: boolean;
  /** 0 stands still. */
  durationMs: number;
  easing: string;
  /** Each new one moves the strip once. */
  token: number;
  children: ReactNode;
}

/**
 * The cells of one reel. The strip stands at its target all along, and the movement plays in front of
 * that: whatever cuts it off, a hidden page included, what was drawn is what shows.
 */
export function MovingStrip({
  className,
  placeOf,
  from,
  target,
  isHeld = false,
  durationMs,
  easing,
  token,
  children,
}: MovingStripProps) {
  const strip = useRef<HTMLSpanElement>(null);

  const play = useEffectEvent(() => {
    if (durationMs === 0) return undefined;
    const places = [from, target].map((index) => ({ transform: placeOf(index) }));
    return strip.current?.animate?.(places, { duration: durationMs, easing });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new token is a new spin
  useLayoutEffect(() => {
    const movement = play();
    return () => movement?.cancel();
  }, [token]);

  return (
    <span ref={strip} className={className} style={{ transform: placeOf(isHeld ? from : target) }}>
      {children}
    </span>
  );
}
