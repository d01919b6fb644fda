/*
 * Renders a support button and a button that opens a sheet of social links, each only when there
 * is something behind it. Whether the sheet is open is the parent's state: the button asks for
 * true, closing the sheet asks for false, and the outcome comes back as socialOpen.
 */
import { BoundText } from "../../ui/kit/BoundText";
import { HOME_COPY } from "../copy";
import { SocialArt, type SocialLink, SocialSheet } from "./social-links";
import "./HomeFooter.css";

export interface HomeFooterProps {
  showSupport: boolean;
  socialLinks: SocialLink[];
  /** Heads the sheet with the links. */
  socialTitle: string;
  socialOpen: boolean;
  onSocialOpenChange: (open: boolean) => void;
  onSupport: () => void;
  onOpenLink: (url: string) => void;
}

/** The ways to people: support, and the expert's own channels. */
export function HomeFooter({
  showSupport,
  socialLinks,
  socialTitle,
  socialOpen,
  onSocialOpenChange,
  onSupport,
  onOpenLink,
}: HomeFooterProps) {
  const hasLinks = socialLinks.length > 0;
  // The sheet goes too, so socialOpen has no effect while both ways are missing.
  if (!showSupport && !hasLinks) return null;

  // The sheet is mounted even without links, because SocialSheet stays closed by itself for an
  // empty list.
  return (
    <footer className="sv-home-footer">
      {showSupport && (
        <button type="button" onClick={onSupport}>
          <img src="/highlights/art/support.webp" alt="" width={28} height={28} draggable={false} />
          {HOME_COPY.support}
        </button>
      )}
      {hasLinks && (
        <button type="button" onClick={() => onSocialOpenChange(true)}>
          <SocialArt />
          <span>
            <BoundText text={HOME_COPY.social} />
          </span>
        </button>
      )}
      <SocialSheet
        open={socialOpen}
        title={socialTitle}
        links={socialLinks}
        onOpenLink={onOpenLink}
        onClose={() => onSocialOpenChange(false)}
      />
    </footer>
  );
}
