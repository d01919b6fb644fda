/*
 * Draws the button that starts today's step, either in its place on the page or pinned through
 * HomePin. A press gives a haptic tick and then hands the step to startFirstWeekStep, which gets
 * onStart to pass it on.
 */
import { hapticSelection } from "../../core/bridge/haptics";
import { Button } from "../../ui/kit/Button";
import { HomePin } from "../v3/HomePin";
import { FIRST_WEEK_COPY } from "./copy";
import type { FirstWeekModel, FirstWeekStep } from "./first-week";
import { startFirstWeekStep } from "./track-start";

interface FirstWeekStartButtonProps {
  week: FirstWeekModel;
  onStart: (step: FirstWeekStep) => void;
  /** In its place on the page; else it stays at the bottom of the tab. */
  inline?: boolean;
}

export function FirstWeekStartButton({ week, onStart, inline = false }: FirstWeekStartButtonProps) {
  const { day, today } = week;
  const button = (
    <Button
      size="lg"
      full
      haptic={false}
      onClick={() => {
        // The button's own haptic is switched off above, so this is the one tick for a press.
        hapticSelection();
        startFirstWeekStep(week, today, onStart);
      }}
    >
      {FIRST_WEEK_COPY.cta(day, today.minutes)}
    </Button>
  );
  return inline ? button : <HomePin name="first_week">{button}</HomePin>;
}
