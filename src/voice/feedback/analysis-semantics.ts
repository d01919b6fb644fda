import type {
  CoachAnalysis,
  PhrasingExample,
  TopicSemantics,
} from "../../api/schemas/coach-analysis";
import { lowerFirst } from "../../core/first-letter";
import { cleanModelText } from "./analysis";

const COVERAGE_LINES: Readonly<Record<TopicSemantics["coverage"], string>> = {
  full: "Тема раскрыта.",
  partial: "Тема раскрыта частично.",
  none: "Тема не раскрыта.",
};

/** How far the topic was covered, and what was missing. */
export function coverageLine(semantics: TopicSemantics | undefined): string | null {
  if (!semantics) return null;
  const missing = (cleanModelText(semantics.missing) ?? "").replace(/[.!\s]+$/, "");
  const line = COVERAGE_LINES[semantics.coverage];
  const isWhole = semantics.coverage === "full" || missing === "";
  return isWhole ? line : `${line} Не хватило: ${lowerFirst(missing)}.`;
}

/** One or two ways to say it; older analyses only mark their improved answer as one. */
export function analysisExamples({ semantics, improvedAnswer }: CoachAnalysis): PhrasingExample[] {
  if (!semantics) return [];
  const clean = ({ label, text }: PhrasingExample) => ({
    label: label.trim(),
    text: text.trim(),
  });
  const given = (semantics.examples ?? []).map(clean).filter(({ text }) => text !== "");
  if (given.length > 0) return given.slice(0, 2);
  return [clean({ label: "", text: semantics.example ? improvedAnswer : "" })].filter(
    ({ text }) => text !== "",
  );
}
