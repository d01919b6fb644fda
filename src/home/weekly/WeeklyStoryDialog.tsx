/*
 * Shows the weekly report as a timed story and holds the one piece of state that moves it, the
 * index of the open slide. The slides are built from the report, TimedStory asks for another index
 * through onIndex, and the slide at that index is drawn inside it. The start button appears only
 * under the "next" slide and passes that slide's trainer to onStart.
 */
import { useState } from "react";
import type { WeeklyReport } from "../../api/schemas/weekly-report";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { Button } from "../../ui/kit/Button";
import { TimedStory } from "../stories/TimedStory";
import { buildWeeklyStorySlides, WEEKLY_STORY_COPY, weeklyStoryHue } from "./model";
import { useWeekMinutesCountUp } from "./use-week-minutes-count-up";
import { WeeklyStorySlide } from "./WeeklyStorySlide";

export interface WeeklyStoryDialogProps {
  report: WeeklyReport;
  onClose: () => void;
  onStart: (trainer: BaseTrainerKey) => void;
}

/** Last week in four slides; the last one starts the next. */
export function WeeklyStoryDialog({ report, onClose, onStart }: WeeklyStoryDialogProps) {
  const slides = buildWeeklyStorySlides(report);
  const [index, setIndex] = useState(0);
  // The run is active on the first slide only. The hook stands before the early return below,
  // because React needs the same hooks in the same order on each render.
  const minutes = useWeekMinutesCountUp(report.minutes, index === 0);
  const slide = slides[index];
  if (!slide) return null;
  return (
    <TimedStory
      label={WEEKLY_STORY_COPY.minutesEyebrow}
      hue={weeklyStoryHue(report)}
      count={slides.length}
      index={index}
      onIndex={setIndex}
      onClose={onClose}
      foot={
        slide.kind === "next" && (
          <Button full size="lg" onClick={() => onStart(slide.trainer)}>
            {slide.cta}
          </Button>
        )
      }
    >
      <WeeklyStorySlide slide={slide} minutes={minutes} />
    </TimedStory>
  );
}
