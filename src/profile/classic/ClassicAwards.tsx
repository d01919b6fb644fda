/*
 * Draws the awards of the classic profile and, where XP is shown, the rank above them and the
 * referral code below. Until the figures exist it shows a skeleton, a failure or nothing. An award
 * that is pressed goes up through `onOpen`; only the expanded state of the list is held here.
 */
import { useState } from "react";
import type { Gamification, GamificationAchievement } from "../../api/account/profile";
import { Button } from "../../ui/kit/Button";
import { Chapter } from "../../ui/kit/Chapter";
import { ProgressBar } from "../../ui/kit/ProgressBar";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { AwardGrid, AwardsFailure } from "../awards/AwardGrid";
import { awardsShown, sortAwards } from "../awards/award-order";
import { LoadingBlock } from "../blocks/LoadingBlock";
import { ReferralShare } from "../blocks/ReferralShare";
import { rankProgressPercent } from "../data/figures";
import type { ProfileData } from "../data/use-profile-data";
import type { ProfileLayoutProps } from "../profile-props";

const TITLE = "Достижения";

interface ClassicAwardsProps {
  screen: Pick<ProfileLayoutProps, "accessToken" | "showXp">;
  data: ProfileData;
  onOpen: (award: GamificationAchievement) => void;
}

export function ClassicAwards({
  screen: { accessToken, showXp },
  data,
  onOpen,
}: ClassicAwardsProps) {
  const [isExpanded, setExpanded] = useState(false);
  const { gamification, awards } = data;
  // Known figures win over both loading and failure, so a reload does not blank the section.
  if (!gamification) {
    // Loading comes before the error, so a retry shows the skeleton rather than the old failure.
    // Without XP nothing is drawn meanwhile.
    if (data.loading)
      return (
        showXp && (
          <LoadingBlock label="Загружаем ранг">
            <SkeletonCard lines={3} />
          </LoadingBlock>
        )
      );
    return (
      data.gamificationError && (
        <Chapter title={TITLE}>
          <AwardsFailure data={data} />
        </Chapter>
      )
    );
  }

  // Sorted before it is cut, so the collapsed list shows the first awards in order.
  const { shown, hiddenCount } = awardsShown(sortAwards(awards), isExpanded);
  // Once expanded nothing need be hidden, so `isExpanded` keeps the button there to fold the list
  // again. Its count is of all awards, not just the hidden ones.
  const list = (
    <Chapter title={TITLE}>
      <div className="sv-card sv-profile-stack">
        <AwardGrid awards={shown} onOpen={onOpen} />
        {(hiddenCount > 0 || isExpanded) && (
          <Button
            variant="ghost"
            full
            aria-expanded={isExpanded}
            onClick={() => setExpanded(!isExpanded)}
          >
            {isExpanded ? "Свернуть" : `Показать все (${awards.length})`}
          </Button>
        )}
      </div>
    </Chapter>
  );
  // Without XP the rank and the referral block are both left out, even if a code exists.
  if (!showXp) return list;
  return (
    <section className="sv-profile-stack" aria-label="Опыт и достижения">
      <XpRank gamification={gamification} />
      {list}
      {gamification.referralCode && (
        <div className="sv-card">
          <ReferralShare accessToken={accessToken} code={gamification.referralCode} />
        </div>
      )}
    </section>
  );
}

function XpRank({ gamification }: { gamification: Gamification }) {
  // No `nextRank` means the top rank and swaps the sentence. A missing `xpToNextRank` reads as 0
  // XP.
  const { rank, nextRank, totalXp, xpToNextRank } = gamification;
  return (
    <Chapter title={rank.title} note={`${totalXp} XP`}>
      <div className="sv-card sv-profile-stack">
        <ProgressBar
          name="Прогресс до следующего ранга"
          value={rankProgressPercent(gamification)}
          max={100}
        />
        <p className="sv-small">
          {nextRank
            ? `До «${nextRank.title}» — ещё ${xpToNextRank ?? 0} XP`
            : "Вы на верхнем ранге — спокойно продолжайте в своём темпе."}
        </p>
      </div>
    </Chapter>
  );
}
