/*
 * Reads two blocks of the home layout, the word of the day and the social links, and falls back to
 * other texts where a block or a value is missing.
 */
import type { HomeLayoutBlock } from "../../api/home/home";
import { asRecord, listOf, oneOf, trimmedValue } from "../../api/readers";
import { outsideLinkAllowed } from "../../core/outside-links";
import type { SocialLink } from "../blocks/social-links";
import { HOME_COPY } from "../copy";

const blockOf = (layout: readonly HomeLayoutBlock[], key: HomeLayoutBlock["key"]) =>
  layout.find((block) => block.key === key);

/** A block that nobody has named carries its key as a title. */
export function wordLabelOf(layout: readonly HomeLayoutBlock[]): string {
  const title = blockOf(layout, "word_of_day")?.title.trim();
  // A key such as "word_of_day" is known by its underscore and gives way to the default label, as
  // an empty title does.
  return title && !title.includes("_") ? title : HOME_COPY.wordLabel;
}

const BRANDS = ["telegram", "vk", "youtube", "instagram"] as const;

/** Where the product is at home elsewhere, as far as this host may show it. */
export function socialBlockOf(layout: readonly HomeLayoutBlock[]): {
  socialTitle: string;
  socialLinks: SocialLink[];
} {
  const block = blockOf(layout, "social_links");
  return {
    socialTitle: trimmedValue(block?.config.intro) ?? block?.title ?? "",
    socialLinks: listOf(block?.config.links, (value) => {
      const link = asRecord(value);
      const url = trimmedValue(link.url);
      const icon = trimmedValue(link.icon);
      const brand = oneOf(icon?.toLowerCase(), BRANDS);
      // Without a URL that is allowed, the link becomes null. An icon "VK" gives the brand "vk";
      // an unknown one adds no `brand` at all.
      return url && outsideLinkAllowed(url)
        ? { label: trimmedValue(link.label) ?? icon ?? url, url, ...(brand && { brand }) }
        : null;
    }),
  };
}
