import { isAndroidShell } from "../../core/host/kind";
import { telegramWebAppUnlessWebSession } from "../../core/host/web-session";
import {
  canShareFromPage,
  openTelegramShare,
  shareFromPage,
  shareLink,
  shareSystem,
} from "../../ui/share/share-channels";

/**
 * "link": the messenger's page for choosing a chat is open, or the link went without the picture.
 * "copied": the words and the link wait in the clipboard.
 */
export type ProgressShareOutcome = "shared" | "link" | "copied" | "cancelled" | "failed";

interface ProgressShare {
  file?: File;
  caption: string;
  url: string;
}

/** By the best way that there is here: with the picture, else in words. */
export async function shareProgressCard({
  file,
  caption,
  url,
}: ProgressShare): Promise<ProgressShareOutcome> {
  const outcome = await shareSystem(url, caption);
  if (outcome) return outcome;

  if (file && canShareFromPage() && navigator.canShare?.({ files: [file] })) {
    const shared = await shareFromPage({ files: [file], text: caption });
    if (shared !== "failed") return shared;
  }
  if (!isAndroidShell()) {
    if (canShareFromPage()) return shareFromPage({ text: caption });
    // The messenger's web view on Android shares nothing by itself.
    const shared = await shareLink({ url, text: caption });
    return shared === "shared" ? "link" : shared;
  }

  const hasMessenger = Boolean(telegramWebAppUnlessWebSession()?.openTelegramLink);
  if (!hasMessenger && canShareFromPage()) {
    const shared = await shareFromPage({ text: caption, url });
    return shared === "shared" ? "link" : shared;
  }
  return openTelegramShare(url, caption) ? "link" : "failed";
}
