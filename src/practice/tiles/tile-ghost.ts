/*
 * Measures tiles and trainer heads, lays a fixed-size copy over the head and animates it with the
 * Web Animations API. On the way out the tile is read and measured first, then flyOut finds its
 * start from those numbers; on the way back placeGhost copies the head while it is still there,
 * and flyBack later sends the copy to the tile. Both ways end in endWith, which removes the copy
 * and lowers the count of ghosts in flight. That count is shared by the whole module and keeps a
 * second flight from starting.
 */
import type { TrainerKey } from "../../core/trainer-key";
import { TRAINER_HUES } from "../../ui/trainer-hue";
import "./tile-ghost.css";

/*
 * The copy of a tile's card and mascot that flies. It always lies on the trainer's head, and only its
 * transform and opacity change, so neither screen is laid out meanwhile.
 */

const OPEN = {
  duration: 280,
  easing: "cubic-bezier(0.22, 1, 0.36, 1)",
  fill: "backwards",
} as const;
/**
 * The backwards fill holds the screen at opacity 0 during the 40 ms delay; without it the screen
 * would flash before fading in.
 */
const SCREEN_FADE = { duration: 200, delay: 40, easing: "ease-out", fill: "backwards" } as const;
/**
 * The forwards fill keeps the last frame until the ghost is removed, or it would jump back onto
 * the head for a moment.
 */
const BACK = { duration: 240, easing: "cubic-bezier(0.4, 0, 0.2, 1)", fill: "forwards" } as const;
const MASCOT_FADE = { duration: 120, easing: "ease-out", fill: "forwards" } as const;
/** For animations that never say that they have ended. */
const GRACE_MS = 250;

const MASCOT = ".sv-trainer-tile__mascot";
const OWN_COLOURS = ["--sv-tile-hue", "--sv-tile-deep"];

type Rect = Pick<DOMRect, "left" | "top" | "width" | "height">;

export interface TileLook {
  className: string;
  colours: [property: string, value: string][];
  mascotSrc: string | null;
}

/** Null for what takes no room. */
export interface TilePlace {
  card: Rect | null;
  mascot: Rect | null;
}

/**
 * A hero always has a measured card, unlike a plain TilePlace, because the ghost takes its size
 * from it.
 */
interface Hero extends TilePlace {
  element: Element;
  card: Rect;
  radius: string;
}

export interface Ghost {
  card: HTMLElement;
  mascot: HTMLElement | null;
  hero: Hero;
}

/**
 * Raised by placeGhost and lowered by endWith. A ghost that is placed but never flown would leave
 * it above zero, and later flights would be skipped as busy.
 */
let ghostsInFlight = 0;
export const isGhostInFlight = () => ghostsInFlight > 0;

function rectOf(element: Element | null | undefined): Rect | null {
  const rect = element?.getBoundingClientRect();
  return rect && rect.width > 0 && rect.height > 0 ? rect : null;
}

export const measureTile = (tile: Element | null): TilePlace => ({
  card: rectOf(tile),
  mascot: rectOf(tile?.querySelector(MASCOT)),
});

export function readTileLook(tile: Element): TileLook {
  // Only the hue class is carried over, so layout and state classes such as is-muted don't shape
  // the copy.
  const hue = TRAINER_HUES.find((one) => tile.classList.contains(`sv-trainer-tile--${one}`));
  const mascot = tile.querySelector<HTMLImageElement>(MASCOT);
  const { style } = tile as HTMLElement;
  return {
    className: hue ? `sv-trainer-tile sv-trainer-tile--${hue}` : "sv-trainer-tile",
    colours: OWN_COLOURS.map((name) => [name, style.getPropertyValue(name).trim()]),
    mascotSrc: mascot?.currentSrc || mascot?.getAttribute("src") || null,
  };
}

export function findHero(trainerId: TrainerKey): Hero | null {
  const element = document.querySelector(`[data-trainer-hero="${trainerId}"]`);
  const ground = element?.querySelector(".sv-trainer-hero__bg");
  const card = rectOf(ground);
  // Without a visible background there is nothing to lie on, so no flight; a missing mascot only
  // leaves the card to fly alone.
  if (!element || !ground || !card) return null;
  const mascot = rectOf(element.querySelector(".sv-trainer-hero__mascot"));
  return { element, card, mascot, radius: getComputedStyle(ground).borderRadius || "0px" };
}

function lay<Piece extends HTMLElement>(piece: Piece, part: string, rect: Rect): Piece {
  piece.dataset.tileFlight = part;
  piece.setAttribute("aria-hidden", "true");
  // The numbers come from getBoundingClientRect, so they are viewport pixels.
  for (const side of ["left", "top", "width", "height"] as const) {
    piece.style[side] = `${rect[side]}px`;
  }
  return document.body.appendChild(piece);
}

export function placeGhost({ className, colours, mascotSrc }: TileLook, hero: Hero): Ghost {
  const card = lay(document.createElement("div"), "header", hero.card);
  card.className = className;
  card.style.borderRadius = hero.radius;
  for (const [name, value] of colours) card.style.setProperty(name, value);

  // A mascot flies only if the tile had a picture and the head has a place for it.
  const picture = mascotSrc && Object.assign(new Image(), { src: mascotSrc, alt: "" });
  const mascot = picture && hero.mascot ? lay(picture, "mascot", hero.mascot) : null;
  ghostsInFlight += 1;
  return { card, mascot, hero };
}

/** Takes the ghost away, once: when all has ended, when something was cancelled, or when it's overdue. */
function endWith(ghost: Ghost, animations: Animation[], durationMs: number): Animation[] {
  // Both the timer and the promise may call end; without this flag the count could be lowered
  // twice for one ghost.
  let isOver = false;
  const timer = setTimeout(end, durationMs + GRACE_MS);
  function end() {
    if (isOver) return;
    isOver = true;
    clearTimeout(timer);
    ghost.card.remove();
    ghost.mascot?.remove();
    ghost.hero.element.classList.remove("is-flight-target");
    ghostsInFlight -= 1;
  }
  // A cancelled animation rejects its promise, hence end on both outcomes.
  Promise.all(animations.map(({ finished }) => finished)).then(end, end);
  return animations;
}

const rounded = (value: number, digits: number) => Number(value.toFixed(digits));

/** For something that lies on `onto`: from looking as if it lay on `from` to being itself. */
function framesBetween(from: Rect, onto: Rect, { uniform = false } = {}): [Keyframe, Keyframe] {
  // The offset is between top left corners, so the transform must scale from that corner. A tile
  // at left 16 and 170 wide, on a head at left 0 and 390 wide, starts with a shift of 16px and a
  // scale of 0.4359.
  const dx = rounded(from.left - onto.left, 2);
  const dy = rounded(from.top - onto.top, 2);
  const sx = rounded(from.width / onto.width, 4);
  // Uniform takes the width's scale for both axes, so that a picture isn't squashed.
  const sy = uniform ? sx : rounded(from.height / onto.height, 4);
  return [{ transform: `translate(${dx}px, ${dy}px) scale(${sx}, ${sy})` }, { transform: "none" }];
}

/** The pieces that have a place both on the tile and on the head, each with its way from tile to head. */
function waysOf({ card, mascot, hero }: Ghost, tile: TilePlace) {
  const ways: [HTMLElement, Keyframe[]][] = [];
  if (tile.card) ways.push([card, framesBetween(tile.card, hero.card)]);
  if (mascot && tile.mascot && hero.mascot) {
    ways.push([mascot, framesBetween(tile.mascot, hero.mascot, { uniform: true })]);
  }
  return ways;
}

export function flyOut(look: TileLook, tile: TilePlace, hero: Hero): Animation[] | null {
  // Returns before anything is placed, so there is nothing to take away.
  if (!tile.card) return null;
  const ghost = placeGhost(look, hero);
  hero.element.classList.add("is-flight-target");
  const animations = waysOf(ghost, tile).map(([piece, frames]) => piece.animate(frames, OPEN));
  const screen = hero.element.closest(".sv-screen, .app-surface > *");
  if (screen) animations.push(screen.animate({ opacity: [0, 1] }, SCREEN_FADE));
  return endWith(ghost, animations, OPEN.duration);
}

/** The ghost and the tile change places late, when the one lies nearly on the other. */
const lateFade = (from: number, to: number): Keyframe[] => [
  { opacity: from },
  { opacity: from, offset: 0.6 },
  { opacity: to },
];

export function flyBack(ghost: Ghost, tile: Element | null): void {
  const place = measureTile(tile);
  // Above means that the bottom edge is at or over the top of the viewport: top -120 and height
  // 110 give -10. A tile that is missing or has no size counts as below.
  const isAbove = place.card !== null && place.card.top + place.card.height <= 0;
  const isBelow = !place.card || (innerHeight > 0 && place.card.top >= innerHeight);
  if (!tile || isAbove || isBelow) {
    endWith(ghost, shrinkAway(ghost, isAbove), BACK.duration);
    return;
  }
  // Each call of waysOf makes new frames, so reversing them in place harms nobody.
  const animations = waysOf(ghost, place).flatMap(([piece, frames]) => [
    piece.animate(frames.reverse(), BACK),
    piece.animate(lateFade(1, 0), { ...BACK, easing: "linear" }),
  ]);
  // With only a duration there is no fill, so the tile returns to its own opacity. The change of
  // places starts at 60% of 240 ms, that is at 144 ms.
  endWith(ghost, [...animations, tile.animate(lateFade(0, 1), BACK.duration)], BACK.duration);
}

/** Towards a tile that is out of sight. */
function shrinkAway({ card, mascot, hero }: Ghost, isAbove: boolean): Animation[] {
  const { left, top, width, height } = hero.card;
  // About a third of the head's width, but at least 48: a head of 390 gives 124.8, one of 120
  // would give 38.4 and so gets 48.
  const side = Math.max(48, 0.32 * width);
  // Just outside the viewport; where innerHeight is 0, three head heights below the head's top
  // stand in for the lower edge.
  const edge = isAbove ? -side : innerHeight || top + 3 * height;
  const square = { left: left + (width - side) / 2, top: edge, width: side, height: side };
  const [away, here] = framesBetween(square, hero.card);
  const frames = [
    { ...here, opacity: 1 },
    { ...away, opacity: 0 },
  ];
  const fade = mascot ? [mascot.animate({ opacity: [1, 0] }, MASCOT_FADE)] : [];
  return [card.animate(frames, BACK), ...fade];
}
