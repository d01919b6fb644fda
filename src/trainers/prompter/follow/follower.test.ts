/*
 * Runs the real follower and matcher against a fake phone whose state and transcript the tests
 * change as they go. Fake timers drive the polling, so advancing the clock is what lets the
 * follower hear a new text. Each test sets the phone up before it calls `listen`, since the object
 * is shared between them.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createFollower } from "./follower";

/**
 * Vitest lifts `vi.mock` above the imports, so the object its factory uses has to be hoisted too.
 */
const phone = vi.hoisted(() => ({ state: "listening", text: "" }));
vi.mock("../../../core/host/shell-plugin", () => ({
  hasNativeCall: () => true,
  callNative: async () => ({ ...phone }),
}));
vi.mock("../../../core/telemetry/issues");

const PARAGRAPHS = ["Ветер крепчает, волны растут.", "Команда держит курс на берег."];

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("document", { hidden: false });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each(["idle", "starting"])("a recogniser that stays %s is called failed", async (state) => {
  Object.assign(phone, { state, text: "" });
  const follower = createFollower(PARAGRAPHS);
  const end = follower.listen(0, () => {});
  await vi.advanceTimersByTimeAsync(9000);
  expect(follower.view.get().recognition).toBe("failed");
  await end();
});

test("a paragraph that isn't heard can be skipped, and the last one ends the reading once", async () => {
  Object.assign(phone, { state: "listening", text: "ветер" });
  const follower = createFollower(PARAGRAPHS);
  const onFinished = vi.fn();
  follower.listen(0, onFinished);
  // The silence is already longer than 2500 ms here; what still holds `stalled` back is the time
  // allowed for a paragraph of four words.
  await vi.advanceTimersByTimeAsync(3000);
  expect(follower.view.get()).toMatchObject({ index: 0, matched: 1, stalled: false });
  await vi.advanceTimersByTimeAsync(1000);
  expect(follower.view.get().stalled).toBe(true);

  expect([follower.skip(), follower.skip()]).toEqual([true, false]);
  expect(follower.view.get()).toMatchObject({ index: 1, matched: 0, stalled: false });
  // The transcript still begins with the old word. The skip has counted it as consumed, so
  // matching starts at the second one.
  phone.text = "ветер команда держит курс на берег";
  await vi.advanceTimersByTimeAsync(1000);
  expect(onFinished).toHaveBeenCalledOnce();
});

test("switched off and on, it goes on where the reader is", async () => {
  Object.assign(phone, { state: "listening", text: "ветер крепчает" });
  const paragraphs = [...PARAGRAPHS, "К утру шторм стихает, и все видят берег."];
  const follower = createFollower(paragraphs);
  const place = () => {
    const { index, matched } = follower.view.get();
    return [index, matched];
  };
  const hear = async (text: string) => {
    phone.text = text;
    await vi.advanceTimersByTimeAsync(500);
    return place();
  };
  const end = follower.listen(0, () => {});
  // One poll moves on by one paragraph at most: the first four words finish paragraph 0, and a
  // later poll matches the other two in paragraph 1.
  expect(await hear("ветер крепчает волны растут команда держит")).toEqual([1, 2]);
  await end();

  phone.text = "";
  const endAgain = follower.listen(1, () => {});
  expect(place()).toEqual([1, 2]);
  // Two words were said before the break, and these three complete the five.
  expect(await hear("курс на берег")).toEqual([2, 0]);
  await endAgain();

  phone.text = "";
  follower.restart();
  follower.listen(0, () => {});
  expect(place()).toEqual([0, 0]);
});
