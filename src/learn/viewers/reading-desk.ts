/*
 * Draws one PDF page into a canvas that fits its stage, and reports state to its owner as partial
 * changes. `open` loads the document and hands the remembered page to `show`, which stores it,
 * reports it and starts `draw`; later page turns reach the same `show` through `goTo`. Fingers
 * change a CSS transform at once, while sharper drawing waits until they are lifted. Loading and
 * drawing are asynchronous, so each takes a counter's value beforehand and compares it after
 * waiting. `close` moves both counters on and releases the document.
 */
import type { RenderTask } from "pdfjs-dist";
import { isCancelledRendering, type OpenPdf, openPdfDocument } from "./pdf-renderer";
import { PictureGestures, transformOf } from "./picture-gestures";
import {
  clampPage,
  type Rect,
  readRememberedPage,
  renderResolutionFactor,
  type Size,
  swipeDirection,
  writeRememberedPage,
} from "./reader-math";

export interface ReadingState {
  /** 0 until the document is open. */
  total: number;
  /**
   * Counts from 1; 0 means that no page has been shown yet.
   */
  page: number;
  isDrawn: boolean;
  isZoomed: boolean;
  error: string | null;
}

export const NOT_OPEN: ReadingState = {
  total: 0,
  page: 0,
  isDrawn: false,
  isZoomed: false,
  error: null,
};

interface ReadingDeskParts {
  stage: HTMLElement;
  canvas: HTMLCanvasElement;
  bytes: Uint8Array;
  contentUnitId: string;
  /** A picture of the page that exists already. */
  preview: (page: number) => HTMLCanvasElement | null | undefined;
  onChange: (change: Partial<ReadingState>) => void;
  onTap: (time: number) => void;
  /**
   * Called at most once for a desk, and not for the page on which the document was opened.
   */
  onReachedEnd: () => void;
}

const FIRST_PAGE = 1;
const MAX_PIXEL_RATIO = 2.5;
const FINGERS_REST_MS = 200;

/** Shows one page of a document at a time, as large as the screen allows, and larger under two fingers. */
export class ReadingDesk {
  readonly gestures: PictureGestures;
  /**
   * Owned by the desk, which destroys its loading task on closing or opening again.
   */
  private pdf: OpenPdf | undefined;
  private page = 0;
  private openedOn = 0;
  private hasReachedEnd = false;
  private isZoomed = false;
  /** The page is drawn for this zoom. */
  private sharpness = 1;
  /**
   * The page whose preview was copied to the canvas. While it matches the current page, `isDrawn`
   * is reported as true before the real drawing is done.
   */
  private previewed: number | undefined;
  private rendering: RenderTask | undefined;
  /** Only the newest opening and the newest drawing may change anything. */
  private opening = 0;
  private drawing = 0;
  private resizes: ResizeObserver;

  constructor(private parts: ReadingDeskParts) {
    const { stage, canvas, onChange, onTap } = parts;
    this.gestures = new PictureGestures({
      box: () => stageContentBox(stage).rect,
      tapZoom: 2,
      goesOnWithOneFinger: true,
      onView: (view) => {
        canvas.style.transform = transformOf(view);
        // React hears of it when it changes: a finger moves with every frame.
        const isZoomed = view.zoom > 1.01;
        if (isZoomed !== this.isZoomed) onChange({ isZoomed });
        this.isZoomed = isZoomed;
      },
      // The second finger may still be down and moving the picture, so the sharper drawing has to
      // wait for it.
      onPinchEnd: () => this.whenUntouched(() => this.sharpen()),
      onTap,
      onDragEnd: (dx, dy) => this.turn(swipeDirection(dx, dy)),
    });
    this.showPreview();
    // A phone that is turned has another room for the page.
    this.resizes = new ResizeObserver(() => void this.draw());
    // Observing also reports the first size. That call ends early in `draw` as long as no document
    // is open.
    this.resizes.observe(stage);
  }

  async open(): Promise<void> {
    const { bytes, contentUnitId, onChange } = this.parts;
    this.opening += 1;
    const { opening } = this;
    void this.pdf?.task.destroy();
    this.pdf = undefined;
    onChange({ error: null, isDrawn: this.previewed !== undefined });
    try {
      const pdf = await openPdfDocument(bytes);
      // A newer opening or a close came first. This document was never stored in `pdf`, so it has
      // to be destroyed here.
      if (opening !== this.opening) return void pdf.task.destroy();
      this.pdf = pdf;
      const total = pdf.doc.numPages;
      this.openedOn = clampPage(readRememberedPage(contentUnitId) ?? FIRST_PAGE, FIRST_PAGE, total);
      onChange({ total });
      this.show(this.openedOn);
    } catch (error) {
      if (opening !== this.opening) return;
      console.error("[pdf] reading mode failed", error);
      this.previewed = undefined;
      onChange({ error: "Не удалось открыть PDF.", isDrawn: false });
    }
  }

  close(): void {
    // Work that is still waiting sees a changed counter and stops: a late document destroys
    // itself, and a late drawing isn't copied.
    this.opening += 1;
    this.drawing += 1;
    this.gestures.end();
    this.resizes.disconnect();
    this.rendering?.cancel();
    void this.pdf?.task.destroy();
    this.pdf = undefined;
  }

  goTo(wanted: number): void {
    if (!this.pdf) return;
    const page = clampPage(wanted, FIRST_PAGE, this.pdf.doc.numPages);
    // Turning by 0 pages ends here, as does turning past either end, since the clamp gives back
    // the current page.
    if (page === this.page) return;
    // The new page starts unzoomed, so the sharpness goes back to 1 before `show` starts drawing.
    this.gestures.reset();
    this.sharpness = 1;
    this.show(page);
  }

  turn(pages: number): void {
    this.goTo(this.page + pages);
  }

  zoomBy(factor: number): void {
    this.gestures.zoomTo(this.gestures.view.zoom * factor);
    this.sharpen();
  }

  private sharpen(): void {
    // Sharpness only rises while a page stays: zoom 2.3 draws for 3, and going back to 1.5 keeps
    // that drawing.
    const wanted = Math.ceil(this.gestures.view.zoom);
    if (wanted <= this.sharpness) return;
    this.sharpness = wanted;
    void this.draw();
  }

  /** Drawing takes whole frames, and the page would stumble under the fingers that move it. */
  private whenUntouched(act: () => void): void {
    // Asks again every 200 ms until no finger is left, then acts once.
    if (this.gestures.isTouched) setTimeout(() => this.whenUntouched(act), FINGERS_REST_MS);
    else act();
  }

  private show(page: number): void {
    const { contentUnitId, onChange, onReachedEnd } = this.parts;
    this.page = page;
    if (this.previewed !== page) this.previewed = undefined;
    onChange({ page, isDrawn: this.previewed !== undefined });
    writeRememberedPage(contentUnitId, page);
    // A document opened on page 10 of 10 doesn't count as finished, and neither does one with a
    // single page.
    const isEnd = page === this.pdf?.doc.numPages && page !== this.openedOn;
    if (isEnd && !this.hasReachedEnd) {
      this.hasReachedEnd = true;
      onReachedEnd();
    }
    void this.draw();
  }

  /** Until the document is open here as well, the page of the sheet beneath stands in for it. */
  private showPreview(): void {
    const { canvas, stage, preview, contentUnitId } = this.parts;
    const page = readRememberedPage(contentUnitId) ?? FIRST_PAGE;
    const picture = preview(page);
    const { width, height } = stageContentBox(stage);
    if (!picture?.width || !picture.height || width < 1 || height < 1) return;
    const scale = Math.min(width / picture.width, height / picture.height);
    const size = { width: picture.width * scale, height: picture.height * scale };
    if (copyPicture(picture, canvas, size)) this.previewed = page;
  }

  private async draw(): Promise<void> {
    const { pdf, page, parts } = this;
    if (!pdf || page < 1) return;
    // The cancelled drawing rejects its promise, and its own `catch` passes over that silently.
    this.rendering?.cancel();
    this.drawing += 1;
    const { drawing } = this;
    parts.onChange({ error: null });
    // Drawn aside and copied when complete, so the old picture stays visible meanwhile.
    const picture = document.createElement("canvas");
    try {
      const sheet = await pdf.doc.getPage(page);
      const size = sheet.getViewport({ scale: 1 });
      const box = stageContentBox(parts.stage);
      // A page of 420 × 595 in a box of 400 × 800 gets fit 0.952, about 400 × 567 CSS pixels. A
      // pixel ratio of 3 is capped at 2.5, which makes about 1,417,000 pixels. Sharpness 3 would
      // need nine times that, over 12,000,000, so the factor falls to 2.
      const fit = Math.min(box.width / size.width, box.height / size.height);
      const scale = fit * Math.min(window.devicePixelRatio || 1, MAX_PIXEL_RATIO);
      const pixels = size.width * scale * size.height * scale;
      const viewport = sheet.getViewport({
        scale: scale * renderResolutionFactor(this.sharpness, pixels),
      });
      picture.width = Math.floor(viewport.width);
      picture.height = Math.floor(viewport.height);
      if (drawing !== this.drawing || !picture.getContext("2d")) return;
      this.rendering = sheet.render({ canvas: picture, viewport });
      // pdf.js draws in portions and hands over the function that starts the next one. Holding it
      // back pauses the drawing while fingers are down.
      this.rendering.onContinue = (goOn: () => void) => this.whenUntouched(goOn);
      await this.rendering.promise;
      sheet.cleanup();
      if (drawing !== this.drawing) return;
      // The CSS size comes from `fit` alone: a sharper picture has more pixels in the same space,
      // and the transform does the enlarging.
      copyPicture(picture, parts.canvas, { width: size.width * fit, height: size.height * fit });
      parts.onChange({ isDrawn: true });
    } catch (error) {
      if (drawing !== this.drawing || isCancelledRendering(error)) return;
      console.error("[pdf] page render failed", error);
      parts.onChange({ error: "Не удалось отрисовать страницу." });
    } finally {
      // Phones count the memory of canvases long after nobody holds them.
      picture.width = 0;
    }
  }
}

/** What is left of an element inside its padding. */
function stageContentBox(element: HTMLElement): Size & { rect: Rect } {
  // Measured in window coordinates, like the `clientX` and `clientY` of the fingers, so both can
  // be compared directly.
  const outer = element.getBoundingClientRect();
  const style = getComputedStyle(element);
  const [top = 0, right = 0, bottom = 0, left = 0] = [
    style.paddingTop,
    style.paddingRight,
    style.paddingBottom,
    style.paddingLeft,
  ].map((padding) => Number.parseFloat(padding) || 0);
  const width = Math.max(0, outer.width - left - right);
  const height = Math.max(0, outer.height - top - bottom);
  return { width, height, rect: { left: outer.left + left, top: outer.top + top, width, height } };
}

function copyPicture(from: HTMLCanvasElement, to: HTMLCanvasElement, size: Size): boolean {
  const { width, height } = from;
  // Setting the size also clears the canvas, so it must come before `drawImage`.
  to.width = width;
  to.height = height;
  to.style.width = `${Math.floor(size.width)}px`;
  to.style.height = `${Math.floor(size.height)}px`;
  const context = to.getContext("2d");
  if (!context) return false;
  context.drawImage(from, 0, 0);
  return true;
}

/** Longer than any of our fades: a browser may forget to tell that one has ended. */
const FADE_WAIT_MS = 600;

/** Calls back as soon as the element has faded in, and at once when it doesn't. */
export function hideLayersWhenCovered(element: HTMLElement, callback: () => void): () => void {
  const fade = element.getAnimations?.().find(({ playState }) => playState === "running");
  if (!fade) {
    callback();
    return () => {};
  }
  let isWanted = true;
  function run() {
    if (isWanted) callback();
    isWanted = false;
  }
  const timer = setTimeout(run, FADE_WAIT_MS);
  // `finished` rejects when the animation is cancelled, so `run` handles both outcomes. Whichever
  // comes first, this or the timer, calls back; `isWanted` stops the other.
  fade.finished.then(run, run);
  return () => {
    isWanted = false;
    clearTimeout(timer);
  };
}
