/*
 * Takes the start through its three outcomes on a test server: a cold start, a warm one from the
 * stored copy, and the fallback to the profile alone. The boot mark is checked along the way,
 * since one start sets it once, either at the copy or at the answer.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import * as bootMarks from "../../core/boot-marks";
import { warmBootstrap } from "./warm-bootstrap";

vi.mock(import("../../core/boot-marks"), { spy: true });
const markBootReady = vi.mocked(bootMarks.markBootReady);
beforeEach(() => void markBootReady.mockClear());

test("the first start of a day waits for the server, the next ones paint at once", async () => {
  const { token } = await signInToTestServer();
  const cold = warmBootstrap(token);
  expect(cold.warm).toBeNull();
  expect(markBootReady).not.toHaveBeenCalled();

  const fresh = await cold.finish();
  expect(fresh.kind).toBe("bootstrap");
  expect(markBootReady).toHaveBeenCalledExactlyOnceWith("bootstrap");

  markBootReady.mockClear();
  // The first answer has left a copy under this token, so the mark comes before any request is
  // finished.
  const warm = warmBootstrap(token);
  expect(warm.warm).toMatchObject({ profile: { onboardingCompleted: expect.any(Boolean) } });
  expect(markBootReady).toHaveBeenCalledExactlyOnceWith("warm_cache");
  await warm.finish();
  expect(markBootReady).toHaveBeenCalledOnce();
});

test("without the bundle the person alone is enough to start", async () => {
  const { token, send } = await signInToTestServer();
  await send("POST /local/faults", { path: "/v1/bootstrap", status: 403 });
  const { finish } = warmBootstrap(token);
  expect(await finish()).toMatchObject({ kind: "me_fallback", profile: expect.any(Object) });
  expect(markBootReady).toHaveBeenCalledExactlyOnceWith("me_fallback");

  // Two faults cover both requests of one start, the bundle and then the profile, so nothing is
  // left to fall back on.
  await send("POST /local/faults", { path: "/v1/*", times: 2, status: 403 });
  await expect(warmBootstrap(token).finish()).rejects.toMatchObject({ status: 403 });
});
