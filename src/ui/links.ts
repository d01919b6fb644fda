import { MESSENGER_LINK_DOMAINS, PRODUCT_DOMAIN } from "../core/domains";
import { getHost } from "../core/host/host";
import { telegramWebAppUnlessWebSession } from "../core/host/web-session";
import { appleStoreRulesApply, outsideLinkAllowed } from "../core/outside-links";
import { reportClientIssue } from "../core/telemetry/issues";
import { parseUrl } from "../core/util/parse-url";

export type LegalDoc = "terms" | "privacy" | "minors" | "marketing";

const SITE = `https://${PRODUCT_DOMAIN}`;

export const termsUrl: string = import.meta.env.VITE_TERMS_URL || `${SITE}/terms`;
export const privacyUrl: string = import.meta.env.VITE_PRIVACY_URL || `${SITE}/privacy`;

/** The licence under which the App Store sells apps that have none of their own. */
export const APPLE_EULA_URL: string =
  import.meta.env.VITE_APPLE_EULA_URL ||
  "https://www.apple.com/legal/internet-services/itunes/dev/stdeula/";

const LEGAL_URLS: Record<LegalDoc, string> = {
  terms: termsUrl,
  privacy: privacyUrl,
  minors: `${SITE}/minors`,
  marketing: `${SITE}/marketing`,
};

export const termsUrlForPlatform = () => (appleStoreRulesApply() ? APPLE_EULA_URL : termsUrl);

/** For a document that this version doesn't know: the site where the store allows it, else null. */
export function legalUrl(doc: string | null | undefined): string | null {
  if (doc === "terms") return termsUrlForPlatform();
  if (doc && Object.hasOwn(LEGAL_URLS, doc)) return LEGAL_URLS[doc as LegalDoc];
  return appleStoreRulesApply() ? null : SITE;
}

/** Links come from content too, and a "javascript:" one would run in the page. */
const OPENED_SCHEMES = ["http:", "https:", "tg:"];

/**
 * The one way out of the app. It picks the host's own opener and never throws; links that the store
 * doesn't allow lead nowhere.
 */
export function openOutsideLink(link: string | null | undefined, screen = "external_link"): void {
  if (!link || !outsideLinkAllowed(link)) return;
  if (!OPENED_SCHEMES.includes(parseUrl(link)?.protocol ?? "")) return;
  if (openInMessenger(link, screen)) return;
  try {
    getHost().openExternal(link);
  } catch (error) {
    report(error, screen);
  }
}

function openInMessenger(link: string, screen: string): boolean {
  // The bridge opens web pages only; for "tg:" it throws.
  if (/^(?!https?:)[a-z][a-z\d+.-]*:/i.test(link.trim())) return false;
  const webApp = telegramWebAppUnlessWebSession();
  const [linkHost] = MESSENGER_LINK_DOMAINS;
  const isMessengerLink = link.toLowerCase().startsWith(`https://${linkHost}/`);
  try {
    if (isMessengerLink && webApp?.openTelegramLink) webApp.openTelegramLink(link);
    else if (webApp?.openLink) webApp.openLink(link);
    else return false;
    return true;
  } catch (error) {
    report(error, screen);
    return false;
  }
}

const report = (error: unknown, screen: string) =>
  reportClientIssue({
    source: "miniapp",
    code: "uncaught",
    message: `openExternal: ${error instanceof Error ? error.message : String(error)}`,
    screen,
  });
