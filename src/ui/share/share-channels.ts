import { asRecord } from "../../api/readers";
import { MESSENGER_LINK_DOMAINS } from "../../core/domains";
import { getHost } from "../../core/host/host";
import { getHostKind, isAndroidShell } from "../../core/host/kind";
import { isSafeHttpsUrl } from "../../core/host/native-host";
import { getNativeShellPlugin } from "../../core/host/shell-plugin";
import { telegramWebAppUnlessWebSession } from "../../core/host/web-session";

/* The ways out for a link. Each tells what came of it; none throws. */

export const isShareAbortError = (error: unknown): boolean =>
  error instanceof Error && error.name === "AbortError";

/** Null where the phone app shares nothing by itself: on the iPhone, and outside the apps. */
export async function shareSystem(
  link: string,
  text: string,
): Promise<"shared" | "cancelled" | "failed" | null> {
  const plugin = isAndroidShell() && isSafeHttpsUrl(link) ? getNativeShellPlugin() : null;
  if (!plugin?.share) return null;
  try {
    const { result } = asRecord(await plugin.share({ url: link, text }));
    return result === "shared" ? "shared" : "cancelled";
  } catch {
    return "failed";
  }
}

export async function shareFromPage(data: ShareData): Promise<"shared" | "cancelled" | "failed"> {
  try {
    await navigator.share(data);
    return "shared";
  } catch (error) {
    return isShareAbortError(error) ? "cancelled" : "failed";
  }
}

export const canShareFromPage = () => typeof navigator.share === "function";

/** A card with its picture, or the link alone where pictures can't be sent. */
export async function shareCard(
  link: string,
  picture?: File,
): Promise<"shared" | "cancelled" | "failed" | "unavailable"> {
  const outcome = await shareSystem(link, "Карточка из Sanvel");
  if (outcome) return outcome;
  if (!canShareFromPage()) return "unavailable";
  const files = picture && navigator.canShare?.({ files: [picture] }) ? { files: [picture] } : {};
  return shareFromPage({ ...files, title: "Sanvel", url: link });
}

/** The messenger's own page for choosing a chat. */
export function telegramShareUrl(link: string, text = ""): string {
  const comment = text && `&text=${encodeURIComponent(text)}`;
  return `https://${MESSENGER_LINK_DOMAINS[0]}/share/url?url=${encodeURIComponent(link)}${comment}`;
}

export function openTelegramShare(link: string, text?: string): boolean {
  const page = telegramShareUrl(link, text);
  try {
    const webApp = telegramWebAppUnlessWebSession();
    if (webApp?.openTelegramLink) webApp.openTelegramLink(page);
    else getHost().openExternal(page);
    return true;
  } catch {
    return false;
  }
}

export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    return false;
  }
}

/** A link with a few words, by the nearest way: phone app, messenger, share sheet, clipboard. */
export async function shareLink({
  url,
  text,
}: {
  url: string;
  text: string;
}): Promise<"shared" | "copied" | "cancelled" | "failed"> {
  const outcome = await shareSystem(url, text);
  if (outcome) return outcome;
  if (getHostKind() === "telegram" && openTelegramShare(url, text)) return "shared";
  if (canShareFromPage()) {
    const shared = await shareFromPage({ title: "Sanvel", text, url });
    if (shared !== "failed") return shared;
  }
  return (await copyText(`${text}\n${url}`)) ? "copied" : "failed";
}
