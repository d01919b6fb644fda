import { trainerArtSources } from "../../ui/brand/art-sources";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { Sheet } from "../../ui/sheet/Sheet";
import { useBrandIcons } from "../../ui/state/switches";
import { HOME_COPY } from "../copy";
import { SocialLinksList } from "../v3/social-links";
import "./HomeFooter.css";

export interface SocialLink {
  label: string;
  url: string;
  brand?: "telegram" | "vk" | "youtube" | "instagram";
}

export interface HomeFooterProps {
  showSupport: boolean;
  socialLinks: SocialLink[];
  /** Of the sheet with the links. */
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
  const hasBrandIcons = useBrandIcons();
  const hasLinks = socialLinks.length > 0;
  if (!showSupport && !hasLinks) return null;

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
          {hasBrandIcons ? (
            <img
              {...trainerArtSources("/home/social")}
              alt=""
              width={28}
              height={28}
              draggable={false}
            />
          ) : (
            <Icon name="heart" size={18} />
          )}
          <span>
            <BoundText text={HOME_COPY.social} />
          </span>
        </button>
      )}
      <Sheet
        open={socialOpen && hasLinks}
        title={socialTitle || HOME_COPY.social}
        onClose={() => onSocialOpenChange(false)}
      >
        <SocialLinksList links={socialLinks} onOpenLink={onOpenLink} />
      </Sheet>
    </footer>
  );
}
