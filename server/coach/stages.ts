import { isRecord } from "../answers";
import type { PlannedTake } from "../state";
import type { Analysed } from "./analyse";
import type { CoachTake, TakeStage } from "./takes";

/** How long people wait here, so that they see the wait at all. */
const USUAL_MS = { queued: 300, transcribing: 1_200, analyzing: 1_200 };
const WRITTEN_MS = 600;

/** A planned take is ready at once, unless its plan has stages. */
export function stagesOf(
  mode: CoachTake["mode"],
  { transcript, analysis }: Analysed,
  planned?: PlannedTake,
): Pick<CoachTake, "queuedMs" | "stages"> {
  const isVoice = mode === "voice";
  const usual = isVoice ? ["transcribing", "analyzing"] : [{ stage: "analyzing", ms: WRITTEN_MS }];
  const isAtOnce = planned && planned.queuedMs === undefined;
  const stages = (planned?.stages ?? (isAtOnce ? [] : usual)).map((given): TakeStage => {
    const { stage, ms, ...signs } = isRecord(given) ? given : { stage: given };
    const name = stage === "transcribing" ? stage : "analyzing";
    const heard = {
      firstHeard: transcript.split(/\s+/).slice(0, 6).join(" ").slice(0, 120) || undefined,
      wordsPerMinute: Math.round(analysis.speechMetrics?.wordsPerMinute ?? 0) || undefined,
    };
    return {
      stage: name,
      ms: typeof ms === "number" ? ms : USUAL_MS[name],
      ...(name === "analyzing" && heard),
      ...signs,
    };
  });
  const usualQueueMs = isVoice && !planned ? USUAL_MS.queued : 0;
  return { queuedMs: planned?.queuedMs ?? usualQueueMs, stages };
}
