/*
 * Follows one award from the moment it is earned to its acknowledgement. The test changes the
 * screen and the sheets of a real root and moves faked intervals forward, checking after each step
 * whether the award is shown.
 */
import type { ReactNode } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { fakeNetwork, type SentCall } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import * as rules from "../../practice/program/progress-ritual-rules";
import { type ProgressRitual, plugInRitualRules } from "../../ui/state/practice/rewards";
import { createRoot, RootProvider } from "../root/root";
import { dismissProgressRitual, useRituals } from "./rituals";

/**
 * An award without points or a new rank, so the unlocked achievement is all there is to celebrate.
 */
const award = (code: string): ProgressRitual => ({
  eventId: code,
  xpGained: 0,
  totalXp: 0,
  rankKey: "",
  previousRankKey: "",
  achievementsUnlocked: [{ code, title: code, xpAwarded: 0 }],
});

let calls: SentCall[];

beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  // Plugs in the real rules directly, so the test decides with them and not with a substitute.
  plugInRitualRules(async () => rules);
  calls = fakeNetwork(() => Response.json({ ok: true }));
});
afterEach(() => void vi.useRealTimers());

test("an award waits until practice has ended and no other overlay is open", async () => {
  const root = createRoot();
  const profile = { id: "anna", status: "active", locale: "ru" };
  root.boot.set({
    stage: "gone",
    session: { accessToken: signIn("anna"), expiresIn: 3600, profile },
  });
  root.screen.set({ screen: "trainer" });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <RootProvider value={root}>{children}</RootProvider>
  );
  const { act } = await renderHook(useRituals, { wrapper });
  const { sheets } = root;
  // Ten simulated seconds, enough for the award to appear once nothing holds it back.
  const waitLong = () => act(() => void vi.advanceTimersByTime(10_000));

  await act(() => root.upkeep.celebrate(award("streak_3")));
  await vi.waitFor(() => expect(sheets.get().isRitualPending).toBe(true));
  await waitLong();
  expect(sheets.get().ritual).toBeNull();

  // One obstacle is exchanged for another: practice is over, but a sheet now covers home.
  await act(() => {
    root.screen.set({ screen: "home" });
    sheets.set({ dailyCap: true });
  });
  await waitLong();
  expect(sheets.get().ritual).toBeNull();

  await act(() => sheets.set({ dailyCap: false }));
  // Closing the sheet isn't enough by itself; the award comes only after more time has passed.
  expect(sheets.get().ritual).toBeNull();
  await waitLong();
  expect(sheets.get().ritual?.eventId).toBe("streak_3");

  await act(() => dismissProgressRitual(root));
  await waitLong();
  expect(sheets.get()).toMatchObject({ ritual: null, isRitualPending: false });
  // The whole test may make a single call, the acknowledgement of this award.
  expect(calls.map(({ url }) => url)).toEqual([expect.stringContaining("/streak_3/ack")]);
});
