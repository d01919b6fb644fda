import { resolveRequestBearer } from "../session/access-token";
import { assertSessionScope, resolveSession } from "../session/scope";
import { ApiRequestError } from "./errors";

export interface RequestOptions {
  /** Don't tell the person when the phone app lacks this part. */
  silent?: boolean;
  /** How often to try again after a passing failure, in place of what the method allows. */
  transientRetries?: number;
}

/** Every call to the API service goes through here. */
export async function request(
  path: string,
  init: RequestInit = {},
  token?: string | null,
  _options: RequestOptions = {},
): Promise<Response> {
  const session = resolveSession(token);
  const bearer = resolveRequestBearer(token);
  const headers = new Headers(init.headers);
  if (!headers.has("accept")) headers.set("accept", "application/json");
  if (init.body && !headers.has("content-type")) headers.set("content-type", "application/json");
  if (bearer) headers.set("authorization", `Bearer ${bearer}`);
  const response = await fetch(path, { ...init, headers });
  assertSessionScope(session);
  if (response.ok) return response;

  const payload = await response.json().catch(() => undefined);
  const code = payload?.error || payload?.code || undefined;
  throw new ApiRequestError(
    response.status,
    `API request failed (${response.status})`,
    typeof code === "string" ? code : undefined,
    { payload },
  );
}
