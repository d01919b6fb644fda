import { expect, test, vi } from "vitest";
import { createMediaSource } from "./media-source";

function openPlayer() {
  let now = 0;
  const player = createMediaSource("/old", () => now);
  // The call being made is already counted, so the first address is "/fresh-1". The numbers show
  // how often an address was asked for.
  const askForUrl = vi.fn(
    async (): Promise<string | null> => `/fresh-${askForUrl.mock.calls.length}`,
  );
  const later = (ms: number) => {
    now += ms;
  };
  return { player, askForUrl, later, state: player.source.get };
}

test("an address that has run out is renewed, and the film goes on where it was", async () => {
  const { player, askForUrl, later, state } = openPlayer();
  expect(player.loaded()).toBe(0);
  player.playedTo(42);
  player.failed(askForUrl);
  expect(state()).toMatchObject({ url: "/old", status: "refreshing" });
  // A second failure during the refresh starts no other request, or the address below would be
  // "/fresh-2".
  player.failed(askForUrl);
  await vi.waitFor(() => expect(state()).toEqual({ url: "/fresh-1", attempt: 1, status: "ready" }));
  // The first call marks the address as working and gives the position; the second has nothing
  // left to give.
  expect([player.loaded(), player.loaded()]).toEqual([42, 0]);

  // So soon it can't have run out again.
  later(59_999);
  player.failed(askForUrl);
  expect(state().status).toBe("failed");
  // One millisecond more makes 60,000 since the last request, which is enough. The failed state
  // doesn't stand in the way.
  later(1);
  player.failed(askForUrl);
  await vi.waitFor(() => expect(state().url).toBe("/fresh-2"));

  // It never worked, however long ago that was.
  later(600_000);
  // loaded wasn't called for "/fresh-2", so time alone doesn't earn it another request.
  player.failed(askForUrl);
  expect(state().status).toBe("failed");
  // A retry by hand has no such limit.
  await player.refresh(askForUrl);
  expect(state()).toEqual({ url: "/fresh-3", attempt: 3, status: "ready" });
});

test("without a fresh address the failure stays; without anybody to ask, the old one is tried", async () => {
  const { player, askForUrl, state } = openPlayer();
  player.failed();
  expect(state().status).toBe("failed");
  await player.refresh();
  expect(state()).toEqual({ url: "/old", attempt: 1, status: "ready" });
  // An empty reply and a rejected one end the same way, and neither throws at the caller.
  for (const outcome of [async () => null, () => Promise.reject(new Error("offline"))]) {
    await player.refresh(askForUrl.mockImplementationOnce(outcome));
    expect(state().status).toBe("failed");
  }
});

test("an address that comes after the course was loaded again is not used", async () => {
  const { player, askForUrl, state } = openPlayer();
  player.playedTo(7);
  const refreshing = player.refresh(askForUrl);
  // Comes while the request is still open, so its address is dropped when it arrives. The position
  // of 7 seconds outlives the change.
  player.follow("/new");
  await refreshing;
  expect(state()).toEqual({ url: "/new", attempt: 0, status: "ready" });
  expect(player.loaded()).toBe(7);
});
