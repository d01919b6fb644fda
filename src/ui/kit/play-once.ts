import type { AnimationEvent } from "react";
import "./play-once.css";

/*
 * Entrances are for the first showing. These go to `onAnimationEnd`, and keep a thing that renders
 * again or comes back from making its entrance twice.
 */

/** For animations inside a container: whoever has played one is marked, and stands still from then on. */
const markStagePlayed =
  (animation: string, isMeant: (target: Element, container: Element) => boolean) =>
  ({ animationName, target, currentTarget }: AnimationEvent<Element>) => {
    if (animationName !== animation || !(target instanceof Element)) return;
    if (isMeant(target, currentTarget)) target.setAttribute("data-stage-played", "");
  };

const isChild = (target: Element, container: Element) => target.parentElement === container;

export const onStageInEnd = markStagePlayed("sv-stage-in", isChild);
export const onHomeV3InEnd = markStagePlayed("sv-home-v3-in", isChild);
export const onPracticeFillEnd = markStagePlayed("practice-v11-fill", (target) =>
  target.classList.contains("practice-v11-fill"),
);
