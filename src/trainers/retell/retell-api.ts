/*
 * Fetches the state of retelling and its texts, sends a take to be judged, and turns failures into
 * messages for the screen. Answers are checked against schemas before they are returned. Errors
 * travel as exceptions until `retellErrorView` or `retellTakeErrorView` maps them to a kind and a
 * message; a take that is unfit for sending is caught earlier, by `retellTakeFault`, with views of
 * the same shape.
 */
import { askCoach } from "../../api/coach/coach-endpoint";
import { ask, readShape } from "../../api/endpoint";
import {
  type RetellAnalyzeRequest,
  type RetellLevel,
  type RetellRoundResult,
  type RetellState,
  type RetellText,
  retellResultSchema,
  retellStateSchema,
  retellTextSchema,
} from "../../api/schemas/retell";
import { COACH_TIMEOUT_MARGIN_MS, RETELL_MIN_TAKE_SEC } from "../../api/trainers/trainer-constants";
import { ApiRequestError, isApiError } from "../../core/api/errors";
import { maskTexts } from "../../core/profanity";
import { retellGateCopy } from "../../results/retell-verdict";
import { heldTakeNotice } from "../framework/round/held-take";

/** The longest body that the server takes, in characters. */
const RETELL_PAYLOAD_MAX_CHARS = 3_800_000;
/**
 * Longer than 65 seconds by the shared margin.
 */
const RETELL_ANALYZE_TIMEOUT_MS = 65_000 + COACH_TIMEOUT_MARGIN_MS;
/** The server avoids the latest texts, not all that there ever were. */
export const RETELL_EXCLUDED_MAX = 20;

export const fetchRetellState = async (token: string): Promise<RetellState> =>
  readShape(
    retellStateSchema,
    await ask(token, "GET /v1/retell/state"),
    "The state of retelling is not readable",
  );

/** Another text than those of `exclude`, or the very one that is wanted. */
export async function fetchRetellText(
  token: string,
  level: RetellLevel,
  exclude: readonly string[] = [],
  textId?: string,
): Promise<RetellText> {
  const query = new URLSearchParams({ level: String(level) });
  // The end of the list is kept, so callers must put the newest ids last: of 25 ids, the first 5
  // are left out.
  if (exclude.length > 0) query.set("exclude", exclude.slice(-RETELL_EXCLUDED_MAX).join(","));
  if (textId) query.set("id", textId);
  // The answer is only assumed to be an object; a null one becomes undefined and is left to the
  // schema.
  const answer = (await ask(token, `GET /v1/retell/text?${query}`)) as { text?: unknown } | null;
  return readShape(retellTextSchema, answer?.text, "The text to retell is not readable");
}

/** A take that is sent again under its `clientRoundId` counts once. */
export async function analyzeRetell(
  token: string,
  request: RetellAnalyzeRequest,
): Promise<RetellRoundResult> {
  // The whole JSON is measured, not just the audio, and before anything is sent. The code thrown
  // here leads to the same message as a recording that is too long.
  if (JSON.stringify(request).length > RETELL_PAYLOAD_MAX_CHARS) {
    throw new ApiRequestError(413, "Voice payload too large", "AUDIO_TOO_LARGE");
  }
  const answer = await askCoach(token, "POST /v1/retell/analyze", request, {
    timeoutMs: RETELL_ANALYZE_TIMEOUT_MS,
  });
  // The last argument is a code that `ERRORS_BY_CODE` doesn't list, so it would get the general
  // message.
  const result = readShape(
    retellResultSchema,
    answer,
    "Retell result shape mismatch",
    "COACH_TEMPORARILY_UNAVAILABLE",
  );
  // Only `extras` is masked; the other fields stay as they were read.
  return { ...result, extras: maskTexts(result.extras) };
}

/**
 * The round acts on the kind, not on the message: `quota` opens its gate, while `too_short`,
 * `too_long`, `mic` and `disabled` rule out sending the recording again.
 */
export type RetellErrorKind =
  | "quota"
  | "disabled"
  | "locked"
  | "too_short"
  | "too_long"
  | "failed"
  | "offline"
  | "signed_out"
  | "mic";

export interface RetellErrorView {
  kind: RetellErrorKind;
  message: string;
}

const TOO_SHORT: RetellErrorView = {
  kind: "too_short",
  message: "Запись слишком короткая. Скажите хотя бы одно предложение.",
};
const TOO_LONG: RetellErrorView = {
  kind: "too_long",
  message: "Запись слишком длинная. Попробуйте короче.",
};
const SPENT: RetellErrorView = { kind: "quota", message: retellGateCopy().title };
const DISABLED: RetellErrorView = {
  kind: "disabled",
  message: "Тренажёр пока недоступен. Попробуйте позже.",
};
const failed = (message: string): RetellErrorView => ({ kind: "failed", message });

/**
 * Several codes may share one view. A code that is absent here falls through to the offline or
 * general message.
 */
const ERRORS_BY_CODE = new Map<string, RetellErrorView>([
  ["QUOTA_LIMIT_REACHED", SPENT],
  ["QUOTA_HARD_CAP", SPENT],
  ["FREE_DAILY_SPENT", SPENT],
  ["RETELL_DISABLED", DISABLED],
  ["FEATURE_DISABLED", DISABLED],
  ["RETELL_LEVEL_LOCKED", { kind: "locked", message: "Этот уровень ещё закрыт." }],
  ["COACH_AUDIO_TOO_SHORT", TOO_SHORT],
  ["AUDIO_TOO_LONG", TOO_LONG],
  ["AUDIO_TOO_LARGE", TOO_LONG],
  ["COACH_TIMEOUT", failed("Проверка не успела. Попробуйте ещё раз.")],
  ["RETELL_IN_PROGRESS", failed("Проверка ещё идёт. Подождите несколько секунд.")],
  [
    "QUOTA_LOCK_TIMEOUT",
    failed("Предыдущая отправка ещё обрабатывается. Попробуйте через несколько секунд."),
  ],
]);

export function retellErrorView(error: unknown): RetellErrorView {
  // Only an explicit false means offline; without a `navigator` the comparison fails and the
  // device counts as online.
  const isOffline = globalThis.navigator?.onLine === false;
  // Errors of another class, or without a code, become an empty string, which has no entry in the
  // map.
  const code = error instanceof ApiRequestError ? (error.code ?? "") : "";
  const known = ERRORS_BY_CODE.get(code);
  // A call that found no network ends as one that took too long.
  if (known && !(isOffline && code === "COACH_TIMEOUT")) return known;
  return isOffline
    ? {
        kind: "offline",
        message: "Нет сети. Запись не отправлена — попробуйте, когда появится.",
      }
    : failed("Не удалось проверить пересказ. Попробуйте ещё раз.");
}

/** What to say when a take could not be checked. `isKept`: it outlasts the screen. */
export function retellTakeErrorView(error: unknown, isKept: boolean): RetellErrorView {
  // This comes first because `retellErrorView` knows no sign-in failure and would give a general
  // or an offline message.
  if (isApiError(error, { status: 401 })) {
    const message = `Вход прервался. ${heldTakeNotice("signIn", isKept)}`;
    return { kind: "signed_out", message };
  }
  const view = retellErrorView(error);
  // Replaces the plain offline message, since what becomes of the recording depends on `isKept`.
  const message = `Нет сети. ${heldTakeNotice("line", isKept)}`;
  return view.kind === "offline" ? { kind: "offline", message } : view;
}

export const NO_RETELL_AUDIO: RetellErrorView = {
  kind: "mic",
  message: "Микрофон не передал звук. Проверьте доступ к микрофону и попробуйте ещё раз.",
};

/** Why a take isn't sent; null when it is. */
export function retellTakeFault({
  seconds,
  hasAudio,
}: {
  seconds: number;
  hasAudio: boolean;
}): RetellErrorView | null {
  // Length is checked before sound, so a short take without audio is reported as too short.
  if (seconds < RETELL_MIN_TAKE_SEC) return TOO_SHORT;
  return hasAudio ? null : NO_RETELL_AUDIO;
}
