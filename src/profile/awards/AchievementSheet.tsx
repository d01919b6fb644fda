/*
 * Shows an award's picture, description, standing and reward, with ways to share it or to go to
 * its trainer. A single local flag decides whether the details or the share sheet is rendered, so
 * the two are never open together. Closing the share sheet only clears the flag and brings the
 * details back, while closing the details calls the parent's onClose.
 */
import { useState } from "react";
import type { GamificationAchievement as Award } from "../../api/account/profile";
import { prefetch } from "../../api/endpoint";
import { reportShareXp } from "../../api/late";
import { awardStandingText } from "../../practice/award-standing";
import { AchievementReveal } from "../../ui/brand/AchievementReveal";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { SocialShareSheet } from "../../ui/share/SocialShareSheet";
import { Sheet } from "../../ui/sheet/Sheet";
import {
  achievementTrainerCta,
  achievementTrainerRoute,
} from "../../voice/feedback/achievement-links";
import type { ProfileLayoutProps } from "../profile-props";
import "./AwardGrid.css";

interface AchievementSheetProps {
  achievement: Award;
  /**
   * Only what this sheet uses of the profile's props: the token for reporting a share, the switch
   * for points and the way to navigate.
   */
  screen: Pick<ProfileLayoutProps, "accessToken" | "showXp" | "onContinueHref">;
  onClose: () => void;
}

/** One award. While it is being shared, the sheet for that stands in its place. */
export function AchievementSheet({ achievement, screen, onClose }: AchievementSheetProps) {
  const { code, title, description, imageUrl, unlocked, xpReward } = achievement;
  // Kept here and not in the parent, so an award opened after this sheet has unmounted starts with
  // its details.
  const [isSharing, setSharing] = useState(false);
  if (isSharing) {
    return (
      <SocialShareSheet
        item={{ kind: "achievement", id: code, title }}
        onClose={() => setSharing(false)}
        onShared={() => prefetch(() => reportShareXp(screen.accessToken))}
      />
    );
  }

  // Without a route the button to the trainer isn't rendered.
  const route = achievementTrainerRoute(code);
  function goToTrainer(href: string) {
    // The sheet is closed before navigating, so that the parent has dropped the open award when
    // the screen changes.
    onClose();
    screen.onContinueHref(href);
  }
  return (
    <Sheet
      open
      title={title}
      onClose={onClose}
      footer={
        unlocked && (
          <Button variant="secondary" size="lg" full onClick={() => setSharing(true)}>
            Поделиться достижением
          </Button>
        )
      }
    >
      <div className="sv-profile-stack sv-award-details">
        <AchievementReveal code={code} imageUrl={imageUrl} unlocked={unlocked} />
        <p>
          <BoundText text={description} />
        </p>
        <p className="sv-profile-fine">{awardStandingText(achievement)}</p>
        {screen.showXp && xpReward > 0 && <b>+{xpReward} XP</b>}
        {route && (
          <Button size="lg" full onClick={() => goToTrainer(route)}>
            {achievementTrainerCta(code)}
          </Button>
        )}
      </div>
    </Sheet>
  );
}
