/*
 * Runs the hook against a mocked fetch to check what it reports while loading, after a failure and
 * on a later start. The cases in the first test build on each other through the stored copy, so
 * their order matters.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { DICTION_CONTRACT_MODES } from "../../api/schemas/diction";
import { signIn } from "../../core/util/testing";
import { useTodayAttempts } from "./use-today-attempts";

const TODAY = "2026-12-26";

const show = (accessToken: string, todayKey = TODAY) =>
  renderHook((props?: { refreshNonce: number }) => {
    const refreshNonce = props?.refreshNonce ?? 0;
    return useTodayAttempts({
      accessToken,
      trainer: "trainer",
      active: true,
      todayKey,
      refreshNonce,
    });
  });

test("what was practised today outlasts a failed load, is known at once on the next start, and only today", async () => {
  // The mode "cuff" is what makes this round count for "trainer". Its completion time, 09:00 UTC,
  // is noon in Moscow on the same date.
  const round = {
    id: "7",
    clientRoundId: "7",
    topicId: "kitchen",
    topicTitle: "Кухня",
    mode: "cuff",
  };
  vi.spyOn(window, "fetch").mockImplementation(async () =>
    Response.json({ items: [{ ...round, completedAt: `${TODAY}T09:00:00.000Z` }] }),
  );
  const first = await show(signIn("anna"));
  // Nothing is stored for this user yet, so the answer is unknown until the load ends.
  expect(first.result.current).toBeNull();
  await vi.waitFor(() => expect(first.result.current?.count).toBe(1));
  const known = first.result.current;

  vi.mocked(window.fetch).mockImplementation(async () => new Response(null, { status: 400 }));
  const asked = vi.mocked(window.fetch).mock.calls.length;
  await first.rerender({ refreshNonce: 1 });
  // One load makes two requests, the rounds and the diction summary. The pause that follows gives
  // their failure time to reach the hook before the result is compared.
  await vi.waitFor(() => expect(window.fetch).toHaveBeenCalledTimes(asked + 2));
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(first.result.current).toEqual(known);
  await first.unmount();

  // These requests never settle, so whatever is shown now must come from the stored copy. It
  // counts neither for the next day nor for another user.
  vi.mocked(window.fetch).mockImplementation(() => new Promise(() => {}));
  expect((await show(signIn("anna"))).result.current).toEqual(known);
  expect((await show(signIn("anna"), "2026-12-27")).result.current).toBeNull();
  expect((await show(signIn("boris"))).result.current).toBeNull();
});

// The two requests fail separately: with nothing known before, the failed rounds give a count of
// 0, while recordedToday of 1 still sets warmupRated.
test("a warm-up counts although the rounds didn't load", async () => {
  const counts = { clean: 1, recorded: 1, fastUnlocked: false };
  const modes = DICTION_CONTRACT_MODES.map((mode) => ({ mode, ...counts }));
  const summary = { days: 14, modes, recommendation: null, recordedToday: 1 };
  vi.spyOn(window, "fetch").mockImplementation(async (address) =>
    String(address).includes("/diction/")
      ? Response.json(summary)
      : new Response(null, { status: 400 }),
  );
  const { result } = await show(signIn("vera"));
  await vi.waitFor(() => expect(result.current).toMatchObject({ count: 0, warmupRated: true }));
});
