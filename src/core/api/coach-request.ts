import { assertSessionScope, resolveSession } from "../session/scope";
import { aiConsentGate } from "./ai-consent-gate";
import { ApiRequestError, errorOfResponse, isIosFetchAbort } from "./errors";
import { guardSessionResponse } from "./guard-response";
import { assertGuestAllowed } from "./native-routes";
import { ORIGINS } from "./origins";
import { signedCall } from "./signed-call";

export interface CoachTiming {
  /** The page's clock in ms, just before the call was sent. */
  sentAt?: number;
}

/**
 * Every call to the coach service, which analyses speech and runs the AI sessions, goes through here.
 * An analysis takes long and counts against a limit, so nothing is sent again by itself: the screens
 * that wait for one decide.
 */
export async function coachRequest(
  path: string,
  init: RequestInit,
  token?: string | null,
  timeoutMs = 70_000,
  timing: CoachTiming = {},
): Promise<Response> {
  const { build, healthPath } = ORIGINS.coach;
  if (!build) {
    throw new ApiRequestError(503, "Coach API is not configured", "COACH_NOT_CONFIGURED");
  }
  const session = resolveSession(token);
  const { method = "GET" } = init;
  if (session?.provider === "native") {
    await assertGuestAllowed("coach", method, path);
    if (method === "POST") {
      const { ensureAiConsent } = await aiConsentGate.load();
      await ensureAiConsent(path, method, token);
    }
  }

  const isAnalysis = method === "POST" && path === "/v1/speech/analyze";
  const send = signedCall(
    {
      service: "coach",
      path,
      init,
      timeoutMs,
      // A take has an id of its own, by which the service knows it when it comes twice.
      mayRepeat: isAnalysis || /^(GET|HEAD)$/i.test(method),
      probePath: isAnalysis ? healthPath : undefined,
    },
    token,
    () => {
      timing.sentAt = performance.now();
    },
  );
  let response: Response;
  try {
    response = await send();
  } catch (error) {
    assertSessionScope(session);
    if (!isIosFetchAbort(error)) throw error;
    throw new ApiRequestError(504, "Coach request timed out", "COACH_TIMEOUT");
  }
  if (!response.ok) {
    throw await errorOfResponse(response, `Coach request failed (${response.status})`);
  }
  if (response.status === 202) await assertMentorIsDone(response.clone());
  return guardSessionResponse(response, session);
}

/** The mentor answers "accepted" while it is still busy with the turn before. */
async function assertMentorIsDone(response: Response): Promise<void> {
  const answer = await response.json().catch(() => null);
  if (["MENTOR_OPERATION_PENDING", "MENTOR_OPERATION_UNKNOWN"].includes(answer?.error)) {
    throw new ApiRequestError(202, "Mentor operation is not complete", answer.error);
  }
}
