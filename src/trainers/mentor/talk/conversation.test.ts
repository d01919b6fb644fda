/*
 * Plays whole conversations against createConversation, with fake timers, stubbed service calls
 * and a hand-made voice. Before each test the service gets friendly default answers, and a test
 * replaces the next one with a refusal or a slow answer. openTalk returns the conversation with
 * helpers that speak a take, finish the mentor's speech or hold back the microphone. Promises and
 * timers move only when a test advances the fake clock, so the state can be checked between two
 * steps.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../../../core/api/errors";
import { slowAnswer } from "../../../core/util/testing";
import { analysisWith } from "../../../voice/testing";
import * as api from "../mentor-api";
import { createConversation } from "./conversation";
import type { HeldRecording, TalkVoice } from "./voice";

// The real functions stay in place under spies, so a call that beforeEach doesn't stub would run
// the real one.
vi.mock("../mentor-api", { spy: true });

const SESSION = {
  sessionId: "5a17e100-0000-4000-8000-000000000002",
  remainingSec: 180,
  maxSec: 180,
  softEndSec: 30,
  greeting: { text: "О чём поговорим?", audioBase64: null, audioFormat: null },
};
const REPLY = {
  transcript: "У меня завтра созвон.",
  reply: { text: "Какой будет первая фраза?", audioBase64: "AAAA" },
  remainingSec: 160,
  softEnding: false,
};
const RESULT = { analysis: analysisWith({}), elapsedSec: 20 };
const refusal = (code: string) => new ApiRequestError(500, "refused", code);

const start = vi.mocked(api.startMentorSession);
const turn = vi.mocked(api.sendMentorTurn);
const end = vi.mocked(api.endMentorSession);
/**
 * Stands in for document, so a test can hide the page by changing one field; afterEach shows it
 * again.
 */
const page = { hidden: false };

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("document", page);
  start.mockReset().mockResolvedValue(SESSION);
  turn.mockReset().mockResolvedValue(REPLY);
  end.mockReset().mockResolvedValue(RESULT);
  // The pings fail by default, so these tests also show that a talk goes on without them.
  vi.mocked(api.pingMentorActivity).mockReset().mockRejectedValue(new Error("ignored"));
});
afterEach(() => {
  page.hidden = false;
  vi.useRealTimers();
});

/** A voice whose takes end when the button is let go, and whose speech when the test says so. */
function openTalk() {
  const scenario = { id: "ai-mentor-point-a", title: "Разобрать мою ситуацию" };
  let hasMicrophone = Promise.resolve();
  let seconds = 1.2;
  let heard = () => {};
  const voice: TalkVoice = {
    wake() {},
    close() {},
    releaseMicrophone() {},
    readLevel: () => 0,
    // The microphone is awaited before isWanted is asked. This lets a test release the button
    // while permission is pending, in which case no take begins.
    async record(isWanted) {
      await hasMicrophone;
      if (!isWanted()) return null;
      const { answer, give } = slowAnswer<HeldRecording>();
      const blob = new Blob(["s".repeat(200)]);
      // The length is read when the take stops, so speak can set it before holding the button.
      return { ended: answer, stop: () => give({ blob, format: "webm", seconds }) };
    },
    // Speech lasts until a test calls hear or the conversation aborts the signal. With a new play,
    // heard points to that speech; resolving one twice does no harm.
    play: (_, signal) =>
      new Promise((resolve) => {
        heard = resolve;
        signal.addEventListener("abort", () => resolve());
      }),
  };
  // The getter returns one shared object, so changing its title in a test changes what the
  // conversation would read next.
  const talk = createConversation({ token: "anna", scenario: () => scenario, voice });
  talk.open();
  // Advancing by 0 ms passes no time on the clock but lets waiting promises and due timers run.
  const settle = () => vi.advanceTimersByTimeAsync(0);
  return {
    ...talk,
    scenario,
    now: talk.state.get,
    settle,
    hear: async () => {
      heard();
      await settle();
    },
    // The first settle lets the take begin, since a release before that would cancel it; the
    // second lets the turn go out.
    speak: async (length = 1.2) => {
      seconds = length;
      void talk.startHold();
      await settle();
      talk.releaseHold();
      await settle();
    },
    blockMicrophone(until: Promise<void>) {
      hasMicrophone = until;
    },
  };
}

test("a start that failed is the same attempt at the next press, whatever is chosen by then", async () => {
  start.mockRejectedValueOnce(refusal("SERVER_ERROR"));
  const talk = openTalk();
  await talk.start();
  expect(talk.now()).toMatchObject({
    sessionId: null,
    isActive: true,
    notice: "Не удалось подтвердить начало диалога. Повтор проверит эту же попытку.",
  });
  talk.scenario.title = "Другая";
  await talk.start();
  // The whole request must be equal, the old title and the client's session id included, or the
  // service couldn't tell a repeat from a new talk.
  expect(start.mock.calls[1]).toEqual(start.mock.calls[0]);
  expect(talk.now()).toMatchObject({ sessionId: SESSION.sessionId, notice: null });
});

test("one hold is one turn; an end that is asked for meanwhile waits until the reply was heard", async () => {
  const answer = slowAnswer<typeof REPLY>();
  // Keeps the turn open, so the end can be asked for while the status is thinking.
  turn.mockReturnValueOnce(answer.answer);
  const talk = openTalk();
  await talk.start();
  await talk.speak();
  expect(turn).toHaveBeenCalledTimes(1);
  // The greeting was not heard out before this take, and the turn is expected to say that it
  // barged in.
  expect(turn.mock.calls[0]?.[2]).toMatchObject({ audioDurationSec: 1.2, bargedIn: true });
  expect(talk.now().status).toBe("thinking");

  void talk.end("user");
  await talk.settle();
  expect(talk.now().notice).toBe("Дождёмся ответа на последнюю реплику и завершим диалог.");
  answer.give(REPLY);
  await talk.settle();
  expect(talk.now().status).toBe("speaking");
  expect(end).not.toHaveBeenCalled();

  await talk.hear();
  expect(end.mock.calls).toEqual([["anna", SESSION.sessionId, { reason: "user" }]]);
  expect(talk.now()).toMatchObject({ result: RESULT, isActive: false, sessionId: null });
  // Longer than the whole 180 seconds: a clock still running after the result would ask for a
  // second end.
  await vi.advanceTimersByTimeAsync(200_000);
  expect(end).toHaveBeenCalledTimes(1);
});

test("when the time is over, the last reply is heard, and the end is tried again only by a press", async () => {
  turn.mockResolvedValueOnce({ ...REPLY, remainingSec: 0, softEnding: true });
  end.mockRejectedValueOnce(refusal("SERVER_ERROR"));
  const talk = openTalk();
  await talk.start();
  await talk.speak();
  // No time is left, but the reply is still being spoken, so even five seconds later no end may be
  // sent.
  await vi.advanceTimersByTimeAsync(5_000);
  expect(talk.now()).toMatchObject({ status: "speaking", remainingSec: 0, isSoftEnding: true });
  expect(end).not.toHaveBeenCalled();
  await talk.hear();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(end).toHaveBeenCalledTimes(1);
  expect(talk.now().notice).toMatch(/^Не удалось получить итог диалога/);

  await talk.end("user");
  // The press passes "user", yet the repeated request keeps the reason of the first one.
  expect(end.mock.calls.map(([, , options]) => options?.reason)).toEqual(["timer", "timer"]);
});

test("the clock ends a silent conversation by itself, once", async () => {
  const talk = openTalk();
  await talk.start();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(talk.now().remainingSec).toBe(120);
  expect(api.pingMentorActivity).toHaveBeenCalledTimes(4);
  // Together 185 seconds, just past the limit of 180, with a single end expected.
  await vi.advanceTimersByTimeAsync(125_000);
  expect(end.mock.calls.map(([, , options]) => options?.reason)).toEqual(["timer"]);
});

test("a failed turn is sent again under its own id; speech that wasn't recognised gives way to writing", async () => {
  turn.mockRejectedValueOnce(refusal("MENTOR_TURN_FAILED"));
  const talk = openTalk();
  await talk.start();
  await talk.speak();
  expect(talk.now().notice).toMatch(/^Наставник временно не ответил/);
  void talk.retry();
  await talk.settle();
  // The third argument is the whole turn, so the recording and its id must both be the same as
  // before.
  expect(turn.mock.calls[1]?.[2]).toEqual(turn.mock.calls[0]?.[2]);
  expect(talk.now()).toMatchObject({ retryTurn: null, notice: null, status: "speaking" });

  // The next take interrupts the reply.
  turn.mockRejectedValueOnce(refusal("MENTOR_TURN_EMPTY"));
  // Here the failed turn isn't offered for a retry: sending the same unrecognised sound again is
  // replaced by writing.
  await talk.speak();
  expect(talk.now()).toMatchObject({ isTextFallback: true, retryTurn: null, status: "idle" });
  talk.write(" Завтра созвон. ");
  void talk.sendText();
  await talk.settle();
  // The talk was idle before this line, so it interrupted nothing; the spaces around the text are
  // gone as well.
  expect(turn.mock.calls.at(-1)?.[2]).toMatchObject({ text: "Завтра созвон.", bargedIn: false });

  // And so does a written line, which is not lost for that.
  talk.write("И ещё одно.");
  void talk.sendText();
  await talk.settle();
  expect(turn.mock.calls.at(-1)?.[2]).toMatchObject({ text: "И ещё одно." });
  expect(talk.now().fallbackText).toBe("");
});

test("what was hardly held, let go too early or cut off by a hidden page is not sent", async () => {
  const talk = openTalk();
  await talk.start();
  await talk.speak(0.2);
  expect(talk.now().notice).toBe("Слишком короткая запись — зажмите ещё раз.");

  // The button is released while the permission is still open, so when it comes the take is no
  // longer wanted.
  const permission = slowAnswer<void>();
  talk.blockMicrophone(permission.answer);
  void talk.startHold();
  talk.releaseHold();
  permission.give();
  await talk.settle();
  expect(talk.now()).toMatchObject({ isRecording: false, status: "idle" });

  void talk.startHold();
  await talk.settle();
  // The page has to be hidden before leavePage runs, as it would be in a browser.
  page.hidden = true;
  talk.leavePage();
  await talk.settle();
  expect(talk.now()).toMatchObject({ isRecording: false, status: "idle" });
  expect(turn).not.toHaveBeenCalled();

  // The conversation goes on, and a reply that comes meanwhile is there to be read.
  talk.write("Я вернусь.");
  void talk.sendText();
  await talk.settle();
  expect(talk.now().messages.at(-1)?.text).toBe(REPLY.reply.text);
  // The page is still hidden: the reply arrives as text, and the talk doesn't go into speaking.
  expect(talk.now().status).toBe("idle");
});

test("without a microphone one writes", async () => {
  const talk = openTalk();
  await talk.start();
  talk.blockMicrophone(Promise.reject(new Error("UNSUPPORTED")));
  void talk.startHold();
  await talk.settle();
  expect(talk.now()).toMatchObject({ isTextFallback: true, isRecording: false });
  expect(talk.now().notice).toMatch(/^Микрофон недоступен/);
});

test("a turn that found no line is kept, and the mentor isn't said to have refused it", async () => {
  const talk = openTalk();
  await talk.start();
  // One error carries a code from the service and the other comes from fetch itself; both must
  // read as a lost connection and keep the turn for a retry.
  for (const error of [refusal("COACH_TIMEOUT"), new TypeError("Failed to fetch")]) {
    turn.mockRejectedValueOnce(error);
    await talk.speak();
    expect(talk.now().notice).toMatch(/^Нет связи с наставником/);
    expect(talk.now().retryTurn).not.toBeNull();
  }
});

test.each(["a turn", "the end"])(
  "a conversation that the service lost, as %s tells, begins anew as another one",
  async (call) => {
    const talk = openTalk();
    await talk.start();
    const lost = refusal("MENTOR_SESSION_NOT_FOUND");
    // Both calls are prepared, though each case uses one; the reset in beforeEach drops the other.
    turn.mockRejectedValueOnce(lost);
    end.mockRejectedValueOnce(lost);
    await (call === "a turn" ? talk.speak() : talk.end("user"));
    expect(talk.now()).toMatchObject({
      sessionId: null,
      retryTurn: null,
      isActive: false,
      notice: "Разговор с наставником прервался. Начните заново.",
    });
    await talk.start();
    const [first, second] = start.mock.calls.map(([, request]) => request.clientSessionId);
    // Unlike a start that failed, which repeats its id, a lost talk needs a new one.
    expect(second).not.toBe(first);
    expect(talk.now()).toMatchObject({ sessionId: SESSION.sessionId, notice: null });
  },
);
