import { ask, send } from "../../api/endpoint";
import { asRecord, stringValue } from "../../api/readers";
import { holdSession } from "../../core/session/hold-session";
import { onGenerationChange } from "../../core/session/scope";

/** The documents of whoever is signed in, by the id of their material. */
const cache = new Map<string, Uint8Array>();
onGenerationChange(() => cache.clear());

export const peekKnowledgePdf = (id: string) => cache.get(id);
export const storeKnowledgePdf = (id: string, bytes: Uint8Array) => void cache.set(id, bytes);

const SIGNATURE = [37, 80, 68, 70, 45]; // %PDF-

export const isPdfBytes = (bytes: Uint8Array) =>
  SIGNATURE.every((byte, index) => bytes[index] === byte);

export type Disposition = "inline" | "attachment";

const itemPath = (id: string) => `/v1/knowledge/items/${encodeURIComponent(id)}` as const;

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

/** Fetches a document before its reader asks. What goes wrong will go wrong there again. */
export async function prefetchKnowledgePdf(token: string, id: string): Promise<void> {
  const sameSession = holdSession(token);
  if (cache.has(id)) return;
  try {
    const blob = await fetchKnowledgePdf(token, id);
    const bytes = new Uint8Array(sameSession(await blob.arrayBuffer()));
    if (isPdfBytes(bytes)) storeKnowledgePdf(id, bytes);
  } catch {
    // The reader says it.
  }
}
