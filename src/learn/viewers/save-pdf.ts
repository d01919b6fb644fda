/*
 * Delivers a PDF by the way that suits the host: a browser download from a blob, or a link passed
 * to the native shell or to Telegram. `savePdf` picks the mode first and then asks for the file or
 * the link, never both. Failures of either request reach the caller as rejections.
 */
import { exportDeliveryMode } from "../../core/host/file-delivery";
import { getHost } from "../../core/host/host";
import { getHostKind, runsInNativeShell } from "../../core/host/kind";
import { messengerWebApp } from "../../core/host/platform";
import type { DownloadLink } from "./knowledge-pdf";

export function pdfDownloadFileName(title: string): string {
  // Keeps Latin and Cyrillic letters, digits, underscores, hyphens and spaces: "A/B: 1" becomes
  // "AB 1.pdf". A title with nothing left gets the fallback name.
  const name = title.replace(/[^\w\u0400-\u04ff\- ]/g, "").trim();
  return `${name || "sanvel"}.pdf`;
}

const CANCELLED = "Скачивание отменено";
const NOT_OPENED = "Не получилось открыть файл. Попробуйте ещё раз чуть позже.";
/** The phone shell refuses longer addresses. */
const MAX_SHELL_URL = 2048;

interface SavedPdf {
  fileName: string;
  /** For hosts that download by themselves. */
  getLink: () => Promise<DownloadLink>;
  getFile: () => Promise<Blob>;
}

/** Gets a document onto the device as the host allows it. Tells what the person should hear of it. */
export async function savePdf(
  { fileName, getLink, getFile }: SavedPdf,
  onDeclined: (message: string) => void,
): Promise<string | null> {
  const telegram = getHostKind() === "telegram" ? messengerWebApp() : undefined;
  const mode = exportDeliveryMode({ shell: runsInNativeShell(), telegram });
  if (mode === "link") {
    saveBlob(await getFile(), fileName);
    return null;
  }

  const { url, fileName: ownName } = await getLink();
  if (mode === "shell") return openInShell(url);
  if (mode === "telegram-link") telegram?.openLink?.(url);
  else {
    // The answer comes after `savePdf` has returned null, so a refusal is told through
    // `onDeclined`.
    telegram?.downloadFile?.({ url, file_name: ownName || fileName }, (isAccepted) => {
      if (!isAccepted) onDeclined(CANCELLED);
    });
  }
  return null;
}

function openInShell(url: string): string | null {
  if (url.length > MAX_SHELL_URL) return NOT_OPENED;
  try {
    getHost().openExternal(url);
    return null;
  } catch {
    return NOT_OPENED;
  }
}

const TEMPORARY_URL_MS = 2000;

function saveBlob(blob: Blob, fileName: string): void {
  const link = document.createElement("a");
  link.href = URL.createObjectURL(blob);
  link.download = fileName;
  link.rel = "noopener";
  link.hidden = true;
  document.body.append(link);
  link.click();
  link.remove();
  // The browser may still be reading the blob after the click, so its URL is released later.
  setTimeout(() => URL.revokeObjectURL(link.href), TEMPORARY_URL_MS);
}
