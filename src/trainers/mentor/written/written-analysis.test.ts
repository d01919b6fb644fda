/*
 * Checks how a written situation is sent, kept over a reload and given up, with analyzeTake
 * replaced so that nothing goes out. A new createWrittenAnalysis on the same storage plays the
 * part of a page reload. Most checks compare clientSessionId between calls: an equal id means the
 * same attempt, another id a new one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../../../core/api/errors";
import { memoryStorage, slowAnswer } from "../../../core/util/testing";
import { analyzeTake } from "../../../voice/send/analyze";
import { analysisWith } from "../../../voice/testing";
import { buildMentorSessionTitle, createWrittenAnalysis } from "./written-analysis";

// The spy keeps the module's real code, so isKnownTake and isQueuedAnalyzeResult still judge the
// answers while the tests replace analyzeTake alone.
vi.mock("../../../voice/send/analyze", { spy: true });

const SCENARIO = { id: "ai-mentor-point-a", title: "Разобрать мою ситуацию" };
/**
 * Long enough to be sent at 43 characters; the first test shows that 39 are too few.
 */
const DRAFT = "На созвонах я молчу, а потом злюсь на себя.";
const send = vi.mocked(analyzeTake);
/**
 * The session ids in the order of the calls, taken from the second argument of analyzeTake.
 */
const ids = () => send.mock.calls.map(([, request]) => request.clientSessionId);

// Fresh storage keeps a draft of one test out of the next. The default answer is "queued", which
// leaves both draft and attempt in place, so a test can send repeatedly.
beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("document", { hidden: false });
  send.mockReset().mockResolvedValue({ status: "queued", sessionId: "1" });
});

test("the same content is the same attempt, until anything in it changes", async () => {
  const written = createWrittenAnalysis({ token: "anna", userGoal: " Говорить первым " });
  written.write("а".repeat(39));
  await written.request(SCENARIO);
  expect(send).not.toHaveBeenCalled();

  written.write(DRAFT);
  await written.request(SCENARIO);
  expect(written.state.get().notice).toBe(
    "Разбор ещё готовится. Повторная проверка использует эту же попытку.",
  );
  // The id is looked up by the whole content, saveToHistory included. Turning it off makes a new
  // key; turning it on again finds the first key and its id. startAnew empties the lookup, so even
  // the same text then gets a new id.
  await written.request(SCENARIO);
  written.keepInHistory(false);
  await written.request(SCENARIO);
  written.keepInHistory(true);
  await written.request(SCENARIO);
  written.startAnew();
  written.write(DRAFT);
  await written.request(SCENARIO);

  // Five calls, three different ids: the first, second and fourth share one, the third and fifth
  // have their own.
  const [first, second, unkept, back, anew] = ids();
  expect([second, back]).toEqual([first, first]);
  expect(new Set([first, unkept, anew]).size).toBe(3);
  const [, request] = send.mock.calls[0] ?? [];
  expect(request).toMatchObject({ userGoal: "Говорить первым", text: DRAFT });
  expect(request).not.toHaveProperty("consentVersion");
});

test("an answer that comes after a look at the other format is dropped, and the draft stays", async () => {
  const { answer, give } = slowAnswer<Awaited<ReturnType<typeof analyzeTake>>>();
  send.mockReturnValueOnce(answer);
  const written = createWrittenAnalysis({ token: "anna" });
  written.write(DRAFT);
  // Not awaited yet: the request has run up to its wait for the answer, so leave comes while it is
  // pending.
  const request = written.request(SCENARIO);
  written.leave();
  give({ sessionId: "1", transcript: null, analysis: analysisWith({}) });
  await request;
  expect(written.state.get()).toMatchObject({ analysis: null, draft: DRAFT, isAnalyzing: false });
});

test("a situation outlasts a reload until its analysis is there", async () => {
  const reload = () => createWrittenAnalysis({ token: "anna" });
  reload().write(DRAFT);
  expect(reload().state.get().draft).toBe(DRAFT);
  const written = reload();
  await written.request(SCENARIO);
  expect(reload().state.get().draft).toBe(DRAFT);

  // Only a finished analysis clears the stored draft; the queued answer above left it there.
  send.mockResolvedValueOnce({ sessionId: "1", transcript: null, analysis: analysisWith({}) });
  await written.request(SCENARIO);
  expect(reload().state.get().draft).toBe("");
});

test("what was sent before a reload is the same attempt after it", async () => {
  const talk = { id: "ai-mentor-difficult-talk", title: "Подготовиться к сложному разговору" };
  const written = createWrittenAnalysis({ token: "anna" });
  written.write(DRAFT);
  written.keepInHistory(false);
  // A promise that never settles stands for a page that goes away mid-request. The attempt must be
  // stored before sending for the next instance to find it.
  send.mockReturnValueOnce(new Promise(() => {}));
  void written.request(talk);

  const again = createWrittenAnalysis({ token: "anna" });
  expect(again.keptScenario).toEqual(talk);
  await again.request(again.keptScenario ?? SCENARIO);
  const [first, second] = send.mock.calls.map(([, request]) => request);
  expect(second).toEqual(first);
});

test("a situation whose analysis the coach no longer has goes as a new attempt", async () => {
  const gone = new ApiRequestError(409, "known", "COACH_SESSION_ALREADY_EXISTS");
  const written = createWrittenAnalysis({ token: "anna" });
  written.write(DRAFT);
  await written.request(SCENARIO);
  send.mockRejectedValueOnce(gone);
  await written.request(SCENARIO);
  // A new instance reads storage, so this also proves that the dropped attempt was removed there
  // and not just in memory.
  await createWrittenAnalysis({ token: "anna" }).request(SCENARIO);
  const [first, again, anew] = ids();
  expect(again).toBe(first);
  expect(anew).not.toBe(first);
});

test("a situation that an earlier version has kept is found", () => {
  // The value is the bare text, without saveToHistory or sent, which readKept has to accept beside
  // the newer object.
  const stored = JSON.stringify({ at: Date.now(), value: DRAFT });
  localStorage.setItem("sanvel.draft.mentor.situation", stored);
  expect(createWrittenAnalysis({ token: "anna" }).state.get().draft).toBe(DRAFT);
});

test("a used-up limit is told apart", async () => {
  send.mockRejectedValueOnce(new ApiRequestError(429, "limit", "COACH_LIMIT_REACHED"));
  const written = createWrittenAnalysis({ token: "anna" });
  written.write(DRAFT);
  await written.request(SCENARIO);
  expect(written.state.get()).toMatchObject({ isLimitReached: true, draft: DRAFT });
  expect(written.state.get().notice).toMatch(/^Разборы закончились/);
});

test("the goal names an analysis, else its first written line", () => {
  // The empty first line is skipped, and the spaces within and around the second are collapsed.
  // Further down, 73 characters come back as the first 70 and an ellipsis.
  const draft = "\n  Завтра   созвон \nи ещё";
  expect(buildMentorSessionTitle({ userGoal: "Цель", draft })).toBe("Цель");
  expect(buildMentorSessionTitle({ draft })).toBe("Завтра созвон");
  expect(buildMentorSessionTitle({ draft: `${"а".repeat(70)} бв` })).toBe(`${"а".repeat(70)}…`);
  expect(buildMentorSessionTitle({})).toBe("Разбор ситуации");
});
