/*
 * Puts one specimen of each thing that exists only on this device through the events that end,
 * change or interrupt a session, then checks what its owner still finds. The table pairs a way to
 * keep each specimen with a way to find it, and both run through the app's own storage modules. A
 * case signs in as anna, keeps everything, lets one event happen, signs her in again and compares
 * the names found with an exact list. Storages, clock, network and session are shared by the
 * cases, so they are set before each and put back after it.
 */
import * as v from "valibot";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { flushPendingOnboarding, savePendingOnboarding } from "../../api/onboarding/onboarding";
import { asRecord, stringValue } from "../../api/readers";
import { reportTrainerRound } from "../../api/trainers/rounds";
import { countUnsentReports } from "../../api/trainers/unsent-reports";
import { fakeNetwork } from "../../core/api/testing";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { clearAccountJustDeleted } from "../../core/session/account-deleted";
import { bothStorages, ONLY_COPIES } from "../../core/session/data-owner";
import { createKeptDraft } from "../../core/session/kept-draft";
import { accountScopedKey, clearCurrentSession } from "../../core/session/scope";
import { accountSignInResumed, leaveWebSession } from "../../core/session/sign-in";
import { tokenSubject } from "../../core/token-subject";
import { signIn } from "../../core/util/testing";
import { keepEssay, readKeptEssay } from "../../learn/questions/essay/kept-essay";
import { typedTake } from "../../onboarding/two-take/take/typed-take";
import { mergeHubSessions } from "../../practice/history/hub-sessions";
import { readDraft, readPending, writeDraft, writePending } from "../../practice/own/own-storage";
import { clearHistory } from "../../support/account/privacy/clear-history";
import {
  readSupportNewDraft,
  readSupportOutgoing,
  readSupportThreadDraft,
  writeSupportNewDraft,
  writeSupportOutgoing,
  writeSupportThreadDraft,
} from "../../support/tickets/drafts";
import { readTextCoachDraft, saveTextCoachDraft } from "../../trainers/coach/draft-store";
import { saveTextCoachResult } from "../../trainers/coach/results-store";
import { REWRITE_DRAFTS } from "../../trainers/coach/rewrite-draft";
import { createHeldTake } from "../../trainers/framework/round/held-take";
import { readSpeechFavorites, saveSpeechFavorite } from "../../trainers/framework/speech-favorites";
import { readPrompterDraft, savePrompterDraft } from "../../trainers/prompter/prompter-draft";
import { readSpeechLibrary, saveToSpeechLibrary } from "../../trainers/prompter/stored/library";
import { DEFAULT_SOURCE } from "../../trainers/prompter/texts/source";
import { dropTakesOfLeaver } from "../../voice/offline/offline-take-flush";
import { keepTake, offlineTakeStore } from "../../voice/offline/offline-takes";
import { deleteAccountAndLeave } from "../overlays/delete-account";
import { keepReport, sendWaitingReports } from "../overlays/waiting-reports";
import type { Root } from "../root/root";

const HOUR_MS = 60 * 60 * 1000;
const DAY_MS = 24 * HOUR_MS;
const TEXT = "Друзья, я начну с главного";
/**
 * Fields shared by the new version and by both begun answers; each of those entries spreads them
 * and adds its own text.
 */
const ANSWER = { scenarioId: "raise", inputMode: "text", context: "", listener: "", purpose: "" };

const films = createKeptDraft("films", asRecord);
const begunQuestion = createKeptDraft("courses.question", asRecord);
const awaitedEnd = createKeptDraft("courses.end", stringValue);
const heldTake = createHeldTake("test", v.string());

/**
 * One row of the table. Many rows ignore the token they are given and depend on who is signed in
 * at that moment, so the right account has to be signed in before either function is called.
 */
interface Kind {
  /**
   * May be synchronous or return a promise; the caller awaits both alike.
   */
  keep(token: string): unknown;
  /** Whether the account of the token finds it. */
  find(token: string): unknown;
  /**
   * Marks what clearing the history is expected to take away. Rows without it must survive that.
   */
  holdsSpeech?: true;
}

/** All that only this device has, kept and found again as the app does it. */
const KINDS: Record<string, Kind> = {
  "a recording": {
    // The casts let the row pass only the fields it names, without building a full request.
    keep: (token) =>
      keepTake(token, { clientSessionId: "1", scenarioId: "raise" } as never, {} as never),
    // Recordings are listed by the subject inside the token, not by the token itself, so a new
    // token of the same account still finds them. Without a store the count is undefined, which
    // reads as not found.
    find: async (token) => (await offlineTakeStore()?.list(tokenSubject(token) ?? ""))?.length,
    holdsSpeech: true,
  },
  "a recording for the screen of its trainer": {
    keep: () =>
      heldTake.keep({ id: "1", audioBase64: "AAAA", format: "webm", seconds: 9, task: "" }),
    find: heldTake.load,
    holdsSpeech: true,
  },
  "a round": {
    // The fake network answers this report with "offline", so the round stays behind as unsent and
    // the count finds it.
    keep(token) {
      const round = { topicId: "1", mode: "speech", speakElapsedSec: 40 } as const;
      return reportTrainerRound(token, { ...round, clientRoundId: "1" });
    },
    find: countUnsentReports,
  },
  "a saved speech": {
    keep: (token) => saveSpeechFavorite(token, { id: "1", title: "", text: TEXT, savedAt: "" }),
    find: (token) => readSpeechFavorites(token).length,
  },
  "a past text": {
    keep: () => saveToSpeechLibrary({ title: "", situation: "", mode: "freeform", text: TEXT }),
    find: () => readSpeechLibrary().length,
  },
  "a finished training of a speech": {
    keep: (token) => saveTextCoachResult(token, { draft: TEXT, score: 7 } as never),
    // The list of the server's sessions is empty here, so whatever the merge returns came from the
    // device.
    find: (token) => mergeHubSessions([], token, new Set()).length,
    holdsSpeech: true,
  },
  "a new version": {
    keep: () =>
      REWRITE_DRAFTS.situation.save({
        ...ANSWER,
        ...{ answer: TEXT, rewrite: TEXT, untouchedRewrite: "", words: [] },
        ...{ analysis: null, source: null, sessionId: null, firstSessionId: null },
      } as never),
    find: () => REWRITE_DRAFTS.situation.load(),
    holdsSpeech: true,
  },
  "a typed take": { keep: () => typedTake.keep(1, TEXT), find: () => typedTake.load(1) },
  "a begun answer": {
    keep: () => saveTextCoachDraft("situation", { ...ANSWER, draft: TEXT } as never),
    find: () => readTextCoachDraft("situation"),
  },
  "an answer that began as a transcript": {
    // Uses another trainer's slot than the plain begun answer, "diagnosis" instead of "situation",
    // so the two rows don't overwrite each other. The flag isTranscript is what makes this draft
    // count as speech when the history is cleared.
    keep() {
      const heard = { ...ANSWER, draft: TEXT, isTranscript: true };
      saveTextCoachDraft("diagnosis", heard as never);
    },
    find: () => readTextCoachDraft("diagnosis"),
    holdsSpeech: true,
  },
  "a text for the prompter": {
    keep: () => savePrompterDraft({ ...DEFAULT_SOURCE, freeform: TEXT }),
    find: readPrompterDraft,
  },
  "a film's place": { keep: () => films.save({ "lesson:1:2": 60 }), find: films.load },
  "a question that was begun": {
    keep: () => begunQuestion.save({ question: "1", answer: TEXT }),
    find: begunQuestion.load,
  },
  "an end of a course that wasn't seen yet": {
    keep: () => awaitedEnd.save("1"),
    find: awaitedEnd.load,
  },
  "an essay": { keep: () => keepEssay("1", "2", TEXT), find: () => readKeptEssay("1", "2") },
  "a step of the own practice": {
    keep: () => writeDraft("1", "no", TEXT),
    find: () => readDraft("1", "no"),
  },
  "an unsent step": {
    // Shares practice "1" and step "no" with the row above, so a draft and an unsent event of the
    // same step have to live side by side.
    keep: () => writePending("1", { eventId: "1", revision: 1, stepId: "no", type: "answer" }),
    find: () => readPending("1"),
  },
  "answers of the first run": {
    // The lookup of this row is the flush itself, so a truthy result of sending counts as found.
    // The waiting reports of errors are looked up in the same way.
    keep: (token) => savePendingOnboarding({ goal: "work" }, token),
    find: flushPendingOnboarding,
  },
  "a report of an error": {
    keep: () => keepReport({ screen: "home", message: TEXT }),
    find: sendWaitingReports,
  },
  "a letter to support": {
    keep: () => writeSupportNewDraft({ kind: "idea", text: TEXT }),
    find: readSupportNewDraft,
  },
  "a begun reply": {
    keep: () => writeSupportThreadDraft("1", TEXT),
    find: () => readSupportThreadDraft("1"),
  },
  "an unsent reply": {
    keep: () =>
      writeSupportOutgoing("1", [{ clientMessageId: "1", body: TEXT, createdAt: "" } as never]),
    find: () => readSupportOutgoing("1").length,
  },
};

/** As earlier versions left them in the tab, whose page is then loaded anew with this one. */
function keepFormerSupportTexts() {
  // The letter and the outgoing list were stored as JSON, the begun reply as bare text, so the
  // values differ in form on purpose.
  const former = {
    "newDraft.v1": JSON.stringify({ kind: "idea", text: TEXT }),
    "threadDraft.v1:1": TEXT,
    "outgoing.v1:1": JSON.stringify([{ clientMessageId: "1", body: TEXT, createdAt: "" }]),
  };
  // The key is built for whoever is signed in right now, so a sign-in must come before this call.
  for (const [name, text] of Object.entries(former))
    sessionStorage.setItem(accountScopedKey(`sanvel.support.${name}`), text);
}

/**
 * Keeps the order of the table. The lookup walks the same table, so the lists can be compared with
 * toEqual, which minds the order.
 */
const ALL = Object.keys(KINDS);
/**
 * What is left after the history was cleared: every row that isn't marked as speech.
 */
const WRITTEN = ALL.filter((name) => !KINDS[name]?.holdsSpeech);

/**
 * Keeps the rows one after another, so each write has ended before the next begins and before the
 * event of the case happens.
 */
async function keepAll(token: string) {
  for (const { keep } of Object.values(KINDS)) await keep(token);
}

async function findAll(token: string): Promise<string[]> {
  const found: string[] = [];
  // Truthiness decides. That is why rows that read a list return its length: an empty array would
  // count as found, while 0 doesn't.
  for (const [name, { find }] of Object.entries(KINDS)) if (await find(token)) found.push(name);
  return found;
}

const deleteAccount = (accessToken: string) =>
  deleteAccountAndLeave({ boot: { get: () => ({ session: { accessToken } }) } } as never as Root);

beforeEach(() => {
  // Either storage can be absent, hence the optional call.
  for (const storage of bothStorages()) storage?.clear();
  // Only the date is faked. Timers stay real, so asynchronous storage work goes on by itself while
  // a case can still move the clock.
  vi.useFakeTimers({ toFake: ["Date"] });
  // Everything but the report of a round is answered as a successful deletion, which is what the
  // cases that delete an account need.
  fakeNetwork(({ url }) =>
    url.endsWith("/trainer/rounds") ? "offline" : Response.json({ deleted: true }),
  );
});

afterEach(async () => {
  // A case may end with nobody or somebody else signed in. Anna has to be back before her
  // recordings are dropped, and the session may be cleared only after that.
  signIn("anna");
  await dropTakesOfLeaver();
  clearCurrentSession();
  accountSignInResumed();
  clearAccountJustDeleted();
  forgetServerTime();
  vi.useRealTimers();
});

// Guards the table itself: a prefix listed in ONLY_COPIES that no stored key begins with fails
// here, so a new kind can't be added there without a row. The reverse isn't checked: a row whose
// key matches no prefix passes.
test("every kind of only copy has its line here", async () => {
  await keepAll(signIn("anna"));
  // The former keys are written too, so that prefixes which match only them are covered as well.
  keepFormerSupportTexts();
  const keys = bothStorages().flatMap((storage) => Object.keys(storage ?? {}));
  const unknown = ONLY_COPIES.filter(({ prefix }) => !keys.some((key) => key.startsWith(prefix)));
  expect(unknown).toEqual([]);
});

// Each event gets anna's token, and the list beside it is the whole of what she may find
// afterwards: a row too many fails just like a row too few.
test.each<{ what: string; happens(token: string): unknown; found: string[] }>([
  { what: "the app was closed for good", happens: () => sessionStorage.clear(), found: ALL },
  {
    what: "a sign-in that ran out",
    // The session goes without anybody having chosen to leave, so nothing may be lost.
    happens: () => clearCurrentSession(false, "web.expired"),
    found: ALL,
  },
  {
    what: "another account, who finds none of it",
    // Checks two things: boris sees nothing of hers while he is signed in, and his looking takes
    // nothing away from her.
    happens: async () => expect(await findAll(signIn("boris"))).toEqual([]),
    found: ALL,
  },
  {
    what: "another account that signs out",
    async happens() {
      // The recordings are dropped before the session ends, in the same order as at the author's
      // own sign-out. Here the one who leaves is boris, so anna's things must stay.
      signIn("boris");
      await dropTakesOfLeaver();
      leaveWebSession();
    },
    found: ALL,
  },
  {
    what: "another account that is deleted",
    // The token of boris is used instead of the one handed in, so it is his account that is
    // deleted.
    happens: () => deleteAccount(signIn("boris")),
    found: ALL,
  },
  { what: "the cleared history", happens: clearHistory, found: WRITTEN },
  {
    what: "the author's sign-out",
    async happens() {
      await dropTakesOfLeaver();
      leaveWebSession();
    },
    found: [],
  },
  { what: "the author's deletion", happens: deleteAccount, found: [] },
])("what only this device has, after $what", async ({ happens, found }) => {
  const token = signIn("anna");
  await keepAll(token);
  await happens(token);
  // Some events leave the session for good, so the sign-in is marked as resumed before anna
  // returns. The other cases make the same call, which keeps the ending alike for all.
  accountSignInResumed();
  expect(await findAll(signIn("anna"))).toEqual(found);
});

test("what an earlier version kept for the tab alone waits on the device from now on", async () => {
  const token = signIn("anna");
  keepFormerSupportTexts();
  const kinds = ["a letter to support", "a begun reply", "an unsent reply"];
  expect(await findAll(token)).toEqual(kinds);
  // Empties the tab's storage between two equal lookups. The second can succeed only if the texts
  // have reached the other storage by then.
  sessionStorage.clear();
  expect(await findAll(token)).toEqual(kinds);
});

test.each([
  { clock: "stood still while the phone slept for a day", wrongMs: DAY_MS },
  { clock: "is an hour ahead", wrongMs: HOUR_MS },
  { clock: "is an hour behind", wrongMs: -HOUR_MS },
])("it waits for days, also when it was kept while the clock $clock", async ({ wrongMs }) => {
  const token = signIn("anna");
  const rightNow = Date.now();
  // The server's time is noted while the clock is still right. The clock is moved afterwards, so
  // everything is kept while the two differ by wrongMs.
  noteServerTime(rightNow);
  vi.setSystemTime(rightNow + wrongMs);
  await keepAll(token);

  // The next answer tells the time anew.
  vi.setSystemTime(rightNow + 5 * DAY_MS);
  // The clock now stands 120 hours after rightNow, however wrong it was before. What was kept with
  // the clock an hour ahead is 119 hours old by that clock, and 121 hours old if it was an hour
  // behind. The old note of the server's time goes first, so that only the new one counts.
  forgetServerTime();
  noteServerTime(Date.now());
  expect(await findAll(token)).toEqual(ALL);
});
