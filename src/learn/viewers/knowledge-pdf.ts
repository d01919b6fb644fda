import { ask, send } from "../../api/endpoint";
import { itemPath } from "../../api/learn/knowledge-items";
import { asRecord, stringValue } from "../../api/readers";
import { holdSession } from "../../core/session/hold-session";
import { onGenerationChange, resolveSession } from "../../core/session/scope";

/** The documents of whoever is signed in, by the id of their material. */
const cache = new Map<string, Uint8Array>();
const arriving = new Map<string, Promise<Uint8Array>>();
onGenerationChange(() => {
  cache.clear();
  arriving.clear();
});

export const peekKnowledgePdf = (id: string) => cache.get(id);

const SIGNATURE = [37, 80, 68, 70, 45]; // %PDF-

const isPdfBytes = (bytes: Uint8Array) => SIGNATURE.every((byte, index) => bytes[index] === byte);

export const INVALID_PDF = "INVALID_PDF_BYTES";

export async function readPdfBytes(blob: Blob): Promise<Uint8Array> {
  const bytes = new Uint8Array(await blob.arrayBuffer());
  if (!isPdfBytes(bytes)) throw new Error(INVALID_PDF);
  return bytes;
}

export type Disposition = "inline" | "attachment";

export async function fetchKnowledgePdf(
  token: string,
  id: string,
  disposition: Disposition = "inline",
): Promise<Blob> {
  const call = `GET ${itemPath(id)}/pdf?disposition=${disposition}` as const;
  const response = await send(token, call, undefined, { headers: { accept: "application/pdf" } });
  return response.blob();
}

export interface DownloadLink {
  url: string;
  fileName: string;
}

/** A link that works for a moment without a sign-in, for hosts that download by themselves. */
export async function getKnowledgePdfDownloadUrl(token: string, id: string): Promise<DownloadLink> {
  const answer = asRecord(await ask(token, `GET ${itemPath(id)}/pdf-download-url`));
  const url = stringValue(answer.url);
  if (!url || !/^https:\/\//i.test(url)) throw new Error("PDF_DOWNLOAD_URL_INVALID");
  return { url, fileName: stringValue(answer.fileName) ?? `${id}.pdf` };
}

async function download(token: string, id: string): Promise<Uint8Array> {
  const sameSession = holdSession(token);
  const bytes = sameSession(await readPdfBytes(await fetchKnowledgePdf(token, id)));
  cache.set(id, bytes);
  return bytes;
}

/** A book may be long: whoever asks while it is on its way waits for the same download. */
export function loadKnowledgePdf(token: string, id: string): Promise<Uint8Array> {
  const known = arriving.get(id);
  if (known) return known;
  const arrival = download(token, id);
  arriving.set(id, arrival);
  const forget = () => {
    if (arriving.get(id) === arrival) arriving.delete(id);
  };
  arrival.then(forget, forget);
  return arrival;
}

/** Fetches a document before its reader asks. What goes wrong will go wrong there again. */
export async function prefetchKnowledgePdf(token: string, id: string): Promise<void> {
  resolveSession(token);
  if (!cache.has(id)) await loadKnowledgePdf(token, id).catch(() => {});
}
