/*
 * Ties a response to the account that asked for it by replacing its body readers, on the response
 * itself, with ones that check the session. Clones and blobs taken from it are guarded in turn.
 */
import { assertSessionScope, type SessionRecord } from "../session/scope";

const BODY_READERS = ["json", "text", "arrayBuffer", "blob", "formData"] as const;

/** The same response, but whoever reads it after its account has left gets a `StaleSessionError`. */
export function guardSessionResponse(response: Response, session: SessionRecord | null): Response {
  if (!session) return response;
  for (const name of BODY_READERS) guardReader(response, name, session);
  // Taken before the replacement below, or the new `clone` would call itself without end.
  const clone = response.clone.bind(response);
  return Object.assign(response, { clone: () => guardSessionResponse(clone(), session) });
}

function guardReader<Name extends string>(
  body: { [name in Name]: () => Promise<unknown> },
  name: Name,
  session: SessionRecord,
): void {
  const read = body[name].bind(body);
  const readGuarded = async () => {
    assertSessionScope(session);
    // Checked on both sides: the account may leave while the body is still arriving.
    const content = await read();
    assertSessionScope(session);
    if (content instanceof Blob) guardReader(content, "arrayBuffer", session);
    return content;
  };
  Object.assign(body, { [name]: readGuarded });
}
