/*
 * Drives the end of onboarding and the quiz against a test server, and checks both what the root
 * holds and what the server was told. Each case gets its own root and account from `openApp`,
 * calls one of the finishing functions, and reads the result back from the root's state. Failures
 * are made by posting a fault for a path before the call. Where the outcome depends on an answer
 * from the server, the case waits for it instead of reading at once.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import {
  setLeadContentIntent,
  setPendingCourseId,
  setPendingScreen,
} from "../../core/pending-intent";
import { leaveWebSession } from "../../core/session/sign-in";
import { memoryStorage } from "../../core/util/testing";
import { createRoot, type Root } from "../root/root";
import { continueLearning } from "./daily-practice";
import {
  advanceQuiz,
  continueAfterOnboarding,
  finishFirstRunV9,
  finishNativeFirstRun,
  finishOnboardingLocally,
} from "./onboarding-continue";

// Faked timeouts must not outlive their test: the first-minute test waits on a real one.
afterEach(() => void vi.useRealTimers());
beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  leaveWebSession();
});

/** A newcomer at home, whose calls reach a server of their own. */
async function openApp({ onboarded = false, flags = {} } = {}) {
  const server = await signInToTestServer({ onboarded });
  // Signing in ran against the earlier storage. The root is created over an empty one, so it can't
  // see what was put there on the way.
  vi.stubGlobal("sessionStorage", memoryStorage());
  const root = createRoot();
  const profile = { id: server.accountId, status: "onboarding", locale: "ru" };
  root.boot.set({ session: { accessToken: server.token, expiresIn: 3600, profile } });
  root.person.set({ isOnboarded: onboarded });
  // Only the named flags change; the others keep the values a new root starts with.
  root.data.set({ flags: { ...root.data.get().flags, ...flags } });
  // Asks the server, since the root calls the person onboarded before the server has heard of it.
  const isOnboardedThere = async () =>
    (await server.sent("GET /v1/me")).profile.status === "active";
  return { ...server, root, isOnboardedThere };
}

const placeOf = (root: Root) => [root.screen.get().screen, root.sheets.get().actionToast];

test("whoever goes on without a connection is a member at once, and the server hears of it later", async () => {
  const { root, send, isOnboardedThere } = await openApp();
  // Three completions are refused with 503, so the account becomes active only if sending goes on
  // after a failure.
  await send("POST /local/faults", { path: "/v1/onboarding/complete", status: 503, times: 3 });
  // Only timeouts are faked: the pauses between sends can be skipped by hand while the calls
  // themselves still run.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  expect(finishOnboardingLocally(root)).toBe(true);
  // The first call has set `isOnboarded`, so a second one finds nothing to finish.
  expect(finishOnboardingLocally(root)).toBe(false);
  expect(root.person.get().isOnboarded).toBe(true);

  // Each round moves the faked clock on by two seconds and asks the server again, until a repeated
  // send has got through.
  await vi.waitFor(async () => {
    await vi.advanceTimersByTimeAsync(2000);
    expect(await isOnboardedThere()).toBe(true);
  });
});

test("a first run that is still going on is not finished behind its back", async () => {
  const { root } = await openApp();
  root.person.set({ isInFirstRun: true });
  expect(finishOnboardingLocally(root)).toBe(false);
  finishFirstRunV9(root, { goal: "public" });
  expect(root.person.get()).toMatchObject({ isOnboarded: true, answers: { goal: "public" } });
});

test.each<[asked: string, ask: () => void, screen: string, toast: string | null]>([
  ["nothing", () => {}, "home", null],
  ["a trainer", () => setPendingScreen("trainer"), "trainer", null],
  [
    "a text",
    () => setLeadContentIntent("book-1", "books"),
    "knowledge",
    "Вот материал, ради которого вы зашли.",
  ],
  ["a course", () => setPendingCourseId("7"), "courses", "Открываем курс из вашей ссылки."],
])("onboarding ends where the link wanted to go: %s", async (_, ask, screen, toast) => {
  const { root } = await openApp();
  ask();
  // Home is opened before the first `await` inside, so even the case with no link can be read
  // right after this call.
  continueAfterOnboarding(root);
  expect(placeOf(root)).toEqual([screen, toast]);
});

test("the first minute is offered to those who can speak, and are still at home", async () => {
  const isOn = { flags: { first_minute_ai: true } };
  const speaks = await openApp(isOn);
  finishNativeFirstRun(speaks.root, "granted");
  // Home comes at once; the first minute replaces it only after the question of eligibility is
  // answered.
  expect(placeOf(speaks.root)[0]).toBe("home");
  await vi.waitFor(() => expect(placeOf(speaks.root)[0]).toBe("first_minute"));

  const muted = await openApp(isOn);
  finishNativeFirstRun(muted.root, "denied");
  const left = await openApp(isOn);
  // An unknown microphone state doesn't count as mute, so the offer is under way here; leaving
  // home is what stops it.
  finishNativeFirstRun(left.root);
  left.root.screen.set({ screen: "courses" });
  // Nothing is expected to happen, so there is no change to wait for. The pause gives a late
  // answer time to arrive and do harm.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([placeOf(muted.root)[0], placeOf(left.root)[0]]).toEqual(["home", "courses"]);
});

test("the quiz goes on with an answer only", async () => {
  const { root, sent } = await openApp();
  advanceQuiz(root);
  expect(root.person.get().quizIndex).toBe(0);

  const [question] = root.person.get().questions;
  // Takes the first option if the question has any, or a typed name. A question of kind "multi"
  // needs its answer in a list.
  const answer = question?.options?.[0]?.id ?? "Анна";
  root.person.set({
    answers: { [question?.id ?? ""]: question?.kind === "multi" ? [answer] : answer },
  });
  advanceQuiz(root);
  expect(root.person.get()).toMatchObject({ quizIndex: 1, furthestQuizIndex: 1 });
  await vi.waitFor(async () => {
    // Exactly one call: the attempt without an answer returned before saving.
    const calls = await sent("GET /local/calls?path=/v1/onboarding/quiz&method=PUT");
    expect(calls).toHaveLength(1);
  });
});

test("one more practice needs today's to be finished", async () => {
  const { root, send } = await openApp({ onboarded: true });
  root.screen.set({ screen: "complete" });
  await send("POST /local/faults", { path: "/v1/practice/extra", status: 503, times: 9 });
  await continueLearning(root);
  expect(placeOf(root)).toEqual([
    "complete",
    "Не удалось начать ещё одну практику. Попробуйте снова.",
  ]);

  // Cleared so that a null toast below belongs to the second attempt, not to what the first one
  // left.
  root.sheets.set({ actionToast: null });
  await send("POST /local/reset", {});
  await send("POST /local/faults", { path: "/v1/practice/extra", status: 409 });
  // A 409 is not treated like the 503 above: it leads to the practice hub with no message, and
  // leaves practice unlocked.
  await continueLearning(root);
  expect(placeOf(root)).toEqual(["practice_hub", null]);
  expect(root.data.get().isPracticeLocked).toBe(false);
});
