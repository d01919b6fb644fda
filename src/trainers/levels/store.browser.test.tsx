/*
 * Runs the level store in a real browser against a faked fetch, to check what the hooks show when
 * answers come late, fail, or belong to another day or account. A test fills `answers`, renders a
 * hook with the current token and polls until the store has taken the answer in. The table at the
 * end checks levelProgressDelta alone, without the store.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { DAY_MS } from "../../core/app-day";
import type { TrainerKey } from "../../core/trainer-key";
import { signIn, slowAnswer } from "../../core/util/testing";
import { setTrainerLevels, usePendingLevelUps } from "../../ui/state/levels/levels";
import { parseTrainerLevelRow } from "./api";
import {
  keepTrainerLevel,
  levelProgressDelta,
  prefetchTrainerLevel,
  readTrainerLevel,
  useTrainerLevelOf,
  useTrainerLevels,
} from "./store";

/**
 * The least a server row has to hold here; progress and next are left out.
 */
const rowOf = (trainer: TrainerKey, level: number) => ({
  trainer,
  level,
  title: "Тренажёр",
  tier: "Старт",
});

const listOf = (speech: number, retell: number) => ({
  trainers: [rowOf("speech", speech), rowOf("retell", retell)],
});

/** The next answers by the end of the path that is asked for. */
let answers: Record<string, Promise<unknown>> = {};
let people = 0;
let token = "";

// The store lives as long as the module, so each test signs in as a new person: rows kept for
// another owner are not read.
beforeEach(() => {
  people += 1;
  token = signIn(`person ${people}`);
  setTrainerLevels(true);
  answers = {};
  vi.spyOn(window, "fetch").mockImplementation(async (address) => {
    const answer = answers[String(address).split("/").at(-1) ?? ""];
    // A path without an entry gets status 400, which is how these tests make a request fail. An
    // entry is awaited first, so a slow answer holds its response back until `give` is called.
    return answer ? Response.json(await answer) : Response.json({}, { status: 400 });
  });
});

test("a trainer's own answer isn't overwritten by a list that was asked for earlier", async () => {
  const list = slowAnswer<unknown>();
  answers = {
    "trainer-levels": list.answer,
    retell: Promise.resolve({ trainer: rowOf("retell", 4) }),
  };
  const { result } = await renderHook(() => useTrainerLevels(token));
  expect(result.current).toMatchObject({ status: "loading", data: null });

  prefetchTrainerLevel(token, "retell");
  // The second call finds the first still loading and sends nothing, so the list and this one
  // request make two fetches.
  prefetchTrainerLevel(token, "retell");
  await expect.poll(() => readTrainerLevel(token, "retell")).toBe(4);
  expect(window.fetch).toHaveBeenCalledTimes(2);

  list.give(listOf(2, 3));
  await expect.poll(() => result.current.status).toBe("ready");
  // The list says 3 for retell, but the 4 was kept after the list was asked for and wins; the
  // total is summed again as 2 + 4.
  expect(result.current.data).toMatchObject({ total: 6, trainers: [{ level: 2 }, { level: 4 }] });
});

test("what is known stays when it can't be refreshed, and goes with its account", async () => {
  const { result, act } = await renderHook(() => useTrainerLevels(token));
  await expect.poll(() => result.current.status).toBe("error");
  answers = { "trainer-levels": Promise.resolve(listOf(2, 3)) };
  await act(() => result.current.retry());
  await expect.poll(() => result.current.data?.total).toBe(5);

  answers = {};
  const again = await renderHook(() => useTrainerLevels(token));
  // The third response is the second view's refresh, after the first failure and the retry.
  // Without this wait the next check could pass before that refresh had failed.
  await expect.poll(() => vi.mocked(window.fetch).mock.settledResults.length).toBe(3);
  expect(again.result.current).toMatchObject({ status: "ready", data: { total: 5 } });

  const next = signIn("somebody else");
  expect(readTrainerLevel(next, "speech")).toBeNull();
});

test("a list that stays open over the night learns what was reached elsewhere", async () => {
  // Faking Date alone leaves the real timers running, which polling needs.
  vi.useFakeTimers({ toFake: ["Date"] });
  onTestFinished(() => void vi.useRealTimers());
  answers = { "trainer-levels": Promise.resolve(listOf(2, 3)) };
  const { result } = await renderHook(() => useTrainerLevels(token));
  // Two views are mounted so that the new day has two askers. They cost two fetches now and share
  // one later, hence three in total.
  await renderHook(() => useTrainerLevels(token));
  await expect.poll(() => result.current.data?.total).toBe(5);
  await expect.poll(() => vi.mocked(window.fetch).mock.settledResults.length).toBe(2);

  answers = { "trainer-levels": Promise.resolve(listOf(4, 3)) };
  vi.setSystemTime(Date.now() + DAY_MS);
  document.dispatchEvent(new Event("visibilitychange"));
  await expect.poll(() => result.current.data?.total).toBe(7);
  expect(window.fetch).toHaveBeenCalledTimes(3);
});

test("a trainer's view knows its level before the refresh, and a new level waits to be celebrated", async () => {
  const ceremony = { trainer: "speech", level: 3, levels: [3] };
  answers = { speech: Promise.resolve({ trainer: rowOf("speech", 2) }) };
  const { result, act } = await renderHook(() => ({
    ...useTrainerLevelOf(token, "speech"),
    pending: usePendingLevelUps(),
  }));
  await expect.poll(() => result.current.data?.level).toBe(2);
  expect(result.current.previous).toBeNull();

  answers = { speech: Promise.resolve({ trainer: rowOf("speech", 3), ceremony }) };
  await act(() => result.current.retry());
  await expect.poll(() => result.current.data?.level).toBe(3);
  expect(result.current.previous?.level).toBe(2);
  expect(result.current.pending).toMatchObject([{ trainer: "speech", level: 3 }]);

  // As the verdict on a challenge does
  await act(() => keepTrainerLevel(token, parseTrainerLevelRow(rowOf("speech", 4), 3)));
  // The kept level 4 is above the 3 of the hook's own answer, so the hook shows the stored row and
  // moves its own answer to `previous`.
  expect(result.current).toMatchObject({ data: { level: 4 }, previous: { level: 3 } });
});

// Columns are before, after, levelUp and progress, with a stand written as level and share. A
// higher level reports its whole new share, a lower level or share gives 0, and 0.45 - 0.3 needs
// the rounding to be exactly 0.15.
test.each([
  [null, [2, 0.3], false, 0],
  [[2, 0.9], [3, 0.1], true, 0.1],
  [[3, 0.1], [2, 0.9], false, 0],
  [[2, 0.3], [2, 0.45], false, 0.15],
  [[2, 0.5], [2, 0.4], false, 0],
])("from %o to %o", (before, after, levelUp, progress) => {
  const standOf = ([level = 1, share = 0]: number[]) => ({ level, progress: share });
  expect(levelProgressDelta(before && standOf(before), standOf(after))).toEqual({
    levelUp,
    progress,
  });
});
