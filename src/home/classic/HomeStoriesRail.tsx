/*
 * Draws the stories rail of home from the model, with the weekly item before or after the
 * highlights.
 */
import type { HomeModel } from "../home-model";
import { StoryHighlightsRail } from "../stories/StoryHighlightsRail";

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
  // `weeklyFirst` puts the weekly item in one of the two places, never in both.
  const { props, weeklyItem, weeklyFirst } = model;
  if (!model.showRail) return null;
  // Loading shows just while the rail has nothing else: a weekly item or a single highlight is
  // enough to end it.
  const isEmpty = props.railHighlights.length === 0 && !weeklyItem;
  return (
    <div ref={model.refs.stories} className={className} data-home-block="stories">
      <StoryHighlightsRail
        highlights={props.railHighlights}
        loading={props.railLoading && isEmpty}
        onSelect={props.handlers.onSelectHighlight}
        leading={weeklyFirst ? weeklyItem : null}
        trailing={weeklyFirst ? null : weeklyItem}
        title={title}
      />
    </div>
  );
}
