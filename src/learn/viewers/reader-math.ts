import { readStoredText, writeStoredText } from "../../core/storage";
import { clamp } from "../../core/util/clamp";

/** In CSS pixels of the window. */
export interface Point {
  x: number;
  y: number;
}

/** How a picture lies in its viewer: moved by (x, y), then scaled about its centre. */
export interface View {
  zoom: number;
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

export interface Rect extends Size {
  left: number;
  top: number;
}

export const AT_REST: View = { zoom: 1, x: 0, y: 0 };
const MAX_ZOOM = 4;

export const clampZoom = (zoom: number) => clamp(zoom, 1, MAX_ZOOM);

export const centreOf = ({ left, top, width, height }: Rect): Point => ({
  x: left + width / 2,
  y: top + height / 2,
});

/** The pan with which the point under the fingers stays there while the zoom changes. */
export function zoomAboutPoint(
  pan: Point,
  oldZoom: number,
  newZoom: number,
  focus: Point,
  centre: Point,
): Point {
  const ratio = newZoom / oldZoom;
  const along = (axis: "x" | "y") => {
    const distance = focus[axis] - centre[axis];
    return distance - (distance - pan[axis]) * ratio;
  };
  return { x: along("x"), y: along("y") };
}

/** A zoomed picture moves until its edge stands where it stood unzoomed. */
export function clampPan(pan: Point, zoom: number, { width, height }: Size): Point {
  const within = (offset: number, size: number) => {
    const most = Math.max(0, (size * zoom - size) / 2);
    return clamp(offset, -most, most);
  };
  return { x: within(pan.x, width), y: within(pan.y, height) };
}

export const pointerDistance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);
export const pointerMidpoint = (a: Point, b: Point): Point => ({
  x: (a.x + b.x) / 2,
  y: (a.y + b.y) / 2,
});

/** 1 for the next page, -1 for the one before, 0 for a finger that meant something else. */
export function swipeDirection(dx: number, dy: number): -1 | 0 | 1 {
  if (Math.abs(dx) < 56 || Math.abs(dx) < 1.5 * Math.abs(dy)) return 0;
  return dx < 0 ? 1 : -1;
}

/** The velocity is in pixels a millisecond. */
export function isSwipeDownClose(dy: number, dx: number, velocity: number): boolean {
  if (dy <= 0 || Math.abs(dx) > dy) return false;
  return dy >= 96 || velocity > 0.6;
}

export const clampPage = (value: number, first: number, last: number) =>
  Number.isFinite(value) ? clamp(Math.round(value), first, Math.max(first, last)) : first;

/** More, and phones drop the canvas. */
const MAX_CANVAS_PIXELS = 12_000_000;

/** How many times sharper a zoomed page is drawn. `pixels` is what it takes without zoom. */
export function renderResolutionFactor(
  zoom: number,
  pixels: number,
  cap = MAX_CANVAS_PIXELS,
): number {
  let factor = Math.ceil(clampZoom(zoom));
  while (factor > 1 && pixels * factor * factor > cap) factor -= 1;
  return factor;
}

/** Lays a picture that rests on `target` over `origin`. */
export function flipTransform(origin: Rect, target: Rect) {
  const [from, to] = [centreOf(origin), centreOf(target)];
  return { x: from.x - to.x, y: from.y - to.y, scale: origin.width / Math.max(1, target.width) };
}

/** Where a picture of this size stands in a box that shows it whole. */
export function containRect({ width, height }: Size, box: Rect): Rect {
  if (width <= 0 || height <= 0) return box;
  const scale = Math.min(box.width / width, box.height / height);
  const size = { width: width * scale, height: height * scale };
  return {
    ...size,
    left: box.left + (box.width - size.width) / 2,
    top: box.top + (box.height - size.height) / 2,
  };
}

export function readingProgressFraction(
  scrollTop: number,
  clientHeight: number,
  scrollHeight: number,
): number {
  const way = scrollHeight - clientHeight;
  return way <= 0 ? 1 : clamp(scrollTop / way, 0, 1);
}

type Scrolled = Pick<Element, "scrollTop" | "clientHeight" | "scrollHeight">;

/** False where there is nothing to scroll: nobody can tell whether that was read. */
export function isScrolledToEnd(
  { scrollTop, clientHeight, scrollHeight }: Scrolled,
  margin = 48,
): boolean {
  if (!Number.isFinite(scrollTop) || !Number.isFinite(clientHeight)) return false;
  if (scrollHeight <= clientHeight + margin) return false;
  return scrollTop + clientHeight >= scrollHeight - margin;
}

const pageKey = (contentUnitId: string) => `sanvel.materials.reader.page.${contentUnitId}`;

/** The page on which the reading mode was left. */
export function readRememberedPage(contentUnitId: string): number | undefined {
  const page = Number(readStoredText(pageKey(contentUnitId)));
  return Number.isInteger(page) && page >= 1 ? page : undefined;
}

export function writeRememberedPage(contentUnitId: string, page: number): void {
  writeStoredText(pageKey(contentUnitId), String(page));
}
