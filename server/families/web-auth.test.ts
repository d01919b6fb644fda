/*
 * Drives the web sign-in routes of a test server: through the bot, by a letter and with Google,
 * and then the life of the session cookie. openSite wraps the server in helpers, and the describe
 * blocks add their own, which hold the ids and secrets of one attempt. The server's clock is moved
 * by a call instead of waiting. Steps within a test build on each other, since many check that
 * something used once is gone afterwards.
 */
import { createSign, generateKeyPairSync } from "node:crypto";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { describe, expect, onTestFinished, test } from "vitest";
import { hashOf } from "../secrets";
import { openTestServer, type Reply } from "../testing";

const MINUTE_MS = 60 * 1000;
/**
 * The start of an attempt sends only the hash; the verifier itself follows at the end and proves
 * that the same browser is asking. 43 characters are the fewest that PKCE allows.
 */
const verifier = "v".repeat(43);
const codeChallenge = hashOf(verifier);

async function openSite() {
  const server = await openTestServer();
  const post = (path: string, body?: object, headers?: Record<string, string>) =>
    server.send(`POST /v1/web/auth/${path}`, body, undefined, headers);
  return {
    ...server,
    post,
    advance: (advanceMs: number) => server.send("POST /local/clock", { advanceMs }),
    // Sends the cookie alone, with no access token, so the cookie has to carry the session by
    // itself.
    refresh: (cookie: string) => post("refresh", undefined, { cookie }),
    addMember: async (account: object = {}) =>
      (await server.send("POST /local/accounts", account)).body,
  };
}

/**
 * Keeps name and value and drops the attributes, which is what a browser sends back. Without a
 * cookie it gives an empty string.
 */
const cookieOf = ({ headers }: Reply) => headers.get("set-cookie")?.split(";")[0] ?? "";
/**
 * Status and error are compared together, so that a refusal for another reason doesn't pass.
 */
const codeOf = ({ status, body }: Reply) => [status, body?.error];

describe("through the bot", () => {
  // Plays both sides of one attempt: exchange is the browser that waits, press is the person who
  // answers in the bot.
  async function startAttempt() {
    const site = await openSite();
    const { accountId } = await site.addMember();
    const { attemptId, code } = (await site.post("telegram/start", { codeChallenge })).body;
    return {
      ...site,
      accountId,
      exchange: (secret = verifier) =>
        site.post("telegram/exchange", { attemptId, verifier: secret }),
      press: (answer: object) =>
        site.send("POST /local/bot", { start: `login_${code}`, ...answer }),
    };
  }

  test("the browser that began gets the session, once", async () => {
    const { accountId, exchange, press, refresh } = await startAttempt();
    // Nobody has answered yet: 202 leaves the attempt open, and the browser may ask again.
    expect((await exchange()).status).toBe(202);
    expect((await press({ accountId })).status).toBe(200);
    // The first answer settles the attempt, so a second press finds it gone.
    expect((await press({ accountId })).status).toBe(410);

    // A wrong verifier must not use the attempt up, or the right browser would fail on the next
    // line.
    expect(codeOf(await exchange("w".repeat(43)))).toEqual([403, "VERIFIER_WRONG"]);
    const session = await exchange();
    expect(session.body.profile.id).toBe(accountId);
    expect(session.headers.get("set-cookie")).toMatch(/; HttpOnly; SameSite=Strict$/);
    expect((await refresh(cookieOf(session))).body.profile.id).toBe(accountId);
    // A successful exchange does use it up.
    expect((await exchange()).status).toBe(410);
  });

  test("nobody gets in who declined, came too late or has left for good", async () => {
    const declined = await startAttempt();
    await declined.press({ declined: true });
    expect(codeOf(await declined.exchange())).toEqual([409, "TELEGRAM_SIGN_IN_DECLINED"]);

    const late = await startAttempt();
    // After ten minutes the attempt is closed on both sides, to the bot as well as to the browser.
    await late.advance(10 * MINUTE_MS);
    expect((await late.press({ accountId: late.accountId })).status).toBe(410);
    expect((await late.exchange()).status).toBe(410);

    const gone = await startAttempt();
    const { accountId, accessToken } = await gone.addMember({ name: "Борис" });
    // The consent comes before the deletion, so it is the exchange that has to notice that the
    // account is closed.
    await gone.press({ accountId });
    await gone.send("POST /v1/me/account/delete", { confirm: "delete" }, accessToken);
    expect(codeOf(await gone.exchange())).toEqual([409, "TELEGRAM_ACCOUNT_CLOSED"]);
  });
});

describe("by a letter", () => {
  async function askForLetter(email = "vera@example.com") {
    const site = await openSite();
    // The capital letter is on purpose: the letter is asked for in lower case and must still find
    // this account.
    await site.addMember({ email: "Vera@example.com" });
    const ask = async (challenge = codeChallenge) => {
      const { attemptId } = (await site.post("email/start", { email, codeChallenge: challenge }))
        .body;
      // Takes the first letter in the list and so relies on the newest standing there.
      const [{ link }] = (await site.send("GET /local/mail")).body;
      // The token stands behind the #, in the part of an address that browsers don't send to a
      // server.
      return { attemptId, token: link.split("#email-sign-in=")[1] };
    };
    return { ...site, ask };
  }

  test("the link signs in the browser that asked for this very letter, once", async () => {
    const { ask, post } = await askForLetter();
    const first = await ask();
    // A later letter with another challenge. The first link must still be judged by the challenge
    // it was asked with.
    await ask(hashOf("w".repeat(43)));

    const open = () => post("email/open", { token: first.token, verifier });
    // The account was added without a name, so this is the default one.
    expect((await open()).body.user.first_name).toBe("Анна");
    expect((await open()).status).toBe(410);
  });

  test("any other browser gets a code, which the asking one has five guesses at", async () => {
    const { ask, post } = await askForLetter();
    const { attemptId, token } = await ask();
    const type = (code: string, secret = verifier) =>
      post("email/code", { attemptId, verifier: secret, code });
    // Too early, as the link hasn't been opened. This try costs no guess: the first wrong code
    // further down still leaves 4.
    expect(codeOf(await type("000000"))).toEqual([409, "EMAIL_LINK_NOT_OPENED"]);

    // Another verifier stands for another browser. It gets six digits to carry over instead of a
    // session.
    const { body } = await post("email/open", { token, verifier: "w".repeat(43) });
    expect(body).toEqual({ status: "code", code: expect.stringMatching(/^\d{6}$/) });
    // The right code is worth nothing without the verifier of the browser that asked, and this try
    // costs no guess either.
    expect((await type(body.code, "w".repeat(43))).status).toBe(410);

    // The code is random, so the wrong one is picked to differ from it for certain.
    const wrong = body.code === "000000" ? "111111" : "000000";
    for (const triesLeft of [4, 3, 2, 1]) {
      expect((await type(wrong)).body).toEqual({ error: "EMAIL_CODE_WRONG", triesLeft });
    }
    // The fifth miss closes the attempt, after which even the right code comes too late.
    expect((await type(wrong)).status).toBe(410);
    expect((await type(body.code)).status).toBe(410);
  });

  test("letters are few, and only go to addresses", async () => {
    const { post } = await askForLetter();
    const start = (email: string) => post("email/start", { email, codeChallenge });
    // No dot after the @. The refusal doesn't count as a letter, since five more still go out
    // below.
    expect(codeOf(await start("vera@example"))).toEqual([400, "EMAIL_INVALID"]);
    for (const _ of [1, 2, 3, 4, 5]) expect((await start("vera@example.com")).status).toBe(200);
    // The sixth is refused although it is written in capitals: both spellings share one count.
    expect((await start("VERA@example.com")).status).toBe(429);
  });

  test("a new address is joined to an account by whoever signs in there, once", async () => {
    // No account has this address, so opening the link brings an offer to join instead of a
    // session.
    const { ask, post, send, addMember } = await askForLetter("new@example.com");
    const offer = async () =>
      (await post("email/open", { token: (await ask()).token, verifier })).body.link;
    const link = await offer();
    expect(link).toMatchObject({ provider: "email", hint: "new@example.com" });
    expect(link).not.toHaveProperty("match");
    // Without a match the offer can't be accepted by itself; somebody who is signed in has to join
    // it, as below.
    expect((await post("link/accept", link)).status).toBe(410);

    const [anna, boris] = [await addMember(), await addMember({ name: "Борис" })];
    const join = (ticket: object, { accessToken }: { accessToken: string }) =>
      send("POST /v1/web/auth/link", ticket, accessToken);
    // Both offers are fetched before either is used, so the second is still good when its address
    // has already been taken.
    const [forAnna, forBoris] = [await offer(), await offer()];
    // A wrong secret is refused without spending the offer, which the next line then uses.
    expect((await join({ ...forAnna, secret: "x".repeat(43) }, anna)).status).toBe(410);
    expect((await join(forAnna, anna)).status).toBe(200);
    expect((await join(forAnna, anna)).status).toBe(410);
    // 409 and not 410: the offer itself still stands, but the address now belongs to the other
    // account.
    expect(codeOf(await join(forBoris, boris))).toEqual([409, "WEB_IDENTITY_TAKEN"]);

    // The same letter that brought an offer before now signs in. It is the fourth to this address,
    // within the five allowed.
    const { body } = await post("email/open", { token: (await ask()).token, verifier });
    expect(body.profile.id).toBe(anna.accountId);
  });
});

describe("a browser that is signed in", () => {
  async function signedIn() {
    const site = await openSite();
    const { signInUrl } = await site.addMember();
    // Opens the sign-in page as a browser would, to get the first cookie from its answer.
    const page = await fetch(signInUrl);
    const cookie = page.headers.get("set-cookie")?.split(";")[0] ?? "";
    return { ...site, cookie };
  }

  test("renews its cookie, and the last one is soon worth nothing", async () => {
    const { cookie, refresh, advance } = await signedIn();
    const renewed = cookieOf(await refresh(cookie));
    expect(renewed).not.toBe(cookie);
    // Its answer may have been lost.
    const again = cookieOf(await refresh(cookie));
    // The replaced cookie was still taken a moment ago, for a browser that missed the answer. Two
    // minutes later that grace is over, while the newer cookie goes on working.
    await advance(2 * MINUTE_MS);
    expect((await refresh(cookie)).status).toBe(401);
    expect((await refresh(again)).status).toBe(200);
    await advance(91 * 24 * 60 * MINUTE_MS);
    expect((await refresh(again)).status).toBe(401);
  });

  test("leaves nothing behind when it signs out, in no tab", async () => {
    const { cookie, refresh, post, send } = await signedIn();
    // Two renewals from one cookie stand for two tabs, each with an access token of its own.
    const tabs = [await refresh(cookie), await refresh(cookie)];
    const me = ({ body }: Reply) => send("GET /v1/me", undefined, body.accessToken);
    // The access token of a web session opens the profile but can't be renewed at this route,
    // hence the 401 below.
    const renew = ({ body }: Reply) => send("POST /v1/auth/refresh", {}, body.accessToken);
    for (const tab of tabs)
      expect([(await me(tab)).status, (await renew(tab)).status]).toEqual([200, 401]);

    const last = cookieOf(tabs[1] as Reply);
    // Signs out with the cookie of one tab; the access tokens of both must then fail.
    expect((await post("logout", undefined, { cookie: last })).status).toBe(204);
    for (const tab of tabs) expect((await me(tab)).status).toBe(401);
    expect((await refresh(last)).status).toBe(401);
  });

  test("shows its cookie to pages of this machine alone", async () => {
    const { cookie, post } = await signedIn();
    // Browsers add the Origin header themselves, so it tells which page is asking.
    const from = (origin: string) => post("refresh", undefined, { cookie, origin });
    expect(codeOf(await from("https://example.org"))).toEqual([403, "LOCAL_ONLY"]);
    const { status, headers } = await from("http://localhost:5173");
    expect(status).toBe(200);
    // The exact origin has to come back: browsers accept no wildcard for requests that carry
    // cookies.
    expect(headers.get("access-control-allow-origin")).toBe("http://localhost:5173");
    expect(headers.get("access-control-allow-credentials")).toBe("true");
  });
});

test("Google's word counts when Google has signed it for this site and this try", async () => {
  const { post, send, addMember } = await openSite();
  const anna = await addMember({ email: "anna@example.com" });
  // Until a client id is set below, there is no challenge to be had.
  expect((await post("challenge", { provider: "google" })).status).toBe(404);

  // This pair plays Google: the private half signs the tokens, and the public half goes into the
  // key list that the server fetches.
  const google = generateKeyPairSync("rsa", { modulusLength: 2048 });
  // The kid must equal the one in the token's header, by which the key is found.
  const jwk = { ...google.publicKey.export({ format: "jwk" }), kid: "1" };
  const keys = createServer((_, answer) => answer.end(JSON.stringify({ keys: [jwk] })));
  // Port 0 lets the system choose a free one, which can be read only once the server listens.
  await new Promise<void>((resolve) => keys.listen(0, "127.0.0.1", resolve));
  // Registered before the expectations, so the key server closes even when one of them fails.
  onTestFinished(() => void keys.close());
  const keysUrl = `http://127.0.0.1:${(keys.address() as AddressInfo).port}`;
  await send("PUT /local/content/web-auth", { googleSignIn: { clientId: "site", keysUrl } });
  // An exact comparison: the address of the keys must not show up among the options.
  expect((await send("GET /v1/web/auth/options")).body.googleSignIn).toEqual({ clientId: "site" });

  // Gets a new challenge for each token, so one try can't spoil the next. The changes are spread
  // last and replace single claims of an otherwise good token.
  const exchange = async (changes: object = {}, { privateKey } = google) => {
    const { challengeId, nonce } = (await post("challenge", { provider: "google" })).body;
    const claims = {
      iss: "https://accounts.google.com",
      aud: "site",
      sub: "1234",
      exp: Date.now() / 1000 + 60,
      nonce,
      email: "anna@example.com",
      email_verified: true,
      ...changes,
    };
    const part = (value: object) => Buffer.from(JSON.stringify(value)).toString("base64url");
    // A JWT signs its first two parts, joined by a dot; RS256 is RSA with SHA-256, as in the next
    // line.
    const signed = `${part({ alg: "RS256", kid: "1" })}.${part(claims)}`;
    const signature = createSign("sha256").update(signed).sign(privateKey, "base64url");
    const idToken = `${signed}.${signature}`;
    return post("exchange", { provider: "google", idToken, challengeId });
  };
  const invalid = [401, "GOOGLE_TOKEN_INVALID"];
  expect(codeOf(await exchange({ nonce: "older" }))).toEqual(invalid);
  expect(codeOf(await exchange({ aud: "another-site" }))).toEqual(invalid);
  expect(codeOf(await exchange({ exp: 1 }))).toEqual(invalid);
  const stranger = generateKeyPairSync("rsa", { modulusLength: 2048 });
  // Right claims and a known kid, but a signature from a key that isn't in the list.
  expect(codeOf(await exchange({}, stranger))).toEqual(invalid);
  // The token itself is accepted. But an address that Google hasn't verified must not point to the
  // account that has it.
  expect((await exchange({ email_verified: false })).body.link).not.toHaveProperty("match");

  const { link } = (await exchange()).body;
  expect(link).toMatchObject({ provider: "google", hint: "anna@example.com", match: true });
  // With a match the offer can be accepted without signing in first, and it leads to the account
  // with that address.
  expect((await post("link/accept", link)).body.profile.id).toBe(anna.accountId);
  // The Google identity is joined by now, so the same exchange gives a session instead of an
  // offer.
  expect((await exchange()).body.profile.id).toBe(anna.accountId);
});
