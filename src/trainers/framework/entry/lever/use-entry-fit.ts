import { type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";

/** How tightly the game is built: as drawn, snug, or compact for the smallest screens. */
export type Fit = 0 | 1 | 2;

/** What a looser fit would take, and a little more, so that it doesn't come and go. */
const ROOM_PX = { 1: 90 + 24, 2: 140 + 24 };
const MOST_CHANGES = 6;

/** Tightens the game until it fits into the free height, and loosens it again where there is room. */
export function useEntryFit(
  section: RefObject<HTMLElement | null>,
  stage: RefObject<HTMLElement | null>,
  freeHeight: number | undefined,
): Fit {
  const [fit, setFit] = useState<Fit>(0);
  const changes = useRef(0);

  const look = useEffectEvent(() => {
    if (!section.current || !stage.current || !freeHeight) return;
    const next = fitFor(fit, section.current, stage.current, freeHeight);
    if (next === fit || changes.current >= MOST_CHANGES) return;
    changes.current += 1;
    setFit(next);
  });

  // Once for each frame, right before it is drawn: a look lays out the page, and an entry opens in many steps.
  useLayoutEffect(() => {
    const frame = requestAnimationFrame(() => flushSync(look));
    return () => cancelAnimationFrame(frame);
  });
  const isMeasured = freeHeight !== undefined;
  useLayoutEffect(() => {
    if (!isMeasured || typeof ResizeObserver === "undefined") return undefined;
    const observer = new ResizeObserver(() => look());
    for (const { current } of [section, stage]) {
      if (current) observer.observe(current);
    }
    return () => observer.disconnect();
  }, [section, stage, isMeasured]);

  return fit;
}

function fitFor(fit: Fit, section: HTMLElement, stage: HTMLElement, freeHeight: number): Fit {
  if (section.getBoundingClientRect().height > freeHeight + 1) return fit === 0 ? 1 : 2;
  const first = stage.firstElementChild;
  if (fit === 0 || !first) return fit;
  const marginTop = Number.parseFloat(getComputedStyle(first).marginTop) || 0;
  const above = first.getBoundingClientRect().top - marginTop - stage.getBoundingClientRect().top;
  return 2 * above > ROOM_PX[fit] ? ((fit - 1) as Fit) : fit;
}
