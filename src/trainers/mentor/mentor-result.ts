import type { CoachAnalysis, NextAction } from "../../api/schemas/coach-analysis";
import type { CriterionScores } from "../../api/schemas/criteria";
import { resolveMotivationRitual } from "../../ui/motivation-ritual";
import { analysisHistoryDigest, cleanModelText } from "../../voice/feedback/analysis";

/** What is said first after a conversation, and what only on request. */
export interface MentorFix {
  main: string;
  /** The improved answer, when it is short enough for the first block. */
  example: string | null;
  moreRecommendations: string[];
  longExample: string | null;
  nextDrill: string | null;
}

const EXAMPLE_MAX_CHARS = 280;

const sameTextRu = (a: string, b: string) =>
  a.trim().toLocaleLowerCase("ru") === b.trim().toLocaleLowerCase("ru");

export function mentorFixOf(analysis: CoachAnalysis): MentorFix {
  const recommendations = analysisHistoryDigest(analysis)
    .recommendations.map((text) => text.trim())
    .filter(Boolean);
  const drill = analysis.nextDrill.trim();
  const main = recommendations[0] || drill || analysis.summary.trim();
  const improved = cleanModelText(analysis.improvedAnswer);
  const example =
    analysis.confidence > 0 && improved && !sameTextRu(improved, main) ? improved : null;
  const isShort = example !== null && example.length <= EXAMPLE_MAX_CHARS;
  return {
    main,
    example: isShort ? example : null,
    longExample: isShort ? null : example,
    moreRecommendations: recommendations.slice(1).filter((text) => !sameTextRu(text, main)),
    nextDrill: drill && !sameTextRu(drill, main) ? drill : null,
  };
}

/** The mentor leads to a practice or to a material; anything else becomes the practice. */
export function mentorNextActionHere(action: NextAction, nextDrill: string): NextAction {
  if (action.kind !== "talsa") return action;
  return {
    kind: "practice",
    label: "Сделать практику дня",
    why:
      nextDrill.trim() || "Закрепите разбор коротким упражнением — это ближайший конкретный шаг.",
  };
}

type ActionChoice = Pick<NextAction, "kind" | "label">;

export const NEXT_ACTION_CHOICES = {
  practice: { kind: "practice", label: "Практика дня" },
  material: { kind: "material", label: "Материалы по теме" },
} satisfies Record<string, ActionChoice>;

/** What else there is to do. */
export const alternativeActions = ({ kind }: NextAction): ActionChoice[] =>
  Object.values(NEXT_ACTION_CHOICES).filter((choice) => choice.kind !== kind);

/** One line on what has risen most since the last analysis; null when nothing has. */
export function progressInsightLine(
  current: CriterionScores,
  previous: CriterionScores,
): string | null {
  const ritual = resolveMotivationRitual({ type: "analysis_scores", current, previous });
  return ritual && `${ritual.title}. ${ritual.body}`;
}
