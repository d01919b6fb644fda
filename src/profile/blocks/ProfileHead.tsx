/*
 * Lays out the top of the profile: the avatar, the name as the page heading, the help trigger and
 * an optional element at the end.
 */
import type { ReactNode } from "react";
import { SectionHelpTrigger } from "../../ui/help/SectionHelpTrigger";
import type { ProfileLayoutProps } from "../profile-props";
import "./ProfileHead.css";

interface ProfileHeadProps {
  screen: Pick<ProfileLayoutProps, "accessToken" | "firstName" | "showHelp">;
  avatar: ReactNode;
  end?: ReactNode;
}

/**
 * An empty name gives the heading a general word and drops the `title` attribute, so hovering
 * doesn't bring up an empty hint.
 */
export const ProfileHead = ({
  screen: { accessToken, firstName, showHelp },
  avatar,
  end,
}: ProfileHeadProps) => (
  <div className="sv-profile-head">
    {avatar}
    <h1 className="sv-title" title={firstName || undefined}>
      {firstName || "Профиль"}
    </h1>
    <SectionHelpTrigger accessToken={accessToken} sectionKey="profile" enabled={showHelp} />
    {end}
  </div>
);
