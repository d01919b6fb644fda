/*
 * Gives a client what it needs at its start in one answer: who the person is, their quotas,
 * features and today's practice. The messenger and the phone app get the same bundle and differ in
 * the shape of "me", where the phone's is rebuilt from the messenger's.
 */
import { defineFamily } from "../family";
import type { Account } from "../state";
import { todayPractice } from "./daily-practice";
import { profile } from "./profile";
import { hasAnalysis } from "./progress";
import { usageCounters } from "./quotas";

function memberProfile(account: Account) {
  const { id, status, locale, createdAt, user, onboarding } = account;
  // The name chosen in the profile replaces the first name from the sign-in data, and an empty one
  // falls back to it.
  const { displayName, theme: themePreference } = profile.of(account);
  return {
    profile: { id, status, locale, createdAt, themePreference },
    telegram: { ...user, first_name: displayName || user.first_name },
    onboarding,
  };
}

function nativeProfile(account: Account) {
  // The first name already carries the chosen display name here, so the rule for names stays in
  // one place.
  const { telegram, onboarding, ...member } = memberProfile(account);
  return {
    profile: {
      ...member.profile,
      displayName: telegram.first_name,
      photoUrl: telegram.photo_url ?? null,
    },
    onboarding,
    isAdmin: false,
  };
}

export const bootstrap = defineFamily({
  name: "bootstrap",
  routes(app, service) {
    const bundle = (account: Account) => ({
      quotas: usageCounters(service, account),
      features: service.features(account),
      todayPractice: todayPractice(service, account),
    });

    app.get("/v1/bootstrap", (c) => {
      const account = service.account(c);
      // The messenger's start alone gets this and firstRunReoffer.
      const analysisDone = hasAnalysis(service, account);
      const { firstRunReoffer } = account;
      const me = { ...memberProfile(account), analysisDone, firstRunReoffer };
      return c.json({ me, ...bundle(account) });
    });
    app.get("/v1/native/bootstrap", (c) => {
      const account = service.account(c);
      return c.json({ me: nativeProfile(account), ...bundle(account) });
    });

    app.get("/v1/me", (c) => c.json(memberProfile(service.account(c))));
    app.get("/v1/features", (c) => c.json(service.features(service.account(c))));
  },
});
