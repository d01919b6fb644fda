import { ask } from "../../api/endpoint";
import { asRecord, stringValue } from "../../api/readers";
import { SITE_ANDROID_URL } from "../../api/start/client-update";
import { apiOrigin } from "../../core/api/origins";
import { botHandle } from "../../core/bot-link";
import { PREVIEW_DOMAIN, PRODUCT_DOMAIN } from "../../core/domains";
import { isAndroidSiteBuild } from "../../core/host/shell-info";
import { currentSession } from "../../core/session/scope";
import { miniAppLink, referralStartParam } from "../../core/start-param";
import { parseUrl } from "../../core/util/parse-url";
import { cardFields, type ShareItem, startParamOf } from "./share-item";

/** Opens the app inside the messenger. */
export const shareUrlForStartParam = (startParam: string) => miniAppLink(botHandle, startParam);
export const referralShareUrl = (code: string) => shareUrlForStartParam(referralStartParam(code));

export type CardFormat = "story" | "card";

/** The public page of a card, and its picture. */
export function shareCardUrls(
  item: ShareItem,
  { from, format }: { from?: "app"; format?: CardFormat } = {},
): { url: string; imageUrl: string } {
  const page = `${apiOrigin()}/share/${item.kind}/${encodeURIComponent(item.id)}`;
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(cardFields(item, from))) {
    if (value !== undefined) query.set(name, String(value));
  }
  const url = withQuery(page, query);
  if (format === "story") query.set("format", format);
  return { url, imageUrl: withQuery(`${page}/image.png`, query) };
}

const withQuery = (address: string, query: URLSearchParams) =>
  [address, query.toString()].filter(Boolean).join("?");

/** Good enough where the server gives no short link. People of the phone apps have no messenger to open. */
export function fallbackShareUrl({ item }: { item: ShareItem }): string {
  if (!isNativeAccount()) return shareUrlForStartParam(startParamOf(item));
  return isAndroidSiteBuild() ? SITE_ANDROID_URL : `https://${PRODUCT_DOMAIN}/`;
}

const isNativeAccount = () => currentSession()?.provider === "native";

const shortLinks = new Map<string, Promise<string>>();

/** The link to share. Never fails: without a short one it is the long one. */
export async function createShareLink(share: { item: ShareItem; from?: "app" }): Promise<string> {
  const { item, from } = share;
  const session = currentSession();
  if (!session || isNativeAccount()) return fallbackShareUrl(share);

  const card = { type: "card", kind: item.kind, id: item.id, ...cardFields(item, from) };
  const key = JSON.stringify(card);
  const link = shortLinks.get(key) ?? askForLink(session.accessToken, card);
  shortLinks.set(key, link);
  try {
    return await link;
  } catch {
    shortLinks.delete(key);
    return fallbackShareUrl(share);
  }
}

async function askForLink(token: string, card: object): Promise<string> {
  const link = stringValue(asRecord(await ask(token, "POST /v1/share-links", card)).url) ?? "";
  const address = parseUrl(link);
  // A preview is gone by the time a friend opens it.
  const isPreview = `.${address?.hostname}`.endsWith(`.${PREVIEW_DOMAIN}`);
  if (address?.protocol !== "https:" || isPreview) throw new Error("SHARE_LINK_INVALID");
  return link;
}
