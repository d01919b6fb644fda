/*
 * Checks in a real browser how profile hooks recover from failed loads. The first test fails four
 * hooks at once and expects a single online event to bring them all back. The second stays with
 * the favourites and checks that a repeat visit takes in new items and doesn't lose them when a
 * later load fails.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { invalidateCache } from "../../core/api/cache";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import type { NotificationSettings } from "../../support/notification-settings";
import { useNotificationSettings } from "../../support/notifications/use-notification-settings";
import { useLegalDocs } from "../documents/use-legal-docs";
import { useSkillSessions } from "../v3/skills/use-skill-sessions";
import { useFavorites } from "./use-favorites";

const material = { id: "1", contentUnitId: "pauses", title: "Паузы" };

test("what the lost line kept from the profile comes by itself when the line is back", async () => {
  invalidateCache();
  const token = signIn("anna");
  // The fake network calls through this variable on each request, so assigning a new function
  // changes the answers for hooks that are already mounted.
  let outcome: () => Outcome = () => "offline";
  fakeNetwork(() => outcome());
  // The notification settings load through this port and not through the fake network, so their
  // failure and their recovery are set up separately.
  const port = {
    get: vi.fn().mockRejectedValue(new TypeError("Failed to fetch")),
    update: vi.fn(),
    zone: () => null,
  };
  const skills = await renderHook(() => useSkillSessions(token, 0, null));
  const favorites = await renderHook(() => useFavorites(token, "1", null));
  const reminder = await renderHook(() => useNotificationSettings(token, port));
  const legal = await renderHook(() => useLegalDocs(token, true));
  // All four failures must have landed before the line comes back. A hook still loading at that
  // moment would not be showing a recovery.
  await vi.waitFor(() => expect(skills.result.current.status).toBe("error"));
  await vi.waitFor(() => expect(favorites.result.current.failed).toBe(true));
  await vi.waitFor(() => expect(reminder.result.current.state.status).toBe("error"));
  await vi.waitFor(() => expect(legal.result.current.failed).toBe(true));

  // The answers are swapped before the event goes out, because the event is what sets off the new
  // requests.
  outcome = () => Response.json({ items: [] });
  port.get.mockResolvedValue({ channel: "telegram" } as NotificationSettings);
  window.dispatchEvent(new Event("online"));
  await vi.waitFor(() => expect(skills.result.current.status).toBe("ready"));
  await vi.waitFor(() => {
    expect(favorites.result.current).toMatchObject({ loading: false, failed: false });
  });
  await vi.waitFor(() => expect(reminder.result.current.state.status).toBe("ready"));
  // The failed state had no such list to show, so an empty array proves that the new answer
  // arrived.
  await vi.waitFor(() => expect(legal.result.current.docs).toEqual([]));
});

test("a heart that was given elsewhere is there on the way back, and stays when the next load fails", async () => {
  invalidateCache();
  const token = signIn("anna");
  let outcome: () => Outcome = () => Response.json({ items: [] });
  fakeNetwork(() => outcome());
  const { result, rerender } = await renderHook((comeBack?: string) =>
    useFavorites(token, "1", comeBack ?? null),
  );
  // The first load has to end with empty lists, so that the heart found later can only come from
  // the visit.
  await vi.waitFor(() => expect(result.current.loading).toBe(false));

  // The order matters: the first visit brings the material, and the second fails and must leave it
  // in place.
  for (const [visit, answer] of [
    ["first", () => Response.json({ items: [material] })],
    ["second", () => 400],
  ] as const) {
    // Without this a visit could be answered from the cache and the new outcome would not be
    // asked.
    invalidateCache();
    outcome = vi.fn(answer);
    await rerender(visit);
    // One visit sends two requests, one for materials and one for words. Waiting for both keeps
    // the check below from passing on the old list before the failing load has even started.
    await vi.waitFor(() => expect(outcome).toHaveBeenCalledTimes(2));
    await vi.waitFor(() => expect(result.current.knowledge).toMatchObject([material]));
    expect(result.current.failed).toBe(false);
  }
});
