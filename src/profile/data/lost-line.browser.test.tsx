import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { signIn } from "../../core/util/testing";
import { useSkillSessions } from "../v3/skills/use-skill-sessions";
import { useFavorites } from "./use-favorites";

test("what the lost line kept from the profile comes by itself when the line is back", async () => {
  const token = signIn("anna");
  const network = vi.spyOn(window, "fetch").mockRejectedValue(new TypeError("Failed to fetch"));
  const skills = await renderHook(() => useSkillSessions(token, 0, null));
  const favorites = await renderHook(() => useFavorites(token, "1", null));
  await vi.waitFor(() => expect(skills.result.current.status).toBe("error"));
  await vi.waitFor(() => expect(favorites.result.current.failed).toBe(true));

  network.mockImplementation(async () => Response.json({ items: [] }));
  window.dispatchEvent(new Event("online"));
  await vi.waitFor(() => expect(skills.result.current.status).toBe("ready"));
  await vi.waitFor(() => {
    expect(favorites.result.current).toMatchObject({ loading: false, failed: false });
  });
});
