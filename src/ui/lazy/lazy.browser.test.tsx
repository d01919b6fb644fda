/*
 * Follows code fetched ahead of time until React draws it: no placeholder for a module that is
 * here, a new import after a failed one, and a wait that gives up before the load does. The last
 * test goes through the registry of screen chunks and needs "retell" unregistered when it starts.
 */
import { lazy, Suspense } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { slowAnswer } from "../../core/util/testing";
import { preloadableImport } from "./preloadable-import";
import {
  isScreenChunkLoaded,
  loadScreenChunk,
  registeredScreenLoader,
  waitScreenChunk,
} from "./screen-chunks";

const onWait = vi.fn();
function Placeholder() {
  onWait();
  return "Загружаем…";
}

const screenModule = { default: () => <p>Дикция</p> };

test("a screen fetched ahead shows without its placeholder", async () => {
  const importer = vi.fn(async () => screenModule);
  const load = preloadableImport(importer);
  // Both calls start before the import has answered, so they must share it.
  expect(await Promise.all([load.preload(), load.preload()])).toEqual([true, true]);
  expect(importer).toHaveBeenCalledOnce();

  // `load` now answers inside `then` itself; a real promise would answer later and let Suspense
  // draw the placeholder.
  const Screen = lazy(load);
  const screen = await render(
    <Suspense fallback={<Placeholder />}>
      <Screen />
    </Suspense>,
  );
  await expect.element(screen.getByText("Дикция")).toBeVisible();
  expect(onWait).not.toHaveBeenCalled();
});

test("code that didn't come is asked for again", async () => {
  const importer = vi.fn<() => Promise<object>>().mockRejectedValueOnce(new Error("offline"));
  const load = preloadableImport(importer);
  expect(await load.preload()).toBe(false);
  expect(load.ready()).toBe(false);

  importer.mockResolvedValue(screenModule);
  expect(await load()).toBe(screenModule);
  expect(load.ready()).toBe(true);
});

test("nobody waits long for a trainer's screen, but it still comes", async () => {
  // No loader has this key yet, so the missing result falls back to false.
  expect(await loadScreenChunk("retell")).toBe(false);

  const { answer, give } = slowAnswer<object>();
  registeredScreenLoader("retell", () => answer);
  // After 20 ms the timer answers; the load stays pending and can still fill the chunk.
  expect(await waitScreenChunk("retell", 20)).toBe(false);
  expect(isScreenChunkLoaded("retell")).toBe(false);

  give(screenModule);
  expect(await waitScreenChunk("retell")).toBe(true);
  expect(isScreenChunkLoaded("retell")).toBe(true);
});
