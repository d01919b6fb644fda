/*
 * Draws the rows at the foot of home: the caller's `lead` first, then the social links, then
 * support. Which rows appear depends on the props alone, and so does the social sheet, whose open
 * state the parent holds. A row's click only reports upwards through a callback.
 */
import type { ReactNode } from "react";
import { Chevron } from "../../ui/icons/Chevron";
import type { HomeFooterProps } from "../blocks/HomeFooter";
import { SocialArt, SocialLinkDots, SocialSheet } from "../blocks/social-links";
import { HOME_V3_COPY } from "./copy";
import "../../ui/kit/Row.css";
import "./HomeV3Footer.css";

interface HomeV3FooterProps extends HomeFooterProps {
  /** Support can be talked to in the app. */
  supportChat: boolean;
  /** The title of what support has answered, maybe empty; null while nothing is unread. */
  supportAnswer: string | null;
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
  const hasLinks = socialLinks.length > 0;
  // With no row to show, there is no empty footer either, and the social sheet inside it is not
  // rendered.
  if (!showSupport && !hasLinks && !lead) return null;

  // An empty answer still counts as one: the title and the dot change, while the small line falls
  // back to `chatLine`.
  const hasAnswer = supportAnswer !== null;
  // An answer brings the chat wording even when `supportChat` is false.
  const chatLine =
    supportChat || hasAnswer ? HOME_V3_COPY.supportChatBody : HOME_V3_COPY.supportTelegramBody;
  // The sheet stands outside the `hasLinks` check, so it is also there when only `lead` or support
  // is shown.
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
            <SocialArt />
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

/** Says that a row leads somewhere. */
export const RowChevron = () => (
  <span className="sv-row-trailing">
    <Chevron />
  </span>
);
