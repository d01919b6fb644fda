import { type ReactNode, useEffect, useState } from "react";
import { useStore } from "../../core/store";
import { isStageLeaving } from "../boot/use-boot-exit";

/** Hidden pages have no frames. */
const LATEST_MS = 200;

/**
 * What a first screen can do without: it is drawn once the page has been painted without it, and the boot
 * stage no longer covers that. It must not push aside what stands already. (No transition: a start changes
 * so much that one would wait for seconds.)
 */
export const AfterPaint = ({ children }: { children: ReactNode }) => useIsPainted() && children;

function useIsPainted(): boolean {
  const [isPainted, setPainted] = useState(false);
  const isCovered = useStore(isStageLeaving);
  useEffect(() => {
    if (isPainted || isCovered) return;
    return afterPaint(() => setPainted(true));
  }, [isPainted, isCovered]);
  return isPainted;
}

function afterPaint(act: () => void): () => void {
  let timer = setTimeout(act, LATEST_MS);
  // A frame's callbacks run before it is painted, and timers after it.
  const frame = requestAnimationFrame(() => {
    clearTimeout(timer);
    timer = setTimeout(act);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}
