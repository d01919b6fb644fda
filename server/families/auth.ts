/*
 * Signs people in by the data that Telegram hands to a mini app, and renews sessions. Both ways
 * end in signInAnswer, so a client reads the same shape whichever it used.
 */
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { checkInitData } from "../init-data";
import type { Service } from "../service";
import type { Account } from "../state";

/** What every way of signing in answers. */
export function signInAnswer(service: Service, account: Account, browser?: string) {
  const { id, status, locale } = account;
  return {
    ...service.openSession(account, browser),
    user: account.user,
    profileExists: true,
    profile: { id, status, locale },
  };
}

export const auth = defineFamily({
  name: "auth",
  /** What a phone shows whom it doesn't know. */
  content: { guestFirstRun: true, telegramSignIn: true },
  routes(app, service) {
    app.post("/v1/auth/telegram", async (c) => {
      const { initData } = await readBody(c);
      const check = checkInitData(String(initData ?? ""), service.botToken, service.now());
      // Refused before an account is looked up or created, so failed data leaves no trace.
      if (!check.ok) refuse(401, check.code);

      const { user } = check;
      const known = service.accounts().find((account) => account.user.id === user.id);
      const account = known ?? service.createAccount({ user, onboarded: false });
      // A known account takes over the current name and picture from Telegram at each sign-in. For
      // a new one this changes nothing.
      account.user = user;
      return c.json(signInAnswer(service, account));
    });

    app.get("/v1/native/auth/options", (c) => c.json(auth.content(service)));

    app.post("/v1/auth/refresh", (c) => c.json(signInAnswer(service, service.accountToRenew(c))));
  },
});
