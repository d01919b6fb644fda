import type { ReactNode } from "react";
import { trainerArtSources } from "../../ui/brand/art-sources";
import { Icon } from "../../ui/icons/Icon";
import { Sheet } from "../../ui/sheet/Sheet";
import { useBrandIcons } from "../../ui/state/switches";
import type { SocialLink } from "../blocks/HomeFooter";
import { HOME_V3_COPY } from "../streak/copy";
import { RowChevron, SocialLinkDots, SocialLinksList } from "./social-links";
import "../../ui/kit/Row.css";
import "./HomeV3Footer.css";

interface HomeV3FooterProps {
  showSupport: boolean;
  /** Support can be talked to in the app. */
  supportChat: boolean;
  /** The title of what support has answered, maybe empty; null while nothing is unread. */
  supportAnswer: string | null;
  socialLinks: SocialLink[];
  /** Of the sheet with the links. */
  socialTitle: string;
  socialOpen: boolean;
  onSocialOpenChange: (open: boolean) => void;
  onSupport: () => void;
  onOpenLink: (url: string) => void;
  /** Stands above all others. */
  lead?: ReactNode;
}

/** The ways to people. */
export function HomeV3Footer({
  showSupport,
  supportChat,
  supportAnswer,
  socialLinks,
  socialTitle,
  socialOpen,
  onSocialOpenChange,
  onSupport,
  onOpenLink,
  lead,
}: HomeV3FooterProps) {
  const hasBrandIcons = useBrandIcons();
  const hasLinks = socialLinks.length > 0;
  if (!showSupport && !hasLinks && !lead) return null;

  const hasAnswer = supportAnswer !== null;
  const chatLine =
    supportChat || hasAnswer ? HOME_V3_COPY.supportChatBody : HOME_V3_COPY.supportTelegramBody;
  return (
    <footer className="sv-rows sv-home-ways">
      {lead}
      {hasLinks && (
        <button
          type="button"
          className="sv-row sv-row-tappable"
          onClick={() => onSocialOpenChange(true)}
        >
          <span className="sv-row-icon">
            {hasBrandIcons ? (
              <img {...trainerArtSources("/home/social")} alt="" draggable={false} />
            ) : (
              <Icon name="heart" size={19} />
            )}
          </span>
          <span className="sv-row-text">
            <b>{HOME_V3_COPY.social}</b>
          </span>
          <SocialLinkDots links={socialLinks} />
        </button>
      )}
      {showSupport && (
        <button type="button" className="sv-row sv-row-tappable" onClick={onSupport}>
          <span className="sv-row-icon">
            <img src="/highlights/art/support.webp" alt="" draggable={false} />
          </span>
          <span className="sv-row-text">
            <b>{hasAnswer ? HOME_V3_COPY.supportAnswered : HOME_V3_COPY.support}</b>
            <small>{supportAnswer || chatLine}</small>
          </span>
          {hasAnswer && <i className="sv-home-ways__news" aria-hidden="true" />}
          <RowChevron />
        </button>
      )}
      <Sheet
        open={socialOpen && hasLinks}
        title={socialTitle || HOME_V3_COPY.social}
        onClose={() => onSocialOpenChange(false)}
      >
        <SocialLinksList links={socialLinks} onOpenLink={onOpenLink} />
      </Sheet>
    </footer>
  );
}
