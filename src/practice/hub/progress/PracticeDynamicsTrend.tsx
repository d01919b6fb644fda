/*
 * Shows the average score over a chosen period, with loading, ready and failed states inside one
 * card. The period is kept here, while the scope belongs to the parent, which hears of a press
 * through a callback. Both go into the request, and the chart below describes itself from the
 * answer it was given. The same button group serves both choices.
 */
import { useState } from "react";
import { getScoreTrend } from "../../../api/late";
import type { ScoreTrend } from "../../../api/schemas/score-trend";
import { hapticImpact } from "../../../core/bridge/haptics";
import { useNews } from "../../../core/news";
import { useAnswer } from "../../../core/session/use-answer";
import { ScoreTrendChart } from "../../../results/ScoreTrendChart";
import { scoreTrendDigest } from "../../../results/trend-digest";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { HubErrorRow } from "../../loading/HubErrorRow";
import "../../../ui/patterns/Segments.css";

type Scope = ScoreTrend["scope"];

const SCOPES = [
  ["all", "Все разборы"],
  ["impromptu", "Экспромт"],
] as const;
const PERIODS = [
  [7, "7 дней"],
  [30, "30 дней"],
] as const;
const CAUTION = "Баллы разных заданий не доказывают улучшение навыка.";

interface PracticeDynamicsTrendProps {
  accessToken: string;
  scope: Scope;
  showScope?: boolean;
  onScopeChange?: (scope: Scope) => void;
}

/** The average score of each of the last 7 or 30 days. */
export function PracticeDynamicsTrend({
  accessToken,
  scope,
  showScope = true,
  onScopeChange = () => {},
}: PracticeDynamicsTrendProps) {
  const [days, setDays] = useState<ScoreTrend["days"]>(7);
  // The key carries both choices, such as "all:7", because the answer differs with either of them.
  // News is passed along as a further cause to ask again.
  const [trend, askAgain] = useAnswer(
    accessToken,
    `${scope}:${days}`,
    () => getScoreTrend(accessToken, days, scope),
    useNews(),
  );
  function retry() {
    hapticImpact("light");
    askAgain();
  }
  return (
    <>
      {showScope && (
        <Segments label="Какие разборы" choices={SCOPES} chosen={scope} onChoose={onScopeChange} />
      )}
      <div className="sv-card">
        <div className="sv-hub-stack">
          <Segments label="Период графика" choices={PERIODS} chosen={days} onChoose={setDays} />
          {trend.stage === "loading" && <ScreenSkeleton label="Загружаем график…" shape="chart" />}
          {trend.stage === "ready" && <Chart {...trend.data} />}
          {trend.stage === "failed" && (
            <HubErrorRow text="Не удалось загрузить график" onRetry={retry} />
          )}
        </div>
      </div>
    </>
  );
}

/**
 * Period and scope come from the answer and not from the pressed buttons, so the caption matches
 * the points that are drawn. To assistive technology the whole chart is one image with a single
 * label, and its inner drawing is hidden to avoid reading out loose marks. The average is left out
 * when there is no digest.
 */
function Chart({ points, days, scope }: ScoreTrend) {
  const digest = scoreTrendDigest(points, days);
  const source = scope === "impromptu" ? "экспромта" : "разных упражнений";
  return (
    <>
      <p className="sv-hub-fine">{`Источник: AI-разборы ${source}. ${CAUTION}`}</p>
      <div role="img" aria-label={`AI-разборы за ${days} дней. ${CAUTION}`}>
        <div aria-hidden="true">
          <ScoreTrendChart points={points} days={days} />
        </div>
      </div>
      {digest && (
        <p>
          Средний балл <b>{digest.average}</b>
        </p>
      )}
    </>
  );
}

interface SegmentsProps<Value> {
  label: string;
  choices: readonly (readonly [value: Value, name: string])[];
  chosen: Value;
  onChoose: (value: Value) => void;
}

/**
 * The value type follows from the choices, so a handler can't receive a value that isn't offered.
 * Names serve as React keys and must differ within a group. Pressing the chosen button calls the
 * handler again with the same value.
 */
function Segments<Value>({ label, choices, chosen, onChoose }: SegmentsProps<Value>) {
  return (
    <fieldset className="sv-segments" aria-label={label}>
      {choices.map(([value, name]) => (
        <button
          key={name}
          type="button"
          aria-pressed={value === chosen}
          onClick={() => {
            hapticImpact("light");
            onChoose(value);
          }}
        >
          {name}
        </button>
      ))}
    </fieldset>
  );
}
