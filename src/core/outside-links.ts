import { COURSE_SITE_DOMAIN, MESSENGER_LINK_DOMAINS, PRODUCT_DOMAIN } from "./domains";
import { isAndroidShell, runsInNativeShell } from "./host/kind";
import { isAndroidSiteBuild } from "./host/shell-info";
import { parseUrl } from "./util/parse-url";

/**
 * App stores don't allow links that lead people out of the app to buy or to talk elsewhere.
 * "text": shown, but not to be clicked. "drop": not shown at all.
 */
export type OutsideLinkClass = "link" | "text" | "drop";

/** Everywhere but in the Android app from the product's own site. */
export const filtersOutsideLinks = () => !isAndroidSiteBuild();

export const appleStoreRulesApply = () => filtersOutsideLinks() && !isAndroidShell();

export function classifyOutsideLink(link: string, filtering: boolean): OutsideLinkClass {
  if (!filtering) return "link";
  if (/^\s*tg:/i.test(link)) return "drop";
  const url = parseUrl(link);
  if (!url) return "text";

  const { hostname, pathname } = url;
  const isOn = (domain: string) => hostname === domain || hostname.endsWith(`.${domain}`);
  if ([...MESSENGER_LINK_DOMAINS, COURSE_SITE_DOMAIN].some(isOn)) return "drop";
  if (!isOn(PRODUCT_DOMAIN)) return "text";
  if (hostname !== PRODUCT_DOMAIN && hostname !== `www.${PRODUCT_DOMAIN}`) return "drop";
  if (/^\/terms(\/|$)/i.test(pathname)) return "drop";
  return /^\/privacy\/?$/i.test(pathname) ? "link" : "text";
}

export const outsideLinkAllowed = (link: string | null | undefined) =>
  Boolean(link) && classifyOutsideLink(link ?? "", filtersOutsideLinks()) !== "drop";

const escaped = (domain: string) => domain.replaceAll(".", "\\.");

// `\b` knows Latin letters only, and these texts are Russian.
const START = "(?:^|[^\\p{L}\\p{N}_-])";
const END = "(?![\\p{L}\\p{N}_-])";
const word = (pattern: string) => new RegExp(`${START}(?:${pattern})${END}`, "iu");

const LEFT_DOMAINS = [...MESSENGER_LINK_DOMAINS, COURSE_SITE_DOMAIN].map(escaped).join("|");
const PRODUCT = escaped(PRODUCT_DOMAIN);
const CONTACT_LINKS = [
  new RegExp(`${START}tg:`, "iu"),
  word(LEFT_DOMAINS),
  word(`(?!www\\.)(?:[a-z0-9-]+\\.)+${PRODUCT}`),
  word(`(?:www\\.)?${PRODUCT}/terms`),
];
const HANDLE = /(?:^|[^\p{L}\p{N}.@])@[a-z]\w{3,}/iu;
const MESSENGER_NAME = [/telegram|телеграм/i, word("тг|tg")];
const INVITATION = word("(?:на)?пишите|в\\s+(?:личк[уи]|личны[ех]\\s+сообщени\\p{L}*|директ|лс)");

/** Whether a text leads to a conversation or a purchase outside the app. */
export function hasContactLink(text: string): boolean {
  const matches = (pattern: RegExp) => pattern.test(text);
  if (CONTACT_LINKS.some(matches)) return true;
  return matches(HANDLE) && (MESSENGER_NAME.some(matches) || matches(INVITATION));
}

/** Each sentence keeps the spaces behind it. */
const splitSentences = (text: string): string[] =>
  text.match(/.*?[.!?…]+["'»“”’)\]}*_]*(?:\s+|$)|.+$/gs) ?? [];

const LIST_MARKER = /^(?:[-*•>]|\d+[.)])$/;
const ENDS_WITH_COLON = /:[\s*_~`)\]]*$/;

function removeMatchingSentences(text: string, matches: (text: string) => boolean): string {
  const kept: string[] = [];
  for (const line of text.split("\n")) {
    if (!matches(line)) {
      kept.push(line);
      continue;
    }
    const rest = splitSentences(line)
      .filter((sentence) => !matches(sentence))
      .join("")
      .trim();
    if (rest && !LIST_MARKER.test(rest)) {
      kept.push((line.match(/^\s*/)?.[0] ?? "") + rest);
    } else if (ENDS_WITH_COLON.test(kept.at(-1) ?? "")) {
      // The line before announced the removed link.
      kept.pop();
    }
  }
  return kept
    .join("\n")
    .replace(/\n{3,}/g, "\n\n")
    .trim();
}

export const hideContactLinks = (text: string, filtering: boolean) =>
  filtering && hasContactLink(text) ? removeMatchingSentences(text, hasContactLink) : text;

const MESSENGER_LINK = new RegExp(
  `^(?:tg:|https?://(?:www\\.)?(?:${MESSENGER_LINK_DOMAINS.map(escaped).join("|")})(?:[/?#]|$))`,
  "i",
);

/** The product's channels elsewhere, as far as the phone shells may show them. */
export function filterNativeSocialLinks<Item extends { url: string }>(items: Item[]): Item[] {
  if (!runsInNativeShell()) return items;
  const isAndroid = isAndroidShell();
  return items.filter(({ url }) => {
    if (MESSENGER_LINK.test(url.trim())) return false;
    return isAndroid || classifyOutsideLink(url, true) !== "drop";
  });
}

interface LinkedItem {
  body: string;
  href?: string | null;
  ctaLabel?: string | null;
}

export function filterHelpItemLinks<Item extends LinkedItem>(item: Item): Item {
  const body = hideContactLinks(item.body, true);
  const dropsLink = Boolean(item.href) && classifyOutsideLink(item.href ?? "", true) === "drop";
  if (body === item.body && !dropsLink) return item;
  return { ...item, body, ...(dropsLink ? { href: null, ctaLabel: null } : {}) };
}
