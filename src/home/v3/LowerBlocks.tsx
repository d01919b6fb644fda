/*
 * Chooses and orders what stands below the day's card. Guests get the plain tiles alone; others
 * get tiles with optional levels, perhaps a news invitation, the stories and the lower blocks, all
 * inside `AfterPaint`. `footerOf` builds the last piece from the same props, and leaves it out
 * when there is nothing to put in it.
 */
import { lazy, type ReactNode, Suspense } from "react";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { filterNativeSocialLinks, filtersOutsideLinks } from "../../core/outside-links";
import { AfterPaint } from "../../ui/lazy/AfterPaint";
import { HomeLowerBlocks } from "../blocks/HomeLowerBlocks";
import { HomeStoriesRail } from "../blocks/HomeStoriesRail";
import { HomeTrainersBlock } from "../blocks/HomeTrainersBlock";
import type { FirstWeekModel } from "../first-week/first-week";
import type { HomeModel } from "../home-model";
import { HOME_V3_COPY } from "./copy";
import { ExpertIntroRow } from "./ExpertIntroRow";
import { HomeNextEventRow } from "./HomeNextEventRow";
import { HomeV3Footer } from "./HomeV3Footer";
import { HomeV3TrainersBlock } from "./HomeV3TrainersBlock";
import type { HomeV3Props } from "./home-v3-props";
import { newsInviteEligible } from "./news-invite";

const HomeNewsInvite = lazy(() => import("./HomeNewsInvite"));

interface LowerBlocksProps {
  home: HomeV3Props;
  model: HomeModel;
  week: FirstWeekModel | null;
  recommended: BaseTrainerKey | null;
  talsaOpen: boolean;
  onTalsaOpenChange: (open: boolean) => void;
}

/** All that stands below the day's card, and may come after it. */
export function LowerBlocks({ week, recommended, ...props }: LowerBlocksProps) {
  const { home, model } = props;
  const { v11 } = home;
  const { progress, progressSettled } = model.data;
  // The card of a guest takes the room that these leave.
  if (model.guestAsk) return <HomeTrainersBlock model={model} recommended={null} />;
  // Until then nobody knows how tall the first week above will be.
  if (v11 && !progress && !progressSettled) return null;

  // Progress that has settled as null still counts as known, only without a longest streak. The
  // week counts as settled once the view is neither loading nor offline and there are trainers.
  const isInviteDue = newsInviteEligible({
    flag: v11?.newsInvite === true && !filtersOutsideLinks(),
    progressKnown: progress !== null || progressSettled,
    weekSettled:
      model.view.kind !== "loading" && model.view.kind !== "offline" && model.trainers.length > 0,
    week,
    longestStreak: progress?.streak.longest,
  });
  // The invitation has a Suspense of its own with an empty fallback, so its loading does not hide
  // the blocks around it.
  return (
    <AfterPaint>
      <HomeV3TrainersBlock model={model} levels={v11?.levels === true} recommended={recommended} />
      {isInviteDue && (
        <Suspense fallback={null}>
          <HomeNewsInvite />
        </Suspense>
      )}
      <HomeStoriesRail model={model} className="home-v3-stories" title={HOME_V3_COPY.railTitle} />
      <HomeLowerBlocks
        model={model}
        eventRow={(row) => <HomeNextEventRow {...row} />}
        footer={footerOf(props)}
      />
    </AfterPaint>
  );
}

/**
 * Returns null, and not an empty footer element, so that `HomeLowerBlocks` can tell that there is
 * none.
 */
function footerOf({
  home,
  model,
  talsaOpen,
  onTalsaOpenChange,
}: Omit<LowerBlocksProps, "week" | "recommended">): ReactNode {
  const { handlers, hiddenWidgets, socialTitle } = home;
  // A hidden widget gives an empty list, so the checks below need only look at the length.
  const links = hiddenWidgets.includes("social_links")
    ? []
    : filterNativeSocialLinks(home.socialLinks);
  const showSupport = !hiddenWidgets.includes("support");
  if (!showSupport && links.length === 0) return null;
  // The links then move into the expert row, and the footer gets an empty list so that they are
  // not offered twice. Example: with `v11` and two links, `lead` holds both and the social row is
  // gone; without `v11`, `lead` is false and the row shows them.
  const hasExpert = home.v11 !== undefined && links.length > 0;
  return (
    <HomeV3Footer
      showSupport={showSupport}
      supportChat={home.supportChat}
      supportAnswer={home.supportAnswer}
      socialLinks={hasExpert ? [] : links}
      socialTitle={socialTitle}
      socialOpen={model.socialOpen}
      onSocialOpenChange={model.setSocialOpen}
      onSupport={handlers.onSupport}
      onOpenLink={handlers.onOpenLink}
      lead={
        hasExpert && (
          <ExpertIntroRow
            socialLinks={links}
            socialTitle={socialTitle}
            onOpenLink={handlers.onOpenLink}
            open={talsaOpen}
            onOpenChange={onTalsaOpenChange}
          />
        )
      }
    />
  );
}
