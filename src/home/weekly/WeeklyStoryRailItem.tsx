/*
 * Draws the button in the highlights rail that opens the weekly story. Its cover takes the hue
 * from weeklyStoryHue, as the dialog does, so both have the same colour for a report. The bars are
 * decoration and hidden from assistive technology.
 */
import type { WeeklyReport } from "../../api/schemas/weekly-report";
import { classNames } from "../../ui/class-names";
import { HOME_COPY } from "../copy";
import { weeklyStoryHue } from "./model";
import "../../ui/patterns/Stage.css";
import "../stories/StoryHighlightsRail.css";
import "./WeeklyStoryRailItem.css";

export interface WeeklyStoryRailItemProps {
  report: WeeklyReport;
  /**
   * It only adds a class; whether the story counts as unread is for the parent to decide.
   */
  unread: boolean;
  onOpen: () => void;
}

export function WeeklyStoryRailItem({ report, unread, onOpen }: WeeklyStoryRailItemProps) {
  return (
    <button
      type="button"
      className={classNames("sv-highlight sv-weekly-item", unread && "is-unread")}
      aria-label={HOME_COPY.weeklyRailLabel}
      onClick={onOpen}
    >
      <span className="sv-highlight__cover sv-stage" data-hue={weeklyStoryHue(report)}>
        <span className="sv-weekly-item__bars" aria-hidden="true">
          <i />
          <i />
          <i />
        </span>
      </span>
      {HOME_COPY.weeklyRailLabel}
    </button>
  );
}
