import { IMPROMPTU_MIN_ANALYSIS_SEC } from "../../../api/trainers/trainer-constants";
import { formatDuration } from "../../../voice/mic/audio";
import type { ImpromptuAnalysisState } from "../analysis/state";

/**
 * "Вы говорили 0:42". Null for a recording that came out shorter than its round: the time would
 * contradict the reason why there is no analysis.
 */
export const spokenLine = (speakElapsed: number, status: ImpromptuAnalysisState["status"]) =>
  status === "too_short" && speakElapsed >= IMPROMPTU_MIN_ANALYSIS_SEC
    ? null
    : `Вы говорили ${formatDuration(speakElapsed)}`;
