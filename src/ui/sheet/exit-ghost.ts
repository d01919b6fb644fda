import { type RefCallback, useCallback } from "react";
import "./Exit.css";

/** A leaving element is copied, and the copy plays the exit: the screen doesn't have to wait for it. */
const EXIT_COPY_MAX_MS = 700;

/** What would load, play or run once more in a copy. */
const EXIT_COPY_STRIPPED = "iframe, video, audio, script, canvas, object, embed";

/** Who was there for three frames at most was never really seen. */
const MIN_LIFE_MS = 48;

/** Takes an event as well as an animation: both have the name. */
const isExitAnimationEvent = (event: { animationName?: string }) =>
  event.animationName?.startsWith("sv-exit") ?? false;

const ghosts = new WeakMap<Element, () => void>();

/** Goes on the element that should animate out once it is removed. */
export function useExitGhost(scrollSelector?: string): RefCallback<HTMLElement> {
  return useCallback(
    (element: HTMLElement | null) => {
      if (!element) return;
      const attachedAt = performance.now();
      ghosts.get(element)?.();
      return () => {
        if (performance.now() - attachedAt <= MIN_LIFE_MS) return;
        const remove = spawnExitGhost(element, scrollSelector);
        if (remove) ghosts.set(element, remove);
      };
    },
    [scrollSelector],
  );
}

/** Gives the way to take the ghost away early, or nothing when there is no exit to play. */
const spawnExitGhost = (element: HTMLElement, scrollSelector?: string) =>
  playExitCopy(element, {
    dress: (copy) => keepMotion(element, copy),
    placed: (copy) => scrollSelector && keepScroll(element, copy, scrollSelector),
  });

interface ExitCopySteps {
  /** Gets the copy before it is in the page, with all that it was made of. */
  dress: (copy: HTMLElement) => void;
  placed?: (copy: HTMLElement) => void;
}

/** Lets a copy that can do nothing play the element's exit. Gives what `spawnExitGhost` does. */
export function playExitCopy(
  element: HTMLElement,
  { dress, placed }: ExitCopySteps,
): (() => void) | undefined {
  if (!element.isConnected || typeof element.getAnimations !== "function") return undefined;

  const copy = element.cloneNode(true) as HTMLElement;
  dress(copy);
  for (const part of copy.querySelectorAll(EXIT_COPY_STRIPPED)) part.remove();
  for (const part of [copy, ...copy.querySelectorAll("[id]")]) part.removeAttribute("id");
  copy.classList.add("sv-exit");
  copy.setAttribute("aria-hidden", "true");
  copy.inert = true;
  document.body.append(copy);
  placed?.(copy);

  const exits = copy
    .getAnimations({ subtree: true })
    .filter((animation) => isExitAnimationEvent(animation as CSSAnimation));
  if (exits.length === 0) {
    copy.remove();
    return undefined;
  }

  const remove = () => {
    clearTimeout(timer);
    copy.remove();
  };
  const timer = setTimeout(remove, EXIT_COPY_MAX_MS);
  void Promise.allSettled(exits.map((exit) => exit.finished)).then(remove);
  return remove;
}

/** Whatever was under way goes on from where it is: half risen, or pulled down by a finger. */
function keepMotion(element: HTMLElement, copy: HTMLElement) {
  const originals = [element, ...element.querySelectorAll("*")];
  const copies = [copy, ...copy.querySelectorAll<HTMLElement>("*")];
  for (const animation of element.getAnimations({ subtree: true })) {
    const effect = animation.effect as KeyframeEffect | null;
    if (!effect?.target || effect.pseudoElement) continue;
    const { transform, opacity } = getComputedStyle(effect.target);
    const twin = copies[originals.indexOf(effect.target)];
    if (twin) Object.assign(twin.style, { transform, opacity });
  }
}

function keepScroll(element: HTMLElement, copy: HTMLElement, selector: string) {
  const from = element.querySelector(selector);
  const to = copy.querySelector(selector);
  if (from && to) to.scrollTop = from.scrollTop;
}
