/*
 * Shows a list of stories in one sheet, a slide at a time. The footer button moves the index
 * forward, and on the last slide it follows that slide's link or closes the sheet.
 */
import { useEffect, useState } from "react";
import type { Story } from "../../api/home";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import { markSectionHelpSeen, sectionHelpSignature } from "../../ui/state/section-help";
import "../../ui/patterns/Stage.css";

interface StoryViewerProps {
  slides: Story[];
  onClose: () => void;
  onNavigate: (href: string) => void;
}

/** One story after the other, until home brings its own viewer. */
export function StoryViewer({ slides, onClose, onNavigate }: StoryViewerProps) {
  const [index, setIndex] = useState(0);
  const slide = slides[index];
  const isLast = index === slides.length - 1;

  // Only reaching the last slide counts as seen: with three slides that is index 2, so closing at
  // index 1 records nothing. The signature covers the whole list.
  useEffect(() => {
    if (isLast && slide) markSectionHelpSeen(slide.sectionKey, sectionHelpSignature(slides));
  }, [isLast, slide, slides]);

  // An empty list ends here. This has to stay below the hooks, which React needs in the same order
  // on each render.
  if (!slide) return null;
  const { href, ctaLabel } = slide;
  // With a link on the last slide only onNavigate runs, so taking the viewer away is left to its
  // owner.
  function next() {
    if (!isLast) setIndex(index + 1);
    else if (href) onNavigate(href);
    else onClose();
  }
  return (
    <Sheet
      open
      title={slide.title}
      onClose={onClose}
      footer={
        <Button full size="lg" onClick={next}>
          {isLast ? (ctaLabel ?? "Понятно") : "Дальше"}
        </Button>
      }
    >
      <div style={{ display: "grid", gap: 12 }}>
        {slide.imageUrl && (
          <span className="sv-stage" style={{ height: 160, borderRadius: 14 }}>
            <img key={slide.imageUrl} src={slide.imageUrl} alt="" />
          </span>
        )}
        <p>{slide.body}</p>
        {slides.length > 1 && (
          <p className="sv-small" aria-live="polite">
            {index + 1} из {slides.length}
          </p>
        )}
      </div>
    </Sheet>
  );
}
