/*
 * Checks, with `useNews` rendered in a browser, that a new day's visit on return makes news only
 * if awards had been asked for before. Both rows answer each visit as a new day, and what sets
 * them apart is the `getGamification` call ahead of the return.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { getGamification } from "../../api/account/profile";
import { invalidateCache } from "../../core/api/cache";
import { fakeNetwork } from "../../core/api/testing";
import { useNews } from "../../core/news";
import { signIn } from "../../core/util/testing";
import { createRoot } from "../root/root";
import { watchVisits } from "./visits";

test.each([
  ["anew where awards were asked for before it counted", true, 1],
  ["nothing anew where nobody has asked for them", false, 0],
])("a new day's visit loads %s", async (_, areAsked, loads) => {
  invalidateCache();
  localStorage.clear();
  const visited = vi.fn(() => Response.json({ streak: 4, isNewDay: true }));
  fakeNetwork(({ url }) => (url.endsWith("/v1/me/visit") ? visited() : "silent"));
  const accessToken = signIn("anna");
  const root = createRoot();
  const profile = { id: "anna", status: "active", locale: "ru" };
  root.boot.set({ session: { accessToken, expiresIn: 3600, profile } });
  const { result } = await renderHook(useNews);
  // The opening visit is a new day as well, but `isStart` keeps it from making news, so `before`
  // is a steady starting point.
  const stop = watchVisits(root);
  await vi.waitFor(() => expect(root.data.get().visitStreak?.streak).toBe(4));

  const before = result.current;
  if (areAsked) void getGamification(accessToken).catch(() => {});
  document.dispatchEvent(new Event("visibilitychange"));
  await vi.waitFor(() => expect(visited).toHaveBeenCalledTimes(2));
  // Gives unwanted news time to arrive; without the pause the row that expects 0 could pass too
  // early.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(result.current).toBe(before + loads);
  stop();
});
