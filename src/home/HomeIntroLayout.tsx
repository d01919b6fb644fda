/*
 * Draws a greeting, an alert when the practice refresh has failed, one lead text and a rail of
 * highlights, all from props and with no state of its own. Actions go back to the caller: the
 * alert's button calls `refresh.again`, and a chosen highlight goes to `onSelect`. The button is
 * disabled while the refresh runs, so a second press can't start another.
 */
import type { ReactNode } from "react";
import { FailureText } from "../ui/kit/FailureText";
import type { HomeGreetingCopy } from "./blocks/greeting-copy";
import type { PracticeRefresh } from "./host/use-new-day";
import type { StoryHighlight } from "./stories/highlights";
import { StoryHighlightsRail } from "./stories/StoryHighlightsRail";
import "../ui/patterns/Notice.css";
import "./HomeIntroLayout.css";

interface HomeIntroLayoutProps {
  /**
   * May be empty: the heading then shows a general greeting, and its `aria-label` uses the same
   * word without the exclamation mark, because a comma and the subtitle follow.
   */
  firstName: string;
  copy: HomeGreetingCopy;
  /** A text waits for its reader behind the introduction. */
  hasLead: boolean;
  bell: ReactNode;
  guide: StoryHighlight[];
  /**
   * Reaches the rail only while `guide` is empty, so a reload keeps the highlights that are
   * already there.
   */
  guideLoading: boolean;
  onSelect: (highlight: StoryHighlight) => void;
  refresh: PracticeRefresh;
}

/** Home before somebody knows the app: a greeting, and the guide. */
export function HomeIntroLayout({
  firstName,
  copy,
  hasLead,
  bell,
  guide,
  guideLoading,
  onSelect,
  refresh,
}: HomeIntroLayoutProps) {
  return (
    <div className="sv-home-intro">
      <header>
        <h1 aria-label={`${firstName || "Привет"}, ${copy.subtitle}`}>
          <b>{firstName || "Привет!"}</b>
          <small>{copy.subtitle}</small>
        </h1>
        {bell}
      </header>
      {refresh.hasFailed && (
        <div className="sv-notice" role="alert">
          <span>
            <FailureText text="Не удалось обновить серию." />
          </span>
          <button type="button" disabled={refresh.isRunning} onClick={refresh.again}>
            {refresh.isRunning ? "Обновляем…" : "Повторить"}
          </button>
        </div>
      )}
      <p className="sv-lead" aria-live="polite">
        {hasLead ? copy.introLeadBody : copy.introBody}
      </p>
      {(guideLoading || guide.length > 0) && (
        <div>
          <StoryHighlightsRail
            highlights={guide}
            loading={guideLoading && guide.length === 0}
            onSelect={onSelect}
          />
        </div>
      )}
    </div>
  );
}
