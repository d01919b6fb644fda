/*
 * Checks that the hook asks for the league again by itself when a new week begins, with network
 * and clock faked.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { fakeNetwork, inTurn } from "../../../core/api/testing";
import { signIn } from "../../../core/util/testing";
import { useLeague } from "./use-league";

test("an open league follows the change of the week", async () => {
  const week = (seasonWeek: number) =>
    Response.json({
      rulesVersion: 1,
      week: { status: "new", seasonWeek },
      eligibility: { canJoin: true },
      emblems: [],
    });
  fakeNetwork(inTurn(week(12), week(13)));
  // Timeouts stay real; only the date and intervals are under the test's control.
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
  vi.setSystemTime("2026-03-08T20:00:00Z");
  const token = signIn("anna");
  const { result, act } = await renderHook(() => useLeague(token, true, () => {}));
  await expect.poll(() => result.current.view?.week.seasonWeek).toBe(12);

  await act(() => {
    // From Sunday evening to early Monday, UTC. The date moves first, so that an interval firing
    // within the next minute already sees the new week.
    vi.setSystemTime("2026-03-09T02:00:00Z");
    vi.advanceTimersByTime(60_000);
  });
  await expect.poll(() => result.current.view?.week.seasonWeek).toBe(13);
});
