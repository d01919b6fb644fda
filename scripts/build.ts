/** The client and its pictures, side by side into `dist/`. */
import { rmSync } from "node:fs";
import { availableParallelism } from "node:os";
import { build } from "vite";
import { run } from "./run";

/** The illustrator's filters work in large, short-lived buffers: glibc would return and fetch them each time. */
const KEEP_MEMORY = {
  MALLOC_MMAP_THRESHOLD_: String(2 ** 30),
  MALLOC_TRIM_THRESHOLD_: String(2 ** 32),
  MALLOC_TOP_PAD_: String(2 ** 26),
};

rmSync("dist", { recursive: true, force: true });
const [client, arePicturesDrawn] = await Promise.all([
  build({ build: { emptyOutDir: false } }).catch((error: unknown) => error),
  run("tsx", ["art/draw-all.ts", "dist"], {
    ...KEEP_MEMORY,
    UV_THREADPOOL_SIZE: String(availableParallelism()),
  }),
]);
if (client instanceof Error) throw client;
if (!arePicturesDrawn) process.exitCode = 1;
