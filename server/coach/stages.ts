import type { PlannedTake, TakeStage } from "../state";
import type { Analysed } from "./analyse";
import type { CoachTake } from "./takes";

/** Unplanned takes let people see the wait, and not for long. */
const USUAL = {
  voice: {
    queuedMs: 300,
    stages: [
      { stage: "transcribing", ms: 1_200 },
      { stage: "analyzing", ms: 1_200 },
    ],
  },
  text: { queuedMs: 0, stages: [{ stage: "analyzing", ms: 600 }] },
} satisfies Record<CoachTake["mode"], { queuedMs: number; stages: TakeStage[] }>;

/** What a take goes through, with the signs of life that it shows on the way. */
export function stagesOf(
  mode: CoachTake["mode"],
  { transcript, analysis }: Analysed,
  planned: PlannedTake = USUAL[mode],
): Pick<CoachTake, "queuedMs" | "stages"> {
  const { queuedMs = 0, stages = planned.queuedMs === undefined ? [] : USUAL[mode].stages } =
    planned;
  const signs = {
    firstHeard: transcript.split(/\s+/).slice(0, 6).join(" ").slice(0, 120) || undefined,
    wordsPerMinute: Math.round(analysis.speechMetrics?.wordsPerMinute ?? 0) || undefined,
  };
  return {
    queuedMs,
    stages: stages.map((one) => (one.stage === "analyzing" ? { ...signs, ...one } : one)),
  };
}
