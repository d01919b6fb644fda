/*
 * Turns social links into rows that hand their url to onOpenLink when pressed.
 */
import { Row } from "../../ui/kit/Row";

export interface SocialLink {
  label: string;
  url: string;
  brand?: "telegram" | "vk" | "youtube" | "instagram";
}

interface SocialLinksListProps {
  links: SocialLink[];
  onOpenLink: (url: string) => void;
}

/**
 * The url is the React key, so no two links in a list may share one. A link without a brand gets
 * an arrow.
 */
export const SocialLinksList = ({ links, onOpenLink }: SocialLinksListProps) =>
  links.map(({ label, url, brand }) => (
    <Row key={url} icon={brand ?? "arrowRight"} title={label} onClick={() => onOpenLink(url)} />
  ));
