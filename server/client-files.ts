import { existsSync } from "node:fs";
import { readFile } from "node:fs/promises";
import type { Server } from "node:http";
import { join, resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { serveStatic } from "@hono/node-server/serve-static";
import { RESPONSE_ALREADY_SENT } from "@hono/node-server/utils/response";
import type { MiddlewareHandler } from "hono";
import type { ServerEnv } from "./answers";

const ROOT = fileURLToPath(new URL("..", import.meta.url));

export interface ClientFiles {
  /** Answers for a file of the client, and passes on what is none. */
  files: MiddlewareHandler<ServerEnv>;
  /** The `index.html` for a path. */
  page(url: string): Promise<string>;
  close(): Promise<void>;
}

/** A client as it was built, by default into `dist/`. */
export function builtClient(folder = "dist"): ClientFiles {
  const dist = resolve(ROOT, folder);
  if (!existsSync(join(dist, "index.html"))) {
    throw new Error("There is no built client yet: run `npm run build` first.");
  }
  const serve = serveStatic<ServerEnv>({ root: dist });
  return {
    files: async (c, next) => {
      const file = await serve(c, next);
      if (!(file instanceof Response)) return;
      // The names in assets/ carry a hash of their content.
      const isHashed = c.req.path.startsWith("/assets/");
      const caching = isHashed ? "public, max-age=31536000, immutable" : "no-cache";
      file?.headers.set("cache-control", caching);
      return file;
    },
    page: () => readFile(join(dist, "index.html"), "utf8"),
    close: async () => {},
  };
}

/** The client from its sources, through Vite, which talks to the page over the same address. */
export async function clientInDevelopment(server: Server): Promise<ClientFiles> {
  const { createServer } = await import("vite");
  const vite = await createServer({
    root: ROOT,
    appType: "custom",
    server: { middlewareMode: true, hmr: { server } },
  });
  const readPage = async (url: string, file: string) =>
    vite.transformIndexHtml(url, await readFile(join(ROOT, file), "utf8"));
  return {
    files: async (c, next) => {
      const { incoming, outgoing } = c.env;
      // Pages for developers, such as the kit page, stand beside the client's own.
      const name = c.req.path.match(/^\/([\w-]+\.html)$/)?.[1];
      const file = name && `src/dev/${name}`;
      if (file && existsSync(join(ROOT, file))) return c.html(await readPage(c.req.path, file));
      const isAnswered = await new Promise<boolean>((settle) => {
        outgoing.once("close", () => settle(true));
        vite.middlewares(incoming, outgoing, () => settle(false));
      });
      return isAnswered ? RESPONSE_ALREADY_SENT : next();
    },
    page: (url) => readPage(url, "index.html"),
    close: () => vite.close(),
  };
}
