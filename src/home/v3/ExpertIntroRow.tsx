/*
 * Draws a tappable row with a photo and a short introduction, and the sheet it opens, with a
 * longer text and the social links. The component keeps no open state of its own: the row and the
 * sheet ask for a change through onOpenChange, and the parent's open value decides what is seen.
 */
import { Sheet } from "../../ui/sheet/Sheet";
import { type SocialLink, SocialLinkDots, SocialLinksList } from "../blocks/social-links";
import { HOME_V3_BLOCK_COPY, HOME_V3_COPY } from "./copy";
import { RowChevron } from "./HomeV3Footer";
import "../../ui/kit/Row.css";
import "./HomeV3Footer.css";

/**
 * Shown at 44 pixels in the row and 56 in the sheet, with an empty alt because the name stands
 * beside it.
 */
const PHOTO = "/talsa-zeltova.png";

interface ExpertIntroRowProps {
  /**
   * If at least one link has a brand, the row ends with dots for the links; otherwise, and for an
   * empty list, with a chevron.
   */
  socialLinks: SocialLink[];
  /**
   * An empty title gives way to the one in the copy.
   */
  socialTitle: string;
  onOpenLink: (url: string) => void;
  open: boolean;
  onOpenChange: (open: boolean) => void;
}

/** Who made the method, and where to find her. */
export function ExpertIntroRow({
  socialLinks,
  socialTitle,
  onOpenLink,
  open,
  onOpenChange,
}: ExpertIntroRowProps) {
  const copy = HOME_V3_BLOCK_COPY;
  return (
    <>
      <button
        type="button"
        className="sv-row sv-row-tappable"
        aria-haspopup="dialog"
        onClick={() => onOpenChange(true)}
      >
        <img className="sv-expert-photo" src={PHOTO} alt="" width={44} height={44} />
        <span className="sv-row-text">
          <small>{HOME_V3_COPY.talsaLabel}</small>
          <b>{copy.talsaIntroName}</b>
          <small>{`${copy.talsaIntroLine}\u00a0· ${copy.talsaSocial}`}</small>
        </span>
        {socialLinks.some(({ brand }) => brand) ? (
          <SocialLinkDots links={socialLinks} />
        ) : (
          <RowChevron />
        )}
      </button>
      <Sheet open={open} title={copy.talsaSheetTitle} onClose={() => onOpenChange(false)}>
        <div className="sv-expert">
          <img className="sv-expert-photo" src={PHOTO} alt="" width={56} height={56} />
          <p>
            <b>{copy.talsaIntroName}</b>
            {copy.talsaIntroAbout}
          </p>
        </div>
        <h3 className="sv-expert__links">{socialTitle || copy.talsaSocialTitle}</h3>
        <SocialLinksList links={socialLinks} onOpenLink={onOpenLink} />
      </Sheet>
    </>
  );
}
