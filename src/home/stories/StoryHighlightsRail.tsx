/*
 * Draws home's rail of story sections as a titled list of buttons, with room for something of the
 * caller's before and after them. An empty rail that is still loading asks for a skeleton, and
 * later each highlight becomes a cover that hands itself back through onSelect. Order, labels and
 * unread marks come ready made in the highlights; here it is only decided how a cover is dressed:
 * on a stage, as a photo or as an icon.
 */
import { memo, type ReactNode, useId } from "react";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { Chapter } from "../../ui/kit/Chapter";
import { SkeletonBlock } from "../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { highlightCoverImage, type StoryHighlight } from "./highlights";
import { StoryImage } from "./StoryImage";
import { hasOwnGround, STORY_SECTIONS, storyCoverGradient, storyHue } from "./sections";
import { isV3StorySection } from "./story-rules";
import "../../ui/patterns/Stage.css";
import "./StoryHighlightsRail.css";

export interface StoryHighlightsRailProps {
  highlights: StoryHighlight[];
  loading: boolean;
  onSelect: (highlight: StoryHighlight) => void;
  /** Before the sections. */
  leading?: ReactNode;
  trailing?: ReactNode;
  title?: string;
}

/** How many covers a phone shows before anybody scrolls. */
const FIRST_COVERS = 4;

/**
 * Memo compares props by identity, so a caller that builds a new highlights array or onSelect on
 * each render draws the whole rail again.
 */
export const StoryHighlightsRail = memo(function StoryHighlightsRail({
  highlights,
  loading,
  onSelect,
  leading,
  trailing,
  title = "Важно ознакомиться",
}: StoryHighlightsRailProps) {
  const isEmpty = highlights.length === 0;
  // Highlights that are already there ask for no skeleton during a reload.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(loading && isEmpty);
  const titleId = useId();
  // Has to stay below the hooks, which must run on every render. A leading or trailing piece alone
  // is enough to keep the chapter.
  if (!loading && isEmpty && !leading && !trailing) return null;

  return (
    <Chapter title={title} titleId={titleId}>
      <ul className="sv-rail" aria-labelledby={titleId}>
        {leading && <li>{leading}</li>}
        {showsSkeleton ? (
          <li className="sv-skel" aria-hidden="true" onAnimationStart={onSkeletonStart}>
            <RingSkeleton label="Истории" />
          </li>
        ) : (
          highlights.map((highlight, index) => (
            <li key={highlight.sectionKey} className={reveal}>
              <Highlight
                highlight={highlight}
                isFirst={index < FIRST_COVERS}
                onSelect={() => onSelect(highlight)}
              />
            </li>
          ))
        )}
        {trailing && <li>{trailing}</li>}
      </ul>
    </Chapter>
  );
});

interface HighlightProps {
  highlight: StoryHighlight;
  /**
   * True for indexes 0 to 3, whose pictures load at once and with high priority; from index 4 on
   * they load lazily.
   */
  isFirst: boolean;
  onSelect: () => void;
}

function Highlight({ highlight, isFirst, onSelect }: HighlightProps) {
  const { sectionKey, label, cover, unread } = highlight;
  const isCurrent = isV3StorySection(sectionKey);
  const section = STORY_SECTIONS[sectionKey];
  const image = highlightCoverImage(highlight);
  // A guide cover stands on the stage, while one for faq_streak fills its plate and counts as a
  // photo. A section without any picture keeps the stage, since null has no ground of its own.
  const onStage = isCurrent && !hasOwnGround(image);
  // Looks at the story's own address, not at the cover chosen above. Such a cover gives way to the
  // section's icon, and where the section has none, as with news, the picture is drawn after all.
  const hasOldCover = cover.imageUrl?.includes("/highlights/stories-v2/");
  return (
    <button
      type="button"
      className={classNames("sv-highlight", unread && "is-unread")}
      aria-label={section?.title ?? label}
      onClick={onSelect}
    >
      <span
        className={`sv-highlight__cover ${onStage ? "sv-stage" : "is-photo"}`}
        data-hue={storyHue(sectionKey)}
        style={isCurrent ? undefined : { background: storyCoverGradient(cover.coverGradient) }}
      >
        {hasOldCover && section?.icon ? (
          <Icon name={section.icon} size={28} />
        ) : (
          image && <StoryImage src={image} width={64} height={64} priority={isFirst} />
        )}
      </span>
      {label}
    </button>
  );
}

const RingSkeleton = ({ label }: { label: string }) => (
  <span className="sv-highlight">
    <span className="sv-highlight__cover">
      <SkeletonBlock height={128} />
    </span>
    {label}
  </span>
);

/** Holds the place of the year's summary. */
export const YearRailSkeleton = () => (
  <div className="sv-skel" aria-hidden="true">
    <RingSkeleton label="Ваш год" />
  </div>
);
