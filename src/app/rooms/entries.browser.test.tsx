/*
 * Takes the entry through a sign-in, a lost session with a failed new attempt, and a retry that
 * lets in another account. The phone's bridge and the bootstrap request are mocked.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { clearCurrentSession } from "../../core/session/scope";
import { NativeEntry } from "./entries";

/**
 * Vitest moves vi.mock calls above the imports, so what a factory uses has to be hoisted too.
 */
const { restoreSession } = vi.hoisted(() => ({ restoreSession: vi.fn() }));
vi.mock("../../core/session/native-bridge", () => ({
  nativeSessionBridge: () => ({ restoreSession }),
  validateNativeSessionReply: (session: object) => session,
}));
vi.mock("../../api/start/bootstrap", () => ({ getBootstrap: async () => ({}) }));

/**
 * Each call queues the answer for one attempt, so it must come before whatever starts that
 * attempt.
 */
const phoneKnows = (userId: string) =>
  restoreSession.mockResolvedValueOnce({
    session: { userId, accessToken: `token of ${userId}`, expiresIn: 60, guest: false },
  });

test("who is signed out on the phone is let in again, or may try to", async () => {
  phoneKnows("anna");
  const screen = await render(
    <NativeEntry>{({ identity }) => <h1>{identity.accountId}</h1>}</NativeEntry>,
  );
  await expect.element(screen.getByRole("heading", { name: "anna" })).toBeVisible();

  // Queued first, because clearing the session starts the next attempt.
  restoreSession.mockRejectedValueOnce(new Error("no network"));
  clearCurrentSession();
  const again = screen.getByRole("button", { name: "Повторить" });
  await expect.element(again).toBeVisible();
  phoneKnows("boris");
  await again.click();
  await expect.element(screen.getByRole("heading", { name: "boris" })).toBeVisible();
});
