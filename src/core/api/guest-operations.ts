/*
 * Decides whether a request is open to guests by comparing its method and path with a fixed list
 * per service. The lists are compiled once, on loading.
 */
import type { Service } from "./origins";

/** What guests may do before they sign in. For the API service these are the native paths. */
const GUEST_OPERATIONS: Record<Service, RegExp[]> = {
  api: patternsOf([
    "GET /v1/native/bootstrap",
    "GET /v1/native/me",
    "GET /v1/native/me/quotas",
    "PUT /v1/native/onboarding/quiz",
    "POST /v1/native/onboarding/complete",
    "GET /v1/native/me/consents",
    "POST /v1/native/me/consents",
    "POST /v1/native/me/coach-progress",
    "GET /v1/native/me/progress",
    "GET /v1/native/calendar",
    "POST /v1/native/client-issues",
    "POST /v1/native/user-behaviors",
    "POST /v1/native/me/account/delete",
    "POST /v1/native/me/export",
  ]),
  coach: patternsOf([
    "GET /v1/speech/disclosure",
    "GET /v1/speech/native-disclosure",
    "GET /v1/speech/limits",
    "GET /v1/coach/limits",
    "GET /v1/speech/sessions/:any",
    "GET /v1/speech/sessions/by-client/:any",
    "POST /v1/speech/analyze",
    "POST /v1/coach/analyze",
    "POST /v1/speech/sessions/:any/client-timing",
  ]),
};

/**
 * `:any` stands for one non-empty path segment, so `/v1/speech/sessions/abc` matches and
 * `/v1/speech/sessions/abc/extra` doesn't. The anchors rule out longer paths. The rest of an entry
 * is read as regular expression source.
 */
function patternsOf(operations: string[]): RegExp[] {
  return operations.map((operation) => new RegExp(`^${operation.replaceAll(":any", "[^/]+")}$`));
}

export function guestRequestListed(service: Service, method: string, path: string): boolean {
  // The query and fragment play no part: `get` with `/v1/native/me?fields=x` is looked up as `GET
  // /v1/native/me`.
  const operation = `${method.toUpperCase()} ${path.replace(/[?#].*/s, "")}`;
  return GUEST_OPERATIONS[service].some((pattern) => pattern.test(operation));
}
