/*
 * Shows the feedback on a spoken answer with fixed data: a comparison of two attempts, the scores
 * with their reasons, and the meaning of the answer. The last two cards share one set of scores,
 * so they can't disagree. Nothing is fetched or computed here.
 */
import { AnalysisSemantics } from "../../../voice/feedback/AnalysisSemantics";
import { TargetFeedback } from "../../../voice/feedback/TargetFeedback";
import { SecondAttemptCompareCard } from "../../../voice/second-attempt/SecondAttemptCompareCard";
import type { KitSection } from "../kit-section";

/**
 * Goes to both `TargetFeedback` and `AnalysisSemantics`; its keys must match those of
 * `scoreReasons` below.
 */
const SCORES = { goalFit: 72, clarity: 68, structure: 58, specificity: 34, vocabulary: 80 };
/**
 * Pairs a quote from the answer with the remark on it; the quote may be empty, as for
 * `specificity`, where there was nothing to cite.
 */
const reason = (quote: string, insight: string) => ({ quote, insight });

/**
 * The comparison takes ready strings, so the figures have to agree by hand: clarity goes from 56
 * to 68, which is the +12 in both its delta and the headline. The other two rows pass a null
 * delta, one with numbers and one with words, to cover rows without a difference. The handler for
 * sharing does nothing.
 */
export default {
  group: "Баллы и рост",
  title: "Разбор",
  content: (
    <>
      <SecondAttemptCompareCard
        before={50}
        after={71}
        headline="Совет сработал: ясность +12"
        rows={[
          { key: "clarity", label: "Ясность", before: "56", after: "68", delta: "+12" },
          {
            key: "fillers",
            label: "Слова-паразиты на 100 слов",
            before: "5,1",
            after: "1",
            delta: null,
          },
          { key: "example", label: "Пример или факт", before: "нет", after: "есть", delta: null },
        ]}
        animate
        onShare={() => {}}
      />
      <div className="sv-card">
        <TargetFeedback
          scores={SCORES}
          scoreReasons={{
            goalFit: reason("Я за короткие встречи", "Позиция названа в первой фразе."),
            clarity: reason("Короче, ну, так лучше", "Мысль ясна не сразу."),
            structure: reason("Вот и всё", "Вывод есть, но он не связан с началом."),
            specificity: reason("", "Нет ни одного случая из жизни."),
            vocabulary: reason("Договориться быстрее", "Слова точные."),
          }}
        />
      </div>
      <div className="sv-card">
        <AnalysisSemantics
          analysis={{
            version: "coach-analysis-v1",
            relevance: { onTopic: true, reason: "" },
            scores: SCORES,
            summary: "Мысль понятна, не хватает примера.",
            strengths: [],
            growthPoints: ["Добавьте один пример."],
            evidence: [],
            improvedAnswer: "Я за короткие встречи.",
            nextDrill: "Расскажите один случай.",
            confidence: 0.8,
            highlights: [],
            semantics: {
              coverage: "partial",
              core: "Короткие встречи лучше",
              missing: "Пример из жизни.",
              fragments: [],
              unclear: 1,
              examples: [
                {
                  label: "С примером",
                  text: "Я за короткие встречи: в марте мы уложились в десять минут.",
                },
                { label: "Прямо", text: "Десяти минут хватает, чтобы решить главное." },
              ],
            },
          }}
        />
      </div>
    </>
  ),
} satisfies KitSection;
