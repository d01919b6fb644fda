import { persistResponseCopy, readPersistedCopy } from "../../core/api/cache";
import { resolveSession } from "../../core/session/scope";
import { asRecord } from "../readers";
import type { BootstrapBundle } from "./bootstrap";

const STORAGE_KEY = "sanvel.bootstrap.v2";
/** Stands where other copies name a token: this one outlives it. */
const ANY_TOKEN = "local";

/** Keeps the bundle for the next start of the same day. */
export function persistBootstrap(token: string, bundle: BootstrapBundle): void {
  resolveSession(token);
  persistResponseCopy(STORAGE_KEY, ANY_TOKEN, bundle);
}

/** Before anybody is signed in, today's copy of any owner will do for the first paint. */
export function peekBootstrapCopy(token: string): BootstrapBundle | null {
  try {
    resolveSession(token);
  } catch {
    // The token's account has left; what lies here is somebody else's.
    return null;
  }
  const copy = readPersistedCopy(STORAGE_KEY, ANY_TOKEN);
  const { profile, quotas, features } = asRecord(copy);
  return profile && quotas && features ? (copy as BootstrapBundle) : null;
}
