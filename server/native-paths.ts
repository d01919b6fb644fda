import type { Handler } from "hono";
import type { Api, ServerEnv } from "./answers";

/** Paths that differ from the web's by more than their beginning. */
const WEB_PATHS: Record<string, string> = {
  "/v1/native/shared/knowledge/tongue-twisters": "/v1/knowledge/items?type=tongue_twister",
};

/**
 * Phone apps ask under paths of their own, `/v1/native/me/stats`. What no family answers there gets
 * the answer that the web gets. `calls` are the families' routes alone, since the call is logged already.
 */
export function answerAsWeb(calls: Api): Handler<ServerEnv> {
  return async (c) => {
    const { pathname, search, origin } = new URL(c.req.url);
    const path =
      WEB_PATHS[pathname] ?? pathname.replace(/\/native(\/shared|\/site)?\//, "/") + search;
    const { method, headers } = c.req.raw;
    const body = method === "GET" || method === "HEAD" ? undefined : await c.req.arrayBuffer();
    return calls.fetch(new Request(origin + path, { method, headers, body }), c.env);
  };
}
