/*
 * Starts a signed-in person against the test server and checks what `onReady` hears, and when. The
 * first test starts twice with one token, because the second start paints from the copy the first
 * one left. The other test makes the server refuse requests to reach the fallback.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { warmBootstrap } from "./warm-bootstrap";

test("the first start of a day waits for the server, the next ones paint at once", async () => {
  const { token } = await signInToTestServer();
  const onReady = vi.fn();
  const cold = warmBootstrap(token, onReady);
  expect(cold.warm).toBeNull();
  expect(onReady).not.toHaveBeenCalled();

  const fresh = await cold.finish();
  expect(fresh.kind).toBe("bootstrap");
  expect(onReady).toHaveBeenCalledExactlyOnceWith("bootstrap");

  onReady.mockClear();
  const warm = warmBootstrap(token, onReady);
  expect(warm.warm).toMatchObject({ profile: { onboardingCompleted: expect.any(Boolean) } });
  expect(onReady).toHaveBeenCalledExactlyOnceWith("warm_cache");
  // The server is asked after a warm start too, but the count stays at one: the cached paint has
  // already been announced.
  await warm.finish();
  expect(onReady).toHaveBeenCalledOnce();
});

test("without the bundle the person alone is enough to start", async () => {
  const { token, send } = await signInToTestServer();
  await send("POST /local/faults", { path: "/v1/bootstrap", status: 403 });
  const onReady = vi.fn();
  const { finish } = warmBootstrap(token, onReady);
  expect(await finish()).toMatchObject({ kind: "me_fallback", profile: expect.any(Object) });
  expect(onReady).toHaveBeenCalledExactlyOnceWith("me_fallback");

  // Two refusals are needed, one for the bundle and one for the profile behind it. With both gone,
  // `finish` rejects with the server's status.
  await send("POST /local/faults", { path: "/v1/*", times: 2, status: 403 });
  await expect(warmBootstrap(token, onReady).finish()).rejects.toMatchObject({ status: 403 });
});
