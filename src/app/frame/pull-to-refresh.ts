import { useEffect, useEffectEvent, useState } from "react";
import { clamp } from "../../core/util/clamp";

/** From here on, letting go refreshes; the mark stays here until that is done. */
const PULL_RELEASE_PX = 56;
const PULL_MAX_PX = 88;
/** A finger that moves less means a press. */
const BEGIN_PX = 10;
/** The finger that opened a screen may still be on its way. */
const QUIET_MS = 400;
/** A mark that only flashes would look like a fault. */
const REFRESH_MIN_MS = 450;
const REFRESH_MAX_MS = 8000;

export interface Pull {
  /** In px; 0 when nobody pulls. */
  distance: number;
  refreshing: boolean;
}

const NO_PULL: Pull = { distance: 0, refreshing: false };

interface PullToRefresh {
  enabled: boolean;
  /** What it returns is waited for, whatever comes of it. */
  onRefresh: () => unknown;
  /** Another one ends what was going on. */
  resetKey: string;
}

/** Pulling down the top of the surface loads it again. An element can refuse with `data-ptr-ignore="true"`. */
export function usePullToRefresh(
  findSurface: () => HTMLElement | null,
  { enabled, onRefresh, resetKey }: PullToRefresh,
): Pull {
  const [pull, setPull] = useState(NO_PULL);
  const find = useEffectEvent(findSurface);
  const refresh = useEffectEvent(onRefresh);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the same surface shows another screen
  useEffect(() => {
    const surface = enabled ? find() : null;
    if (surface) return attachPull(surface, setPull, () => refresh());
  }, [enabled, resetKey]);

  return pull;
}

function attachPull(surface: HTMLElement, show: (pull: Pull) => void, refresh: () => unknown) {
  const attachedAt = performance.now();
  const listening = new AbortController();
  let start: { x: number; y: number } | null = null;
  let distance: number | null = null;
  let endRefresh: (() => void) | null = null;

  const isAtTop = () => surface.scrollTop <= 0;

  function letGo() {
    if (distance) show(NO_PULL);
    start = null;
    distance = null;
  }

  function onStart({ target, touches: [touch] }: TouchEvent) {
    const isRefused = (target as Element | null)?.closest('[data-ptr-ignore="true"]');
    const isQuiet = performance.now() - attachedAt < QUIET_MS;
    if (endRefresh || isRefused || isQuiet || !touch || !isAtTop()) return;
    start = { x: touch.clientX, y: touch.clientY };
  }

  function onMove(event: TouchEvent) {
    const [touch] = event.touches;
    if (!start || !touch) return;
    const down = touch.clientY - start.y;
    const isPull =
      distance !== null || (down > BEGIN_PX && down > Math.abs(touch.clientX - start.x));
    if (!isAtTop()) return letGo();
    if (!isPull) return;
    distance = clamp(down, 0, PULL_MAX_PX);
    if (distance > 0 && event.cancelable) event.preventDefault();
    show({ distance, refreshing: false });
  }

  function onEnd() {
    const isFarEnough = distance !== null && distance >= PULL_RELEASE_PX && isAtTop();
    if (isFarEnough) void runRefresh();
    else letGo();
  }

  async function runRefresh() {
    start = null;
    distance = null;
    const earliestEnd = performance.now() + REFRESH_MIN_MS;
    const end = () => {
      if (endRefresh !== end) return;
      clearTimeout(latestEnd);
      endRefresh = null;
      show(NO_PULL);
    };
    const latestEnd = setTimeout(end, REFRESH_MAX_MS);
    endRefresh = end;
    show({ distance: PULL_RELEASE_PX, refreshing: true });
    try {
      await refresh();
    } catch {
      // Each screen tells about its own failure.
    }
    setTimeout(end, Math.max(0, earliestEnd - performance.now()));
  }

  const { signal } = listening;
  surface.addEventListener("touchstart", onStart, { passive: true, signal });
  surface.addEventListener("touchmove", onMove, { passive: false, signal });
  surface.addEventListener("touchend", onEnd, { signal });
  surface.addEventListener("touchcancel", onEnd, { signal });
  return () => {
    listening.abort();
    letGo();
    endRefresh?.();
  };
}
