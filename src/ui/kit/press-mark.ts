import type { AnimationEvent, PointerEvent } from "react";

/** Plays the press from its start, also when the last one is still running. */
export function startPress({ currentTarget: element }: PointerEvent<HTMLButtonElement>) {
  if (element.disabled || element.getAttribute("aria-disabled") === "true") return;
  delete element.dataset.press;
  element.getBoundingClientRect(); // the style must settle in between, or the animation just goes on
  element.dataset.press = "";
}

export function endPress({ animationName, currentTarget }: AnimationEvent<HTMLButtonElement>) {
  if (animationName === "sv-press") delete currentTarget.dataset.press;
}
