/*
 * Checks the rank arithmetic with its caption, and the time limit of the hook that waits for
 * levels. The table covers plural forms, the cap on high levels, a level out of range and a list
 * that is too short.
 */
import { afterEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { speakerRankFromLevels, speakerRankLine } from "./speaker-rank";
import { useSpeakerRank } from "./use-speaker-rank";

// One trainer has no level here, so the hook can never leave its waiting state by itself.
vi.mock("../../../trainers/levels/store", () => ({
  subscribeTrainerLevels: () => () => {},
  readTrainerLevel: (_: string, trainer: string) => (trainer === "retell" ? null : 1),
}));

afterEach(() => vi.useRealTimers());

test.each([
  ["11111111", "8 из 40 · до «Оратор» ещё 5 уровней"],
  ["51111111", "12 из 40 · до «Оратор» ещё 1 уровень"],
  ["33333333", "24 из 40 · до «Сильный оратор» ещё 3 уровня"],
  ["66666666", "40 из 40 · высший ранг"],
  ["71111111", null],
  ["1111111", null],
])("levels %s read %s", (levels, line) => {
  const rank = speakerRankFromLevels([...levels].map(Number));
  expect(rank && speakerRankLine(rank)).toBe(line);
});

test("with one level missing the rank is given up after 8 seconds", async () => {
  // Only the two functions the hook's timer uses are faked; other timing stays real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const { result, act } = await renderHook(() => useSpeakerRank("token", true));

  await act(() => vi.advanceTimersByTime(7999));
  expect(result.current).toBe("loading");
  await act(() => vi.advanceTimersByTime(1));
  expect(result.current).toBeNull();
});
