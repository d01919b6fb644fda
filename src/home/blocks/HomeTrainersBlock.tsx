/*
 * Shows the rail of trainers, or a skeleton until the order is known and the reveal allows it.
 * SteadyRail is mounted only then, so the lead it takes at mount comes from advice that is already
 * there. From then on it keeps that lead in state while the tab is active, even if the advice
 * changes.
 */
import { useState } from "react";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import type { TileLevels } from "../../trainers/levels/TileLevelsSource";
import { Chapter } from "../../ui/kit/Chapter";
import { SkeletonBlock } from "../../ui/skeleton/pieces";
import { HOME_COPY } from "../copy";
import { HomeTrainersRail } from "../HomeTrainersRail";
import type { HomeModel } from "../home-model";
import { useHomeReveal } from "../use-home-reveal";

interface HomeTrainersBlockProps {
  model: HomeModel;
  levels?: TileLevels;
  leadInView?: boolean;
  /** In place of the one that the day's advice names. */
  recommended?: BaseTrainerKey | null;
}

/** All trainers. They show once their order is known, and then no tile moves by itself. */
export function HomeTrainersBlock({
  model,
  recommended = model.view.recommended,
  ...look
}: HomeTrainersBlockProps) {
  const { props, guestAsk, actions, extraTiles } = model;
  // With a guest ask the block counts as ready at once, without waiting for the model to load.
  const isRevealed = useHomeReveal(guestAsk !== undefined || !model.loading);
  // Actions at hand are enough, even before the layout is ready.
  const isKnown = props.homeLayoutReady || actions.length > 0;
  // The block disappears only when the order is known and there is no tile of either kind; before
  // that, an empty list still means a skeleton.
  if (isKnown && actions.length === 0 && extraTiles.length === 0) return null;
  return (
    <div ref={model.refs.trainers} data-home-block="trainers">
      {isRevealed && isKnown ? (
        <SteadyRail model={model} recommended={recommended} {...look} />
      ) : (
        <RailSkeleton />
      )}
    </div>
  );
}

/**
 * The default has been applied by now: undefined took the model's advice, while an explicit null
 * stays and means that nothing is recommended.
 */
type SteadyRailProps = HomeTrainersBlockProps & { recommended: BaseTrainerKey | null };

function SteadyRail({ model, recommended, ...look }: SteadyRailProps) {
  const { props, guestAsk } = model;
  // useState reads its argument only at mount. If the advice goes from A to B while the tab is
  // active, recommended becomes B at once but lead stays A until the tab is left. The state is
  // then set during the render, and the comparison with recommended keeps that from looping.
  const [lead, setLead] = useState(recommended);
  // Other advice gets its place while nobody looks.
  if (!props.tabActive && lead !== recommended) setLead(recommended);
  return (
    <HomeTrainersRail
      actions={model.actions}
      extras={model.extraTiles}
      quotas={props.quotas}
      offline={model.offline}
      recommended={recommended}
      lead={lead}
      pinned={model.pinned}
      practicedToday={model.trainersDoneToday}
      onOpen={model.openTile}
      onOpenExtra={model.openTile}
      onAll={model.openAll}
      onPinMenu={guestAsk ? undefined : model.setPinMenu}
      plain={guestAsk !== undefined}
      {...look}
    />
  );
}

/**
 * The chapter's real title stays readable; only the placeholder tiles are hidden from screen
 * readers.
 */
const RailSkeleton = () => (
  <Chapter title={HOME_COPY.trainersTitle}>
    <div className="sv-rail sv-skel" aria-hidden="true">
      {(["diction", "impromptu", "speech-analysis"] as const).map((tint) => (
        <SkeletonBlock key={tint} width={158} height={207} radius={18} tint={tint} />
      ))}
    </div>
  </Chapter>
);
