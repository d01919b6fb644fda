/*
 * Runs the profile requests against a test server and compares the results with its raw answers.
 * Planted faults show how broken answers are normalized or refused, and the last two tests bring
 * in further accounts to check invitations and launch consents. Several steps depend on the ones
 * before, since caches and stored marks carry over within a test.
 */
import { expect, test } from "vitest";
import { setCurrentSession } from "../../core/session/scope";
import { signInToTestServer } from "../testing";
import {
  acceptLaunchConsents,
  ackAchievementEvent,
  claimReferral,
  fetchInvites,
  getGamification,
  getProfileStats,
  getThemePreference,
  InvitesMalformedError,
  listAchievementEvents,
  peekGamification,
  reportCoachProgress,
  updateThemePreference,
} from "./profile";

test("what a person has done and earned arrives as the server has it", async () => {
  const { token, sent } = await signInToTestServer();
  // This first read also fills the cache; without it the later check for an emptied cache would
  // prove nothing.
  expect((await getGamification(token)).totalXp).toBe(0);

  const outcome = await reportCoachProgress(token, {
    scenarioId: "diagnosis-self-intro",
    fillerCount: 0,
  });
  expect(outcome?.achievementsUnlocked.map(({ code }) => code)).toContain("first_minute");
  // Points have changed, so the next look asks anew.
  expect(peekGamification(token)).toBeUndefined();
  expect(await getGamification(token)).toEqual(await sent("GET /v1/me/gamification"));
  expect((await getGamification(token)).totalXp).toBe(outcome?.totalXp);

  const events = await listAchievementEvents(token);
  expect(events).toEqual((await sent("GET /v1/me/achievement-events")).events);
  // Acknowledging the first award must remove that one alone, so the rest of the list is expected
  // in its old order.
  await ackAchievementEvent(token, events[0]?.id ?? "");
  expect(await listAchievementEvents(token)).toEqual(events.slice(1));

  await sent("PATCH /v1/me/trajectory", { focusKey: "public" });
  const stats = await getProfileStats(token);
  expect(stats).toEqual(await sent("GET /v1/me/stats"));
  expect(stats).toMatchObject({ focusKey: "public", coursesTotal: 4, knowledgeTotal: 40 });

  expect(await getThemePreference(token)).toBeNull();
  // The value returned by the update could be just the theme that was sent, so the next line asks
  // the server again.
  expect(await updateThemePreference(token, "dark")).toBe("dark");
  expect(await getThemePreference(token)).toBe("dark");
});

test("statistics are forced into the ranges that screens draw", async () => {
  const { token, send } = await signInToTestServer();
  // 14 isn't a known phase and becomes 7, 130 is cut to 100, and the text "4" is read as a number.
  // With no `focusKey`, the focus is taken from `goalEpoch`.
  const body = { phase: 14, goalPercent: 130, goalEpoch: "public", streak: "4" };
  await send("POST /local/faults", { path: "/v1/me/stats", body });
  expect(await getProfileStats(token)).toMatchObject({
    phase: 7,
    goalPercent: 100,
    focusKey: "public",
    goalEpoch: "public",
    streak: 4,
    lessonsTotal: 0,
  });

  // The second award has no title and is dropped. The first has no picture, so its address is
  // built from the code; with no rank in the answer the starting rank is used.
  const achievements = [{ code: "a1", title: "Награда" }, { code: "a2" }];
  await send("POST /local/faults", { path: "/v1/me/gamification", body: { achievements } });
  expect(await getGamification(token)).toMatchObject({
    rank: { key: "novice", title: "Новичок", minXp: 0, ordinal: 0 },
    nextRank: null,
    achievements: [{ code: "a1", imageUrl: "/achievements/a1.svg", unlocked: false }],
  });
});

test("a friend who came by an invitation shows up there", async () => {
  const { token, send, sent, signUp } = await signInToTestServer();
  const { referralCode } = await getGamification(token);
  // A person's own code is refused by the server, and the client reports that as false instead of
  // throwing.
  expect(await claimReferral(token, referralCode)).toBe(false);
  // The claim is sent with the token of a newly signed-up account, which makes that account the
  // friend.
  await send("POST /v1/me/referral/claim", { code: referralCode }, await signUp());

  // The friend is listed as "came" but isn't counted yet, so `counted` stays 0.
  const summary = { counted: 0, cycle: 1, reward: null, friends: [{ state: "came" }] };
  expect(await fetchInvites(token)).toEqual({ kind: "ready", summary });
  expect(await sent("GET /v1/me/invites")).toEqual(summary);

  // A body with `counted` alone doesn't satisfy the schema, which must give the malformed error
  // and not a half-filled summary.
  await send("POST /local/faults", { path: "/v1/me/invites", body: { counted: 4 } });
  await expect(fetchInvites(token)).rejects.toThrow(InvitesMalformedError);
  // Switching the flag off makes the result "disabled" instead of an error.
  await send("POST /local/flags", { flags: { invite_three_v1: false } });
  expect(await fetchInvites(token)).toEqual({ kind: "disabled" });
});

test("a phone app's consents are sent once for each account, and undo no refusal", async () => {
  const { token, send, sent, signUp } = await signInToTestServer({ provider: "native" });
  const mailing = { documentType: "marketing_notifications", documentVersion: "1.1" };
  const refusal = { source: "user", documents: [{ ...mailing, accepted: false }] };
  // Refused before the first launch, so that the launch consents, which accept the same document,
  // have an earlier choice to run into.
  await sent("POST /v1/me/consents", refusal);

  expect(await acceptLaunchConsents(token)).toEqual({ ok: true, cached: false });
  // The second call finds the stored version and sends nothing.
  expect(await acceptLaunchConsents(token)).toEqual({ ok: true, cached: true });
  const { items } = await sent("GET /v1/me/consents");
  // The refusal is still there with its source "user", while the other three documents are
  // recorded as accepted.
  expect(items).toMatchObject([
    { documentType: "marketing_opt_in_shown", accepted: true, source: "automatic" },
    { documentType: "privacy", accepted: true },
    { documentType: "terms", accepted: true },
    { ...mailing, accepted: false, source: "user" },
  ]);

  const accessToken = await signUp();
  // The stored mark belongs to an account, so the session must change to another `accountId`
  // before consents are sent again.
  setCurrentSession({ provider: "native", accountId: "another", accessToken, expiresIn: 3600 });
  expect(await acceptLaunchConsents(accessToken)).toMatchObject({ cached: false });
  // The three requests are the refusal, the first launch and the launch of the other account. The
  // cached call adds none.
  expect((await send("GET /local/calls?path=*consents&method=POST")).body).toHaveLength(3);
});
