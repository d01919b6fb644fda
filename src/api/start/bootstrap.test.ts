/*
 * Tests the start of the app against the test server: the bundle, its stored copy, the profile
 * alone and the switches. Most tests sign in, fetch the raw answer with `sent`, and compare it
 * with what `getBootstrap` makes of it. Where a broken answer is needed, the raw one is altered
 * and posted as a fault for the bundle's path before the bundle is requested.
 */
import { expect, test, vi } from "vitest";
import { setCurrentSession } from "../../core/session/scope";
import { signInToTestServer } from "../testing";
import { getQuotas } from "../trainers/usage";
import { getBootstrap, getMemberProfile, normalizeFeatureFlags } from "./bootstrap";
import { peekBootstrapCopy } from "./bootstrap-stored";
import { SAFE_FEATURE_DEFAULTS } from "./flags";
import { firstRunWowState, setFirstRunWow, subscribeFirstRunWow } from "./launch-switches";

test("one answer brings the person, the counters, the switches and today's practice", async () => {
  const { token, sent } = await signInToTestServer();
  const answer = await sent("GET /v1/bootstrap");

  const bundle = await getBootstrap(token);

  expect(bundle.profile).toMatchObject({
    firstName: answer.me.telegram.first_name,
    onboardingCompleted: true,
    createdAt: answer.me.profile.createdAt,
  });
  // This switch is handed to the routing code and left out of the bundle's flags, so it has to go
  // before the two are compared.
  const { smart_route_v1: _, ...flags } = answer.features.flags;
  expect(bundle.features).toEqual({ flags, config: answer.features.config });
  expect(bundle.todayPractice?.sessionId).toBe(answer.todayPractice.session.id);
  // The stored copy goes through a schema of its own. A field which that schema drops or changes
  // would show up here.
  expect(peekBootstrapCopy(token)).toEqual(bundle);
  // `toBe` asks for the same object: the counters must come from the cache that the bundle has
  // seeded, not from another request.
  expect(await getQuotas(token)).toBe(bundle.quotas);
});

test("the phone shell's own answer comes to the same", async () => {
  const { token, accountId, sent } = await signInToTestServer({ provider: "native" });
  const { me, todayPractice } = await sent("GET /v1/native/bootstrap");

  const bundle = await getBootstrap(token);

  expect(bundle.profile).toMatchObject({
    identityProfile: { id: accountId, status: "active", locale: "ru" },
    firstName: me.profile.displayName,
    onboardingCompleted: true,
  });
  expect(bundle.todayPractice?.sessionId).toBe(todayPractice.session.id);
  // In a native session the profile alone is read from the whole bundle too, so both ways must
  // agree.
  expect(await getMemberProfile(token)).toEqual(bundle.profile);

  // The token stays the same but the session now names another account. The server still answers
  // for the first one, and the bundle must be refused instead of shown to the wrong person.
  const session = { provider: "native", accountId: "somebody else", expiresIn: 3600 } as const;
  setCurrentSession({ ...session, accessToken: token });
  await expect(getBootstrap(token)).rejects.toMatchObject({ site: "boot.account" });
});

test("a wrong person fails the bundle, and can still be asked for alone", async () => {
  const { token, sent, send } = await signInToTestServer();
  const answer = await sent("GET /v1/bootstrap");
  // The profile fails its schema, which happens before anything is stored, so no copy may be found
  // afterwards. The fault covers the bundle's path only; the profile alone comes from another one.
  answer.me.profile.status = "asleep";
  await send("POST /local/faults", { path: "/v1/bootstrap", body: answer });

  await expect(getBootstrap(token)).rejects.toThrow();
  expect(peekBootstrapCopy(token)).toBeNull();
  expect(await getMemberProfile(token)).toMatchObject({ firstName: "Анна" });
});

test("a wrong practice is as good as none", async () => {
  const { token, sent, send } = await signInToTestServer();
  const answer = await sent("GET /v1/bootstrap");
  // Only the practice is spoilt here. The person, counters and switches are sent back as they
  // came, so the bundle must succeed with null in its place.
  await send("POST /local/faults", {
    path: "/v1/bootstrap",
    body: { ...answer, todayPractice: { session: { id: "1" }, steps: [] } },
  });
  expect(await getBootstrap(token)).toMatchObject({ todayPractice: null });
});

test("only a real yes or no changes a switch, and only one that we know", () => {
  const { flags } = normalizeFeatureFlags({
    flags: { motion: "false", haptics: false, home_v3: true, league_v1: 1, brand_new: true },
  });
  // "false" as a string and 1 as a number leave the defaults alone, and the unknown `brand_new`
  // doesn't get in.
  expect(flags).toEqual({ ...SAFE_FEATURE_DEFAULTS, haptics: false, home_v3: true });
  expect(normalizeFeatureFlags(null)).toEqual({ flags: SAFE_FEATURE_DEFAULTS, config: {} });
});

test("the same settings in a new answer are no news", () => {
  const listener = vi.fn();
  // Sets a known state before anybody listens. The second call brings an equal but new object, so
  // the settings must be compared by content.
  setFirstRunWow(true, { percent: 100 });
  const stop = subscribeFirstRunWow(listener);
  setFirstRunWow(true, { percent: 100 });
  expect(listener).not.toHaveBeenCalled();

  setFirstRunWow(false, { percent: 100 });
  expect(listener).toHaveBeenCalledOnce();
  expect(firstRunWowState()).toEqual({ on: false });
  stop();
});
