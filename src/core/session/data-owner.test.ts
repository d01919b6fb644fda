/*
 * Checks what becomes of stored data as accounts come and go, with two in-memory storages in place
 * of the browser's. Cases prepare the keys, let `signIn` and `clearCurrentSession` set off the
 * rules of `data-owner.ts`, and then read the raw keys. The owner key links the steps: it says
 * whose name unnamed data gets, and whether the next account is a different one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { memoryStorage, signIn } from "../util/testing";
import { clearCurrentSession } from "./scope";

const OWNER = "sanvel.data.owner";
const ANNAS_SPEECHES = "sanvel.speech.library.v1:account:telegram:anna";

let local: Storage;
let session: Storage;

/**
 * The session of the case before ends first, while the old storages are still in place, so nothing
 * this clears or writes reaches the new ones.
 */
function startWith(stored: Record<string, string>, storedForTab: Record<string, string> = {}) {
  clearCurrentSession(true);
  local = memoryStorage(stored);
  session = memoryStorage(storedForTab);
  vi.stubGlobal("localStorage", local);
  vi.stubGlobal("sessionStorage", session);
}

beforeEach(() => startWith({}));

test("the first owner takes over what earlier versions kept without a name", () => {
  startWith(
    { "sanvel.speech.library.v1": "my speeches", "sanvel.sound": "off" },
    { "sanvel.coach.queued.cuff": "old", "sanvel.coach.queued.cuff:account:telegram:anna": "new" },
  );
  signIn("anna");

  expect(local.getItem(ANNAS_SPEECHES)).toBe("my speeches");
  expect(local.getItem("sanvel.speech.library.v1")).toBeNull();
  expect(local.getItem("sanvel.sound")).toBe("off");
  expect(local.getItem(OWNER)).toBe("telegram:anna");
  // Both names were taken here, so `moveKey` left the named value alone and dropped the unnamed
  // one: two keys became one.
  expect(session.getItem("sanvel.coach.queued.cuff:account:telegram:anna")).toBe("new");
  expect(session.length).toBe(1);
});

test.each(["anna", "boris"])(
  "what Anna wrote before an update is hers, and nobody else's, when %s comes",
  (next) => {
    startWith(
      { [OWNER]: "telegram:anna", "sanvel.my-practice.draft.1.no": "my answer" },
      { "sanvel.support.threadDraft.v1:7": "my reply" },
    );
    signIn(next);

    expect(local.getItem("sanvel.my-practice.draft.1.no:account:telegram:anna")).toBe("my answer");
    expect(session.getItem("sanvel.support.threadDraft.v1:7:account:telegram:anna")).toBe(
      "my reply",
    );
    // Naming goes by the former owner and comes before the clearing, so the draft bears Anna's
    // name even when Boris signs in. The two local keys are the owner and the draft.
    expect([local.length, session.length]).toEqual([2, 1]);
  },
);

test("a full storage loses nothing while it is taken over", () => {
  startWith({ "sanvel.speech.library.v1": "my speeches" });
  // Replaced only once the storage is filled: the text is there, but no copy under a new name can
  // be written.
  local.setItem = () => {
    throw new DOMException("full", "QuotaExceededError");
  };
  signIn("anna");

  expect(local.getItem("sanvel.speech.library.v1")).toBe("my speeches");
});

test("the next account finds nothing of the one before, whose only copies wait for them", () => {
  startWith(
    {
      [OWNER]: "telegram:anna",
      [ANNAS_SPEECHES]: "hers",
      "sanvel.accessToken": "hers",
      other: "x",
    },
    { "sanvel.pendingScreen": "hers", "sanvel.trainer.prefs": "hers" },
  );
  signIn("boris");

  // Of four local keys only `sanvel.accessToken` goes, as a copy. The owner key is overwritten,
  // and `other` fits no prefix.
  expect([local.length, local.getItem("other"), local.getItem(OWNER)]).toEqual([
    3,
    "x",
    "telegram:boris",
  ]);
  expect(local.getItem(ANNAS_SPEECHES)).toBe("hers");
  expect(session.length).toBe(0);
});

test.each([
  { reason: "api401", isKept: true },
  { reason: "coach401", isKept: true },
  { reason: "telegram.refused", isKept: true },
  { reason: "refresh.auth", isKept: true },
  { reason: "entry.refused", isKept: true },
  { reason: "boot.refused", isKept: true },
  { reason: "boot.renewal", isKept: true },
  { reason: "signout", isKept: false },
])("the end of a session by $reason keeps the person's texts: $isKept", ({ reason, isKept }) => {
  signIn("anna");
  local.setItem(ANNAS_SPEECHES, "my speeches");

  clearCurrentSession(false, reason);
  expect(local.getItem(OWNER)).toBe(isKept ? "telegram:anna" : null);

  signIn("anna");
  expect(local.getItem(ANNAS_SPEECHES)).toBe(isKept ? "my speeches" : null);

  // The second round puts Boris after the same ending: texts that were kept must also outlast a
  // change of account.
  clearCurrentSession(false, reason);
  signIn("boris");
  expect(local.getItem(ANNAS_SPEECHES)).toBe(isKept ? "my speeches" : null);
});

test("a sign-in called off in the phone shell leaves everything in place", () => {
  signIn("anna");
  local.setItem(ANNAS_SPEECHES, "my speeches");
  // This reason isn't in `SIGN_IN_EXPIRED_REASONS`, yet with `true` as the first argument even the
  // owner key must stay.
  clearCurrentSession(true, "entry.cancel");

  expect(local.getItem(ANNAS_SPEECHES)).toBe("my speeches");
  expect(local.getItem(OWNER)).toBe("telegram:anna");
});
