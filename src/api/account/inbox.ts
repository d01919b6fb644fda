/*
 * Calls the server for a person's notifications, support tickets, app survey, bot permission and
 * account deletion, and turns loosely typed answers into typed values. The notification list goes
 * through one cached read, so calls that change it drop the cached copy after the server has
 * answered. Survey answers are checked against schemas that load on demand, and a wrong shape
 * makes the call reject instead of falling back to defaults. Account deletion stands apart: it
 * blocks sign-in before the request and lifts that block only on failure.
 */
import * as v from "valibot";
import { invalidateCache } from "../../core/api/cache";
import { runIfNativeRouteExists } from "../../core/api/native-routes";
import type { BotWriteAccessResult } from "../../core/bridge/write-access";
import {
  accountSignInBlocked,
  accountSignInResumed,
  blockAccountSignIn,
} from "../../core/session/sign-in";
import { ask, cachedRead, isNativeSession, jsonOrNull, prefetch, send } from "../endpoint";
import { notificationsCacheKey, supportTicketsCacheKey } from "../keys";
import { asRecord, listOf, numberValue, stringValue } from "../readers";
import type {
  AppSurveyDismissResponse,
  AppSurveyEligibility,
  AppSurveySubmitResponse,
} from "../schemas/app-survey";

export { request as supportRequest } from "../../core/api/request";

export interface NotificationRecord {
  id: string;
  title: string;
  type: string;
  body: string;
  href: string | null;
  /** Null while it is unread. */
  readAt: string | null;
  createdAt: string;
}

/**
 * Without a non-empty id and title the entry gives undefined. The rest has fallbacks: type becomes
 * "generic", body an empty text, and an absent creation time becomes the moment of reading, so it
 * can differ from one load to the next.
 */
function readNotification(value: unknown): NotificationRecord | undefined {
  const { href, readAt, ...notification } = asRecord(value);
  const id = stringValue(notification.id);
  const title = stringValue(notification.title);
  if (!id || !title) return undefined;
  return {
    id,
    title,
    type: stringValue(notification.type) ?? "generic",
    body: stringValue(notification.body) ?? "",
    href: typeof href === "string" ? href : null,
    readAt: typeof readAt === "string" ? readAt : null,
    createdAt: stringValue(notification.createdAt) ?? new Date().toISOString(),
  };
}

const notifications = cachedRead({
  key: notificationsCacheKey,
  load: async (token) => {
    const answer = asRecord(await ask(token, "GET /v1/notifications"));
    return listOf(answer.notifications, readNotification);
  },
});
export const getNotifications = (token: string): Promise<NotificationRecord[]> =>
  notifications.get(token);
export const peekNotifications = (token: string) => notifications.peek(token);

/**
 * Asks the server on each call, apart from the cached list. An answer without a usable count gives
 * 0, but a failed request still rejects.
 */
export const getUnreadCount = async (token: string): Promise<number> =>
  numberValue(asRecord(await ask(token, "GET /v1/notifications/unread-count")).count) ?? 0;

export async function markNotificationRead(token: string, id: string): Promise<void> {
  // The id is encoded so that a slash or question mark in it can't change the path.
  await send(token, `POST /v1/notifications/${encodeURIComponent(id)}/read`, {});
  // Reached only when the send succeeded; after a failure the cached list stays as it was.
  invalidateCache(notificationsCacheKey(token));
}

/** Gives how many were unread. */
export async function markAllNotificationsRead(token: string): Promise<number> {
  const response = await send(token, "POST /v1/notifications/read-all", {});
  invalidateCache("me:notifications:");
  // The body matters only for the count. Without a numeric `updated` the result is 0, although the
  // request itself went through.
  const { updated } = asRecord(await jsonOrNull(response));
  return typeof updated === "number" ? updated : 0;
}

/**
 * Where the app's link in a messenger notification leads. Links that are none of these stay as they
 * are; one that the server doesn't know leads nowhere.
 */
export async function resolveNotificationStartParam(
  token: string,
  startParam?: string | null,
): Promise<string | null | undefined> {
  // Null, undefined and texts such as "course_5" come back unchanged, without a request. Only the
  // "n_" prefix claims a link for this function.
  if (!startParam?.startsWith("n_")) return startParam;
  // The whole text has to be "n_" and 32 lowercase hex digits. "n_12ab" has the prefix but not the
  // length, so it ends as undefined and the server isn't asked.
  const [, control] = startParam.match(/^n_([\da-f]{32})$/) ?? [];
  if (!control) return undefined;
  try {
    const answer = await ask(token, "POST /v1/notification-controls/open", { token: control });
    return stringValue(asRecord(answer).target);
  } catch {
    // A failed request looks the same as an unknown link: undefined, not an error, so opening the
    // app can go on.
    return undefined;
  }
}

export async function createSupportTicket(
  token: string,
  ticket: Record<string, unknown>,
): Promise<{ ticketId: string | null }> {
  const response = await send(token, "POST /v1/support/tickets", ticket);
  // Dropped before the body is read, so the list is fetched anew even if the answer carries no
  // ticket id and the result is null.
  invalidateCache(supportTicketsCacheKey(token));
  return { ticketId: stringValue(asRecord(await jsonOrNull(response)).ticketId) ?? null };
}

/** `loadTickets` is the support screens' own list. */
export function prefetchProfileInbox(
  token: string,
  loadTickets: (token: string) => Promise<unknown>,
): void {
  // Both loads wait for the route check. The tickets start on their own through `prefetch`, while
  // the notifications promise is handed back to the helper; the caller waits for neither.
  void runIfNativeRouteExists(token, "/v1/notifications", () => {
    prefetch(() => loadTickets(token));
    return getNotifications(token);
  });
}

/* What people think of the app. The phone shell has the stores' own question for that. */

const surveySchemas = () => import("../schemas/app-survey");

/** `launchId` is the same for all calls of one launch; it counts once. */
export async function postAppSurveyLaunch(
  token: string,
  launchId: string,
): Promise<AppSurveyEligibility> {
  // A native session gets a fixed refusal without a request. `eligible: false` is what keeps the
  // survey away; the zeros only fill the shape.
  if (isNativeSession(token)) {
    return {
      surveyKey: "app_v1",
      launchNumber: 0,
      eligible: false,
      reason: "feature_disabled",
      minForegroundSeconds: 0,
    };
  }
  // The answer depends on this launch being counted, so it must not come from an HTTP cache.
  const uncached = { cache: "no-store" } as const;
  const answer = await ask(token, "POST /v1/me/app-survey/launch", { launchId }, uncached);
  // The schema module is imported here, after the answer, so it costs nothing until a survey call
  // needs it. `v.parse` throws when the shape is wrong.
  return v.parse((await surveySchemas()).appSurveyEligibilitySchema, answer);
}

export async function postAppSurveyImpression(token: string, launchId: string): Promise<void> {
  if (!isNativeSession(token)) {
    await send(token, "POST /v1/me/app-survey/impression", { launchId });
  }
}

export async function postAppSurveyDismiss(
  token: string,
  launchId: string,
  mode: "later" | "never",
): Promise<AppSurveyDismissResponse> {
  // Mirrors a successful dismissal with no date to ask again, so native callers need no branch of
  // their own.
  if (isNativeSession(token)) return { ok: true, eligibleAgainAt: null };
  const answer = await ask(token, "POST /v1/me/app-survey/dismiss", { launchId, mode });
  return v.parse((await surveySchemas()).appSurveyDismissResponseSchema, answer);
}

export interface AppSurveyResponse {
  surveyKey: "app_v1";
  launchId: string;
  score: number;
  followupChoice: string | null;
  comment?: string;
  appVersion: string;
  platform?: string;
}

export async function postAppSurveyResponse(
  token: string,
  response: AppSurveyResponse,
  idempotencyKey: string,
): Promise<AppSurveySubmitResponse> {
  // The caller owns the key. Sending the same answer again should reuse it, since a new key marks
  // a new submission.
  const headers = { "idempotency-key": idempotencyKey };
  const answer = await ask(token, "POST /v1/me/app-survey/responses", response, { headers });
  return v.parse((await surveySchemas()).appSurveySubmitResponseSchema, answer);
}

/** Whether the messenger's bot may write to this person. */
export async function postBotWriteAccess(
  token: string,
  result: BotWriteAccessResult,
): Promise<void> {
  const quietly = { silent: true, transientRetries: 0 };
  await send(token, "POST /v1/me/bot-write-access", { result }, quietly);
}

/** Afterwards the caller ends the session. No 401 renews it from here on, unless the deletion fails. */
export async function deleteAccount(token: string): Promise<void> {
  // Remembers whether sign-in was blocked before this call, so that a failure here doesn't lift a
  // block that something else set.
  const wasBlocked = accountSignInBlocked();
  // Has to come before the request: a 401 during the deletion must not start a new sign-in.
  blockAccountSignIn();
  try {
    const answer = await ask(token, "POST /v1/me/account/delete", { confirm: "delete" });
    // Thrown inside the try on purpose: an answer without `deleted: true` takes the same path as a
    // failed request and lifts the block.
    if (asRecord(answer).deleted !== true) {
      throw new Error("Account deletion response is incomplete");
    }
  } catch (error) {
    if (!wasBlocked) accountSignInResumed();
    throw error;
  }
}
