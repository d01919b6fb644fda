/*
 * A button press starts both downloads at once, the PDF library and the book, then draws page one.
 */
import workerUrl from "pdfjs-dist/legacy/build/pdf.worker.mjs?worker&url";

/** Fetches code and document when they are wanted, as the app does, and draws one page. */
async function drawFirstPage() {
  const code = import("pdfjs-dist/legacy/build/pdf.mjs");
  const file = fetch("/book.pdf").then((answer) => answer.arrayBuffer());
  const { getDocument, GlobalWorkerOptions } = await code;
  GlobalWorkerOptions.workerSrc = workerUrl;
  const doc = await getDocument({ data: await file }).promise;
  const page = await doc.getPage(1);
  const width = page.getViewport({ scale: 1 }).width;
  // With a page 600 wide, an innerWidth of 400 and a pixel ratio of 3, the scale is 2 and the
  // canvas 1200 pixels wide.
  const viewport = page.getViewport({ scale: (innerWidth / width) * devicePixelRatio });
  const canvas = document.createElement("canvas");
  canvas.width = viewport.width;
  canvas.height = viewport.height;
  canvas.style.width = "100%";
  await page.render({ canvas, viewport }).promise;
  // Added only once drawn, so its appearance marks the finished page.
  document.querySelector("main")?.append(canvas);
}

document.querySelector("button")?.addEventListener("click", drawFirstPage);
