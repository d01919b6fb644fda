import {
  AT_REST,
  centreOf,
  clampPan,
  clampZoom,
  type Point,
  pointerDistance,
  pointerMidpoint,
  type Rect,
  type View,
  zoomAboutPoint,
} from "./reader-math";

interface PictureGesturesParts {
  /** Where the picture may lie without zoom. */
  box: () => Rect;
  /** What a double tap zooms to. */
  tapZoom: number;
  /** After two fingers, the one that stays moves the picture on. */
  goesOnWithOneFinger: boolean;
  onView: (view: View) => void;
  onPinchEnd?: () => void;
  /** `time`: when the finger was there, since a second tap is awaited first. */
  onTap?: (time: number) => void;
  /** One finger on a picture that isn't zoomed. */
  onDrag?: (dx: number, dy: number) => void;
  onDragEnd?: (dx: number, dy: number, durationMs: number) => void;
}

const DOUBLE_TAP_MS = 300;
const TAP_PX = 10;
/** Fingers that let go of less didn't mean to zoom. */
const SNAP_BACK = 1.05;

interface Gesture {
  kind: "pinch" | "pan" | "drag";
  from: Point;
  view: View;
  distance: number;
  startedAt: number;
  hasMoved: boolean;
}

type Press = Pick<PointerEvent, "pointerId" | "clientX" | "clientY">;

/** Fingers on a picture: two make it larger, one moves it or, without zoom, does what its viewer wants. */
export class PictureGestures {
  view = AT_REST;
  private fingers = new Map<number, Point>();
  private gesture: Gesture | undefined;
  private tappedAt = Number.NEGATIVE_INFINITY;
  private singleTap: ReturnType<typeof setTimeout> | undefined;

  /** Measured once for each gesture: a measurement in every frame would cost the frame. */
  private box: Rect;

  constructor(private parts: PictureGesturesParts) {
    this.box = parts.box();
  }

  get isTouched(): boolean {
    return this.fingers.size > 0;
  }

  down(press: Press): void {
    this.fingers.set(press.pointerId, pointOf(press));
    const [first, second, third] = [...this.fingers.values()];
    if (first && second && !third) {
      this.begin("pinch", pointerMidpoint(first, second));
      if (this.gesture) {
        this.gesture.distance = Math.max(1, pointerDistance(first, second));
        this.gesture.hasMoved = true;
      }
      this.parts.onDrag?.(0, 0);
    } else this.beginWithOne(pointOf(press));
  }

  move(press: Press): void {
    const { gesture, fingers } = this;
    if (!gesture || !fingers.has(press.pointerId)) return;
    const at = pointOf(press);
    fingers.set(press.pointerId, at);
    if (gesture.kind === "pinch") {
      this.pinch(gesture);
      return;
    }
    const dx = at.x - gesture.from.x;
    const dy = at.y - gesture.from.y;
    if (Math.hypot(dx, dy) > TAP_PX) gesture.hasMoved = true;
    const { zoom, x, y } = gesture.view;
    if (gesture.kind === "pan") this.show(zoom, { x: x + dx, y: y + dy });
    else if (gesture.hasMoved) this.parts.onDrag?.(dx, dy);
  }

  up(press: Press): void {
    const { gesture } = this;
    if (!this.fingers.delete(press.pointerId) || !gesture) return;
    this.gesture = undefined;

    if (gesture.kind === "pinch") {
      if (this.view.zoom < SNAP_BACK) this.reset();
      this.parts.onPinchEnd?.();
      const [left] = this.fingers.values();
      if (left && this.parts.goesOnWithOneFinger) this.beginWithOne(left, true);
    } else if (!gesture.hasMoved) this.tap(pointOf(press));
    else if (gesture.kind === "drag") {
      const { from, startedAt } = gesture;
      const durationMs = Math.max(1, performance.now() - startedAt);
      this.parts.onDragEnd?.(press.clientX - from.x, press.clientY - from.y, durationMs);
    }
  }

  reset(): void {
    this.view = AT_REST;
    this.parts.onView(this.view);
  }

  zoomTo(zoom: number, focus = centreOf(this.parts.box())): void {
    this.box = this.parts.box();
    const next = clampZoom(zoom);
    this.show(next, zoomAboutPoint(this.view, this.view.zoom, next, focus, centreOf(this.box)));
  }

  /** The viewer closes: a single tap that still waits for a second one is dropped. */
  end(): void {
    clearTimeout(this.singleTap);
  }

  private begin(kind: Gesture["kind"], from: Point): void {
    this.box = this.parts.box();
    const startedAt = performance.now();
    this.gesture = { kind, from, view: this.view, distance: 1, startedAt, hasMoved: false };
  }

  private beginWithOne(from: Point, hasMoved = false): void {
    this.begin(this.view.zoom > 1 ? "pan" : "drag", from);
    if (this.gesture) this.gesture.hasMoved = hasMoved;
  }

  private pinch({ view, from, distance }: Gesture): void {
    const [first, second] = [...this.fingers.values()];
    if (!first || !second) return;
    const focus = pointerMidpoint(first, second);
    const zoom = clampZoom((view.zoom * pointerDistance(first, second)) / distance);
    const pan = { x: view.x + focus.x - from.x, y: view.y + focus.y - from.y };
    this.show(zoom, zoomAboutPoint(pan, view.zoom, zoom, focus, centreOf(this.box)));
  }

  private tap(at: Point): void {
    const now = performance.now();
    clearTimeout(this.singleTap);
    if (now - this.tappedAt < DOUBLE_TAP_MS) {
      this.tappedAt = Number.NEGATIVE_INFINITY;
      if (this.view.zoom > 1) this.reset();
      else this.zoomTo(this.parts.tapZoom, at);
      return;
    }
    this.tappedAt = now;
    this.singleTap = setTimeout(() => this.parts.onTap?.(now), DOUBLE_TAP_MS);
  }

  private show(zoom: number, pan: Point): void {
    this.view = { zoom, ...clampPan(pan, zoom, this.box) };
    this.parts.onView(this.view);
  }
}

const pointOf = ({ clientX, clientY }: Press): Point => ({ x: clientX, y: clientY });

/** As a picture is told: first moved, then scaled. */
export const transformOf = ({ zoom, x, y }: View) => `translate(${x}px, ${y}px) scale(${zoom})`;

/** Handlers for the element that takes the fingers. */
export const takePointers = (gestures: PictureGestures) => ({
  onPointerDown(event: React.PointerEvent<HTMLElement>) {
    try {
      event.currentTarget.setPointerCapture(event.pointerId);
    } catch {
      // The finger has gone already.
    }
    gestures.down(event);
  },
  onPointerMove: (event: React.PointerEvent) => gestures.move(event),
  onPointerUp: (event: React.PointerEvent) => gestures.up(event),
  onPointerCancel: (event: React.PointerEvent) => gestures.up(event),
});
