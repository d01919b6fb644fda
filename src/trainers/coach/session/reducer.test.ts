/*
 * Plays sequences of events through the reducer, starting from a new run, and compares the state
 * that comes out; no recorder, timer or request takes part. LOCAL_CHECK is the shared beginning in
 * which a text was sent and failed, so that a copy of the answer stands as the new version. Most
 * cases deal with an analysis that comes late: after edits, during a rehearsal, or after a switch
 * from voice to text. The others follow the life of a request id, a second attempt found after a
 * reload, and the countdown.
 */
import { describe, expect, test } from "vitest";
import { analysisWith } from "../../../voice/testing";
import { type Arrival, type RunEvent, reduceRun } from "./reducer";
import { knownClientId } from "./request";
import { newRun } from "./run";

/**
 * Each event sees the run that the ones before it left. Without events this is the plain new run,
 * which the reset test compares with.
 */
const runAfter = (...events: RunEvent[]) => events.reduce(reduceRun, newRun("new-contact"));
const typed = (change: { answer?: string; rewrite?: string }): RunEvent => ({
  type: "set",
  change,
});
const analysis = analysisWith({ improvedAnswer: "Вариант коуча" });
/**
 * The defaults describe a first attempt in text mode, since firstSessionId is null; a case names
 * only what differs.
 */
const arrives = (changes: Partial<Arrival> = {}): RunEvent => ({
  type: "analyzed",
  arrival: {
    analysis,
    transcript: "Мой ответ",
    sessionId: "s1",
    mode: "text",
    analysisMs: null,
    firstSessionId: null,
    ...changes,
  },
});
const SENT: RunEvent = { type: "send_began", clientSessionId: "c1" };
const FAILED: RunEvent = { type: "send_failed", error: "…", offersReport: true, offersText: false };
const TEXT: RunEvent = { type: "mode_chosen", mode: "text" };
/**
 * A function, because a recording is recognised by the identity of its Blob: each call makes a
 * take that counts as new, even with equal bytes.
 */
const recorded = (): RunEvent => ({
  type: "take_ended",
  take: { blob: new Blob(["звук"]), format: "webm", features: null, seconds: 12 },
});
/**
 * TEXT has to come before the failure. A new run is in voice mode, and there a failure makes no
 * local copy.
 */
const LOCAL_CHECK = [TEXT, typed({ answer: "Мой ответ" }), SENT, FAILED];

describe("a text analysis that comes after the local check", () => {
  test("fills a new version that nobody has touched", () => {
    expect(runAfter(...LOCAL_CHECK)).toMatchObject({ source: "local", rewrite: "Мой ответ" });
    expect(runAfter(...LOCAL_CHECK, arrives())).toMatchObject({
      source: "ai",
      rewrite: "Вариант коуча",
    });
  });

  test("replaces neither an edited new version nor an edited answer", () => {
    // The first edit parts the new version from untouchedRewrite, which is still "Мой ответ". The
    // step back to "draft" is a stage in which an analysis is still accepted, so the edits alone
    // must protect the texts.
    const edits: RunEvent[] = [
      typed({ rewrite: "Моя версия" }),
      { type: "stage_chosen", stage: "draft" },
      typed({ answer: "Мой ответ, длиннее" }),
    ];
    expect(runAfter(...LOCAL_CHECK, ...edits, arrives())).toMatchObject({
      analysis,
      rewrite: "Моя версия",
      answer: "Мой ответ, длиннее",
    });
  });

  test.each<[string, RunEvent[]]>([
    ["rehearses", [{ type: "rehearsal_began" }]],
    ["is done", [{ type: "rehearsal_began" }, { type: "rehearsal_ended" }]],
  ])("leaves alone who %s", (_, events) => {
    const before = [
      ...LOCAL_CHECK,
      { type: "stage_chosen", stage: "rehearse" } as const,
      ...events,
    ];
    // A turned-down arrival only sets isSending to false, which the failure did already, so the
    // whole run must be equal and not just a few fields.
    expect(runAfter(...before, arrives())).toEqual(runAfter(...before));
  });
});

test("a late analysis of a recording doesn't replace the text that was written instead", () => {
  // The stage is still "draft", which would admit an analysis. What keeps it out is a voice
  // arrival meeting text mode with an answer that isn't blank.
  const before = [recorded(), SENT, FAILED, TEXT, typed({ answer: "Пишу" })];
  expect(runAfter(...before, arrives({ mode: "voice" }))).toMatchObject({
    stage: "draft",
    answer: "Пишу",
  });
});

test("a take keeps its id through a failure, but not once it was unheard or recorded anew", () => {
  // The failure keeps lastRequest, "not_heard" clears it, and a new take no longer matches its
  // fingerprint.
  expect(knownClientId(runAfter(recorded(), SENT, FAILED))).toBe("c1");
  expect(knownClientId(runAfter(recorded(), SENT, { type: "not_heard", error: null }))).toBeNull();
  expect(knownClientId(runAfter(recorded(), SENT, FAILED, recorded()))).toBeNull();
});

test("a second attempt that is found after a reload brings its first one along", () => {
  const first = { analysis: analysisWith({ summary: "Первая" }), transcript: "Было" };
  expect(
    runAfter(arrives({ mode: "voice", transcript: "Стало", firstSessionId: "s0", first })),
  ).toMatchObject({
    stage: "done",
    firstAnalysis: first.analysis,
    answer: "Было",
    secondTranscript: "Стало",
  });
});

test("the rehearsal ends with its sixtieth second, and a reset stops it", () => {
  const ticks = (count: number) => Array<RunEvent>(count).fill({ type: "rehearsal_ticked" });
  const began: RunEvent[] = [
    { type: "stage_chosen", stage: "rehearse" },
    { type: "rehearsal_began" },
  ];
  // Fifty-nine ticks take 60 down to 1; the next one finds 1, sets 0 and moves to "done". After a
  // reset the ticks find no rehearsal and change nothing.
  expect(runAfter(...began, ...ticks(59))).toMatchObject({ stage: "rehearse", rehearseLeftSec: 1 });
  expect(runAfter(...began, ...ticks(60))).toMatchObject({ stage: "done", rehearseLeftSec: 0 });
  expect(runAfter(...began, { type: "reset" }, ...ticks(60))).toEqual(runAfter());
});
