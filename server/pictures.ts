import { stat } from "node:fs/promises";
import { fileURLToPath } from "node:url";
import type { MiddlewareHandler } from "hono";

type Studio = typeof import("../art/studio");

const ROOT = fileURLToPath(new URL("..", import.meta.url));

const TYPES = {
  webp: "image/webp",
  png: "image/png",
  jpg: "image/jpeg",
  svg: "image/svg+xml",
};

/**
 * The pictures, each drawn when it is first asked for.
 *
 * Content, styles and screens name them by fixed paths, so these can't carry a hash. The browser keeps
 * a picture and asks each time whether it is still the same: here and from any server of the build.
 */
export function pictures(): MiddlewareHandler {
  const openStudio = studioInStep();
  return async (c, next) => {
    if (!/\.(webp|png|jpg|svg)$/.test(c.req.path)) return next();
    const picture = (await openStudio()).pictureAt(c.req.path);
    if (!picture) return next();
    const data = new Uint8Array(await picture.data());
    return c.body(data, 200, {
      "content-type": TYPES[picture.format],
      "cache-control": "no-cache",
      etag: `"${picture.name}"`,
    });
  };
}

/** When these files were last written; it differs once one of them has changed or is gone. */
async function stampOf(files: string[]): Promise<string> {
  const times = files.map((file) => stat(file).then(({ mtimeMs }) => mtimeMs, String));
  return (await Promise.all(times)).join();
}

async function open() {
  const { runnerImport } = await import("vite");
  const options = { root: ROOT, configFile: false } as const;
  const { module, dependencies } = await runnerImport<Studio>("/art/studio.ts", options);
  return { studio: module, sources: dependencies, stamp: await stampOf(dependencies) };
}

/** Loads the drawings anew when a source of theirs has changed: no restart for a new line. */
function studioInStep(): () => Promise<Studio> {
  let latest: ReturnType<typeof open> | undefined;
  return async () => {
    const earlier = latest;
    const isInStep = await earlier?.then(
      async ({ sources, stamp }) => stamp === (await stampOf(sources)),
      () => false, // A slip of the pen must not outlive its correction.
    );
    if (!isInStep && latest === earlier) latest = undefined;
    latest ??= open();
    return (await latest).studio;
  };
}
