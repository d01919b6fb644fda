/*
 * Plays a row of slides in a layer on the document's body, while the caller holds the index. Taps,
 * arrow keys and the end of the timer all meet in turn, which asks for a new index through
 * onIndex; the slide changes only once the caller passes it back. A held finger or a hidden page
 * stops the timer without touching the index.
 */
import { type MouseEvent, type ReactNode, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler } from "../../core/bridge/back-handlers";
import { motionAllowed, readMotionPrefs } from "../../core/device/motion";
import { clamp } from "../../core/util/clamp";
import { useExitGhost } from "../../ui/sheet/exit-ghost";
import type { TrainerHue } from "../../ui/trainer-hue";
import { StoryFrame } from "./StoryFrame";
import { usePageHidden, useStoryTimer } from "./use-story-timer";
import { TAP_MS, useStoryTouch } from "./use-story-touch";
import "./TimedStory.css";

/** How long a slide stays. */
const STORY_SLIDE_MS = 3000;

interface TimedStoryProps {
  label: string;
  hue: TrainerHue;
  count: number;
  index: number;
  onIndex: (index: number) => void;
  onClose: () => void;
  /** Names the slide for tests and measurements. */
  slideName?: string | number;
  /** Under the slide. */
  foot?: ReactNode;
  children: ReactNode;
}

/** Slides of figures that go on by themselves and stay on the last; a finger holds or turns them. */
export function TimedStory({
  label,
  hue,
  count,
  index,
  onIndex,
  onClose,
  slideName = index,
  foot,
  children,
}: TimedStoryProps) {
  const lastIndex = count - 1;
  const [isHeld, setHeld] = useState(false);
  // Read once when the story opens, so a change of the setting meanwhile doesn't alter a running
  // story.
  const [motion] = useState(readMotionPrefs);
  const isHidden = usePageHidden();
  // With five slides the timer may run at indexes 0 to 3 and not at 4. Under reduced motion it
  // runs on none, and turning is left to the person.
  const autoplays = !motion.reducedMotion && index < lastIndex;

  const stage = useRef<HTMLDivElement>(null);
  const bar = useRef<HTMLElement>(null);
  // A ref, because the click handler needs the latest press and nothing on the screen depends on
  // it.
  const heldSince = useRef(0);
  const exit = useExitGhost();
  const hasHostBack = useBackButtonHandler(true, onClose);

  // Stepping back from 0 gives 0 again, and onIndex is called even then, so it must bear the same
  // index twice.
  const turn = (step: number) => onIndex(clamp(index + step, 0, lastIndex));
  const tap = (step: number) => (event: MouseEvent) => {
    // A click made by the keyboard has detail 0 and no press to measure from, so it always turns.
    // A pointer's click turns only within TAP_MS of the press; after a longer one it was a hold.
    const isKey = event.detail === 0;
    if (isKey || event.timeStamp - heldSince.current <= TAP_MS) turn(step);
  };
  useStoryTouch(stage, {
    onHold(isDown, time) {
      // Kept on release, since the click comes after it and still has to be measured from the
      // press.
      if (isDown) heldSince.current = time;
      setHeld(isDown);
    },
  });
  useStoryTimer({
    runs: autoplays && !isHeld && !isHidden,
    durationMs: STORY_SLIDE_MS,
    turn: index,
    bar,
    onEnd: () => turn(1),
  });

  return createPortal(
    <StoryFrame
      className="sv-timed-story"
      hue={hue}
      count={count}
      index={index}
      turn={index}
      bar={bar}
      isTimed={autoplays && motionAllowed(motion)}
      onClose={hasHostBack ? null : onClose}
      keys={{ Escape: onClose, ArrowLeft: () => turn(-1), ArrowRight: () => turn(1) }}
      onPulledAway={onClose}
      exit={exit}
      aria-label={label}
      data-story-slide={slideName}
    >
      <div ref={stage} className="sv-timed-story__stage">
        <button
          type="button"
          aria-label="Предыдущий слайд"
          disabled={index === 0}
          onClick={tap(-1)}
        />
        <button
          type="button"
          aria-label="Следующий слайд"
          disabled={index === lastIndex}
          onClick={tap(1)}
        />
        <div aria-live="polite">
          <div key={index} className="sv-timed-story__slide">
            {children}
          </div>
        </div>
      </div>
      {foot}
    </StoryFrame>,
    document.body,
  );
}
