/**
 * Types the pdf.js worker module, whose handler stays `unknown` until narrowed.
 */
declare module "pdfjs-dist/legacy/build/pdf.worker.mjs" {
  export const WorkerMessageHandler: unknown;
}
