/**
 * The account that a bearer token names, ready to be part of a storage key. It only keeps the
 * accounts of one device apart and grants nothing, so nobody checks the token's signature here.
 */
export function tokenSubject(token: string | null | undefined): string | null {
  try {
    const payload = token?.split(".")[1]?.replace(/-/g, "+").replace(/_/g, "/") ?? "";
    const bytes = Uint8Array.from(atob(payload), (character) => character.charCodeAt(0));
    const subject: unknown = JSON.parse(new TextDecoder().decode(bytes))?.sub;
    if (typeof subject !== "string" || subject === "" || subject.length > 200) return null;
    return encodeURIComponent(subject);
  } catch {
    return null;
  }
}

/** Where something of the token's account is stored: `prefix:subject`. */
export function subjectKey(prefix: string, token: string | null | undefined): string | null {
  const subject = tokenSubject(token);
  return subject && `${prefix}:${subject}`;
}
