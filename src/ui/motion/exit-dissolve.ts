import { type RefCallback, useCallback, useRef } from "react";
import { motionAllowed } from "../../core/device/motion";
import { playExitCopy } from "../sheet/exit-ghost";
import "./exit-dissolve.css";

/** Fades out what has just left, in the place where it stood. False when there is nothing to see. */
function playExitDissolve(element: HTMLElement): boolean {
  if (!motionAllowed()) return false;
  const { top, left, width, height } = element.getBoundingClientRect();
  if (width < 1 || height < 1) return false;

  const remove = playExitCopy(element, {
    dress(copy) {
      copy.classList.add("sv-exit-dissolve");
      Object.assign(copy.style, {
        top: `${top}px`,
        left: `${left}px`,
        width: `${width}px`,
        height: `${height}px`,
      });
    },
  });
  return remove !== undefined;
}

/** Goes on an element that fades out when it is removed, if `isWanted` says so by then. */
export function useExitDissolve(isWanted: () => boolean): RefCallback<HTMLElement> {
  const latest = useRef(isWanted);
  latest.current = isWanted;
  return useCallback((element: HTMLElement | null) => {
    if (!element) return undefined;
    return () => {
      if (latest.current()) playExitDissolve(element);
    };
  }, []);
}
