import { clamp } from "../../core/util/clamp";

/*
 * A row opens at once, for the layout. What comes after it is then moved back to where it was and
 * slides down, so that only transforms are animated.
 */

const SLIDE = "cubic-bezier(0.16, 0.84, 0.24, 1)";
const APPEAR = "cubic-bezier(0.23, 1, 0.32, 1)";
/** How many of a body's children move; the later ones are below the fold anyway. */
const MOVED_CHILDREN = 6;

/** Puts everything in its place at once. */
export type StopMotion = () => void;

const NOTHING_MOVES: StopMotion = () => {};

/** For `row`, whose body is shown already. */
export function animateRowOpen(row: Element, body: HTMLElement): StopMotion {
  const height = movableHeight(body);
  if (height === 0) return NOTHING_MOVES;

  const { base } = durations();
  const slides = slideFollowers(row, [`translateY(${-height}px)`, "none"], {
    duration: base,
    fill: "backwards",
  });
  const appearances = [...body.children].slice(0, MOVED_CHILDREN).map((child, index) =>
    child.animate([{ opacity: 0, transform: "translateY(8px)" }, {}], {
      duration: base - Math.min(140, 30 * index),
      delay: Math.min(140, 40 + 30 * index),
      easing: APPEAR,
      fill: "backwards",
    }),
  );
  return () => cancelAll([...slides, ...appearances]);
}

/** Calls `onClosed` when the body can be hidden; not after it was stopped. */
export function animateRowClose(row: Element, body: HTMLElement, onClosed: () => void): StopMotion {
  const height = movableHeight(body);
  if (height === 0) {
    onClosed();
    return NOTHING_MOVES;
  }

  const { base, fast } = durations();
  const motions = [
    body.animate([{}, { opacity: 0 }], { duration: fast, easing: SLIDE, fill: "forwards" }),
    ...slideFollowers(row, ["none", `translateY(${-height}px)`], {
      duration: base,
      fill: "forwards",
    }),
  ];
  let isStopped = false;
  void Promise.allSettled(motions.map(({ finished }) => finished)).then(() => {
    if (isStopped) return;
    // First the body goes, then the others: between the two nothing is painted.
    onClosed();
    cancelAll(motions);
  });
  return () => {
    isStopped = true;
    cancelAll(motions);
  };
}

function movableHeight(body: HTMLElement): number {
  return typeof body.animate === "function" ? body.getBoundingClientRect().height : 0;
}

/** Marks what moves with it when a row opens or closes above. */
export const FOLLOWER = { "data-result-follower": "" };

function slideFollowers(
  row: Element,
  [from, to]: [string, string],
  timing: KeyframeAnimationOptions,
): Animation[] {
  const frame = row.closest("[data-results-unified]");
  const followers = [...(frame?.querySelectorAll("[data-result-follower]") ?? [])].filter(
    (block) =>
      !row.contains(block) && row.compareDocumentPosition(block) & Node.DOCUMENT_POSITION_FOLLOWING,
  );
  return followers.map((follower) => {
    const slide = follower.animate([{ transform: from }, { transform: to }], {
      ...timing,
      easing: SLIDE,
    });
    const rest = () => follower.classList.remove("is-moving");
    follower.classList.add("is-moving");
    slide.finished.then(rest, rest);
    return slide;
  });
}

function cancelAll(motions: readonly Animation[]) {
  for (const motion of motions) motion.cancel();
}

function durations() {
  const style = getComputedStyle(document.documentElement);
  const base = readMs(style.getPropertyValue("--sv-duration-base")) ?? 320;
  return {
    base: clamp(base, 300, 500),
    fast: readMs(style.getPropertyValue("--sv-duration-fast")) ?? 140,
  };
}

/** A duration as style sheets write it. */
function readMs(text: string): number | null {
  const [, amount, unit] = text.trim().match(/^(\d*\.?\d+)(m?s)$/) ?? [];
  if (amount === undefined) return null;
  return Number(amount) * (unit === "s" ? 1000 : 1);
}
