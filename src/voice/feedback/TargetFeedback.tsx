/*
 * Shows the scores as a row of tabs with one panel for the chosen criterion. Clicks and handled
 * keys both end in `select`, which either tells the caller or stores the choice here. The next
 * render derives the criterion, the shown score and its band from that choice, and `Reason` closes
 * the panel with the quote and the insight behind the score.
 */
import { type KeyboardEvent, useId, useState } from "react";
import type { ScoreReasons } from "../../api/schemas/coach-analysis";
import type { CriterionKey, CriterionScores } from "../../api/schemas/criteria";
import { hapticSelection } from "../../core/bridge/haptics";
import { inQuotes } from "../../core/quotes";
import { indexAfterKey } from "../../core/util/index-after-key";
import { cleanModelText } from "./analysis";
import {
  scoreBarStyle,
  shownScore,
  TARGET_CRITERIA,
  targetBand,
  targetBandLabel,
} from "./criteria";
import { cleanQuoteText } from "./focus";
import "../../ui/patterns/Criteria.css";
import "../../ui/patterns/Tabs.css";
import "./TargetFeedback.css";

interface TargetFeedbackProps {
  /** An older analysis may lack one. */
  scores: Partial<CriterionScores>;
  /**
   * May be absent, or lack the open criterion; `Reason` then says that no explanation was saved.
   */
  scoreReasons?: ScoreReasons;
  /** When given, the caller decides which criterion is open. */
  selectedMetric?: CriterionKey;
  onSelectMetric?: (metric: CriterionKey) => void;
}

/** One criterion at a time: its score, what it means, and the words that speak for it. */
export function TargetFeedback({
  scores,
  scoreReasons,
  selectedMetric,
  onSelectMetric,
}: TargetFeedbackProps) {
  // Prefix for the ids of the tabs and the panel. It keeps two of these blocks on a page apart,
  // and `selectByKey` finds the next tab by it.
  const id = useId();
  const [ownChoice, setOwnChoice] = useState<CriterionKey>("goalFit");
  const chosen = selectedMetric ?? ownChoice;
  // A key that isn't in the list opens the first criterion, so the panel always has something to
  // show.
  const criterion = TARGET_CRITERIA.find(({ key }) => key === chosen) ?? TARGET_CRITERIA[0];
  // A missing score counts as 0. The band is taken from the rounded number, so 69.6 is judged as
  // the 70 that the reader sees.
  const score = shownScore(scores[criterion.key] ?? 0);
  const band = targetBand(score);

  function select(metric: CriterionKey) {
    hapticSelection();
    // A caller that passes the handler takes over the choice: nothing is stored here, so the panel
    // moves only when a new `selectedMetric` comes back.
    if (onSelectMetric) onSelectMetric(metric);
    else setOwnChoice(metric);
  }

  // Only the open tab is in the Tab order, the others have `tabIndex` -1, so this handler is how
  // the keyboard reaches them.
  function selectByKey(event: KeyboardEvent) {
    const index = TARGET_CRITERIA.indexOf(criterion);
    // For a key that doesn't move, the index becomes -1, which finds no criterion. The handler
    // then returns before `preventDefault`, and the key keeps its usual effect.
    const next = TARGET_CRITERIA[indexAfterKey(event.key, index, TARGET_CRITERIA.length) ?? -1];
    if (!next) return;
    event.preventDefault();
    select(next.key);
    // The tab is already in the page, and a script may focus it even while its `tabIndex` is still
    // -1, so there is no need to wait for the next render.
    document.getElementById(`${id}-${next.key}`)?.focus();
  }

  return (
    <section className="sv-target-feedback" aria-label="Обратная связь TARGET">
      <p className="sv-small">
        Оценка содержания по расшифровке. Тембр, интонация и дикция не оцениваются.
      </p>
      <p className="sv-small">
        0–19: критерий отсутствует · 20–39: слабые признаки · 40–69: частично · 70–89: выполнен с
        пробелами · 90–100: полностью подтверждён.
      </p>
      <div className="sv-tabs sv-target-feedback__tabs" role="tablist" aria-label="Метрики">
        {TARGET_CRITERIA.map(({ key, label }) => (
          <button
            key={key}
            id={`${id}-${key}`}
            type="button"
            role="tab"
            aria-selected={key === criterion.key}
            aria-controls={`${id}-panel`}
            tabIndex={key === criterion.key ? 0 : -1}
            onClick={() => select(key)}
            onKeyDown={selectByKey}
          >
            {label} <b>{Math.round(scores[key] ?? 0)}</b>
          </button>
        ))}
      </div>
      <div
        id={`${id}-panel`}
        className="sv-target-feedback__panel"
        role="tabpanel"
        aria-labelledby={`${id}-${criterion.key}`}
      >
        <div className={`sv-target-feedback__status is-${band}`}>
          <strong>{targetBandLabel(score)}</strong>
          <span className={`sv-meter is-${band}`} style={scoreBarStyle(score)} />
          <p>{criterion.definition}</p>
          <p>
            {`Ваш результат по «${criterion.label}»: ${score}/100 — ${targetBandLabel(score)}.`}
          </p>
        </div>
        <Reason reason={scoreReasons?.[criterion.key]} />
      </div>
    </section>
  );
}

function Reason({ reason }: { reason: ScoreReasons[CriterionKey] | undefined }) {
  if (!reason) {
    return (
      <p className="sv-small">
        В этом сохранённом разборе нет объяснения балла. Для обоснованной оценки нужен новый
        AI-разбор.
      </p>
    );
  }
  // Both texts may be mere filler such as a dash. Without a quote a fixed sentence takes its
  // place; without an insight the paragraph is left out.
  const quote = cleanQuoteText(reason.quote);
  const insight = cleanModelText(reason.insight);
  return (
    <div className="sv-target-feedback__reason">
      {quote ? (
        <strong className="sv-quote">{inQuotes(quote)}</strong>
      ) : (
        <strong>Нужного элемента в ответе нет.</strong>
      )}
      {insight && <p>{insight}</p>}
    </div>
  );
}
