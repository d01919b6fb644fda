/*
 * Tries the inbox calls: notices and their links, support tickets, the app survey, bot access and
 * the deletion of an account. Faults stand in for failed or incomplete answers, and the server's
 * noted calls show when a request was rightly left out. Blocked sign-in outlasts a single call, so
 * the tests that cause it also register its undoing. The last test replaces `fetch` itself, to
 * decide when the deletion is confirmed.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { request } from "../../core/api/request";
import { isAccountJustDeleted } from "../../core/session/account-deleted";
import { currentSession } from "../../core/session/scope";
import { accountSignInBlocked, accountSignInResumed } from "../../core/session/sign-in";
import { slowAnswer } from "../../core/util/testing";
import { signInToTestServer } from "../testing";
import {
  createSupportTicket,
  deleteAccount,
  getNotifications,
  getUnreadCount,
  markNotificationRead,
  peekNotifications,
  postAppSurveyDismiss,
  postAppSurveyImpression,
  postAppSurveyLaunch,
  postAppSurveyResponse,
  postBotWriteAccess,
  resolveNotificationStartParam,
} from "./inbox";

test("notices arrive as the server has them, and a read one is read for good", async () => {
  const { token, send, sent } = await signInToTestServer();
  const notices = await getNotifications(token);
  expect(notices).toEqual((await sent("GET /v1/notifications")).notifications);
  const unread = notices.filter(({ readAt }) => readAt === null);
  expect(await getUnreadCount(token)).toBe(unread.length);

  // The defaults satisfy the types when nothing is unread.
  const [{ id = "" } = {}] = unread;
  // Spent on the first try, so the same call goes through further down.
  await send("POST /local/faults", { path: "*/read", status: 500 });
  await expect(markNotificationRead(token, id)).rejects.toThrow();
  // `toBe` asks for the very same array: a failed call must leave the cache alone.
  expect(peekNotifications(token)).toBe(notices);

  await markNotificationRead(token, id);
  // A success drops the cache, so the next read has to fetch the notices anew and can show
  // `readAt`.
  expect(peekNotifications(token)).toBeUndefined();
  const again = await getNotifications(token);
  expect(again.find((notice) => notice.id === id)?.readAt).toEqual(expect.any(String));
  expect(await getUnreadCount(token)).toBe(unread.length - 1);
});

test("a link in the messenger leads to where its notice does", async () => {
  const { token, send } = await signInToTestServer();
  const [notice] = await getNotifications(token);
  // The link carries the id without its hyphens, which makes 32 characters for a UUID. The
  // invented links below keep to that length or miss it by one.
  const link = `n_${notice?.id.replaceAll("-", "")}`;
  expect(await resolveNotificationStartParam(token, link)).toBe(notice?.href);

  const calls = async () => (await send("GET /local/calls?path=*control*")).body.length;
  expect(await resolveNotificationStartParam(token, `n_${"0".repeat(32)}`)).toBeUndefined();
  // Taken again after the loop, where an unchanged count proves that none of those values led to a
  // request.
  expect(await calls()).toBe(2);
  // Capital letters or 31 characters make no valid link and give undefined. A parameter of another
  // kind, or null, comes back as it is.
  for (const [param, target] of [
    [`n_${"A".repeat(32)}`, undefined],
    [`n_${"a".repeat(31)}`, undefined],
    ["support", "support"],
    [null, null],
  ]) {
    expect(await resolveNotificationStartParam(token, param)).toBe(target);
  }
  expect(await calls()).toBe(2);
});

test("somebody who writes to support learns their ticket's number, if there is one", async () => {
  const { token, send, sent } = await signInToTestServer();
  const ticket = { kind: "idea", message: "Добавьте тёмную тему" };
  const { ticketId } = await createSupportTicket(token, ticket);
  expect((await sent("GET /v1/support/tickets")).tickets).toMatchObject([
    { id: ticketId, ...ticket },
  ]);

  // An empty id in an otherwise successful answer must become null, not be passed on as a number.
  await send("POST /local/faults", { path: "/v1/support/tickets", body: { ticketId: "" } });
  expect(await createSupportTicket(token, ticket)).toEqual({ ticketId: null });
});

test("the app asks for an opinion on the third launch, and once", async () => {
  const { token } = await signInToTestServer();
  // "l2" comes twice but counts once: "l3" is then launch number 3, not 4.
  for (const launchId of ["l1", "l2", "l2"]) {
    expect((await postAppSurveyLaunch(token, launchId)).reason).toBe("too_few_launches");
  }
  expect(await postAppSurveyLaunch(token, "l3")).toMatchObject({ eligible: true, launchNumber: 3 });
  await postAppSurveyImpression(token, "l3");
  // The same launch was eligible two lines above; the impression alone changes the answer.
  expect((await postAppSurveyLaunch(token, "l3")).reason).toBe("shown_this_launch");
  expect((await postAppSurveyDismiss(token, "l3", "later")).eligibleAgainAt).toMatch(/Z$/);
  expect((await postAppSurveyLaunch(token, "l4")).reason).toBe("snoozed");

  const response = {
    surveyKey: "app_v1",
    launchId: "l3",
    score: 5,
    followupChoice: null,
    appVersion: "1",
  } as const;
  const { responseId } = await postAppSurveyResponse(token, response, "app-survey:l3");
  // The last argument differs from the first submission's, so this isn't a mere repeat of the same
  // call. The first response still stands, and its id is returned.
  expect(await postAppSurveyResponse(token, response, "app-survey:l4")).toEqual({
    status: "already_submitted",
    responseId,
  });
  expect((await postAppSurveyLaunch(token, "l5")).reason).toBe("completed");
});

test("the phone shell is not asked for an opinion, and has no messenger bot", async () => {
  const { token, send } = await signInToTestServer({ provider: "native" });
  expect(await postAppSurveyLaunch(token, "l1")).toMatchObject({ eligible: false });
  await postAppSurveyImpression(token, "l1");
  expect(await postAppSurveyDismiss(token, "l1", "never")).toEqual({
    ok: true,
    eligibleAgainAt: null,
  });
  await expect(postBotWriteAccess(token, "allowed")).rejects.toMatchObject({
    code: "NATIVE_OPERATION_UNAVAILABLE",
  });
  // The survey calls above gave ordinary results, yet nothing reached the server under `/me/`.
  expect((await send("GET /local/calls?path=*/me/*")).body).toEqual([]);
});

test("nobody signs in by themselves after their account was deleted, and only then", async () => {
  const { token, send } = await signInToTestServer();
  // Registered before anything is blocked, so that a failing expectation can't leave sign-in
  // blocked for later tests.
  onTestFinished(accountSignInResumed);
  await postBotWriteAccess(token, "denied");
  // The status is a plain 200 here. The client must look at `deleted` itself and must not block
  // sign-in on the strength of the status.
  await send("POST /local/faults", { path: "*delete", body: { deleted: false } });
  await expect(deleteAccount(token)).rejects.toThrow("Account deletion response is incomplete");
  expect(accountSignInBlocked()).toBe(false);

  await deleteAccount(token);
  expect([accountSignInBlocked(), isAccountJustDeleted()]).toEqual([true, false]);
  // The old token is sent directly, to see that the server refuses it as well.
  expect((await send("GET /v1/me", undefined, token)).status).toBe(401);
});

test.each(["telegram", "native"] as const)(
  "a 401 during the account's deletion neither renews nor ends a %s session",
  async (provider) => {
    const { token } = await signInToTestServer({ provider });
    onTestFinished(accountSignInResumed);
    // Keeps the deletion unanswered until `give` is called, so the other request falls right into
    // that time.
    const confirmation = slowAnswer<Response>();
    // Only the address of the deletion waits; everything else gets a 401 at once.
    const fetch = vi.fn(async (address: string) =>
      address.endsWith("/delete") ? confirmation.answer : new Response(null, { status: 401 }),
    );
    vi.stubGlobal("fetch", fetch);

    const deleting = deleteAccount(token);
    // Awaited while the deletion is still open. Outside of one, a 401 could renew the session or
    // end it.
    await expect(request("/v1/notifications", {}, token)).rejects.toMatchObject({ status: 401 });
    confirmation.give(Response.json({ deleted: true }));
    await deleting;
    // One call for the deletion and one for the notices. An attempt to renew the session would be
    // a third.
    expect(fetch).toHaveBeenCalledTimes(2);
    expect(currentSession()?.accessToken).toBe(token);
  },
);
