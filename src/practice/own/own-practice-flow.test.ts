/*
 * Runs the own-practice flow against a test server and checks what outlives a lost request, a
 * refusal, a reload and a double press. The tests share `server`, `practice` and `runId`, which
 * are set anew before each one, so none depends on another's run. Reopening builds a new flow with
 * an empty store: whatever shows afterwards came from device storage or the server. The last test
 * needs no flow and checks the answer rules alone.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { MyPracticeStep } from "../../api/practice/own-practice";
import { signInToTestServer } from "../../api/testing";
import { createOwnPractice } from "./own-practice-flow";
import { readDraft, writeDraft } from "./own-storage";
import { valueProblem } from "./parts/step-rules";

const TEXT = "Спасибо, я не возьмусь.";

let server: Awaited<ReturnType<typeof signInToTestServer>>;
let practice: ReturnType<typeof createOwnPractice>;
let runId = "";
const shown = () => practice.state.get();

async function reopenApp(linkedRunId?: string) {
  practice = createOwnPractice(server.token, linkedRunId);
  await practice.load();
}

/** Until the returned function is called, events or their answers get lost on the way. */
function breakLine(loses: "event" | "answer") {
  // Taken before the stub is set; looked up inside the stub, `fetch` would be the stub itself and
  // call itself without end.
  const { fetch } = globalThis;
  vi.stubGlobal("fetch", async (address: string, init?: RequestInit) => {
    if (!address.endsWith("/events")) return fetch(address, init);
    // Here the server does receive the event, and only the confirmation is lost. With "event" this
    // request is skipped, yet the caller sees the same failure.
    if (loses === "answer") await fetch(address, init);
    throw new TypeError("Failed to fetch");
  });
  return () => vi.stubGlobal("fetch", fetch);
}

/** At a step that asks for a written attempt, with the text typed. */
beforeEach(async () => {
  server = await signInToTestServer();
  await reopenApp();
  await practice.start("say-no");
  // Each submit is awaited, because one made while another is unconfirmed returns null and sends
  // nothing.
  await practice.submit("answer", null);
  await practice.submit("continue");
  runId = shown().run?.id ?? "";
  // The flow only clears drafts, so the test has to store the typed text itself.
  writeDraft(runId, "no", TEXT);
});

test.each(["event", "answer"] as const)(
  "a lost %s: after a reload the attempt is saved once",
  async (loses) => {
    const mendLine = breakLine(loses);
    await practice.submit("attempt", TEXT, "shown");
    const { pending, error } = shown();
    expect(error).toBe(
      "Нет связи с сервером. Действие не подтверждено; проверьте сеть и повторите.",
    );
    mendLine();

    await reopenApp();
    expect(shown().pending).toEqual(pending);
    expect(readDraft(runId, "no")).toBe(TEXT);
    // The unconfirmed event blocks a new one, so this returns null without a request; only
    // `resend` may go on.
    expect(await practice.submit("attempt", TEXT)).toBeNull();
    await practice.resend();
    await reopenApp();
    expect(shown()).toMatchObject({
      pending: null,
      run: { attempts: [{ text: TEXT, selfReport: "shown" }] },
    });
    expect(readDraft(runId, "no")).toBeNull();
  },
);

test.each([
  ["event", false],
  ["answer", true],
] as const)("after a lost %s a refresh drops the event: %s", async (loses, isDropped) => {
  // The line stays broken, but the refresh gets through, since only addresses ending in "/events"
  // fail. It drops the event when the run's revision has passed the event's.
  breakLine(loses);
  await practice.submit("attempt", TEXT);
  await practice.refresh();
  expect(shown().pending === null).toBe(isDropped);
});

test.each([
  [400, true],
  [409, false],
])("a refusal %i drops the event: %s; the text stays", async (status, isDropped) => {
  await server.send("POST /local/faults", { path: "*/events", status });
  await practice.submit("attempt", TEXT);
  await reopenApp();
  expect(shown().pending === null).toBe(isDropped);
  expect(readDraft(runId, "no")).toBe(TEXT);
});

test("two quick presses send one event", async () => {
  // The first call stores its event before its first await, so the second already finds it and
  // returns null.
  const runs = await Promise.all([
    practice.submit("attempt", TEXT),
    practice.submit("attempt", TEXT),
  ]);
  expect(runs).toMatchObject([{ attempts: [{ text: TEXT }] }, null]);
  expect(shown()).toMatchObject({ pending: null, error: null });
});

test("a link to a run that is gone says so above the catalog", async () => {
  await reopenApp("gone");
  expect(shown()).toMatchObject({
    run: null,
    catalog: { enabled: true },
    error: "Сохранённая практика по ссылке недоступна. Выберите своё занятие ниже.",
  });
  // Forgets both the linked id and the stored selection, so the reload looks for no run and sets
  // no error.
  await practice.chooseAnother();
  expect(shown()).toMatchObject({ run: null, error: null });
});

test.each([
  [{}, "", "Добавьте ответ, чтобы продолжить."],
  [{ answerType: "multiple" }, [], "Добавьте ответ, чтобы продолжить."],
  [{ required: false }, "", null],
  [{ answerType: "scale" }, 0, null],
  [{ answerType: "scale", min: 1, max: 5 }, 7, "Выберите число от 1 до 5."],
])("a question %o answered with %o", (question, value, problem) => {
  const step: MyPracticeStep = { id: "ask", title: "Вопрос", type: "question", ...question };
  expect(valueProblem(step, "answer", value)).toBe(problem);
});
