import type { PDFDocumentLoadingTask, PDFDocumentProxy, PDFWorker } from "pdfjs-dist";
import workerUrl from "pdfjs-dist/legacy/build/pdf.worker.mjs?worker&url";
import jbig2Url from "pdfjs-dist/wasm/jbig2.wasm?url";
import openjpegUrl from "pdfjs-dist/wasm/openjpeg.wasm?url";

export interface OpenPdf {
  doc: PDFDocumentProxy;
  /** Ending it lets go of the document as well. */
  task: PDFDocumentLoadingTask;
}

/** The renderer's build for older browsers. */
const loadRenderer = () => import("pdfjs-dist/legacy/build/pdf.mjs");

/** Some web views have workers that can't run it. The page itself then does the work, until it is reloaded. */
let worksInPage = false;

interface OwnWorker {
  port: Worker;
  failure: Promise<never>;
  worker?: PDFWorker;
}

/** One for all documents: what has been read opens again without the network. */
let running: OwnWorker | undefined;

/** The renderer could start it as well, but then remembers a failure until the page is reloaded. */
function startWorker(): OwnWorker {
  const port = new Worker(workerUrl, { type: "module" });
  const failure = new Promise<never>((_, reject) => {
    port.addEventListener("error", () => {
      running = undefined;
      reject(new Error("PDF_WORKER_FAILED"));
    });
  });
  failure.catch(() => {});
  return { port, failure };
}

async function runWorker() {
  // It gets ready by itself while the renderer comes.
  running ??= startWorker();
  const own = running;
  const { PDFWorker } = await loadRenderer();
  // Its types forget that it takes a worker.
  own.worker ??= new PDFWorker({ port: own.port as unknown as null });
  return own;
}

/** While the document is still on its way. */
export function preloadPdfRenderer(): void {
  (worksInPage ? loadRenderer() : runWorker()).catch(() => {});
}

/** The renderer looks here for the worker's code before it starts a worker. */
interface WithPdfWorker {
  pdfjsWorker?: { WorkerMessageHandler: unknown };
}

async function loadInPageWorker(): Promise<void> {
  const { WorkerMessageHandler } = await import("pdfjs-dist/legacy/build/pdf.worker.mjs");
  if (!WorkerMessageHandler) throw new Error("PDF_WORKER_EMPTY");
  (globalThis as WithPdfWorker).pdfjsWorker = { WorkerMessageHandler };
}

/** Pages that came from a scanner are pictures which only these can read. */
const DECODERS: Record<string, string> = {
  "jbig2.wasm": jbig2Url,
  "openjpeg.wasm": openjpegUrl,
};

/** Fetches for the renderer what a document turns out to need. */
class BinaryDataFactory {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const url = DECODERS[filename];
    if (!url) throw new Error(`The reader has no ${filename}`);
    return new Uint8Array(await (await fetch(url)).arrayBuffer());
  }
}

/** Opens a copy: the renderer takes over the bytes that it is given. */
async function open(bytes: Uint8Array, inPage: boolean): Promise<OpenPdf> {
  const { getDocument, GlobalWorkerOptions } = await loadRenderer();
  GlobalWorkerOptions.workerSrc = workerUrl;
  const own = inPage ? undefined : await runWorker();
  const task = getDocument({
    worker: own?.worker,
    data: bytes.slice(),
    useWorkerFetch: false,
    isEvalSupported: false,
    useSystemFonts: true,
    BinaryDataFactory,
  });
  try {
    return { doc: await (own ? Promise.race([task.promise, own.failure]) : task.promise), task };
  } catch (error) {
    void task.destroy();
    throw error;
  }
}

export async function openPdfDocument(bytes: Uint8Array): Promise<OpenPdf> {
  if (worksInPage) await loadInPageWorker();
  try {
    return await open(bytes, worksInPage);
  } catch (error) {
    console.warn("[pdf] module worker failed, falling back to main-thread", error);
    await loadInPageWorker();
    const pdf = await open(bytes, true);
    // The document was sound, so it's the worker that failed. A damaged one opens nowhere.
    worksInPage = true;
    return pdf;
  }
}

export const isCancelledRendering = (error: unknown) =>
  error instanceof Error && error.name === "RenderingCancelledException";
