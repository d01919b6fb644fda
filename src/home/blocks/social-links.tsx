/*
 * Holds the pieces that show the expert's outside links: a picture for the button, brand dots,
 * rows and the sheet around the rows. The sheet passes the links and onOpenLink on to the rows and
 * leaves its open state to the caller.
 */
import { trainerArtSources } from "../../ui/brand/art-sources";
import { Icon } from "../../ui/icons/Icon";
import { Row } from "../../ui/kit/Row";
import { Sheet } from "../../ui/sheet/Sheet";
import { useBrandIcons } from "../../ui/switches/switches";
import { HOME_COPY } from "../copy";
import "./social-links.css";

/** A place outside the app where the expert speaks. */
export interface SocialLink {
  label: string;
  url: string;
  brand?: "telegram" | "vk" | "youtube" | "instagram";
}

/**
 * The switch is read by a hook, so this has to be rendered as a component and not called as a
 * function under a condition.
 */
export const SocialArt = () =>
  useBrandIcons() ? (
    <img {...trainerArtSources("/home/social")} alt="" width={28} height={28} draggable={false} />
  ) : (
    <Icon name="heart" size={18} />
  );

const MOST_DOTS = 4;

/** Where the links lead, at a glance. */
export function SocialLinkDots({ links }: { links: SocialLink[] }) {
  // Links without a brand drop out before the limit applies: of six links with five brands, four
  // dots show. Building new pairs also tells TypeScript that brand is present, which the icon
  // below relies on.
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

interface SocialLinksListProps {
  links: SocialLink[];
  onOpenLink: (url: string) => void;
}

/**
 * A link without a brand gets an arrow, and urls must differ because they are the keys.
 */
export const SocialLinksList = ({ links, onOpenLink }: SocialLinksListProps) =>
  links.map(({ label, url, brand }) => (
    <Row key={url} icon={brand ?? "arrowRight"} title={label} onClick={() => onOpenLink(url)} />
  ));

interface SocialSheetProps extends SocialLinksListProps {
  open: boolean;
  /** Ours, where the server has none. */
  title: string;
  onClose: () => void;
}

/**
 * An empty list keeps the sheet closed even when open is true. Pressing a link doesn't close it;
 * that is left to the caller's onOpenLink.
 */
export const SocialSheet = ({ open, title, onClose, ...list }: SocialSheetProps) => (
  <Sheet open={open && list.links.length > 0} title={title || HOME_COPY.social} onClose={onClose}>
    <SocialLinksList {...list} />
  </Sheet>
);
