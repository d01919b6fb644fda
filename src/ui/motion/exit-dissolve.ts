import { type RefCallback, useCallback, useRef } from "react";
import { motionAllowed } from "../../core/device/motion";
import { EXIT_COPY_MAX_MS, EXIT_COPY_STRIPPED, isExitAnimationEvent } from "../sheet/exit-ghost";
import "./exit-dissolve.css";

/** Fades out what has just left, in the place where it stood. False when there is nothing to see. */
export function playExitDissolve(element: HTMLElement): boolean {
  if (!element.isConnected || typeof element.getAnimations !== "function" || !motionAllowed()) {
    return false;
  }
  const { top, left, width, height } = element.getBoundingClientRect();
  if (width < 1 || height < 1) return false;

  const copy = element.cloneNode(true) as HTMLElement;
  for (const part of copy.querySelectorAll(EXIT_COPY_STRIPPED)) part.remove();
  for (const part of [copy, ...copy.querySelectorAll("[id]")]) part.removeAttribute("id");
  copy.classList.add("sv-exit", "sv-exit-dissolve");
  copy.setAttribute("aria-hidden", "true");
  copy.inert = true;
  Object.assign(copy.style, {
    top: `${top}px`,
    left: `${left}px`,
    width: `${width}px`,
    height: `${height}px`,
  });
  document.body.append(copy);

  const exits = copy
    .getAnimations({ subtree: true })
    .filter((animation) => isExitAnimationEvent(animation as CSSAnimation));
  if (exits.length === 0) {
    copy.remove();
    return false;
  }
  const timer = setTimeout(remove, EXIT_COPY_MAX_MS);
  function remove() {
    clearTimeout(timer);
    copy.remove();
  }
  void Promise.allSettled(exits.map((exit) => exit.finished)).then(remove);
  return true;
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
