import type { TrainerKey } from "../../core/trainer-key";
import { type PreloadableImport, preloadableImport } from "./preloadable-import";

/**
 * The trainers' screens, each a piece of code of its own. By its key anybody can fetch one ahead, or
 * wait a moment for it so that a tile can fly into a screen that is there.
 */
export type ChunkKey = TrainerKey;

const chunks = new Map<ChunkKey, PreloadableImport<unknown>>();

export function registeredScreenLoader<Module extends object>(
  key: ChunkKey,
  importer: () => Promise<Module>,
): PreloadableImport<Module> {
  const load = preloadableImport(importer);
  chunks.set(key, load);
  return load;
}

export const isScreenChunkLoaded = (key: ChunkKey) => chunks.get(key)?.ready() === true;

/** True when the screen is here, false when it is unknown or didn't load. Never fails. */
export const loadScreenChunk = async (key: ChunkKey) => (await chunks.get(key)?.preload()) ?? false;

/** The same within a time limit; the load itself goes on. */
export function waitScreenChunk(key: ChunkKey, limitMs = 120): Promise<boolean> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => resolve(false), limitMs);
    void loadScreenChunk(key).then((isLoaded) => {
      clearTimeout(timer);
      resolve(isLoaded);
    });
  });
}
