import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import { isFillerMark } from "../marks/is-filler";

/** What a take adds to the award for speaking without fillers. */
export function countAnalysisFillers({ highlights, speechMetrics }: CoachAnalysis): number {
  const named = highlights?.filter(({ kind }) => kind === "filler").length ?? 0;
  const marked = speechMetrics?.marks?.filter(isFillerMark).length ?? 0;
  return Math.max(named, marked);
}

/** Awards that are earned by analyses, and the trainers that bring them. */
const TRAINERS = new Map([
  ["ai_speech", { button: "Открыть разбор речи", href: "speech_diagnosis" }],
  ["ai_fillers", { button: "Открыть разбор речи", href: "speech_diagnosis" }],
  [
    "ai_interview",
    { button: "Открыть подготовку к собеседованию", href: "situation__job-interview" },
  ],
]);

export const achievementTrainerCta = (code: string) => TRAINERS.get(code)?.button ?? null;

export const achievementTrainerRoute = (code: string) => TRAINERS.get(code)?.href ?? null;
