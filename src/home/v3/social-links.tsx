/*
 * Renders a list of social links in two forms: full rows that open a link through the caller's
 * callback, and a small decorative strip of brand icons. Both use the url as the React key, so
 * urls must be unique within a list.
 */
import { Icon } from "../../ui/icons/Icon";
import { Row } from "../../ui/kit/Row";
import type { SocialLink } from "../blocks/HomeFooter";

/** Says that a row leads somewhere. */
export const RowChevron = () => (
  <span className="sv-row-trailing">
    <Icon name="chevron" size={15} />
  </span>
);

interface SocialLinksListProps {
  links: SocialLink[];
  onOpenLink: (url: string) => void;
}

export const SocialLinksList = ({ links, onOpenLink }: SocialLinksListProps) =>
  links.map(({ label, url, brand }) => (
    <Row key={url} icon={brand ?? "arrowRight"} title={label} onClick={() => onOpenLink(url)} />
  ));

const MOST_DOTS = 4;

/** Where the links lead, at a glance. */
export function SocialLinkDots({ links }: { links: SocialLink[] }) {
  // Links without a brand are dropped before the cut to MOST_DOTS, so they take up no place: with
  // two plain and five branded links, four dots show.
  const branded = links.flatMap(({ url, brand }) => (brand ? [{ url, brand }] : []));
  if (branded.length === 0) return null;
  return (
    <span className="sv-social-dots" aria-hidden="true">
      {branded.slice(0, MOST_DOTS).map(({ url, brand }) => (
        <i key={url} className={`is-${brand}`}>
          <Icon name={brand} size={13} />
        </i>
      ))}
    </span>
  );
}
