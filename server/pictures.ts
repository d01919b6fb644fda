import { stat } from "node:fs/promises";
import { join } from "node:path";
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

interface OpenStudio {
  studio: Studio;
  sources: string[];
  openedAt: number;
}

async function open(): Promise<OpenStudio> {
  const { runnerImport } = await import("vite");
  const openedAt = Date.now();
  const { module, dependencies } = await runnerImport<Studio>(join(ROOT, "art/studio.ts"), {
    root: ROOT,
    configFile: false,
  });
  return { studio: module, sources: dependencies, openedAt };
}

/** Loads the drawings anew when one of their sources has changed: no restart between line and picture. */
function studioInStep(): () => Promise<Studio> {
  let latest: Promise<OpenStudio> | undefined;

  function reopen(): Promise<OpenStudio> {
    const opening = open();
    latest = opening;
    // A slip of the pen must not outlive its correction.
    opening.catch(() => {
      if (latest === opening) latest = undefined;
    });
    return opening;
  }

  return async () => {
    const current = latest ?? reopen();
    const { studio, sources, openedAt } = await current;
    const changes = await Promise.all(sources.map(changeOf));
    if (changes.every((changedAt) => changedAt <= openedAt)) return studio;
    const next = latest === current ? reopen() : (latest ?? reopen());
    return (await next).studio;
  };
}

/** When a file was last written; one that is gone counts as changed. */
const changeOf = (file: string) =>
  stat(file).then(
    ({ mtimeMs }) => mtimeMs,
    () => Number.POSITIVE_INFINITY,
  );
