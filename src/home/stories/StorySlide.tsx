/*
 * Draws one slide: its heading, a picture or the section's figure, and the body line by line. The
 * caller owns the media stage: the picture reports loading or failing through onMedia, and the
 * answer comes back as a prop. While pending, the picture is already mounted beside its skeleton,
 * because only its own load event can end the wait.
 */
import type { Story } from "../../api/home/home";
import { SkeletonBlock } from "../../ui/skeleton/pieces";
import { StoryImage } from "./StoryImage";
import { StoryText } from "./StoryText";
import { storyFigure } from "./sections";
import { isV3StorySection } from "./story-rules";
import "../../ui/patterns/Stage.css";

interface StorySlideProps {
  slide: Story;
  titleId: string;
  media: "pending" | "shown" | "failed";
  onMedia: (stage: "shown" | "failed") => void;
}

/**
 * Without an imageUrl the section's figure is drawn, and that one never calls onMedia. A caller
 * that waits for "shown" must therefore not wait on such a slide.
 */
export function StorySlide({ slide, titleId, media, onMedia }: StorySlideProps) {
  const { title, body, imageUrl, sectionKey } = slide;
  const isDrawn = isV3StorySection(sectionKey);
  return (
    <div className="sv-story__slide">
      <h2 id={titleId}>
        <StoryText text={title} />
      </h2>
      {imageUrl && media !== "failed" && (
        <div className={isDrawn ? "sv-stage" : "sv-story__photo"}>
          {media === "pending" && (
            <span className="sv-skel" aria-hidden="true">
              <SkeletonBlock width={160} height={160} />
            </span>
          )}
          <StoryImage
            src={imageUrl}
            className={`is-${media}`}
            width={isDrawn ? 600 : 720}
            height={isDrawn ? 560 : 720}
            priority
            onLoad={() => onMedia("shown")}
            onError={() => onMedia("failed")}
          />
        </div>
      )}
      {!imageUrl && (
        <div className="sv-stage sv-story__figure">
          <StoryImage src={storyFigure(sectionKey)} width={200} height={200} priority />
        </div>
      )}
      {media === "failed" && (
        <p className="sv-small" role="status">
          Изображение не загрузилось. Текст инструкции доступен.
        </p>
      )}
      <p className="sv-story__body">
        {body.split("\n").map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines of one text stay in their places
          <span key={index}>
            <StoryText text={line} />
          </span>
        ))}
      </p>
    </div>
  );
}
