import type { MiddlewareHandler } from "hono";
import type { ServerEnv } from "./answers";
import type { Service } from "./service";

/**
 * A call that carries an `idempotency-key` happens once: sent again, it gets the same answer.
 * Refusals are not kept, since a later try may well succeed.
 */
export function keyedAnswers(service: Service): MiddlewareHandler<ServerEnv> {
  const running = new Map<string, Promise<void>>();

  return async (c, next) => {
    const key = c.req.header("idempotency-key");
    const isSigned = c.req.header("authorization") !== undefined;
    if (!key || !isSigned || c.req.method === "GET") return next();
    const name = `${service.account(c).id} ${c.req.method} ${c.req.path} ${key}`;
    while (running.has(name)) await running.get(name);

    const kept = service.state.answers[name];
    if (kept) return Response.json(JSON.parse(kept.body), { status: kept.status });

    let finish = () => {};
    running.set(name, new Promise((resolve) => (finish = resolve)));
    try {
      await next();
      const isJson = c.res.headers.get("content-type")?.includes("json");
      if (c.res.ok && isJson) service.keepAnswer(name, c.res.status, await c.res.clone().text());
    } finally {
      running.delete(name);
      finish();
    }
  };
}
