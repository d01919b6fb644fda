/*
 * Walks somebody's own practice through the test server: the catalog, a run from first question to
 * end, repeated and outdated events, and a run with missing lists. An event is built from the
 * latest run, because one from an earlier step is refused, and the reply brings the run for the
 * next event. The remaining tests cover the wording of errors, local drafts and the display name.
 */
import { expect, test, vi } from "vitest";
import { memoryStorage } from "../../core/util/testing";
import { updateDisplayName } from "../account/display-name";
import { listOf, stringValue } from "../readers";
import { getMemberProfile } from "../start/bootstrap";
import { signInToTestServer } from "../testing";
import {
  errorText,
  getPracticeCatalog,
  getPracticeRun,
  type MyPracticeEvent,
  type MyPracticeRun,
  newEvent,
  PracticeError,
  practiceRequest,
  readLocal,
  sendPracticeEvent,
  startPractice,
  writeLocal,
} from "./own-practice";

test("the practices that are offered follow what somebody tells of themselves", async () => {
  const { token, sent } = await signInToTestServer();
  expect(await practiceRequest(token, "/access")).toEqual({ enabled: true });
  const catalog = await getPracticeCatalog(token);
  expect(catalog).toEqual(await sent("GET /v1/my-practice"));
  // Loads the catalog anew on each call, so it reflects the facts saved just before.
  const names = async () => (await getPracticeCatalog(token)).scenarios.map(({ id }) => id);
  expect(await names()).toEqual(["ask-for-raise", "say-no", "tonight"]);

  // PUT has to be named, since a request with a body is a POST by default.
  await practiceRequest(token, "/profile", { facts: { isWork: false, daysLeft: 5 } }, "PUT");
  expect(await names()).toEqual(["say-no"]);
  await practiceRequest(token, "/profile", { facts: { isWork: true } }, "PUT");
  const [work] = (await getPracticeCatalog(token)).scenarios;
  expect(work?.reason).not.toBe(catalog.scenarios[0]?.reason);
});

/** Somebody who has just begun to prepare a talk, and the way to go on. */
async function begin(scenarioId: string) {
  const { token, ...server } = await signInToTestServer();
  // Replaced by the run from each reply that act gets, so the next event carries the current
  // revision and step.
  let { run } = await startPractice(token, scenarioId);
  const act = async (
    type: MyPracticeEvent["type"],
    value?: unknown,
    selfReport?: MyPracticeEvent["selfReport"],
  ) => {
    const event = newEvent(run, type, value, selfReport);
    // The outer parentheses make this an assignment; without them the brace would open a block.
    ({ run } = await sendPracticeEvent(token, run.id, event));
    return run;
  };
  // A function, since a plain value would stay the first run for the caller.
  return { ...server, token, run: () => run, act };
}

test("a practice leads from the first question to its end", async () => {
  const { token, run, act } = await begin("ask-for-raise");
  // Starting the same scenario again gives the run already under way, not a second one.
  expect(await startPractice(token, "ask-for-raise")).toEqual({ run: run() });
  await act("answer", 4);
  await act("answer", "money");
  await act("continue");

  expect(run().step).toMatchObject({ id: "ask", type: "practice", maxAttempts: 3 });
  await act("attempt", "Хочу обсудить зарплату.");
  await act("help");
  await act("retry");
  // The retry leaves its mark under "retry_" and the step's id; the next attempt removes it.
  expect(run().answers).toMatchObject({ calm: 4, wish: "money", retry_ask: true });
  await act("attempt", "Хочу обсудить зарплату: с весны я веду трёх клиентов.", "shown");
  // The hint was opened between the attempts, so only the second has helpUsed; sent without a
  // report, the first counts as "unknown".
  expect(run()).toMatchObject({
    helpUsed: ["ask"],
    attempts: [
      { selfReport: "unknown", helpUsed: false },
      { selfReport: "shown", helpUsed: true },
    ],
  });
  expect(run().answers).not.toHaveProperty("retry_ask");

  await act("continue");
  expect(run()).toMatchObject({ status: "waiting", dueAt: expect.any(String) });
  await act("stop");
  expect(run().status).toBe("stopped");
  await act("resume");
  await act("continue");
  await act("attempt", "Когда мы к этому вернёмся?");
  await act("continue");
  expect(run().course).toMatchObject({ slug: "slovo-na-soveshchanii", available: true });
  await act("course_decline");
  expect(await act("continue")).toMatchObject({ status: "completed" });
  expect(await getPracticeRun(token, run().id)).toEqual({ run: run() });
});

test("an event that was sent twice counts once, and one of an earlier step is refused", async () => {
  const { token, run, act } = await begin("say-no");
  // Both events are built before either is sent, so they share a revision and step but not an
  // eventId.
  const event = newEvent(run(), "answer", null);
  const stale = newEvent(run(), "answer", "Соседу");
  const { run: next } = await sendPracticeEvent(token, run().id, event);
  expect(next).toMatchObject({ revision: 2, stepId: "short-no", answers: { who: null } });
  // The same eventId brings back the same run, still at revision 2.
  expect(await sendPracticeEvent(token, run().id, event)).toEqual({ run: next });

  // The rejection is turned into a value, so that several checks can look at it.
  const refused = await sendPracticeEvent(token, run().id, stale).catch((error) => error);
  expect(refused).toBeInstanceOf(PracticeError);
  expect(refused).toMatchObject({ status: 409, code: "PRACTICE_STEP_CHANGED" });
  expect(errorText(refused)).toContain("Шаг уже изменился.");
  // The helper still holds the first run, as the events above went past it, so this one is
  // outdated too.
  await expect(act("answer", "Соседу")).rejects.toMatchObject({ status: 409 });
});

test("refusals are told in words, and whatever else fails is the network", () => {
  expect(errorText(new PracticeError(500, "OOPS"))).toContain("(OOPS)");
  expect(errorText(new PracticeError(500))).toContain("(500)");
  expect(errorText(new TypeError("Failed to fetch"))).toContain("Нет связи с сервером.");
});

test("an event carries its value, also an empty answer", () => {
  // newEvent reads just these two fields of a run, so the cast is enough.
  const run = { revision: 7, stepId: "who" } as MyPracticeRun;
  const event = { eventId: expect.any(String), revision: 7, stepId: "who" };
  expect(newEvent(run, "continue")).toEqual({ ...event, type: "continue" });
  expect(newEvent(run, "answer", null)).toEqual({ ...event, type: "answer", value: null });
});

test("a run without its lists still opens", async () => {
  const { token, send } = await signInToTestServer();
  // Makes the test server answer with a run that has nothing but an id.
  await send("POST /local/faults", { path: "/v1/my-practice/runs/*", body: { run: { id: "1" } } });
  expect(await getPracticeRun(token, "1")).toEqual({
    run: { id: "1", attempts: [], answers: {}, helpUsed: [] },
  });
});

test("drafts stay on the device until they are cleared", () => {
  // A lone brace isn't valid JSON, so the fallback is returned.
  vi.stubGlobal("localStorage", memoryStorage({ broken: "{" }));
  expect(readLocal("broken", "", stringValue)).toBe("");
  writeLocal("draft", ["a"]);
  expect(readLocal("draft", [], (stored) => listOf(stored, stringValue))).toEqual(["a"]);
  // Writing null removes the key instead of storing the word null.
  writeLocal("draft", null);
  expect(localStorage.getItem("draft")).toBeNull();
});

test("a display name is trimmed and saved, and digits are refused", async () => {
  const { token } = await signInToTestServer();
  expect(await updateDisplayName(token, " Вера ")).toBe("Вера");
  expect(await getMemberProfile(token)).toMatchObject({ firstName: "Вера" });
  await expect(updateDisplayName(token, "123")).rejects.toMatchObject({ status: 400 });
});
