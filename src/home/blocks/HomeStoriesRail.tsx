/*
 * Wraps the story highlights rail and decides what stands at its two ends. The weekly item goes in
 * front or behind, as weeklyFirst says, and the year can join it in front. The year's code is
 * imported lazily, with a skeleton while it loads and nothing in its place if it throws.
 */
import { type ReactNode, Suspense } from "react";
import { useLeagueFlags } from "../../trainers/league/league-flags";
import { FallbackBoundary } from "../../ui/lazy/FallbackBoundary";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import type { HomeModel } from "../home-model";
import { StoryHighlightsRail, YearRailSkeleton } from "../stories/StoryHighlightsRail";

/**
 * Created once at module level: a component made during a render would be a new type each time and
 * would lose its state.
 */
const YourYearRailItem = createLateComponent(
  preloadableImport(() => import("../YourYear")),
  (code) => code.YourYearRailItem,
);

interface HomeStoriesRailProps {
  model: HomeModel;
  className?: string;
  title?: string;
}

export function HomeStoriesRail({
  model,
  className = "home-v2-stories",
  title,
}: HomeStoriesRailProps) {
  const { props, weeklyItem, weeklyFirst } = model;
  // Called before the early return, because it uses a hook and hooks must run in the same order on
  // every render.
  const leading = useYearRailLeading(model, title !== undefined);
  if (!model.showRail) return null;
  // A weekly item counts as content, so the rail is told of loading only while it has neither that
  // nor a highlight.
  const isEmpty = props.railHighlights.length === 0 && !weeklyItem;
  return (
    <div ref={model.refs.stories} className={className} data-home-block="stories">
      <StoryHighlightsRail
        highlights={props.railHighlights}
        loading={props.railLoading && isEmpty}
        onSelect={props.handlers.onSelectHighlight}
        leading={leading}
        trailing={weeklyFirst ? null : weeklyItem}
        title={title}
      />
    </div>
  );
}

/** Under a title, the year stands before everything else. */
function useYearRailLeading(
  { props, weeklyItem, weeklyFirst }: HomeModel,
  hasTitle: boolean,
): ReactNode {
  const { year } = useLeagueFlags();
  const weekly = weeklyFirst ? weeklyItem : null;
  // The year needs its flag, a title and a token. If one is missing, the weekly item is returned
  // bare, without the wrapper, or null when it belongs at the other end.
  if (!year || !hasTitle || !props.accessToken) return weekly;
  return (
    <div className="sv-year-leading" data-year-leading>
      <FallbackBoundary fallback={null}>
        <Suspense fallback={<YearRailSkeleton />}>
          <YourYearRailItem token={props.accessToken} />
        </Suspense>
      </FallbackBoundary>
      {weekly}
    </div>
  );
}
