/*
 * Draws the card that switches the analysis on or off, or nothing where no analysis is available.
 * The switch keeps no state of its own: a press asks the session, whose `isAnalysisOn` then
 * decides what the switch and the notes below it show.
 */
import { hapticSelection } from "../../../core/bridge/haptics";
import { AiSampleLink } from "../../../results/AiSample";
import { BrandPicture } from "../../../ui/brand/BrandPicture";
import { Icon } from "../../../ui/icons/Icon";
import { hasSeenAiResult } from "../../framework/ai-result-seen";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import "../../../ui/kit/Card.css";
import "../../../ui/patterns/Switch.css";
import "./Settings.css";

/** What an analysis gives, and the switch for it. */
export function AnalysisCard({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, isHeldUp, openAnalysisGate, props } = screen;
  const { isAnalysisAvailable, isAnalysisOn, isSecondTake } = session;
  if (!isAnalysisAvailable) return null;
  // A second attempt costs nothing.
  const ring = isSecondTake ? null : session.analysisRing;

  // The answer of `setAnalysisOn` picks the way: a truthy one gives a haptic tick, otherwise the
  // gate opens, and the switch goes on showing the session's value.
  function change() {
    if (session.setAnalysisOn(!isAnalysisOn)) hapticSelection();
    else openAnalysisGate();
  }

  // The sample link needs three things at once: the analysis on, a take that is not the second,
  // and no AI result seen yet under this access token.
  return (
    <section className="sv-card sv-analysis-card" aria-label="Разбор">
      <div className="sv-analysis-card__head">
        <h3 className="sv-heading">Разбор</h3>
        {ring && (
          <span className="sv-analysis-card__spent">
            <i aria-hidden="true" />
            <span aria-hidden="true">{ring.label}</span>
            <span className="sv-sr-only">{ring.aria}</span>
          </span>
        )}
        <button
          type="button"
          className="sv-switch"
          role="switch"
          aria-checked={isAnalysisOn}
          aria-label="Разбор"
          disabled={isHeldUp}
          onClick={change}
        />
      </div>
      <p className="sv-small">
        Балл, сильные места, слова-паразиты и главный совет по записи до 1 минуты.
      </p>
      {isAnalysisOn && (
        <p className="sv-small sv-analysis-card__note">
          <BrandPicture
            retina="/calendar/locked"
            size={14}
            fallback={<Icon name="lock" size={14} />}
          />
          Запись включится сама: без неё разбора не будет.
        </p>
      )}
      {isAnalysisOn && !isSecondTake && !hasSeenAiResult(props.accessToken) && <AiSampleLink />}
    </section>
  );
}
