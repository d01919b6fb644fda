/*
 * Checks how `request` repeats calls, words its errors, renews a token and drops answers meant for
 * an account that has left. A scripted `fakeNetwork` answers in place of the server and notes the
 * time, address and headers of what was sent; the tests judge by that list as much as by the
 * result. The clock is fake, so waits of many seconds can be measured exactly. Sessions and the
 * stored token are cleared before each test, because `request` depends on who is signed in.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { wordFailure } from "../../ui/kit/failure-text";
import { getStoredAccessToken, storeAccessToken } from "../session/access-token";
import { clearCurrentSession } from "../session/scope";
import { memoryStorage, signIn } from "../util/testing";
import { request } from "./request";
import { busyUntil } from "./server-busy";
import { endOf, fakeNetwork, inTurn, type Outcome, type SentCall } from "./testing";

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("localStorage", memoryStorage());
  clearCurrentSession();
  storeAccessToken(null);
});

/**
 * "BUSY" is also a code that ends all tries when the phone shell throws it. Here it arrives in an
 * `ApiRequestError`, for which `request` doesn't consult that list, so a 503 may still be
 * repeated.
 */
const busy = (headers = {}) => Response.json({ error: "BUSY" }, { status: 503, headers });
const keyed = (key: string) => ({ method: "POST", headers: { "Idempotency-Key": key } });

// Each range in `waitsMs` stands for one repeated call, measured from start to start. Reads wait
// 500 ms times the number of the retry: 500, then 1000. After silence the timeout comes on top:
// 25,000 + 1000 = 26,000. A busy server gets the longer of 1000 and its own 3000, plus 0 to 499 at
// random, hence 3000 to 3499. A write with a key has one retry, so its second 503 is final.
test.each<{
  what: string;
  init?: RequestInit;
  outcomes: Outcome[];
  waitsMs: [from: number, to: number][];
}>([
  {
    what: "a read that fails is tried twice more",
    outcomes: [500, 500, 200],
    waitsMs: [
      [500, 500],
      [1000, 1000],
    ],
  },
  {
    what: "so is one that nothing comes back from",
    outcomes: ["offline", "silent", 200],
    waitsMs: [
      [500, 500],
      [26_000, 26_000],
    ],
  },
  { what: "a write is sent once", init: { method: "POST" }, outcomes: [busy()], waitsMs: [] },
  {
    what: "a write with a key is sent again when the busy server has asked for it",
    init: keyed("round:1"),
    outcomes: [busy({ "retry-after": "3" }), busy()],
    waitsMs: [[3000, 3499]],
  },
  {
    what: "a server that is busy for long is not waited for",
    outcomes: [busy({ "retry-after": "120" })],
    waitsMs: [],
  },
  {
    what: "a program that is still being built is not asked for again",
    init: keyed("program-build:1"),
    outcomes: [busy({ "retry-after": "3" })],
    waitsMs: [],
  },
  { what: "what the server refuses stays refused", outcomes: [404], waitsMs: [] },
])("$what", async ({ init, outcomes, waitsMs }) => {
  const calls = fakeNetwork(inTurn(...outcomes));
  await endOf(request("/v1/me/stats", init, signIn("anna")));

  const waits = calls.slice(1).map(({ at }, index) => at - (calls[index]?.at ?? 0));
  // The count comes first: the loop below looks only at the listed waits and would miss an extra
  // call.
  expect(waits).toHaveLength(waitsMs.length);
  for (const [index, [from, to]] of waitsMs.entries()) {
    expect(waits[index]).toBeGreaterThanOrEqual(from);
    expect(waits[index]).toBeLessThanOrEqual(to);
  }
});

test("the screens can tell a server that is busy for long from a lost line", async () => {
  const read = "Не открылось. Проверьте интернет и попробуйте ещё раз. Прогресс сохранён.";
  const isBusy = () => Date.now() < busyUntil.get();
  const ask = () => endOf(request("/v1/me/stats", {}, signIn("anna")));

  fakeNetwork(() => busy({ "retry-after": "120" }));
  await ask();
  expect(isBusy()).toBe(true);
  // Only the advice about the connection gives way; what failed and what was saved must stay. A
  // text without such advice, like the next one, gets the busy sentence added at its end.
  expect(wordFailure(read, isBusy())).toBe(
    "Не открылось. Сервер занят, попробуйте позже. Прогресс сохранён.",
  );
  expect(wordFailure("Не удалось загрузить неделю", isBusy())).toBe(
    "Не удалось загрузить неделю. Сервер занят, попробуйте позже.",
  );
  expect(
    wordFailure(
      "Вход не завершился. Проверьте связь и попробуйте ещё раз — первый день ждёт вас.",
      isBusy(),
    ),
  ).toBe("Вход не завершился. Сервер занят, попробуйте позже — первый день ждёт вас.");
  expect(
    wordFailure(
      "Нет связи с сервером. Действие не подтверждено; проверьте сеть и повторите.",
      isBusy(),
    ),
  ).toBe("Сервер занят. Действие не подтверждено; попробуйте позже.");

  // After a failure without any answer the busy mark must be gone, and the text comes back
  // unchanged.
  fakeNetwork(() => "offline");
  await ask();
  expect(isBusy()).toBe(false);
  expect(wordFailure(read, isBusy())).toBe(read);
});

test("a caller who has left waits for no further tries", async () => {
  const calls = fakeNetwork(() => "silent");
  const caller = new AbortController();
  const call = request("/v1/me/stats", { signal: caller.signal }, signIn("anna"));
  // The expectation is attached before the clock moves, so that the rejection finds a handler at
  // once.
  const end = expect(call).rejects.toMatchObject({ name: "AbortError" });
  await vi.advanceTimersByTimeAsync(2000);
  caller.abort();
  await end;

  // The loop in `request` doesn't look for an abort itself. It hands the caller's signal to
  // `waitUntil`; without that, a read would go out again after 500 ms.
  expect(calls).toHaveLength(1);
  expect(vi.getTimerCount()).toBe(0);
});

// A filled `error` wins over `code`, and an empty one is passed over. A body that is no object
// with such fields still gives an `ApiRequestError`, only without a code.
test.each([
  { body: { error: "", code: "LIMIT" }, code: "LIMIT", payload: { error: "", code: "LIMIT" } },
  { body: { error: "CLOSED", code: "LIMIT", until: 5 }, code: "CLOSED", payload: { until: 5 } },
  { body: ["?"], code: undefined, payload: {} },
  { body: null, code: undefined, payload: undefined },
])("the error of $body says $code", async ({ body, code, payload }) => {
  // `null` is passed on as it is and makes an empty body; `JSON.stringify` would turn it into the
  // text "null".
  fakeNetwork(() => new Response(body && JSON.stringify(body), { status: 409 }));
  const error = await endOf(request("/v1/me/stats", {}, signIn("anna")));

  const message = "API request failed (409)";
  expect(error).toMatchObject({ name: "ApiRequestError", status: 409, message, code });
  // Other fields may be present beside the listed ones, so `{}` accepts any object, while
  // `undefined` asks for no payload at all.
  expect(error).toHaveProperty("payload", payload && expect.objectContaining(payload));
});

describe("an expired token", () => {
  const ACCOUNT_ID = "3f1f4a52-8f5e-4c39-9d4e-000000000001";
  const answerTo = (accessToken: string) =>
    Response.json({
      accessToken,
      expiresIn: 3600,
      user: { id: 1, first_name: "Анна" },
      profileExists: true,
      profile: { id: ACCOUNT_ID, status: "active", locale: "ru" },
    });
  const bearerOf = ({ headers }: SentCall) => headers.get("authorization")?.slice("Bearer ".length);

  /** Accepts one token only, and gives it in exchange for an old one. */
  const serverThatWants = (valid: string) =>
    fakeNetwork((call) => {
      // The exchange is answered before the token is looked at, or the expired token would block
      // its own renewal.
      if (call.url === "/v1/auth/refresh") return answerTo(valid);
      return bearerOf(call) === valid ? 200 : 401;
    });

  test("is renewed once for all calls that it stopped", async () => {
    const old = signIn(ACCOUNT_ID);
    const calls = serverThatWants("new");
    const both = Promise.all([request("/v1/me/stats", {}, old), request("/v1/league", {}, old)]);

    expect(await endOf(both)).toMatchObject([{ status: 200 }, { status: 200 }]);
    expect(calls.filter(({ url }) => url === "/v1/auth/refresh")).toHaveLength(1);
    expect(getStoredAccessToken()).toBe("new");
  });

  test("gives way to a newer one without a renewal", async () => {
    const old = signIn(ACCOUNT_ID);
    // Filled during the first call and kept by `||=` after that. The first call still carries
    // `old` and gets 401; the second carries `newer` and gets 200. A renewal would show up as a
    // further entry in `calls`.
    let newer = "";
    const calls = fakeNetwork((call) => {
      // The token changes while the call is under way.
      newer ||= signIn(ACCOUNT_ID);
      return bearerOf(call) === newer ? 200 : 401;
    });
    await endOf(request("/v1/me/stats", {}, old));

    expect(calls.map(bearerOf)).toEqual([old, newer]);
  });

  test("that nothing renews is an error", async () => {
    const calls = fakeNetwork(() => 401);
    const error = await endOf(request("/v1/me/stats", {}, signIn(ACCOUNT_ID)));

    expect(error).toMatchObject({ name: "ApiRequestError", status: 401 });
    // A read may normally be tried three times, but a 401 that remains after the renewal was
    // refused is not repeated.
    expect(calls.map(({ url }) => url)).toEqual(["/v1/me/stats", "/v1/auth/refresh"]);
  });
});

test("nobody reads the answer of an account that has left", async () => {
  const calls = fakeNetwork(() => "silent");
  const token = signIn("anna");
  const waiting = expect(request("/v1/me/stats", {}, token)).rejects.toThrow("SESSION_RETIRED");
  await vi.advanceTimersByTimeAsync(10);
  clearCurrentSession();
  await waiting;
  expect(calls).toMatchObject([{ isAborted: true }]);

  fakeNetwork(() => Response.json({ streak: 3 }));
  const response = await request("/v1/me/stats", {}, signIn("boris"));
  // A body can be read only once, so the copy is taken first. It must stay tied to the session of
  // "boris": his answer has arrived in full, yet it can't be read once "vera" has signed in.
  const copy = response.clone();
  expect(await response.json()).toEqual({ streak: 3 });
  signIn("vera");
  await expect(copy.json()).rejects.toThrow("SESSION_RETIRED");
});
