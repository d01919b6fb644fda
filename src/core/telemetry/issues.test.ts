/*
 * Runs the issue reporter against a mocked `recordClientIssue`, from the report to the request
 * that would leave. Each test begins with a token and an empty waiting list, so whatever passes
 * the filters goes out at once. The report functions mostly don't hand back a promise, which is
 * why `sent` waits a moment before it reads the mock's calls. The token, the waiting list and the
 * chunk handler are module state and have to be put back between tests.
 */
import * as v from "valibot";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../api/errors";
import { clearCurrentSession } from "../session/scope";
import { signIn } from "../util/testing";
import { telemetryCalls } from "./calls";
import { issueContext, noteIssueRoute } from "./issue-context";
import {
  type ClientIssue,
  reportChunkFailure,
  reportClientIssue,
  reportError,
  resetIssueSender,
  setChunkFailureHandler,
  setIssueToken,
} from "./issues";
import { NativeOperationUnavailableError } from "./section-unavailable";

const recordClientIssue = vi.fn<(token: string, issue: ClientIssue) => Promise<void>>();

beforeEach(() => {
  vi.resetAllMocks();
  telemetryCalls.plugIn(async () => ({ recordClientIssue, recordUserBehaviors: vi.fn() }));
  // Clears the token along with the waiting issues, so it has to come before `setIssueToken`; the
  // other way round every report would only wait.
  resetIssueSender();
  setIssueToken("token");
});
afterEach(() => {
  // `resetIssueSender` leaves the handler in place, and one left over would swallow the chunk
  // failures of later tests.
  setChunkFailureHandler(null);
  vi.unstubAllGlobals();
});

/** What has arrived, a moment after it was reported. */
async function sent(): Promise<ClientIssue[]> {
  // A timer fires after the pending promise steps, so `load` and the mocked call are through by
  // then.
  await new Promise((resolve) => setTimeout(resolve));
  return recordClientIssue.mock.calls.map(([, issue]) => issue);
}

const report = (message: string, more: Partial<Parameters<typeof reportClientIssue>[0]> = {}) =>
  reportClientIssue({ source: "miniapp", code: "boot_retry", message, ...more });

test("an issue carries the app's version and never what somebody said", async () => {
  // This window has no `location`: reading its `search` throws, and `isBeingReviewed` takes that
  // for a no.
  vi.stubGlobal("window", { Telegram: { WebApp: { platform: "ios", version: "8.0" } } });
  const context = { route: "home", heardText: "…", recognisedWords: 4, Transcript: "…" };
  // Trimming comes before cutting: 501 characters lose the space and then shrink to 400. Cut
  // first, only 399 would be left.
  report(` ${"x".repeat(500)}`, { screen: "boot", context });

  const [issue] = await sent();
  expect(issue).toEqual({
    source: "miniapp",
    code: "boot_retry",
    message: "x".repeat(400),
    screen: "boot",
    appVersion: "0.5.170",
    correlationId: expect.stringMatching(/^[\da-f-]{36}$/),
    context: { platform: "ios", tgVersion: "8.0", route: "home" },
  });
});

test("a report of an unreadable answer names the field, and none of its words", async () => {
  // Valibot quotes the value it received in its message, so `messageOf` builds its own text from
  // the path and the expected type.
  const answer = { items: [{ words: "меня зовут Анна" }] };
  const schema = v.object({ items: v.array(v.object({ words: v.number() })) });
  const { issues } = v.safeParse(schema, answer);
  const error = issues && new v.ValiError(issues);
  expect(error?.message).toContain("Анна");
  reportError({ error, code: "uncaught", source: "miniapp" });
  const [issue] = await sent();
  expect(issue?.message).toBe("Unreadable answer: items.0.words is no number");
  expect(JSON.stringify(issue)).not.toContain("Анна");
});

test("network noise, 401 and 429 aren't reported, and what a person writes always is", async () => {
  report("  ");
  report("TypeError: Failed to fetch");
  // With an empty message the noise pattern has nothing to match. Only `isAbortError` keeps this
  // from going out under the fallback "error".
  reportError({ error: new DOMException("", "AbortError"), code: "load_fail", source: "miniapp" });
  for (const status of [401, 429]) {
    const error = new ApiRequestError(status, "API request failed");
    reportError({ error, code: "load_fail", source: "miniapp" });
  }
  const declined = Object.assign(new Error("no"), { code: "AI_CONSENT_DECLINED" });
  reportError({ error: declined, code: "coach_fail", source: "coach" });
  expect(await sent()).toEqual([]);

  // The code `user_report` skips both the chunk check and the noise check, so a quoted error
  // doesn't silence its writer.
  report("Пишет «Failed to fetch»", { code: "user_report" });
  // A status from 500 up replaces the caller's `load_fail` with `api_5xx`.
  const down = new ApiRequestError(503, "API request failed (503)");
  reportError({ error: down, code: "load_fail", source: "miniapp" });
  reportError({ error: {}, code: "load_fail", source: "miniapp", fallbackMessage: "no shape" });
  expect(await sent()).toMatchObject([
    { code: "user_report" },
    { code: "api_5xx", message: "API request failed (503)" },
    { code: "load_fail", message: "no shape" },
  ]);
});

test("code that didn't load goes to the recovery handler, and without one is reported by file name", async () => {
  // The text also matches the network noise, so the chunk check has to run first. The hash
  // `a1_b2-c3` holds a hyphen itself: the name ends eight characters before the extension, not at
  // the last hyphen.
  const error = new Error(
    "Failed to fetch dynamically imported module: https://sanvel.example/assets/TongueTrainer-a1_b2-c3.js",
  );
  const handler = vi.fn();
  setChunkFailureHandler(handler);
  reportError({ error, code: "uncaught", source: "miniapp" });
  report("IMPORTING A MODULE SCRIPT FAILED.");
  expect(handler.mock.calls).toEqual([[error], ["IMPORTING A MODULE SCRIPT FAILED."]]);
  expect(await sent()).toEqual([]);

  setChunkFailureHandler(null);
  reportError({ error, code: "uncaught", source: "miniapp" });
  // A space isn't allowed in a chunk name, so both the message and the context say "unknown".
  await reportChunkFailure({ chunk: "a b", stale: true });
  expect(await sent()).toMatchObject([
    { message: "Chunk load failed: TongueTrainer", context: { stale: null } },
    { message: "Chunk load failed: unknown", context: { chunk: "unknown", stale: true } },
  ]);
});

test("sixteen issues wait for the sign-in, and none for the next account", async () => {
  signIn("anna");
  setIssueToken(null);
  // The list keeps its newest 16, so of 17 issues the first is dropped and 2 to 17 remain.
  for (let n = 1; n <= 17; n += 1) report(`issue ${n}`);
  setIssueToken("token of anna");
  const messages = (await sent()).map(({ message }) => message);
  expect(messages).toEqual(Array.from({ length: 16 }, (_, index) => `issue ${index + 2}`));

  report("anna's last");
  await sent();
  recordClientIssue.mockReset();
  setIssueToken(null);
  // Without a token this one waits. The change of account must empty the list before the next
  // token arrives, or it would leave under somebody else's name.
  report("of anna, too late");
  clearCurrentSession(false, "signout");
  signIn("boris");
  setIssueToken("token of boris");
  expect(await sent()).toEqual([]);
});

test("with `ui-review=1` in the address nothing is reported", async () => {
  vi.stubGlobal("window", { location: { search: "?ui-review=1" } });
  report("broken on purpose");
  // The recovery calls this directly, past `reportClientIssue`, so it needs its own look at the
  // address.
  await reportChunkFailure({ chunk: "Home", stale: null });
  expect(await sent()).toEqual([]);
});

test("the snapshot around an error holds plain words only", () => {
  noteIssueRoute("practice_hub");
  const error = Object.assign(new Error(), { name: "Мой сбой" });
  expect(issueContext("error", error)).toMatchObject({
    kind: "error",
    errName: "other",
    build: "dev",
    route: "practice_hub",
    lastAction: "tab:practice_hub",
  });
  noteIssueRoute("trainer");
  // A route that isn't plain words is passed over, and the one before it stays.
  noteIssueRoute("Что-то своё");
  expect(issueContext("two words", new TypeError())).toMatchObject({
    errName: "TypeError",
    route: "trainer",
    lastAction: "open:trainer",
  });
  expect(issueContext("two words", null)).not.toHaveProperty("kind");
});

test("a part that the phone app lacks is reported once it is missed", async () => {
  // Creating the error is enough: its constructor calls `reportError`.
  const error = new NativeOperationUnavailableError("GET /v1/me/program");
  expect(error.message).toBe("Раздел пока недоступен в этой версии");
  expect(await sent()).toMatchObject([{ code: "section_blank", screen: "GET /v1/me/program" }]);
});
