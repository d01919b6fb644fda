/*
 * Checks how long drafts live on the device, how older stored ones are read, when they are
 * removed, and how the clarifying questions rotate. The tests work on the browser's real
 * localStorage, which is emptied before each one.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { dropKeptSpeech } from "../../core/session/data-owner";
import { currentSession, type SessionRecord } from "../../core/session/scope";
import { signIn } from "../../core/util/testing";
import { readTextCoachDraft, saveTextCoachDraft, type TextCoachDraft } from "./draft-store";
import { pickClarifyingQuestion } from "./session/clarify";

const DRAFT: TextCoachDraft = {
  scenarioId: "new-contact",
  inputMode: "text",
  context: "",
  listener: "",
  purpose: "",
  draft: "Добрый день",
  saveToHistory: false,
  isTranscript: false,
};

const WEEK_MS = 7 * 24 * 60 * 60 * 1000;

beforeEach(() => localStorage.clear());

// The limit itself still counts: at exactly seven days the draft is found, one millisecond later
// it is gone. A negative age is treated as fresh.
test.each([
  [WEEK_MS, DRAFT],
  [WEEK_MS + 1, null],
  [-1, DRAFT], // the phone's clock was set back
])("a draft that is %i ms old", (ageMs, found) => {
  // Only Date is faked. It stands still between saving and the shift, so the ages are exact to the
  // millisecond.
  vi.useFakeTimers({ toFake: ["Date"] });
  onTestFinished(() => void vi.useRealTimers());
  saveTextCoachDraft("situation", DRAFT);
  vi.setSystemTime(Date.now() + ageMs);
  expect(readTextCoachDraft("situation")).toEqual(found);
});

test("a draft of an earlier version is found", () => {
  // Takes out the two fields an older record lacks. DRAFT has saveToHistory false, so the true
  // expected below can only come from the default on reading.
  const { saveToHistory: _, isTranscript: __, ...former } = DRAFT;
  const stored = JSON.stringify({ ...former, at: Date.now() });
  localStorage.setItem("sanvel.text-coach.draft.v1:situation", stored);
  expect(readTextCoachDraft("situation")).toEqual({ ...DRAFT, saveToHistory: true });
});

test("a transcript goes with the history of analyses, a typed answer stays", () => {
  signIn("anna");
  saveTextCoachDraft("situation", DRAFT);
  saveTextCoachDraft("diagnosis", DRAFT);
  // Overwrites the typed draft just saved for this trainer, so one trainer now holds a transcript
  // and the other a typed text.
  saveTextCoachDraft("diagnosis", { ...DRAFT, isTranscript: true });
  dropKeptSpeech(currentSession() as SessionRecord);
  expect(readTextCoachDraft("situation")).toEqual(DRAFT);
  expect(readTextCoachDraft("diagnosis")).toBeNull();
});

test("a draft goes with its last word", () => {
  saveTextCoachDraft("situation", DRAFT);
  saveTextCoachDraft("situation", { ...DRAFT, draft: " " });
  expect(readTextCoachDraft("situation")).toBeNull();
});

test("the questions of a situation take turns, whatever the device has stored", () => {
  const next = () => pickClarifyingQuestion("difficult-question")?.rule;
  // Four rules in turn, and the fifth pick is the first one again.
  expect(Array.from({ length: 5 }, next)).toEqual(["digits", "when", "next", "generic", "digits"]);
  const key = "sanvel.textCoach.clarifyRotation.v1:difficult-question";
  // A stored -1 leads to the last rule and then wraps round to the first; text that is no number
  // starts from the first.
  localStorage.setItem(key, "-1");
  expect([next(), next()]).toEqual(["generic", "digits"]);
  localStorage.setItem(key, "abc");
  expect(next()).toBe("digits");
  expect(pickClarifyingQuestion("diagnosis-self-intro")).toBeNull();
});
