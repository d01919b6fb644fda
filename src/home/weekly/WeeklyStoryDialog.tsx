import { type MouseEvent, useRef, useState } from "react";
import { createPortal } from "react-dom";
import type { WeeklyReport } from "../../api/schemas/weekly-report";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { useBackButtonHandler } from "../../core/bridge/back-handlers";
import { motionAllowed, readMotionPrefs } from "../../core/device/motion";
import { clamp } from "../../core/util/clamp";
import { Button } from "../../ui/kit/Button";
import { useExitGhost } from "../../ui/sheet/exit-ghost";
import { StoryFrame } from "../stories/StoryFrame";
import { usePageHidden, useStoryTimer } from "../stories/use-story-timer";
import { TAP_MS, useStoryTouch } from "../stories/use-story-touch";
import {
  buildWeeklyStorySlides,
  WEEKLY_STORY_COPY,
  WEEKLY_STORY_SLIDE_MS,
  weeklyStoryHue,
} from "./model";
import { useWeekMinutesCountUp } from "./use-week-minutes-count-up";
import { WeeklyStorySlide } from "./WeeklyStorySlide";
import "./WeeklyStoryDialog.css";

export interface WeeklyStoryDialogProps {
  report: WeeklyReport;
  onClose: () => void;
  onStart: (trainer: BaseTrainerKey) => void;
}

/** Last week in four slides; the last one starts the next. */
export function WeeklyStoryDialog({ report, onClose, onStart }: WeeklyStoryDialogProps) {
  const slides = buildWeeklyStorySlides(report);
  const lastIndex = slides.length - 1;
  const [index, setIndex] = useState(0);
  const [isHeld, setHeld] = useState(false);
  const [motion] = useState(readMotionPrefs);
  const isHidden = usePageHidden();
  const autoplays = !motion.reducedMotion && index < lastIndex;

  const stage = useRef<HTMLDivElement>(null);
  const bar = useRef<HTMLElement>(null);
  const heldSince = useRef(0);
  const exit = useExitGhost();
  const hasHostBack = useBackButtonHandler(true, onClose);
  const minutes = useWeekMinutesCountUp(report.minutes, index === 0);

  const turn = (count: number) => setIndex(clamp(index + count, 0, lastIndex));
  const tap = (count: number) => (event: MouseEvent) => {
    const isKey = event.detail === 0;
    if (isKey || event.timeStamp - heldSince.current <= TAP_MS) turn(count);
  };
  useStoryTouch(stage, {
    onHold(isDown) {
      if (isDown) heldSince.current = performance.now();
      setHeld(isDown);
    },
  });
  useStoryTimer({
    runs: autoplays && !isHeld && !isHidden,
    durationMs: WEEKLY_STORY_SLIDE_MS,
    turn: index,
    bar,
    onEnd: () => turn(1),
  });

  const slide = slides[index];
  if (!slide) return null;
  return createPortal(
    <StoryFrame
      className="sv-weekly"
      hue={weeklyStoryHue(report)}
      count={slides.length}
      index={index}
      turn={index}
      bar={bar}
      isTimed={autoplays && motionAllowed(motion)}
      onClose={hasHostBack ? null : onClose}
      keys={{ Escape: onClose, ArrowLeft: () => turn(-1), ArrowRight: () => turn(1) }}
      onPulledAway={onClose}
      exit={exit}
      aria-label={WEEKLY_STORY_COPY.minutesEyebrow}
      data-story-slide={index}
    >
      <div ref={stage} className="sv-weekly__stage">
        <button
          type="button"
          aria-label={WEEKLY_STORY_COPY.prev}
          disabled={index === 0}
          onClick={tap(-1)}
        />
        <button
          type="button"
          aria-label={WEEKLY_STORY_COPY.next}
          disabled={index === lastIndex}
          onClick={tap(1)}
        />
        <div aria-live="polite">
          <div key={index} className="sv-weekly__slide">
            <WeeklyStorySlide slide={slide} minutes={minutes} />
          </div>
        </div>
      </div>
      {slide.kind === "next" && (
        <Button full size="lg" onClick={() => onStart(slide.trainer)}>
          {slide.cta}
        </Button>
      )}
    </StoryFrame>,
    document.body,
  );
}
