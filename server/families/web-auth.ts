import { randomUUID } from "node:crypto";
import { deleteCookie, getCookie, setCookie } from "hono/cookie";
import { DAY_MS } from "../../src/core/app-day";
import { type Call, refuse } from "../answers";
import { defineFamily } from "../family";
import { hashOf, isSecretOf, newSecret } from "../secrets";
import type { Service } from "../service";
import type { Account } from "../state";
import { signInAnswer } from "./auth";

/** One browser that is signed in. Each renewal gives it another cookie. */
interface WebSession {
  id: string;
  accountId: string;
  cookie: string;
  /** An answer can get lost, and the new cookie with it: the last one counts for another moment. */
  lastCookie?: { hash: string; until: number };
  expiresAt: number;
}

const SESSION_MS = 90 * DAY_MS;
const LAST_COOKIE_MS = 60 * 1000;

interface Ways {
  /** Whether the site is open at all. */
  webApp: boolean;
  telegramSignIn: boolean;
  emailSignIn: boolean;
  /** `keysUrl`: where the keys lie that sign Google's tokens. */
  googleSignIn?: { clientId: string; keysUrl?: string };
}

export const webAuth = defineFamily({
  name: "web-auth",
  shared: () => ({ sessions: [] as WebSession[] }),
  content: { webApp: true, telegramSignIn: true, emailSignIn: true } as Ways,
  routes(app, service) {
    app.get("/v1/web/auth/options", (c) => {
      const { googleSignIn, ...ways } = webAuth.content(service);
      const google = googleSignIn && { googleSignIn: { clientId: googleSignIn.clientId } };
      return c.json({ ...ways, ...google });
    });

    app.post("/v1/web/auth/refresh", (c) => {
      const session = findSession(c, service) ?? refuse(401, "WEB_SESSION_UNKNOWN");
      return c.json(renew(c, service, session));
    });

    app.post("/v1/web/auth/logout", (c) => {
      signOutOnSite(c, service);
      return c.body(null, 204);
    });
  },
});

/** Ends the call when the site doesn't offer this way in. */
export function assertOffered(service: Service, way: keyof Ways): void {
  const ways = webAuth.content(service);
  if (!ways.webApp || !ways[way]) refuse(404, "FEATURE_DISABLED");
}

/** Signs the browser in; the answer is that of every other sign-in. */
export function signInOnSite(c: Call, service: Service, account: Account) {
  const own = webAuth.shared(service);
  const session = { id: randomUUID(), accountId: account.id, cookie: "", expiresAt: 0 };
  own.sessions = own.sessions.filter(({ expiresAt }) => expiresAt > service.now());
  own.sessions.push(session);
  return renew(c, service, session);
}

export function signOutOnSite(c: Call, service: Service): void {
  const session = findSession(c, service);
  if (session) {
    const own = webAuth.shared(service);
    own.sessions = own.sessions.filter((one) => one !== session);
    service.closeSessions(session.id);
  }
  deleteCookie(c, cookieName(c), COOKIE);
}

function renew(c: Call, service: Service, session: WebSession) {
  const account = accountOf(service, session) ?? refuse(401, "WEB_SESSION_UNKNOWN");
  const secret = newSecret();
  session.lastCookie = { hash: session.cookie, until: service.now() + LAST_COOKIE_MS };
  session.cookie = hashOf(secret);
  session.expiresAt = service.now() + SESSION_MS;
  setCookie(c, cookieName(c), secret, { ...COOKIE, maxAge: SESSION_MS / 1000 });
  return signInAnswer(service, account, session.id);
}

const accountOf = (service: Service, { accountId }: WebSession) =>
  service.accounts().find(({ id }) => id === accountId);

function findSession(c: Call, service: Service): WebSession | undefined {
  const secret = getCookie(c, cookieName(c));
  const now = service.now();
  return webAuth
    .shared(service)
    .sessions.find(
      ({ cookie, lastCookie, expiresAt }) =>
        expiresAt > now &&
        (isSecretOf(cookie, secret) ||
          (lastCookie && lastCookie.until > now && isSecretOf(lastCookie.hash, secret))),
    );
}

/** No script reads it, and no other site sends it along. */
const COOKIE = { path: "/v1/web/auth", httpOnly: true, sameSite: "Strict" } as const;

/** Browsers keep cookies by host, and several servers may run on this one. */
const cookieName = (c: Call) => `sanvel_web_${new URL(c.req.url).port}`;
