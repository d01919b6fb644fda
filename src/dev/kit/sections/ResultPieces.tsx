/*
 * Gathers the pieces that surround an analysis: the score card, the trend chart in two sizes,
 * advice, second-attempt hints and the sample link. The card and the advice read the same sample
 * analysis, so they stay in step with each other.
 */
import { AiSampleLink } from "../../../results/AiSample";
import { ScoreRevealCard } from "../../../results/ScoreRevealCard";
import { ScoreTrendChart } from "../../../results/ScoreTrendChart";
import { AdviceOrStructureBlock, SecondAttemptSteps } from "../../../results/SecondAttempt";
import { AI_SAMPLE_ANALYSIS } from "../../../voice/feedback/sample-analysis";
import type { KitSection } from "../kit-section";

/**
 * A null score means a day without practice and gives 0 sessions; 52 at index 1 becomes day 02
 * with one session. The leading zero is fixed, which suits up to nine entries.
 */
const WEEK = [null, 52, 61, null, 58, 64, 74].map((score, index) => ({
  day: `2026-03-0${index + 1}`,
  score,
  sessions: score === null ? 0 : 1,
}));
/**
 * Common fields of both hints, spread first so that a hint can override them, as the second does
 * with focus.
 */
const HINT = { criterion: "clarity", score: 60, chip: "", focus: false } as const;

export default {
  group: "Баллы и рост",
  title: "Вокруг разбора",
  content: (
    <>
      <ScoreRevealCard
        {...AI_SAMPLE_ANALYSIS}
        animate
        mainAction={{ label: "Записать ещё раз", onClick: () => {} }}
      />
      <div className="sv-card">
        <ScoreTrendChart points={WEEK} days={7} />
        <ScoreTrendChart points={WEEK} days={7} compact />
      </div>
      <AdviceOrStructureBlock advice={AI_SAMPLE_ANALYSIS.advice} label="Сделайте так" />
      <AdviceOrStructureBlock advice={null} />
      <SecondAttemptSteps
        hints={[
          {
            ...HINT,
            title: "Мысль",
            status: "keep",
            text: "Мысль была понятной — начните так же.",
            quote: "Я за короткие встречи",
          },
          {
            ...HINT,
            title: "Пример",
            status: "add",
            focus: true,
            text: "В прошлый раз примера не было — расскажите один случай: где и что было.",
            quote: null,
          },
        ]}
      />
      <AiSampleLink />
    </>
  ),
} satisfies KitSection;
