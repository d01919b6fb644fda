import type { PDFDocumentProxy, RenderTask } from "pdfjs-dist";
import { isChunkLoadError } from "../../core/telemetry/issues";
import { type OpenPdf, openPdfDocument } from "./pdf-renderer";
import { PDF_NOT_LOADED } from "./use-pdf-bytes";

export interface ColumnState {
  total: number;
  drawn: number;
  isDrawing: boolean;
  error: string | null;
}

export const EMPTY_COLUMN: ColumnState = { total: 0, drawn: 0, isDrawing: true, error: null };

interface PageColumnParts {
  /** Scrolls. */
  desk: HTMLElement;
  column: HTMLElement;
  /** Stands under the column: when it comes into view, more pages are wanted. */
  end: HTMLElement;
  title: string;
  zoom: number;
  onChange: (change: Partial<ColumnState>) => void;
}

const FIRST_BATCH = 2;
const NEXT_BATCH = 3;

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

/** Draws the pages of one document under each other, a few at a time as somebody scrolls. */
export class PageColumn {
  private pdf: OpenPdf | undefined;
  private drawn = 0;
  private isBusy = true;
  private isClosed = false;
  private endWatch: IntersectionObserver | undefined;
  private farWatch: IntersectionObserver;
  private paints = new WeakMap<Element, () => Promise<unknown>>();

  constructor(private parts: PageColumnParts) {
    this.farWatch = new IntersectionObserver((entries) => this.keepNearPages(entries), {
      root: parts.desk,
      rootMargin: "300% 0px",
    });
  }

  async open(bytes: Uint8Array): Promise<void> {
    const { column, onChange } = this.parts;
    column.replaceChildren();
    onChange(EMPTY_COLUMN);
    try {
      // The document opens in the worker while the page draws what it waits under.
      const [pdf] = await Promise.all([openPdfDocument(bytes), nextFrame()]);
      if (this.isClosed) return void pdf.task.destroy();
      this.pdf = pdf;
      onChange({ total: pdf.doc.numPages });
      await this.draw(pdf.doc, FIRST_BATCH);
      await this.draw(pdf.doc, NEXT_BATCH);
    } catch (error) {
      this.fail("[pdf] render failed", error, openingError(error));
    }
    this.rest();
  }

  close(): void {
    this.isClosed = true;
    this.endWatch?.disconnect();
    this.farWatch.disconnect();
    void this.pdf?.task.destroy();
  }

  private async drawMore(): Promise<void> {
    if (!this.pdf || this.isBusy || this.drawn === 0) return;
    this.isBusy = true;
    this.parts.onChange({ isDrawing: true });
    try {
      await this.draw(this.pdf.doc, NEXT_BATCH);
    } catch (error) {
      this.fail("[pdf] loadMore failed", error, "Не удалось догрузить страницы PDF.");
    }
    this.rest();
  }

  private async draw(doc: PDFDocumentProxy, count: number): Promise<void> {
    const last = Math.min(doc.numPages, this.drawn + count);
    const size = measureDesk(this.parts);
    while (this.drawn < last && !this.isClosed) {
      const page = this.drawn + 1;
      const canvas = await this.drawPage(doc, page, size);
      if (this.isClosed) return;
      if (canvas) {
        this.parts.column.append(canvas);
        this.farWatch.observe(canvas);
      }
      this.drawn = page;
      this.parts.onChange({ drawn: page });
      await nextFrame();
    }
  }

  private async drawPage(doc: PDFDocumentProxy, number: number, size: PageSize) {
    const { title, zoom } = this.parts;
    const page = await doc.getPage(number);
    const scale = (size.width / page.getViewport({ scale: 1 }).width) * zoom;
    const viewport = page.getViewport({ scale: scale * size.pixelRatio });

    const canvas = document.createElement("canvas");
    const width = Math.round(viewport.width);
    const height = Math.round(viewport.height);
    canvas.style.aspectRatio = `${width} / ${height}`;
    if (zoom > 1) canvas.style.width = `${Math.floor(viewport.width / size.pixelRatio)}px`;
    canvas.dataset.page = String(number);
    canvas.setAttribute("role", "img");
    canvas.setAttribute("aria-label", `${title}, страница ${number}`);
    if (!canvas.getContext("2d")) return null;

    let rendering: RenderTask | undefined;
    async function paint() {
      rendering?.cancel();
      canvas.width = width;
      canvas.height = height;
      rendering = page.render({ canvas, viewport });
      await rendering.promise;
      page.cleanup();
    }
    this.paints.set(canvas, paint);
    await paint();
    return canvas;
  }

  /** A book of pictures is more than a phone can hold: those far from view go, and are painted anew. */
  private keepNearPages(entries: IntersectionObserverEntry[]): void {
    for (const { target, isIntersecting } of entries) {
      const canvas = target as HTMLCanvasElement;
      if (!isIntersecting) canvas.width = 0;
      else if (canvas.width === 0)
        this.paints
          .get(canvas)?.()
          .catch(() => {});
    }
  }

  private fail(note: string, error: unknown, text: string): void {
    if (this.isClosed) return;
    console.error(note, error);
    this.parts.onChange({ error: text });
  }

  private rest(): void {
    if (this.isClosed) return;
    this.isBusy = false;
    this.parts.onChange({ isDrawing: false });
    this.watchEnd();
  }

  /** Anew after each batch: an end that is still in view calls for the next one. */
  private watchEnd(): void {
    this.endWatch?.disconnect();
    if (!this.pdf || this.drawn >= this.pdf.doc.numPages) return;
    const { desk, end } = this.parts;
    this.endWatch = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) void this.drawMore();
      },
      { root: desk, rootMargin: "320px" },
    );
    this.endWatch.observe(end);
  }
}

interface PageSize {
  /** How wide a page is without zoom, in CSS pixels. */
  width: number;
  pixelRatio: number;
}

/** The end is as wide as the pages are shown, whatever the zoom has made of the column. */
function measureDesk({ end }: PageColumnParts): PageSize {
  const isLandscape = window.innerWidth > window.innerHeight;
  const pixelRatio = Math.min(window.devicePixelRatio || 1, isLandscape ? 1.75 : 2.5);
  return { width: end.clientWidth || window.innerWidth - 48, pixelRatio };
}

function openingError(error: unknown): string {
  // The document is here, but not the code that reads it.
  if (isChunkLoadError(error)) return PDF_NOT_LOADED;
  const message = error instanceof Error ? error.message : "";
  return message
    ? `Не удалось открыть PDF (${message.slice(0, 80)})`
    : "Не получилось показать PDF здесь.";
}
