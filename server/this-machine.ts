import type { MiddlewareHandler } from "hono";
import { refuse, type ServerEnv } from "./answers";

const LOCAL_HOST = /^(localhost|[\w-]+\.localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

/** Whether a page of this machine asks. Anybody may write the origin "null". */
const isLocalOrigin = (origin: string) => LOCAL_HOST.test(origin.replace(/^https?:\/\//, ""));

/**
 * A page from elsewhere, open in the same browser, must neither steer this server nor call it:
 * neither by a call across origins nor under a name that it points at this machine.
 */
export const fromThisMachineOnly: MiddlewareHandler<ServerEnv> = async (c, next) => {
  const origin = c.req.header("origin");
  const isLocal = LOCAL_HOST.test(c.req.header("host") ?? "");
  if (!isLocal || (origin !== undefined && !isLocalOrigin(origin))) refuse(403, "LOCAL_ONLY");
  await next();
};
