/*
 * Tests the sender of answers without a screen, under fake timers and with the API mocked.
 * openTalk() builds a host and a sender; tests queue server replies, send, and then compare the
 * turn ids, the sender's state and the host callbacks. The recurring concern is identity: an
 * unchanged answer keeps its id through resends and even through leaving the talk, so that it
 * counts once. The last group shares a stubbed localStorage between two senders to play the return
 * to a talk.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import type { DialogRun } from "../../../api/schemas/dialogs";
import { ApiRequestError } from "../../../core/api/errors";
import { storedKeys } from "../../../core/storage";
import { memoryStorage, signIn } from "../../../core/util/testing";
import { type DialogTurnRequest, fetchDialogRun, sendDialogTurn } from "../dialogs-api";
import { INITIAL_DIALOG_MEMORY } from "../model/memory";
import { hybridOf, RUN_ID, resultOf, runOf } from "../testing";
import { createTurnSender } from "./turn-sender";

// The factory supplies just these two functions; a test that calls resume() would have to add
// resumeDialogRun here.
vi.mock("../dialogs-api", () => ({ sendDialogTurn: vi.fn(), fetchDialogRun: vi.fn() }));

const answers = vi.mocked(sendDialogTurn);
const sentIds = () => answers.mock.calls.map(([, , turn]) => turn.turnId);
const PENDING = { kind: "pending" } as const;
const VOICE = { audioBase64: "A".repeat(20), audioFormat: "webm", audioDurationSec: 4.3 } as const;

beforeEach(() => {
  vi.useFakeTimers();
  // Also drops queued one-time replies, so that one left unused can't answer the next test.
  answers.mockReset();
});
afterEach(() => void vi.useRealTimers());

function openTalk({ hybrid = false } = {}) {
  const host = {
    token: signIn("anna"),
    run: runOf(),
    memory: hybrid ? INITIAL_DIALOG_MEMORY : undefined,
    onRun: vi.fn(),
    onMemory: vi.fn(),
  };
  // The sender reads the host anew through this function, so assigning host.run takes effect at
  // once. The mocked onRun doesn't write the run back; a test that needs this does it itself.
  const sender = createTurnSender(() => host);
  const say = async (text: string) => {
    sender.type(text);
    await sender.send();
  };
  return { host, sender, say };
}

/**
 * Queues a single refusal. The payload can change how the same code is judged, as with retryable:
 * false below.
 */
const fail = (status: number, code: string, payload = {}) =>
  answers.mockRejectedValueOnce(new ApiRequestError(status, "no", code, { payload }));

test("a turn that is still being judged is asked for again, and counts once", async () => {
  const { host, sender, say } = openTalk();
  answers.mockResolvedValueOnce(PENDING).mockResolvedValueOnce(PENDING);
  answers.mockResolvedValueOnce({ kind: "done", value: resultOf() });

  const sent = say(" Давайте решим ");
  // One millisecond before the third request is due; the next step of 1 ms releases it.
  await vi.advanceTimersByTimeAsync(2999);
  expect(answers).toHaveBeenCalledTimes(2);
  // The stage is still "sending", so this call returns at once and adds no request.
  await sender.send();
  await vi.advanceTimersByTimeAsync(1);
  await sent;

  expect(new Set(sentIds()).size).toBe(1);
  expect(answers.mock.calls.map(([, , turn]) => "text" in turn && turn.text)).toEqual(
    Array(3).fill("Давайте решим"),
  );
  expect(host.onRun).toHaveBeenCalledOnce();
  expect(host.onRun.mock.lastCall?.[0].turns).toHaveLength(1);
  expect(sender.get()).toMatchObject({ stage: "idle", text: "", pending: null });
});

test("a slow answer is sent again under its own id, and a changed one under another", async () => {
  const { sender, say } = openTalk();
  answers.mockResolvedValue(PENDING);
  const sent = say("Давайте решим");
  await vi.advanceTimersByTimeAsync(18_000);
  await sent;
  // A request at the start and one every 1.5 s make 1 + 18 / 1.5 = 13, after which the sender
  // gives up waiting.
  expect([sentIds().length, sender.get().stage]).toEqual([13, "slow"]);

  answers.mockRejectedValue(new TypeError("network"));
  await sender.send({ isResend: true });
  await say("Давайте решим.");
  await say("Давайте решим.");
  // Index 12 is the last of the 13 slow requests. The unchanged resend shares its id, the added
  // full stop brings a new one, and repeating that text after a failure reuses the new one.
  const [first, ...later] = sentIds().slice(12);
  expect(later[0]).toBe(first);
  expect(later[1]).not.toBe(first);
  expect(later[2]).toBe(later[1]);
});

test("a spoken answer can be sent again unless it was refused, and leaves the written one alone", async () => {
  const { sender } = openTalk({ hybrid: true });
  fail(503, "DIALOG_TURN_FAILED");
  await sender.send({ voice: VOICE });
  // Typing normally clears the error, but not while a spoken answer is pending, since it can be
  // resent only from beside that error.
  sender.type("черновик");
  expect(sender.get().error).toBe("failed_retryable");
  // Now the failure is final: the kind becomes retry_turn and the pending recording is dropped,
  // while the typed text stays.
  fail(503, "DIALOG_TURN_FAILED", { retryable: false });
  await sender.send({ isResend: true });
  expect(sentIds()[1]).toBe(sentIds()[0]);
  expect(sender.get()).toMatchObject({ error: "retry_turn", pending: null, text: "черновик" });

  answers.mockResolvedValueOnce({ kind: "done", value: resultOf({ hybrid: hybridOf() }) });
  // With no recording pending, a resend falls through to the typed text.
  await sender.send({ isResend: true });
  const turn: Partial<DialogTurnRequest> = { text: "черновик" };
  expect(answers.mock.lastCall?.[2]).toMatchObject(turn);
});

test("the character's reply plays by itself, and a spoken answer is measured", async () => {
  const { host, sender } = openTalk({ hybrid: true });
  answers.mockResolvedValueOnce({ kind: "done", value: resultOf({ hybrid: hybridOf() }) });
  await sender.send({ voice: VOICE });
  expect(sender.get().autoplayKey).toBe("c-2-n2");
  const [runId, memory] = host.onMemory.mock.lastCall ?? [];
  expect(runId).toBe(RUN_ID);
  // The rate comes from the transcript and the recorded length: two words in 4.3 s make 2 / 4.3 ×
  // 60 ≈ 28 per minute.
  expect(memory.voice).toMatchObject([{ turnNumber: 1, durationSec: 4.3, wpm: 28 }]);
});

test("a talk that was closed elsewhere is read again; a refused consent is no failure", async () => {
  const { host, sender, say } = openTalk();
  const closed = runOf({ status: "abandoned" });
  vi.mocked(fetchDialogRun).mockResolvedValueOnce(closed);
  // This code makes the sender fetch the run and pass it to onRun, so the screen learns that the
  // talk is over.
  fail(409, "DIALOG_RUN_CLOSED");
  await say("Давайте решим");
  expect(host.onRun).toHaveBeenCalledWith(closed);

  fail(403, "AI_CONSENT_DECLINED");
  await sender.send();
  expect(sender.get()).toMatchObject({ declined: true, error: null, stage: "idle" });
  // A declined consent keeps the pending turn, so the same answer can go out under the same id
  // afterwards.
  expect(sender.get().pending?.text).toBe("Давайте решим");
});

describe("a typed answer whose author went back", () => {
  const TEXT = "Давайте решим";
  /** The screen of the same talk, opened once more. */
  function comeBack(change: Partial<DialogRun> = {}) {
    // A second sender with empty state: whatever restore() finds can only have come from storage.
    const talk = openTalk();
    talk.host.run = runOf(change);
    talk.sender.restore();
    return talk;
  }

  test.each<{
    what: string;
    happens(talk: ReturnType<typeof openTalk>): unknown;
    run?: Partial<DialogRun>;
    found: string;
  }>([
    { what: "typed", happens: ({ sender }) => sender.type(TEXT), found: TEXT },
    {
      what: "not sent for want of a line",
      happens({ say }) {
        answers.mockRejectedValueOnce(new TypeError("network"));
        return say(TEXT);
      },
      found: TEXT,
    },
    {
      what: "still on its way",
      happens({ say }) {
        // A promise that never settles stands for a request in flight. The call isn't returned,
        // because awaiting it would hang the test.
        answers.mockReturnValueOnce(new Promise(() => {}));
        void say(TEXT);
      },
      found: TEXT,
    },
    {
      what: "on its way then, and answered since",
      happens({ say }) {
        // The draft is kept with the turn count at sending. The talk reopens with a higher count,
        // so the draft is taken as answered and removed.
        answers.mockReturnValueOnce(new Promise(() => {}));
        void say(TEXT);
      },
      run: { turn: 1 },
      found: "",
    },
    {
      what: "typed beside a spoken one that was answered",
      async happens({ sender }) {
        // While a recording is pending the typed text is kept without a sent mark, so a higher
        // turn count doesn't make it look answered.
        sender.type(TEXT);
        answers.mockResolvedValueOnce({ kind: "done", value: resultOf() });
        await sender.send({ voice: VOICE });
      },
      run: { turn: 1 },
      found: TEXT,
    },
    {
      what: "answered",
      happens({ say }) {
        answers.mockResolvedValueOnce({ kind: "done", value: resultOf() });
        return say(TEXT);
      },
      found: "",
    },
    {
      what: "emptied",
      happens({ sender }) {
        sender.type(TEXT);
        sender.type("");
      },
      found: "",
    },
    {
      what: "typed in a talk that is over",
      happens({ say }) {
        vi.mocked(fetchDialogRun).mockResolvedValueOnce(runOf({ status: "abandoned" }));
        fail(409, "DIALOG_RUN_CLOSED");
        return say(TEXT);
      },
      found: "",
    },
    {
      what: "typed in another talk",
      // Loading for another run returns null but leaves the draft in storage, hence the second
      // condition on isKept below.
      happens: ({ sender }) => sender.type(TEXT),
      run: { runId: "another" },
      found: "",
    },
  ])("$what: «$found» is there", async ({ happens, run, found }) => {
    vi.stubGlobal("localStorage", memoryStorage());
    await happens(openTalk());
    expect(comeBack(run).sender.get().text).toBe(found);
    const isKept = storedKeys(localStorage).some((key) => key.startsWith("sanvel.draft."));
    expect(isKept).toBe(found !== "" || run?.runId !== undefined);
  });

  test("it is the same one to the server, and answered once", async () => {
    vi.stubGlobal("localStorage", memoryStorage());
    // The promise's executor runs at once and puts the real resolve here, so the first reply can
    // be released after the second sender has started.
    let answerFirst: (answer: Awaited<ReturnType<typeof sendDialogTurn>>) => void = () => {};
    answers.mockReturnValueOnce(
      new Promise((resolve) => {
        answerFirst = resolve;
      }),
    );
    const first = openTalk();
    const sent = first.say(TEXT);
    const { host, sender } = comeBack();
    // Plays the screen's part: the run from the first sender reaches the second host, and follow()
    // is told. While the second is still sending, follow() changes nothing and leaves the end to
    // its own reply.
    first.host.onRun.mockImplementation((run) => {
      host.run = run;
      sender.follow();
    });

    // If the first reply is already in the run, accept() stops at the duplicate, as its turn isn't
    // beyond the run's. Applying it again would make two turns out of one answer.
    answers.mockResolvedValueOnce({ kind: "done", value: resultOf({ duplicate: true }) });
    const resent = sender.send();
    answerFirst({ kind: "done", value: resultOf() });
    await Promise.all([sent, resent]);
    expect(new Set(sentIds()).size).toBe(1);
    expect(host.run.turns).toHaveLength(1);
    expect(sender.get()).toMatchObject({ text: "", pending: null, stage: "idle" });
  });
});
