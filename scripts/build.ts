/** The client and its pictures, side by side into `dist/`. */
import { rmSync } from "node:fs";
import { availableParallelism } from "node:os";
import { build } from "vite";
import { run } from "./run";

/** Drawing works in large, short-lived buffers, which glibc would otherwise return and fetch each time. */
const KEEP_MEMORY = {
  MALLOC_MMAP_THRESHOLD_: String(2 ** 30),
  MALLOC_TRIM_THRESHOLD_: String(2 ** 32),
  MALLOC_TOP_PAD_: String(2 ** 26),
};

const logLevel = process.argv.includes("--quiet") ? "error" : "info";

rmSync("dist", { recursive: true, force: true });
const drawing = run("tsx", ["art/draw-all.ts", "dist"], {
  ...KEEP_MEMORY,
  UV_THREADPOOL_SIZE: String(availableParallelism()),
});
try {
  await build({ logLevel, build: { emptyOutDir: false } });
} finally {
  if (!(await drawing)) process.exitCode = 1;
}
