/*
 * Tests small helpers at their edge cases: ids, usage counters, tabs, quiz answers and the
 * messenger's cloud. The random source and the clock are replaced where a result would otherwise
 * depend on chance or on real waiting.
 */
import { afterEach, expect, test, vi } from "vitest";
import { answerValues, isQuestionAnswered, normalizeStringChoices } from "./quiz-answers";
import { IncompatibleClientError, randomUuid } from "./random-uuid";
import { nextRememberedTab, tabOfScreen } from "./tabs";
import { readTelegramCloudItem } from "./telegram-cloud";
import { usageLimitState } from "./usage-limit";

afterEach(() => vi.useRealTimers());

test("ids are version 4 everywhere, and none is made from a weak source", () => {
  const uuid = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;
  expect(randomUuid()).toMatch(uuid);

  // Without `randomUUID` the id is put together from bytes. Of 0xff, byte 6 becomes 0x4f and byte
  // 8 becomes 0xbf, hence the groups 4fff and bfff.
  vi.stubGlobal("crypto", { getRandomValues: (bytes: Uint8Array) => bytes.fill(0xff) });
  expect(randomUuid()).toBe("ffffffff-ffff-4fff-bfff-ffffffffffff");
  // Zero bytes show the padding: each must still give two digits, or the id would be too short for
  // the pattern.
  vi.stubGlobal("crypto", { getRandomValues: (bytes: Uint8Array) => bytes.fill(0) });
  expect(randomUuid()).toMatch(uuid);

  vi.stubGlobal("crypto", undefined);
  expect(randomUuid).toThrow(IncompatibleClientError);
});

// In the third row 3 remain, yet `allowed: false` decides. In the last, a remainder of null counts
// as open, not as used up.
test.each([
  [undefined, "unknown"],
  [{ allowed: true, limit: null, remaining: null }, "unlimited"],
  [{ allowed: false, limit: 5, remaining: 3 }, "exhausted"],
  [{ allowed: true, limit: 5, remaining: 0 }, "exhausted"],
  [{ allowed: true, limit: 5, remaining: 1 }, "low"],
  [{ allowed: true, limit: 5, remaining: null }, "open"],
])("a counter of %o is %s", (usage, state) => {
  expect(usageLimitState(usage)).toBe(state);
});

test("every screen belongs to a tab", () => {
  // "program" is on no list and falls to home; the remembered "profile" plays no part, since none
  // of the three is a neutral screen.
  expect(
    ["retell", "program", "knowledge"].map((screen) => tabOfScreen(screen, "profile")),
  ).toEqual(["practice_hub", "home", "knowledge"]);
  expect(nextRememberedTab("courses", "retell", "profile")).toBe("profile");
});

test("a question counts as answered when enough is chosen or written", () => {
  const answered = [
    isQuestionAnswered({ kind: "text" }, " \n"),
    isQuestionAnswered({ kind: "single" }, "a"),
    isQuestionAnswered({ kind: "single" }, ["a", "b"]),
    isQuestionAnswered({ kind: "multi", minSelected: 2 }, ["a"]),
    isQuestionAnswered({ kind: "multi", minSelected: 0 }, []),
  ];
  expect(answered).toEqual([false, true, false, false, false]);
  expect([answerValues(""), answerValues("a"), answerValues(7)]).toEqual([[], ["a"], []]);
});

test("of received answers only texts are kept", () => {
  expect(normalizeStringChoices({ a: "x", b: ["y", 1], c: [2], d: 5 })).toEqual({
    a: "x",
    b: ["y"],
  });
  expect([normalizeStringChoices(undefined), normalizeStringChoices("abc")]).toEqual([{}, {}]);
});

test("the messenger's cloud answers, fails or stays silent, and nobody waits for long", async () => {
  vi.useFakeTimers();
  type GetItem = (key: string, done: (error: unknown, text?: string | null) => void) => void;
  const read = (getItem: GetItem, initData = "signed") =>
    readTelegramCloudItem({ initData, CloudStorage: { getItem } }, "seen", 900);

  // An empty text is a stored value and stays apart from null.
  expect(await read((_, done) => done(null, ""))).toBe("");
  expect(await read((_, done) => done("refused", "1"))).toBeNull();
  expect(await read((_, done) => done(null, "1"), " ")).toBeNull();
  const unsupported = read(() => {
    throw new Error("WebAppMethodUnsupported");
  });
  expect(await unsupported).toBeNull();

  // The timer is set before `read` returns, so moving the clock by the same 900 ms ends the wait
  // with undefined, which is read as null.
  const silent = read(() => {});
  await vi.advanceTimersByTimeAsync(900);
  expect(await silent).toBeNull();
});
