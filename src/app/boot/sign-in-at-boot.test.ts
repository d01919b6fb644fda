/*
 * Runs signInAtBoot on a fake clock while the messenger's sign-in rejects as a lost connection
 * does, with the phase set on the root beforehand. The returned promise is not awaited at first,
 * so that the clock can be moved and the phase read. Only then does the mocked call begin to
 * answer, and the promise's value is compared last.
 */
import { afterEach, expect, test, vi } from "vitest";
import { authenticateWithTelegram, restoreSession } from "../../core/session/sign-in";
import { memoryStorage } from "../../core/util/testing";
import { createRoot } from "../root/root";
import { holdBoot } from "./hold-boot";
import { signInAtBoot } from "./sign-in-at-boot";

vi.mock("../../core/device/profile", () => ({ applyDeviceProfile() {} }));
vi.mock("./messenger-frame", () => ({ prepareMessengerFrame() {} }));
// The spies keep the real functions; just the two calls given a mocked result below are replaced.
vi.mock("../../core/session/sign-in", { spy: true });
afterEach(() => void vi.useRealTimers());

test.each([
  ["somebody who is at home already stays there until the network is back", "ready"],
  ["whoever still waits is told after five attempts", "loading"],
] as const)("offline, %s", async (_, phase) => {
  vi.useFakeTimers();
  vi.spyOn(console, "error").mockReturnValue();
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  const location = new URL("https://app.example/");
  const page = { location, dispatchEvent() {}, Telegram: { WebApp: { initData: "user=1" } } };
  vi.stubGlobal("window", Object.assign(page, { parent: page }));
  const signIn = vi.mocked(authenticateWithTelegram);
  signIn.mockRejectedValue(new TypeError("Failed to fetch"));
  vi.mocked(restoreSession).mockResolvedValue(null);

  const root = createRoot();
  root.boot.set({ phase });
  const signingIn = signInAtBoot(root, holdBoot(root));
  // Five failed attempts pause for 3000 ms inside and 5250 ms between them, so a minute outlasts
  // them all.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(root.boot.get().phase).toBe(phase === "ready" ? "ready" : "error");

  const answer = { accessToken: "token" } as Awaited<ReturnType<typeof signIn>>;
  signIn.mockResolvedValue(answer);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await signingIn).toBe(phase === "ready" ? answer : null);
});
