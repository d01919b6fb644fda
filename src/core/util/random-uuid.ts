export class IncompatibleClientError extends Error {
  override name = "IncompatibleClientError";
  readonly code = "INCOMPATIBLE_CLIENT";

  constructor() {
    super("This environment cannot create a secure identifier.");
  }
}

/**
 * For idempotency keys and session ids, which strangers must not guess: without a secure source it
 * throws, and the action ends there.
 */
export function randomUuid(): string {
  const source = globalThis.crypto;
  // Missing on pages without https, where random bytes are still to be had.
  if (typeof source?.randomUUID === "function") return source.randomUUID();
  if (typeof source?.getRandomValues !== "function") throw new IncompatibleClientError();

  const bytes = source.getRandomValues(new Uint8Array(16));
  const digits = Array.from(bytes, (byte, index) => {
    let marked = byte;
    if (index === 6) marked = (byte & 0x0f) | 0x40; // version 4
    if (index === 8) marked = (byte & 0x3f) | 0x80; // the common variant
    return marked.toString(16).padStart(2, "0");
  }).join("");
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, "$1-$2-$3-$4-$5");
}
