/*
 * Checks pending intents against two fake storages: merging the copies, taking over older keys,
 * and handing out each target once. Both storages are empty before each test, which fills them
 * through open or the setters.
 */
import { beforeEach, expect, test, vi } from "vitest";
import {
  hasPendingIntent,
  peekLeadContentIntent,
  readPendingIntent,
  setLeadContentIntent,
  setPendingCourseId,
  takeNextPendingIntent,
  takePendingScreen,
} from "./pending-intent";
import { memoryStorage } from "./util/testing";

const KEY = "sanvel.deeplinkIntent";
const keep = (intent: object) => ({ [KEY]: JSON.stringify(intent) });

function open(session: Record<string, string>, local: Record<string, string>) {
  vi.stubGlobal("sessionStorage", memoryStorage(session));
  vi.stubGlobal("localStorage", memoryStorage(local));
}

beforeEach(() => open({}, {}));

test("what one storage lost, the other still knows", () => {
  open(keep({ courseId: "a" }), keep({ courseId: "b", pendingScreen: "speech" }));
  const intent = {
    pendingScreen: "speech",
    courseId: "a",
    leadContentId: null,
    leadKnowledgeTab: null,
  };
  // The session's course wins over the local one, while the screen comes from local because the
  // session has none. Reading also brings both copies up to date, as the next two lines check.
  expect(readPendingIntent()).toEqual(intent);
  expect(JSON.parse(sessionStorage.getItem(KEY) ?? "")).toEqual(intent);
  expect(JSON.parse(localStorage.getItem(KEY) ?? "")).toEqual(intent);
});

test("targets of an earlier version are taken over, foreign ones left alone", () => {
  open({ "sanvel.openCourseId": "voice" }, { "sanvel.pendingScreen": "trainer" });
  expect(takePendingScreen()).toBe("trainer");
  expect(takePendingScreen()).toBeNull();
  // The first call already moved the course into the new record, though only the screen was asked
  // for.
  expect(sessionStorage.getItem("sanvel.openCourseId")).toBeNull();
  expect(takeNextPendingIntent()).toEqual({ kind: "course", courseId: "voice" });

  // "home" isn't among the screens that can be pending, so it is neither reported nor removed.
  open({}, { "sanvel.pendingScreen": "home" });
  expect(hasPendingIntent()).toBe(false);
  expect(localStorage.getItem("sanvel.pendingScreen")).toBe("home");
});

test("a text to read opens before a course, each of them once", () => {
  setPendingCourseId("voice");
  setLeadContentIntent("guide", "books");
  expect(takeNextPendingIntent()).toEqual({ kind: "lead", contentUnitId: "guide", tab: "books" });
  expect(takeNextPendingIntent()).toEqual({ kind: "course", courseId: "voice" });
  expect(takeNextPendingIntent()).toEqual({ kind: "none" });
  // With nothing left to open, the entry itself is gone, not filled with nulls.
  expect(localStorage.getItem(KEY)).toBeNull();
});

test("a text without a known tab is among the materials", () => {
  open({}, keep({ leadContentId: "guide", leadKnowledgeTab: "podcasts" }));
  expect(peekLeadContentIntent()).toEqual({ contentUnitId: "guide", tab: "materials" });
});
