import { useEffect, useState } from "react";
import { StaleSessionError } from "../../core/session/scope";
import {
  type Disposition,
  type DownloadLink,
  INVALID_PDF,
  loadKnowledgePdf,
  peekKnowledgePdf,
  readPdfBytes,
} from "./knowledge-pdf";

export const PDF_NOT_LOADED = "Не удалось загрузить PDF. Проверьте сеть и попробуйте снова.";

export interface PdfLoadError {
  message: string;
  /** False when another attempt can't help. */
  retry: boolean;
}

/** Any document that is no material. Hand in the same object as long as it is the same document. */
export interface PdfSource {
  /** "inline" to be read, "attachment" to be saved. */
  loadPdf(disposition: Disposition, signal?: AbortSignal): Promise<Blob>;
  downloadUrl(): Promise<DownloadLink>;
  /** The message for errors of this source; undefined for others. */
  describeError(error: unknown): PdfLoadError | undefined;
}

export type PdfBytes =
  | { stage: "loading" }
  | { stage: "ready"; bytes: Uint8Array }
  | ({ stage: "failed" } & PdfLoadError);

interface WantedPdf {
  accessToken: string;
  contentUnitId: string;
  source?: PdfSource;
}

/** The document's bytes: those that are here already, else from the server, once for each attempt. */
export function usePdfBytes({ accessToken, contentUnitId, source }: WantedPdf, attempt: number) {
  const [state, setState] = useState<PdfBytes>(() => findBytes(contentUnitId, source));
  // Documents of a course are signed for by their source.
  const token = source ? "" : accessToken;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt asks again
  useEffect(() => {
    const known = findBytes(contentUnitId, source);
    setState(known);
    if (known.stage !== "loading") return undefined;

    const call = new AbortController();
    const load = source
      ? source.loadPdf("inline", call.signal).then(readPdfBytes)
      : // Goes on after the reader was closed: the next opening then finds it here.
        loadKnowledgePdf(token, contentUnitId);
    load.then(
      (bytes) => {
        if (!call.signal.aborted) setState({ stage: "ready", bytes });
      },
      (error) => {
        if (call.signal.aborted || error instanceof StaleSessionError) return;
        console.error("[pdf] load failed", error);
        setState({ stage: "failed", ...describeFailure(error, source) });
      },
    );
    return () => call.abort();
  }, [token, contentUnitId, source, attempt]);

  return state;
}

function findBytes(contentUnitId: string, source?: PdfSource): PdfBytes {
  if (!contentUnitId) return { stage: "failed", message: "PDF пока недоступен", retry: true };
  const bytes = source ? undefined : peekKnowledgePdf(contentUnitId);
  return bytes ? { stage: "ready", bytes } : { stage: "loading" };
}

function describeFailure(error: unknown, source?: PdfSource): PdfLoadError {
  if (error instanceof Error && error.message === INVALID_PDF) {
    return { message: "Файл повреждён или это не PDF.", retry: true };
  }
  return source?.describeError(error) ?? { message: PDF_NOT_LOADED, retry: true };
}
