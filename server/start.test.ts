import { mkdtemp, readdir, readFile, rm, writeFile } from "node:fs/promises";
import { request } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { describe, expect, onTestFinished, test, vi } from "vitest";
import { signInitData } from "./init-data";
import { startServer } from "./start";
import { openTestServer } from "./testing";

const BOT_TOKEN = "42:bot";
const HOUR_MS = 60 * 60 * 1000;

/**
 * Start data as the messenger would sign it. `ageMs` moves the signing time back, and `auth_date`
 * counts whole seconds, hence the division. With another `botToken` the fields stay right and only
 * the signature fails to fit.
 */
const startData = (ageMs = 0, botToken = BOT_TOKEN, id = 77) =>
  signInitData(
    {
      user: JSON.stringify({ id, first_name: "Вера" }),
      auth_date: String(Math.floor((Date.now() - ageMs) / 1000)),
    },
    botToken,
  );

describe("signing in", () => {
  test("through the messenger makes one account, however often it is tried at once", async () => {
    const { send } = await openTestServer({ botToken: BOT_TOKEN });
    const signIn = () => send("POST /v1/auth/telegram", { initData: startData() });

    // Both calls are under way before either is answered. The later one has to find the account
    // that the earlier one made, neither adding a second nor failing because the id is taken.
    const [first, second] = await Promise.all([signIn(), signIn()]);

    expect(first.body).toMatchObject({
      user: { id: 77, first_name: "Вера" },
      profile: { status: "onboarding", locale: "ru" },
    });
    expect(second.body.profile.id).toBe(first.body.profile.id);
    const me = await send("GET /v1/bootstrap", undefined, first.body.accessToken);
    expect(me.body.me).toMatchObject({ telegram: { id: 77 }, onboarding: null });
  });

  test("through the messenger never opens the account of somebody who came by e-mail", async () => {
    const { send } = await openTestServer({ botToken: BOT_TOKEN });
    const signIn = (id: number) =>
      send("POST /v1/auth/telegram", { initData: startData(0, BOT_TOKEN, id) });
    // With 77 taken, counting on from the highest id would give the e-mail account 78, the very id
    // tried below. `createAccount` starts above 2 ** 52 instead, so a messenger user can't arrive
    // with the same number.
    await signIn(77);
    const email = (await send("POST /local/accounts", { email: "boris@example.com" })).body;

    for (const id of [78, 100_001]) {
      expect((await signIn(id)).body.profile.id).not.toBe(email.accountId);
    }
  });

  // Each case fails for one reason. The data of two days ago is signed correctly, so its age alone
  // gets it refused, and with a different error.
  test.each([
    ["signed by another bot", startData(0, "43:bot"), "INIT_DATA_INVALID"],
    ["changed afterwards", startData().replace("77", "78"), "INIT_DATA_INVALID"],
    ["of two days ago", startData(48 * HOUR_MS), "INIT_DATA_EXPIRED"],
    ["missing", undefined, "INIT_DATA_INVALID"],
  ])("is refused when the start data is %s", async (_, initData, error) => {
    const { send } = await openTestServer({ botToken: BOT_TOKEN });
    const answer = await send("POST /v1/auth/telegram", { initData });
    expect(answer).toMatchObject({ status: 401, body: { error } });
  });

  test("ends with the token, which buys a new one for a month", async () => {
    const { send, signUp } = await openTestServer();
    const token = await signUp();
    const me = (bearer?: string) => send("GET /v1/me", undefined, bearer);
    expect((await me(token)).status).toBe(200);

    // A token lives for one hour. Two hours on, ordinary calls refuse it, but a refresh still
    // takes it for 30 days after its end.
    await send("POST /local/clock", { advanceMs: 2 * HOUR_MS });
    expect(await me(token)).toMatchObject({ status: 401, body: { error: "TOKEN_EXPIRED" } });
    const renewed = await send("POST /v1/auth/refresh", {}, token);
    expect((await me(renewed.body.accessToken)).status).toBe(200);

    // The old token is tried again, not the renewed one. Its grace ended 721 hours after it was
    // issued (1 + 30 × 24), and 32 days are 768 hours. Renewing it did not make it last longer.
    await send("POST /local/clock", { advanceMs: 32 * 24 * HOUR_MS });
    expect((await send("POST /v1/auth/refresh", {}, token)).status).toBe(401);
    expect((await me()).body).toEqual({ error: "AUTHENTICATION_REQUIRED" });
  });
});

describe("faults", () => {
  test("meet the matching calls only, and as many as were ordered", async () => {
    const { send } = await openTestServer();
    const fault = { method: "GET", path: "/v1/*/quotas", times: 2, retryAfter: 7, code: "BUSY" };
    await send("POST /local/faults", fault);

    // This path doesn't match the pattern, so the call gets its ordinary refusal and must not use
    // up one of the two ordered faults.
    expect((await send("GET /v1/me")).body.error).toBe("AUTHENTICATION_REQUIRED");
    // These calls carry no token either, yet they get 429 and not 401: a fault answers before the
    // handler looks at who calls. The 401 after the loop shows that the order is used up.
    for (const _ of [1, 2]) {
      const refused = await send("GET /v1/me/quotas");
      expect(refused).toMatchObject({ status: 429, body: { error: "BUSY" } });
      expect(refused.headers.get("retry-after")).toBe("7");
    }
    expect((await send("GET /v1/me/quotas")).status).toBe(401);
  });

  test("delay a call, or cut it off, and the log tells", async () => {
    const { send } = await openTestServer();
    // Without `times`, an order serves a single call. The first call takes the delay and still
    // succeeds, and the second meets the drop.
    await send("POST /local/faults", { path: "/live", delayMs: 120 });
    await send("POST /local/faults", { path: "/live", drop: true });

    const startedAt = performance.now();
    expect((await send("GET /live")).status).toBe(200);
    expect(performance.now() - startedAt).toBeGreaterThan(110);
    await expect(send("GET /live")).rejects.toThrow("fetch failed");

    // A call that was cut off never got a status, so the log shows 0 for it.
    const calls = (await send("GET /local/calls?path=/live")).body;
    expect(calls).toMatchObject([
      { method: "GET", status: 200 },
      { method: "GET", status: 0 },
    ]);
  });

  test("that still hold a call back don't hold up the end of the server", async () => {
    const server = await startServer({ port: 0 });
    const order = { path: "/live", delayMs: 60_000 };
    await fetch(`${server.url}/local/faults`, { method: "POST", body: JSON.stringify(order) });
    // The expectation is attached now and awaited only after the close. Otherwise the fetch could
    // reject while nobody handles it.
    const waiting = expect(fetch(`${server.url}/live`)).rejects.toThrow();
    // Closing must wait until the server holds the call. If it closed earlier, the fetch would
    // fail for lack of a server and the test would prove nothing.
    await vi.waitFor(async () => {
      const calls = await fetch(`${server.url}/local/calls?path=/live`);
      expect(await calls.json()).toHaveLength(1);
    });
    await server.close();
    await waiting;
  });
});

test("uses are counted once for each key, up to the limit, and anew each app day", async () => {
  const { send, signUp } = await openTestServer();
  await send("PUT /local/content/quotas", { tongue: { limit: 2, period: "day" } });
  // 01:30 UTC is 04:30 in Moscow and still belongs to app day 2026-03-08; 02:00 UTC, used further
  // down, is 05:00 and belongs to the 9th. Signing up after the clock is set lets the token's one
  // hour cover both.
  await send("POST /local/clock", { now: "2026-03-09T01:30:00Z" });
  const token = await signUp();
  const open = (card: string, headers = {}) => {
    const body = { key: "tongue", idempotencyKey: `tongue:${card}:2026-03-08` };
    return send("POST /v1/me/quotas/consume", body, token, headers);
  };

  // The same card gives the same key in the body, so the second opening returns the first result
  // and `used` stays at 1.
  await open("a");
  expect((await open("a")).body).toMatchObject({ used: 1, remaining: 1, allowed: true });
  const key = { "idempotency-key": "k" };
  // Here the header's key is shared while the cards differ. The call for "c" gets the answer for
  // "b" and is not counted, which is why only "a" and "b" are listed as opened and "d" is the
  // first to hit the limit of 2.
  const [second, repeated] = await Promise.all([open("b", key), open("c", key)]);
  expect(repeated.body).toEqual(second.body);
  expect(await open("d")).toMatchObject({ status: 429, body: { error: "QUOTA_LIMIT_REACHED" } });
  const spent = (await send("GET /v1/me/quotas", undefined, token)).body;
  expect(spent).toMatchObject({ today: "2026-03-08", openedTongueIds: ["a", "b"] });
  expect(spent.counters.tongue).toMatchObject({ allowed: false, reason: "free_limit", used: 2 });

  await send("POST /local/clock", { now: "2026-03-09T02:00:00Z" });
  const { body } = await send("GET /v1/bootstrap", undefined, token);
  expect(body.quotas).toMatchObject({ today: "2026-03-09", openedTongueIds: [] });
  expect(body.quotas.counters.tongue).toMatchObject({ allowed: true, used: 0 });
});

test("switches change for all or for one, and a reset undoes everything", async () => {
  const { send, signUp } = await openTestServer();
  const { body: anna } = await send("POST /local/accounts", { name: "Анна" });
  const boris = await signUp({ name: "Борис" });
  const flagsOf = async (token: string) =>
    (await send("GET /v1/features", undefined, token)).body.flags;

  await send("POST /local/flags", { flags: { xp: true, home_v3: false } });
  // An account's own flags are merged last, so Anna's `home_v3` wins over the value for all, while
  // `xp` still reaches her from there.
  await send("POST /local/flags", { flags: { home_v3: true }, accountId: anna.accountId });
  expect(await flagsOf(anna.accessToken)).toMatchObject({ xp: true, home_v3: true });
  expect(await flagsOf(boris)).toMatchObject({ xp: true, home_v3: false });

  await send("POST /local/reset", { preset: "classic" });
  // The reset replaces the whole state, tokens included. Boris's token is unknown now, and the
  // flags have to be read with a new sign-up.
  expect((await send("GET /v1/me", undefined, boris)).status).toBe(401);
  expect(await flagsOf(await signUp())).toMatchObject({ xp: false, home_v3: false, motion: true });
});

// Browsers send the origin "null" for pages such as sandboxed frames. The last name merely begins
// with "localhost", so comparing only the start of the host would let it through.
test.each([
  ["a page from elsewhere", { origin: "https://example.org" }],
  ["a page without an origin", { origin: "null" }],
  ["a foreign name for this machine", { host: "localhost.example.org" }],
])("%s can neither steer the server nor call it", async (_, headers) => {
  const { url } = await openTestServer();
  // Not fetch: it would set the host by itself.
  const statusOf = (path: string) =>
    new Promise((resolve, reject) => {
      const call = request(url + path, { method: "POST", headers }, (answer) => {
        // The body is not needed, but it has to be drained or the connection stays occupied.
        answer.resume();
        resolve(answer.statusCode);
      });
      call.on("error", reject).end();
    });
  expect(await statusOf("/local/reset")).toBe(403);
  expect(await statusOf("/v1/auth/telegram")).toBe(403);
});

describe("the state file", () => {
  async function stateFolder() {
    const folder = await mkdtemp(join(tmpdir(), "sanvel-"));
    onTestFinished(() => rm(folder, { recursive: true }));
    return folder;
  }

  test("carries accounts over to the next run, past a write that a crash cut short", async () => {
    const folder = await stateFolder();
    const stateFile = join(folder, "state.json");
    const first = await openTestServer({ stateFile });
    const token = await first.signUp({ name: "Вера" });
    await first.close();
    // Leaves half a draft beside the good state file. The next run must read the state file and
    // not stumble over the draft.
    await writeFile(`${stateFile}.draft`, '{"version":1,"acc');

    const second = await openTestServer({ stateFile });
    const me = await second.send("GET /v1/me", undefined, token);
    expect(me.body.telegram.first_name).toBe("Вера");
    // Tokens are stored under their hash, so the file must not contain the text that signs
    // somebody in.
    expect(await readFile(stateFile, "utf8")).not.toContain(token);
  });

  test("is set aside when it can't be read", async () => {
    const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
    const folder = await stateFolder();
    await writeFile(join(folder, "state.json"), '{"version":1,"acc');

    const { send } = await openTestServer({ stateFile: join(folder, "state.json") });
    expect((await send("GET /live")).status).toBe(200);
    expect(warn).toHaveBeenCalledOnce();
    const [aside = ""] = await readdir(folder);
    expect(aside).toMatch(/^state\.json\.unreadable-/);
    // The unreadable file is renamed with its content untouched, so it can still be examined or
    // repaired by hand.
    expect(await readFile(join(folder, aside), "utf8")).toBe('{"version":1,"acc');
  });
});
