/*
 * Pins down the rules of a talk by calling plain functions on built fixtures, without rendering
 * anything. The fixtures take overrides, so each case spells out just the fields it depends on.
 * State is passed along by hand: the run and memory returned by one applyHybridTurn are the input
 * of the next, and the run given first stays usable for comparison. Errors and repeated sending
 * are checked separately, with a mocked sender and a wait that resolves at once.
 */
import { expect, test, vi } from "vitest";
import { ApiRequestError } from "../../../core/api/errors";
import { hybridOf, nodeOf, OUTCOME, resultOf, runOf, turnOf } from "../testing";
import {
  applyTurn,
  conversationLines,
  resumeLabelOf,
  scalePercent,
  sendUntilAnswered,
  telHref,
} from "./conversation";
import { dialogsErrorKind } from "./failures";
import { applyHybridTurn, INITIAL_DIALOG_MEMORY, takeHint, turnCounterOf } from "./memory";

// The number in a key is the turn a line belongs to. Two answered turns give two pairs, and the
// node of an active run adds a fifth line under the next number, c-3-n3.
test("a talk reads as lines in turn, and only an active one has an open line", () => {
  const run = runOf({ turn: 2, turns: [turnOf(1), turnOf(2)], node: nodeOf("n3") });
  const keysOf = (change = {}) => conversationLines({ ...run, ...change }).map(({ key }) => key);
  expect(keysOf()).toEqual(["c-1-n1", "p-1-n1", "c-2-n2", "p-2-n2", "c-3-n3"]);
  // The fixture still has its node here, so it is the status alone that removes the open line.
  expect(keysOf({ status: "abandoned" })).toHaveLength(4);
  // A turn with nothing said gives the character's line without a reply after it.
  expect(keysOf({ turns: [turnOf(1, "firm", { said: null })], node: null })).toEqual(["c-1-n1"]);
  // A finished run ends with its outcome in the place of an open line.
  expect(keysOf({ node: null, outcome: OUTCOME, status: "finished" }).at(-1)).toBe("o-compromise");
});

test("an answer moves the run on; a safety stop leaves it where it stood", () => {
  const safety = { message: "Остановились", contacts: [], resumeLabel: " " };
  const run = runOf();
  expect(applyTurn(run, resultOf())).toMatchObject({
    turn: 1,
    scales: { tension: 35, trust: 40 },
    node: { id: "n2" },
    turns: [{ turn: 1, nodeId: "n1", said: "Ответ 1" }],
  });

  // A stop carries neither an answer nor a next node, so there is nothing to add to the turns.
  const stop = resultOf({ status: "safety_stop", answer: null, next: null, safety });
  const stopped = applyTurn(run, stop);
  // toEqual covers the whole run: turn, scales and turns must stay as they were, and the node goes
  // to null so that no line is left open.
  expect(stopped).toEqual({ ...run, status: "safety_stop", safety, node: null });
  // A label of spaces counts as no label.
  expect(resumeLabelOf(stopped)).toBeNull();
  const withLabel = { ...stopped, safety: { ...safety, resumeLabel: "Продолжить " } };
  // A real label comes back untrimmed, and only while the status is safety_stop: the same safety
  // data on an active run gives null.
  expect([resumeLabelOf(withLabel), resumeLabelOf({ ...withLabel, status: "active" })]).toEqual([
    "Продолжить ",
    null,
  ]);
  // Spaces, brackets and dashes are dropped, while the leading plus is kept.
  expect(telHref("+7 (000) 123-45-67")).toBe("tel:+70001234567");
  // Values are held within 0 to 100 and then rounded: -5 gives 0, 140 gives 100, 42.5 gives 43.
  expect([-5, 140, 42.5].map(scalePercent)).toEqual([0, 100, 43]);
});

// The status alone doesn't settle the kind: the code, and for some codes the payload, can change
// it. Rows with an undefined or unknown code show the fallback of their status, and retryable:
// false turns a failed turn from failed_retryable into retry_turn.
test.each([
  [429, "DIALOG_RETRY_LIMIT", { scope: "day" }, "retry_day"],
  [429, "DIALOG_RETRY_LIMIT", { scope: "turn" }, "retry_turn"],
  [429, undefined, {}, "retry_turn"],
  [429, "DIALOG_DAILY_LIMIT", {}, "daily_limit"],
  [400, "AI_CONSENT_REQUIRED", {}, "consent_required"],
  [400, "OTHER", {}, "failed"],
  [404, "FEATURE_DISABLED", {}, "disabled"],
  [404, "OTHER", {}, "not_found"],
  [409, "DIALOG_RUN_NOT_FINISHED", {}, "closed"],
  [409, "OTHER", {}, "failed"],
  [503, "DIALOG_TURN_FAILED", { retryable: false }, "retry_turn"],
  [503, "DIALOG_TURN_FAILED", {}, "failed_retryable"],
  [502, "DIALOG_SHAPE", {}, "failed_retryable"],
  [403, undefined, {}, "failed"],
] as const)("%s %s %o means %s", (status, code, payload, kind) => {
  expect(dialogsErrorKind(new ApiRequestError(status, "no", code, { payload }))).toBe(kind);
});

test("a lost network is told from other errors", () => {
  const silence = new ApiRequestError(504, "no answer", "COACH_TIMEOUT");
  expect(dialogsErrorKind(silence)).toBe("failed_retryable");
  // The error is the same object as above, so only the browser's own offline flag changes the
  // answer.
  vi.stubGlobal("navigator", { onLine: false });
  expect(dialogsErrorKind(silence)).toBe("offline");
  // The real navigator comes back first, so the two checks below depend on the type of the error:
  // a TypeError is read as a lost network, a plain Error as a failure.
  vi.unstubAllGlobals();
  expect(dialogsErrorKind(new TypeError("network"))).toBe("offline");
  expect(dialogsErrorKind(new Error("a bug"))).toBe("failed");
});

test("a busy server is asked thirteen times", async () => {
  const pending = { kind: "pending" } as const;
  const wait = vi.fn(async () => {});
  const send = vi.fn(
    async (): Promise<typeof pending | { kind: "done"; value: string }> => pending,
  );
  expect(await sendUntilAnswered({ send, wait })).toBe("slow");
  // Twelve pauses lie between thirteen sends. There is none after the last, because nothing would
  // be asked after it.
  expect([send.mock.calls.length, wait.mock.calls]).toEqual([13, Array(12).fill([1500])]);

  // mockClear forgets the calls but keeps the implementation. The queued answers are used up in
  // order: twelve pending ones, then a real one on the thirteenth send, which must still be
  // accepted.
  send.mockClear();
  for (let count = 0; count < 12; count += 1) send.mockResolvedValueOnce(pending);
  send.mockResolvedValueOnce({ kind: "done", value: "answer" });
  expect(await sendUntilAnswered({ send, wait })).toBe("answer");
});

test("the counter grows by the hidden part, which is announced where it opens", () => {
  const run = runOf();
  expect(turnCounterOf(run, INITIAL_DIALOG_MEMORY)).toMatchObject({
    turn: 1,
    max: 10,
    last: false,
  });

  const nine = applyHybridTurn(
    run,
    resultOf({ hybrid: hybridOf({ turnNumber: 9 }) }),
    INITIAL_DIALOG_MEMORY,
    null,
  );
  // Nine turns are behind, so the counter shows the tenth, and since that equals the maximum it is
  // the last.
  expect(turnCounterOf(nine.run, nine.memory)).toMatchObject({ turn: 10, max: 10, last: true });
  // The reply is stored under the key of the line that opens next, c-2-n2, not of the line just
  // answered.
  expect(nine.memory).toMatchObject({
    secretAt: null,
    lines: { "c-2-n2": { text: "Ну, допустим." } },
  });

  const secret = hybridOf({ turnNumber: 9, maxTurns: 15, secretTurnsUnlocked: true });
  const opened = applyHybridTurn(
    nine.run,
    resultOf({ turn: 2, hybrid: secret }),
    nine.memory,
    null,
  );
  // The second answer raises the maximum from 10 to 15, and the place is the line that opens after
  // it, hence turn 3 in the key.
  expect(opened.memory.secretAt).toBe("c-3-n2");
  expect(turnCounterOf(opened.run, opened.memory)).toMatchObject({ max: 15, secret: true });
  // The same unlock applied to a fresh run and the starting memory marks no place.
  const atOnce = applyHybridTurn(run, resultOf({ hybrid: secret }), INITIAL_DIALOG_MEMORY, null);
  expect(atOnce.memory.secretAt).toBeNull();
});

test("an answer that doesn't count is kept beside its line, and the line stays open", () => {
  const run = runOf();
  const hold = (notCountedReason: "by_example" | "nonsense") =>
    resultOf({
      answer: null,
      next: null,
      turn: 0,
      hybrid: hybridOf({ turnNumber: 0, counted: false, notCountedReason }),
    });
  // Both holds hang on c-1-n1, because the first one left the run at the same line.
  const first = applyHybridTurn(run, hold("by_example"), INITIAL_DIALOG_MEMORY, null);
  const second = applyHybridTurn(first.run, hold("nonsense"), first.memory, null);
  expect(second.run).toEqual(run);
  expect(second.memory.holds).toMatchObject([
    { key: "h-0", afterKey: "c-1-n1", reason: "off_topic" },
    { key: "h-0", afterKey: "c-1-n1", reason: "nonsense" },
  ]);
});

test("three hints are given, and one that was opened can be read again", () => {
  // takeHint gives null when it refuses, so the fallback keeps the memory gathered so far.
  const hints = [1, 2, 3].reduce(
    (memory, turn) => takeHint(memory, turn) ?? memory,
    INITIAL_DIALOG_MEMORY,
  );
  expect(hints.hintTurns).toEqual([1, 2, 3]);
  // A fourth turn is refused once three are used, while turn 2 is already on the list and returns
  // the memory unchanged.
  expect([takeHint(hints, 4), takeHint(hints, 2)]).toEqual([null, hints]);
});
