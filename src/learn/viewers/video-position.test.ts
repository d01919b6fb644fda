/*
 * Follows one film's place through several page loads, with storage that lasts and a server that
 * is first offline and then tells different places.
 */
import { expect, test, vi } from "vitest";
import { fakeNetwork } from "../../core/api/testing";
import { memoryStorage } from "../../core/util/testing";

test("a film goes on from where it was left without a line, unless it went on elsewhere", async () => {
  vi.stubGlobal("localStorage", memoryStorage());
  let told: number | null | undefined;
  fakeNetwork(() =>
    told === undefined ? "offline" : Response.json({ positionSec: told, durationSec: null }),
  );
  const film = { kind: "material", id: "film" } as const;
  // Importing the module anew empties its `leftAt` map, so each place has to come from storage or
  // the server.
  const reload = async () => {
    vi.resetModules();
    const { signIn } = await import("../../core/util/testing");
    const { fetchVideoPosition, saveVideoPosition } = await import("./video-position");
    const token = signIn("viewer");
    const { signal } = new AbortController();
    return {
      place: () => fetchVideoPosition(token, film, signal),
      leaveAt: (positionSec: number) =>
        saveVideoPosition(token, film, { positionSec, durationSec: 600 }, false),
    };
  };
  (await reload()).leaveAt(125);
  expect(await (await reload()).place()).toBe(125);
  told = 30;
  expect(await (await reload()).place()).toBe(125);
  told = 300;
  const viewer = await reload();
  expect(await viewer.place()).toBe(300);

  // This save gets through, so its draft leaves the storage. Once the server tells null as well,
  // neither side has a place.
  viewer.leaveAt(40);
  await vi.waitFor(() => expect(Object.keys({ ...localStorage }).join()).not.toContain("films"));
  told = null;
  expect(await (await reload()).place()).toBeUndefined();
});
