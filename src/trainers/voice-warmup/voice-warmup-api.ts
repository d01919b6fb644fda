import { ask, readShape } from "../../api/endpoint";
import { dropPracticeFigures } from "../../api/practice/figures";
import {
  type VoiceWarmupState,
  type VoiceWarmupSubmission,
  voiceWarmupStateSchema,
} from "../../api/schemas/voice-warmup";
import { sendReport } from "../../api/trainers/unsent-reports";
import { notifyPracticeSaved } from "../../core/api/cache";
import { isApiError } from "../../core/api/errors";
import { DAY_LIMIT_TEXT } from "../../core/texts";

const readState = (answer: unknown) =>
  readShape(voiceWarmupStateSchema, answer, "Invalid voice warm-up state");

export const fetchVoiceWarmup = async (token: string): Promise<VoiceWarmupState> =>
  readState(await ask(token, "GET /v1/me/voice-warmup"));

/**
 * Only numbers are sent. A second warm-up of a day replaces those of the first. Without an answer it
 * waits on the device under its id, as rounds do.
 */
export async function saveVoiceWarmup(
  token: string,
  id: string,
  submission: VoiceWarmupSubmission,
): Promise<VoiceWarmupState> {
  const call = "POST /v1/me/voice-warmup";
  const response = await sendReport(token, { call, id, bodies: [submission] });
  // The day has counted, whatever the answer looks like.
  dropPracticeFigures(token);
  const state = readState(await response.json());
  notifyPracticeSaved();
  return state;
}

export function voiceWarmupSaveError(error: unknown): string {
  if (isApiError(error, { code: "FEATURE_DISABLED" })) {
    return "Разминка пока недоступна. Попробуйте позже.";
  }
  if (isApiError(error, { code: "QUOTA_LIMIT_REACHED" })) return DAY_LIMIT_TEXT;
  return navigator.onLine === false
    ? "Нет сети. Результат не сохранён — попробуйте, когда появится."
    : "Не удалось сохранить результат. Попробуйте ещё раз.";
}
